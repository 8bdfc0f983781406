namespace Willowgate;

/// One task of the tracker. A tap runs it; the main task taps itself after a countdown.
public sealed class MainTaskItem : Component
{
    public float allTime = 6;

    /// Room above and below the text.
    public int padding;

    [Field] Label m_taskDes = null!;
    [Field] SceneObject m_effect = null!;
    [Field] SceneObject m_over = null!;

    MissionInterFace ctrl = null!;
    TaskState _shownState;

    /// Seconds until it taps itself; 0 while it does not count.
    float clickTime;

    /// A tap of its own that waits until the hero is free.
    bool _isDue;

    /// It has not yet sent the hero to one of the task's maps.
    bool isFirst;

    /// It has asked for a travel; the hero has arrived.
    bool checkChangeScen, changeOver;

    [Own] public GameTask? m_data { get; private set; }

    bool RunsByItself => m_data is { IsMain: true, def.m_zidong: not 1 };

    static int CurrentMap => GameGlobalData.instance.mapData.m_mapID;
    static bool IsLoading => SceneHelper.bIsChangeScene || Helpers.changeSceneState == ChangeSceneState.ChangeStart;

    /// Null hides the entry. The same task in the same state keeps its countdown.
    public void Init(MissionInterFace list, GameTask? task)
    {
        ctrl = list;
        bool isAnother = task != m_data, hasChanged = isAnother || task?.taskState != _shownState;
        Owner.Subject = m_data = task;
        Owner.Active = task is not null;
        if (isAnother)
            _isDue = checkChangeScen = false;
        if (task is null)
            return;
        Draw(task);
        if (!hasChanged)
            return;
        _shownState = task.taskState;
        isFirst = task.IsMain;
        clickTime = 0;
        TaskMainStateClose();
        _isDue |= RunsByItself && task is { IsGoing: true, taskType: Task_Detail_Type.OpenUI };
    }

    /// The task's progress was reported. A finished main task is handed in at once.
    public void Change()
    {
        Draw(m_data!);
        if (!RunsByItself || !m_data!.CanHandIn)
            return;
        ctrl.ScrollToStart();
        _isDue = true;
    }

    public void TaskMainStateClose()
    {
        if (m_data is not { IsMain: true })
            return;
        if (RunsByItself)
            clickTime = allTime;
        ctrl.HideMapList();
        UIEventManager.instance.OnEvent(UIEventEnum.MainTaskHint, true);
    }

    public void RefreshAutoTime()
    {
        if (!RunsByItself)
            return;
        isFirst |= m_data!.taskType is Task_Detail_Type.Kill or Task_Detail_Type.Collection && !AutoRealize.instance.AutoFightState;
        clickTime = allTime;
    }

    public void SceneChangeOver() => changeOver = checkChangeScen;

    internal void TapWhenFree() => _isDue = true;

    internal void Highlight(bool on) => m_effect.Active = on;

    void Draw(GameTask task)
    {
        m_taskDes.Text = $"{(task.IsMain ? "[F8B017][主线]" : "[F6E827][支线]")}{task.taskName}[-]\n{task.taskDescription}{task.taskTarget.GetTargetStr()}";
        m_over.Active = task.CanHandIn && task.taskType != Task_Detail_Type.TaskStart;
        Owner.Get<Sprite>()!.Height = m_effect.Get<Sprite>()!.Height = m_taskDes.Height + 2 * padding;
    }

    protected override void OnFrame()
    {
        if (m_data is not { } task || IsLoading || MainCharacter.instance?.controller is not { } hero || UGuideData.instance.IsGuideIng)
            return;
        if (clickTime > 0 && (clickTime -= Clock.Delta) <= 0)
            _isDue |= task is not { CanHandIn: true, taskType: Task_Detail_Type.OpenUI };
        bool isAtGoal = task is { IsGoing: true, target: { } goal } && goal.position == hero.At && goal.transferId == CurrentMap;
        if (!isAtGoal)
            task.HasArrived = false;
        if (hero.mDead || hero.Steering.IsManual)
            return;
        if (changeOver)
            HuntAfterTravel(task);
        else if (_isDue || (isAtGoal && !task.HasArrived && hero.Next is null && AutoRealize.instance is { AutoMoveState: false, AutoFightState: false }))
        {
            task.HasArrived = isAtGoal;
            ButtonOnClick();
        }
    }

    public void ButtonOnClick()
    {
        if (UGuideData.instance is { IsGuideIng: true, CurrentGuideGroup.m_pos: Guide.MissionPath } guide)
            guide.FinishStep();
        _isDue = false;
        if (m_data is not { } task || Game.MisCross)
            return;
        if (IsLoading)
        {
            RefreshAutoTime();
            return;
        }
        if (task.IsMain)
            UIEventManager.instance.OnEvent(UIEventEnum.MainTaskHint, false);
        ctrl.Select(task);
        if (task is { IsGoing: true, TargetMaps.Count: > 0 })
            GoToMaps(task, task.TargetMaps);
        else
        {
            clickTime = 0;
            ctrl.HideMapList();
            task.Process();
        }
    }

    /// Of several maps the first is taken at the first tap; later taps offer the choice. The countdown goes on meanwhile.
    void GoToMaps(GameTask task, IReadOnlyList<int> maps)
    {
        bool isInPlace = maps.Contains(CurrentMap);
        if (maps.Count == 1 || isFirst)
            HuntOn(isInPlace ? CurrentMap : maps[0]);
        else if (ctrl.IsMapListShown)
        {
            ctrl.HideMapList();
            if (clickTime > 0)
                return;
            if (isInPlace || !task.IsMain)
                TaskAutoProcess.instance.Hunt(task);
            else
                HuntOn(maps[0]);
        }
        else
        {
            if (isInPlace)
                HuntOn(CurrentMap);
            ctrl.SetMapListData(this, maps);
        }
    }

    internal void HuntOn(int map)
    {
        if (map == CurrentMap)
            HuntAfterTravel(m_data!);
        else
        {
            TaskTravel.ToMap(map);
            (checkChangeScen, changeOver) = (true, false);
        }
    }

    void HuntAfterTravel(GameTask task)
    {
        isFirst = checkChangeScen = changeOver = false;
        if (task.TargetMaps.Contains(CurrentMap))
            TaskAutoProcess.instance.Hunt(task);
    }
}
