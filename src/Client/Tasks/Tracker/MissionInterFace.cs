namespace Willowgate;

/// <summary>The tracker's list of tasks, the finger at the main task, and the list of maps on which a task can be done.</summary>
public sealed class MissionInterFace : Component
{
    const float HintSeconds = 6, LeastScrollThatHidesHint = 20;

    /// <summary>So long the finger stays after any press has ended its call: a press where it points must still find it there.</summary>
    const float PressSeconds = 0.5f;

    const float ChoiceSeconds = 20;

    public int leastHeight, mostHeight, margin;

    [Field] ScrollView taskScroll = null!;
    [Field] Table taskTable = null!;
    [Field] SceneObject empty = null!;
    [Field] SceneObject mainTipSp = null!;
    [Field] SceneObject mapList = null!;
    [Field] Grid mapGrid = null!;
    [Field] Sprite mapListBg = null!;

    readonly StoryWatch _watch = new();

    /// <summary>In display order; those without a task are hidden.</summary>
    readonly List<MainTaskItem> m_list = [];

    /// <summary>The entry that has opened the list of maps.</summary>
    MainTaskItem? _mapListOwner;

    /// <summary>The task that `_mapListOwner` had then: another one may come to the entry meanwhile.</summary>
    GameTask? _mapListTask;

    GameTask? _selected;
    SceneObject? _finger;
    double _hintEnds;

    /// <summary>How long the main screen still names a function that the last task has unlocked. Counts only while
    /// that shows, as the banner does.</summary>
    float _unlockSeconds;

    /// <summary>The button that brings the tracker back while it is folded or behind the team's tab.</summary>
    [Own]
    internal SceneObject? WayBack
    {
        get;
        set
        {
            if (field == value)
                return;
            // From there the finger leads on to the task.
            bool leadsOn = value is null && _finger is { Active: true };
            field = value;
            HideExtras();
            if (leadsOn)
                Point();
        }
    }

    [Own] internal bool IsMapListShown => mapList.Active;

    [Own] internal bool IsUnlockOnShow => _unlockSeconds > 0;

    bool IsAtStart => Math.Abs(taskScroll.Offset.Y) < LeastScrollThatHidesHint;

    static bool MayPoint => !UGuideData.instance.IsGuideIng && !Game.MisCross && TaskUnderWay.MayLeaveMap;

    MainTaskItem? MainEntry => m_list is [{ m_data.IsMain: true } first, ..] ? first : null;

    public static void GetTypeList(Task_Type type, List<GameTask> into)
    {
        into.Clear();
        into.AddRange(TaskManager.instance.getList.Where(task => task.taskMainType == type));
    }

    /// <summary>It listens while a window hides the main screen, too: what falls due meanwhile follows afterwards.</summary>
    protected override void OnCreated()
    {
        m_list.Add(taskTable.Owner.Child(0).Get<MainTaskItem>()!);
        taskScroll.Stopped.Add(_ => ShowWholeEntries());
        taskScroll.Moved.Add(_ => mainTipSp.Active &= IsAtStart);
        ListenAlways(UITaskBroadcastEvent.instance, TaskBroadcast.TaskListChange, Refresh);
        ListenAlways(() => ref EventDeleManager.instance.targetNumberChange, TargetNumberChange);
        ListenAlways(UIEventEnum.MainTaskHint, SetMainTipsShow);
        ListenAlways(UIEventEnum.MainTaskCountdown, () => MainEntry?.TaskMainStateClose());
        ListenAlways(UIEventEnum.MainTaskWaits, isOrdered => MainEntry?.WaitForTap(isOrdered));
        ListenAlways(UIEventEnum.StartTipRead, FirstMainTaskGo);
        ListenAlways(UIEventEnum.TaskHandedIn, id =>
        {
            if (UnlockFunctionManager.instance.IsUnlockByTaskID(id))
                _unlockSeconds = UIUnlockFunctionShow.ShowSeconds;
        });
    }

    protected override void OnEnabled()
    {
        HideExtras();
        Refresh();
    }

    /// <summary>The finger may point at a button outside it, which stays.</summary>
    protected override void OnDisabled() => HideExtras();

    protected override void OnFrame()
    {
        _unlockSeconds = Math.Max(_unlockSeconds - Clock.Delta, 0);
        PointWhileStoryStands();
        if (mapList.Active && Input.TouchCount > 0 && Input.Touch(0).Phase == TouchPhase.Began && !IsOnMapList(Ui.Hovered))
            HideMapList();
    }

    public void Refresh()
    {
        var tasks = TaskManager.instance.getList;
        while (m_list.Count < tasks.Count)
        {
            var entry = m_list[0].Owner.Clone(taskTable.Owner);
            entry.Name = $"task_{m_list.Count + 1}";
            m_list.Add(entry.Get<MainTaskItem>()!);
        }
        for (int i = 0; i < m_list.Count; i++)
            m_list[i].Init(this, tasks.ElementAtOrDefault(i));
        Select(_selected is not null && tasks.Contains(_selected) ? _selected : MainEntry?.m_data);
        mapList.Active &= _mapListTask is { IsGoing: true };
        empty.Active = tasks.Count == 0;
        if (MainEntry is null)
            _finger?.Active = false;
        Arrange();
    }

