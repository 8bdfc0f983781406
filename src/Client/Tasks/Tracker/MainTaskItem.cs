namespace Willowgate;

/// <summary>One task of the tracker. A tap runs it; the main task taps itself when the hero has had
/// nothing else to do for a while.</summary>
public sealed class MainTaskItem : Component
{
    public float allTime = 6;

    /// <summary>Room above and below the text.</summary>
    public int padding;

    [Field] Label m_taskDes = null!;
    [Field] SceneObject m_effect = null!;
    [Field] SceneObject m_over = null!;

    MissionInterFace ctrl = null!;
    TaskState _shownState;

    /// <summary>Seconds left of the count. At 0 it taps itself as soon as the hero is free.</summary>
    float clickTime;

    /// <summary>It waits for a tap or its next change: each time the count ends, the finger shows.</summary>
    bool _waits;

    /// <summary>It waits because of the player's order, and the hero carries that out.</summary>
    bool _isOrdered;

    /// <summary>It has not yet sent the hero to one of the task's maps.</summary>
    bool isFirst;

    [Own] public GameTask? m_data { get; private set; }

    /// <summary>Nothing goes on without a tap.</summary>
    internal bool IsWaiting => _waits || !RunsByItself;

    /// <summary>The player has told the hero to hunt something else, also for a side task, and he still does.</summary>
    internal bool IsHuntOrdered => (_isOrdered || TaskUnderWay.instance.Task is { IsMain: false }) && AutoRealize.instance.AutoFightState;

    bool RunsByItself => m_data is { RunsByItself: true };
    bool IsDue => clickTime <= 0 && !IsWaiting;

    /// <summary>It has no place where the hero could go on: once its window was shown, it is up to the player.</summary>
    bool IsUpToPlayer => m_data is { IsGoing: true, target: null, TargetMaps.Count: 0, taskType: not Task_Detail_Type.OpenUI };

    static int CurrentMap => GameGlobalData.instance.mapData.m_mapID;
    static bool IsLoading => SceneHelper.bIsChangeScene || SceneHelper.changeSceneState == ChangeSceneState.ChangeStart;

    /// <summary>Null hides the entry.</summary>
    public void Init(MissionInterFace list, GameTask? task)
    {
        ctrl = list;
        bool isAnother = task != m_data, hasChanged = isAnother || task?.taskState != _shownState;
        Owner.Subject = m_data = task;
        Owner.Active = task is not null;
        if (task is null)
            return;
        Draw(task);
        if (!hasChanged)
            return;
        _shownState = task.taskState;
        isFirst = task.IsMain;
        if (isAnother)
            (clickTime, _waits) = (allTime, false);
        TaskMainStateClose();
        if (task is { RunsByItself: true, IsGoing: true, taskType: Task_Detail_Type.OpenUI })
            TapWhenFree();
    }

    /// <summary>The task's progress was reported. A finished main task is handed in at once.</summary>
    public void Change()
    {
        Draw(m_data!);
        if (!RunsByItself || !m_data!.CanHandIn)
            return;
        ctrl.ScrollToStart();
        TapWhenFree();
    }

    public void TaskMainStateClose()
    {
        if (m_data is not { IsMain: true })
            return;
        Count();
        ctrl.HideMapList();
        UIEventManager.instance.OnEvent(UIEventEnum.MainTaskHint, true);
    }

    public void RefreshAutoTime()
    {
        if (!RunsByItself)
            return;
        isFirst |= m_data!.taskType is Task_Detail_Type.Kill or Task_Detail_Type.Collection && !AutoRealize.instance.AutoFightState;
        Count();
    }

    /// <summary>A tap that is due already comes first.</summary>
    void Count()
    {
        if (IsDue)
            return;
        clickTime = allTime;
        _waits &= IsUpToPlayer;
        _isOrdered = false;
    }

    /// <summary>After an order of the player wherever that leads; else he has a page to read, and it waits until the hero leaves the place.
    /// A hand-in needs no hero, and goes on.</summary>
    internal void WaitForTap(bool isOrdered)
    {
        if (m_data!.IsUnseen && RunsByItself)
            return;
        clickTime = allTime;
        _waits = true;
        _isOrdered = isOrdered;
        m_data.HasArrived &= !isOrdered;
        UIEventManager.instance.OnEvent(UIEventEnum.MainTaskHint, true);
    }

    void TapWhenFree() => (clickTime, _waits) = (0, false);

