namespace Willowgate;

/// The task for which the hero is under way: from its tap until its deed is done, or until the player tells him something else.
/// Whatever interrupts him (a teleport, a correction, a fight, his death, a full bag, a refusal) needs only `GoOn`.
public sealed class TaskUnderWay : RoleStore<TaskUnderWay>
{
    /// After an arrival, so that what stands there has come into sight; and for what has not succeeded by then.
    const double PauseSeconds = 0.5, RetrySeconds = 6;

    /// What fails so often at one place leads nowhere.
    const int MostFailures = 3;

    /// Without monsters auto-fight roams the whole map. So many cells from the task's place he turns back to it.
    const int HuntingCells = 20;

    /// When he takes the next step towards it, if he is free then.
    double _due = double.PositiveInfinity;

    double _retrySeconds;
    bool _isOrdering, _needsRoom;
    int _failures;
    Cell _failedAt;

    public TaskUnderWay()
    {
        Listen<Action>(handler => HeroOrder.GivenByPlayer += handler, handler => HeroOrder.GivenByPlayer -= handler, OnOrderByPlayer);
        Listen(() => ref EventDeleManager.instance.targetNumberChange, _ => Follow());
        Listen(UITaskBroadcastEvent.instance, TaskBroadcast.TaskListChange, Follow);
        Listen(UIEventEnum.BagChanged, OnBagChanged);
    }

    public GameTask? Task { get; private set; }

    /// The map that the player has chosen of those on which it can be done.
    public int? Map { get; private set; }

    /// He fights or gathers for it.
    public bool IsAtWork { get; private set; }

    public bool IsDue => _due < double.PositiveInfinity;

    /// The present step follows an interruption, not a tap.
    internal bool IsResuming { get; private set; }

    static AutoRealize Routes => AutoRealize.instance;

    /// In copies, activities and the arena he stays until they are over.
    internal static bool MayLeaveMap => SceneHelper.CurrentMapType is not (ChangeMapTypeEnum.Copy_Map or ChangeMapTypeEnum.Arena_Map
        or ChangeMapTypeEnum.Activity_Map or ChangeMapTypeEnum.Guild_Copy_Map);

    /// The player has tapped it, or its countdown has ended.
    public void Begin(GameTask task, int? map = null)
    {
        End();
        (Task, Map) = (task, map);
        Step(isResuming: false);
    }

    /// He takes the next step as soon as he is free.
    public void GoOn(double afterSeconds = 0) => _due = Task is null ? double.PositiveInfinity : Clock.Time + afterSeconds;

    public void End()
    {
        (Task, Map, _due) = (null, null, double.PositiveInfinity);
        (_retrySeconds, _failures, _needsRoom) = (RetrySeconds, 0, false);
        StopWork();
    }

    /// He is on his way to it, at work or about to go on: another tap would only disturb him.
    internal bool IsPursuing(GameTask task) => task.IsGoing && Task == task && (IsAtWork || IsDue || HeroOrder.Has(OrderParts.Route));

    /// He fights or gathers for it from now on. While it is a kill task, auto-fight seeks only its monsters.
    internal void Work(GameTask task)
    {
        (Task, IsAtWork, _due) = (task, true, double.PositiveInfinity);
        Routes.TaskSpecies = (task.taskTarget as KillMonster)?.species;
    }

    internal void StopWork()
    {
        if (!IsAtWork)
            return;
        IsAtWork = false;
        Routes.TaskSpecies = null;
        AutoPick.instance.Stop();
    }

    /// The server was asked for a travel or a hand-in. After a refusal, or without an answer, he asks again, each time
    /// after a longer pause.
    internal void Await(GameTask task)
    {
        Keep(task);
        GoOn(_retrySeconds);
        _retrySeconds *= 2;
    }

    /// Its reward does not fit into the bag.
    internal void WaitForRoom(GameTask task)
    {
        Keep(task);
        (_needsRoom, _due) = (true, double.PositiveInfinity);
    }

    void Keep(GameTask task)
    {
        if (Task != task)
            End();
        Task = task;
    }

    /// The way to its place has broken off.
    internal void OnRouteBroken()
    {
        if (!_isOrdering)
            TryAgain();
    }

    /// After a moment, unless that has failed here before: then it ends, and the answer is false.
    internal bool TryAgain()
    {
        var at = MainCharacter.instance?.controller.At ?? default;
        _failures = at == _failedAt ? _failures + 1 : 1;
        _failedAt = at;
        if (_failures > MostFailures)
            End();
        else
            GoOn(PauseSeconds);
        return IsDue;
    }

    /// He is on another map or at another place. Whoever goes home by a scroll wants to stay there.
    internal void Land(bool byScroll)
    {
        StopWork();
        if (byScroll && SceneHelper.IsInTown)
            End();
        GoOn(PauseSeconds);
    }

    /// Each frame.
    internal void Tick(MainCharacterController hero)
    {
        if (IsAtWork && !IsDue && HasStrayed(hero))
            GoOn();
        if (Clock.Time >= _due && IsFree(hero))
            Step(isResuming: true);
    }

    bool HasStrayed(MainCharacterController hero) => AutoFight.instance.Current == AutoFight.Activity.Roam
        && Task is { IsGoing: true, target: { } place } && place.transferId == GameGlobalData.instance.mapData.m_mapID
        && hero.At.StepsTo(place.position) > HuntingCells;

    /// A fight by hand comes first. An auto-fight is over with the blow that he has struck back: the player has not asked for it.
    static bool IsFree(MainCharacterController hero) => !hero.mDead && !hero.IsHeld && !hero.Steering.IsManual
        && (Routes.AutoFightState || !HeroOrder.Has(OrderParts.Cast | OrderParts.Repeat | OrderParts.Aim | OrderParts.Route))
        && MayLeaveMap && !UIRootInstrance.instance.IsCovered && !UGuideData.instance.IsGuideIng;

    void Step(bool isResuming)
    {
        _due = double.PositiveInfinity;
        (_isOrdering, IsResuming) = (true, isResuming);
        try
        {
            Task!.TakeStep();
        }
        finally
        {
            _isOrdering = false;
        }
        // A window that has opened is all that some tasks ask for.
        if (!IsAtWork && !IsDue && !_needsRoom && !TaskAutoRoute.instance.enabled)
            End();
    }

    void OnOrderByPlayer()
    {
        // A hand-in needs nothing of the hero.
        if (!_isOrdering && Task is { IsGoing: true } or { taskType: Task_Detail_Type.TurnItemIn })
            End();
    }

    void OnBagChanged()
    {
        if (!_needsRoom || Helpers.BagIsFull(TaskRewards.Of(Task!), tip: false))
            return;
        _needsRoom = false;
        GoOn();
    }

    /// The next kind of monster is due, or the work is done. An item that was fetched is brought to its NPC.
    void Follow()
    {
        if (Task is not { } task)
            return;
        if (TaskManager.instance.Find(task.taskId) != task)
            End();
        else if (IsAtWork && task.IsGoing)
            Work(task);
        else if (IsAtWork && task.taskType == Task_Detail_Type.TurnItemIn)
        {
            StopWork();
            GoOn();
        }
        else if (IsAtWork)
            End();
    }
}