    void Arrange()
    {
        taskTable.Layout();
        ShowWholeEntries();
        taskScroll.Owner.Get<Box>()!.Enabled = Ui.Bounds(taskTable.Owner, taskTable.Owner).Height + margin > mostHeight;
    }

    /// <summary>The box begins with the entry nearest to where the list was scrolled, and is as high as the entries that fit in.</summary>
    void ShowWholeEntries()
    {
        // A report does not take it out of the player's hand.
        if (taskScroll.IsMoving)
            return;
        var view = taskScroll.Owner.Get<Panel>()!;
        int room = mostHeight - margin, above = 0, shown = 0;
        float scrolled = taskScroll.Offset.Y;
        bool isAtEnd = scrolled > 0 && scrolled + view.ClipRect.W >= Ui.Bounds(taskTable.Owner, taskTable.Owner).Height - 1;
        foreach (var entry in m_list)
        {
            if (entry.Owner.Get<Sprite>() is not { Owner.Active: true, Height: var height })
                continue;
            if (shown == 0 && above + (isAtEnd ? 1 : height / 2) <= scrolled)
                above += height;
            else if (shown + height <= room)
                shown += height;
            else
                break;
        }
        view.ClipRect = view.ClipRect with { Y = (room - shown) / 2f, W = shown };
        taskScroll.Offset = new(0, above);
        Owner.Get<Sprite>()!.Height = Math.Max(shown + margin, leastHeight);
    }

    void TargetNumberChange(GameTask task)
    {
        if (task.IsMain)
            _watch.Restart();
        m_list.Find(entry => entry.m_data == task)?.Change();
        Arrange();
    }

    public void FirstMainTaskGo() => MainEntry?.ButtonOnClick();

    void PointWhileStoryStands()
    {
        if (MainEntry is not { m_data: { } task } entry || !MayPoint || ClientSession.IsRestoring)
            _watch.Restart();
        else if (_watch.IsStanding(task, entry.IsHuntOrdered))
        {
            if (_finger is not { Active: true })
                Point();
            _hintEnds = Math.Max(_hintEnds, Clock.Time + PressSeconds);
        }
        if (Clock.Time >= _hintEnds)
            _finger?.Active = false;
    }

    /// <summary>While the tracker is away, the finger calls the player back only when the story waits for him. Whoever has scrolled the
    /// list keeps his place until he has done nothing for a while.</summary>
    public void SetMainTipsShow(bool show)
    {
        _finger?.Active = false;
        if (show && MayPoint && (WayBack is null ? IsAtStart : MainEntry is { IsWaiting: true }))
            Point();
    }

    void Point()
    {
        ScrollToStart();
        _finger = WayBack?.Child(mainTipSp.Name) ?? mainTipSp;
        _finger.Active = true;
        _hintEnds = Clock.Time + HintSeconds;
    }

    internal void Select(GameTask? task)
    {
        _selected = task;
        foreach (var entry in m_list)
            entry.Highlight(task is not null && entry.m_data == task);
    }

    internal void ScrollToStart()
    {
        taskScroll.ToStart();
        ShowWholeEntries();
    }

    internal void SetMapListData(MainTaskItem owner, IReadOnlyList<int> maps)
    {
        (_mapListOwner, _mapListTask) = (owner, owner.m_data);
        var first = mapGrid.Owner.Child(0);
        for (int i = 0; i < maps.Count; i++)
            Rows.Take(first, i).Child("name")!.Get<Label>()!.Text = MapDefManager.GetDataByID(maps[i])?.m_name ?? $"{maps[i]}";
        Rows.HideFrom(first, maps.Count);
        mapListBg.Height = (maps.Count + 1) * (int)mapGrid.CellHeight + 10;
        mapList.Active = WayBack is null;
    }

    /// <summary>Its own tap would hide the list from which the player is choosing. Whoever presses
    /// nothing for so long has left it.</summary>
    internal bool OffersMapsOfAnother(MainTaskItem entry) =>
        mapList.Active && entry != _mapListOwner && Clock.Time < Input.UsedAt + ChoiceSeconds;

    internal void HideMapList() => mapList.Active = false;

    void MapClick(SceneObject row)
    {
        HideMapList();
        if (_mapListTask is { IsGoing: true } task && row.SiblingIndex < task.TargetMaps.Count)
            TaskUnderWay.instance.Begin(task, task.TargetMaps[row.SiblingIndex]);
    }

    /// <summary>The entry that opened the list closes it by itself.</summary>
    bool IsOnMapList(SceneObject? touched) => touched is not null && (touched.Parent == mapGrid.Owner || touched == _mapListOwner?.Owner);

    void HideExtras()
    {
        _finger?.Active = false;
        HideMapList();
    }
}