    internal void Highlight(bool on) => m_effect.Active = on;

    void Draw(GameTask task)
    {
        m_taskDes.Text =
            $"{(task.IsMain ? "[F8B017][主线]" : "[F6E827][支线]")}{task.taskName}[-]\n{task.taskDescription}{task.taskTarget.GetTargetStr()}";
        m_over.Active = task.CanHandIn && task.taskType != Task_Detail_Type.TaskStart;
        Owner.Get<Sprite>()!.Height = m_effect.Get<Sprite>()!.Height = m_taskDes.Height + 2 * padding;
    }

    /// <summary>While a page hides the main screen, no frame sets the count back.</summary>
    protected override void OnEnabled()
    {
        if (!IsDue)
            clickTime = allTime;
    }

    protected override void OnFrame()
    {
        if (m_data is not { } task || IsLoading || ClientSession.IsRestoring || UGuideData.instance.IsGuideIng
            || ctrl.OffersMapsOfAnother(this) || MainCharacter.instance?.controller is not { } hero)
            return;
        bool isAtGoal = task is { IsGoing: true, target: { } goal } && goal.position == hero.At && goal.transferId == CurrentMap;
        if (!isAtGoal && task.HasArrived)
        {
            task.HasArrived = false;
            Count();
        }
        bool hasCome = isAtGoal && !task.HasArrived && hero.Next is null
            && AutoRealize.instance is { AutoMoveState: false, AutoFightState: false };
        // After that he only strikes back.
        _isOrdered &= AutoRealize.instance.AutoFightState || AutoRealize.instance.IsTravelling || Travel.IsPending;
        if (!task.IsMain && !hasCome)
            return;
        if (!_waits && TaskHandIns.instance.NeedsRoom(task))
            (clickTime, _waits) = (allTime, true);
        switch (TaskUnderWay.instance.TurnOf(task, hero, ctrl.IsUnlockOnShow))
        {
            case TapTurn.AfterThis:
            case TapTurn.Later when !IsDue:
                clickTime = allTime;
                break;
            case TapTurn.Now when (hasCome || IsCountOver()) && (task.IsUnseen || !TaskUnderWay.instance.IsJustAfterWindow):
                task.HasArrived = isAtGoal;
                ButtonOnClick();
                break;
        }
    }

    bool IsCountOver()
    {
        if (clickTime > 0 && (clickTime -= Clock.Delta) <= 0)
        {
            // That is handed in as soon as its window is reported, or else by a tap.
            _waits |= m_data is { CanHandIn: true, taskType: Task_Detail_Type.OpenUI };
            if (IsWaiting)
            {
                clickTime = allTime;
                if (!IsHuntOrdered)
                    UIEventManager.instance.OnEvent(UIEventEnum.MainTaskHint, true);
            }
        }
        return IsDue;
    }

    public void ButtonOnClick()
    {
        if (UGuideData.instance is { IsGuideIng: true, CurrentGuideGroup.m_pos: Guide.MissionPath } guide)
            guide.FinishStep();
        bool wasCounting = RunsByItself && !_waits && clickTime > 0 && clickTime < allTime;
        clickTime = allTime;
        if (m_data is not { } task || Game.MisCross)
            return;
        _waits = !IsLoading && IsUpToPlayer;
        if (IsLoading)
        {
            RefreshAutoTime();
            return;
        }
        if (task.IsMain)
            UIEventManager.instance.OnEvent(UIEventEnum.MainTaskHint, false);
        ctrl.Select(task);
        if (task is { IsGoing: true, TargetMaps.Count: > 1 } && !isFirst)
            ChooseMap(task.TargetMaps, wasCounting);
        else
        {
            isFirst = false;
            ctrl.HideMapList();
            task.Process();
        }
    }

    /// <summary>The first tap leads to the present map if it is one of them, else to the first of them. The next tap lists them. One more
    /// closes the list, and leads there again, unless the countdown runs.</summary>
    void ChooseMap(IReadOnlyList<int> maps, bool wasCounting)
    {
        bool isInPlace = maps.Contains(CurrentMap);
        if (!ctrl.IsMapListShown)
        {
            if (isInPlace)
                HuntOn(CurrentMap);
            ctrl.SetMapListData(this, maps);
            return;
        }
        ctrl.HideMapList();
        if (!wasCounting)
            HuntOn(isInPlace ? CurrentMap : maps[0]);
    }

    void HuntOn(int map) => TaskUnderWay.instance.Begin(m_data!, map);
}
