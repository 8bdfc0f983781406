namespace Willowgate;

/// <summary>Whether a task of the tracker may tap itself now.</summary>
enum TapTurn
{
    Now,

    /// <summary>The player looks at something else, or the hero cannot go: the countdown begins anew, and what is due waits.</summary>
    Later,

    /// <summary>He does it already, or something else: the countdown begins anew.</summary>
    AfterThis,
}

/// <summary>The task for which the hero is under way: from its tap until its deed is done, or until the player tells him something else.
/// Whatever interrupts him (a teleport, a correction, a fight, his death, a refusal) needs only `GoOn`.</summary>
public sealed class TaskUnderWay : RoleStore<TaskUnderWay>
{
    /// <summary>After an arrival, so that what stands there has come into sight; and for what has not succeeded by then.</summary>
    const double PauseSeconds = 0.5, RetrySeconds = 6;

    /// <summary>So long after a window no other opens by itself.</summary>
    const double SecondsAfterWindow = 2;

    /// <summary>What fails so often at one place leads nowhere.</summary>
    const int MostFailures = 3;

    /// <summary>When he takes the next step towards it, if he is free then.</summary>
    double _due = double.PositiveInfinity;

    double _retrySeconds = RetrySeconds;
    bool _isOrdering;

    /// <summary>Something has come between, whatever it was.</summary>
    bool _hasLeftOff;

    /// <summary>When a window was open last.</summary>
    double _windowSeenAt = double.NegativeInfinity;

    int _failures;
    Cell _failedAt;

    public TaskUnderWay()
    {
        Listen<Action<bool>>(handler => HeroOrder.GivenByPlayer += handler, handler => HeroOrder.GivenByPlayer -= handler, OnOrderByPlayer);
        Listen(() => ref EventDeleManager.instance.targetNumberChange, _ => Follow());
        Listen(UITaskBroadcastEvent.instance, TaskBroadcast.TaskListChange, Follow);
    }

    public GameTask? Task { get; private set; }

    /// <summary>The map that the player has chosen of those on which it can be done.</summary>
    public int? Map { get; private set; }

    /// <summary>He fights or gathers for it.</summary>
    public bool IsAtWork { get; private set; }

    public bool IsDue => _due < double.PositiveInfinity;

    internal bool IsJustAfterWindow => Clock.Time < _windowSeenAt + SecondsAfterWindow;

    /// <summary>He does it on this map, or is about to.</summary>
    internal bool IsOnItsMap => Task is { } task && IsHere(task, Map);

    /// <summary>The present step follows an interruption, not a tap.</summary>
    internal bool IsResuming { get; private set; }

    static AutoRealize Routes => AutoRealize.instance;

    /// <summary>In copies, activities and the arena he stays until they are over. After a flight within them, or a new login, only the map
    /// tells. An activity on an open map is a hunt like any other: nothing there says that it is over, and no exit leads on.</summary>
    internal static bool MayLeaveMap =>
        SceneHelper.CurrentMapType is not (ChangeMapTypeEnum.Copy_Map or ChangeMapTypeEnum.Arena_Map or ChangeMapTypeEnum.Guild_Copy_Map)
        && !Routes.ClearsCopy && IMapRules.Current.Type is Map_Type.None or Map_Type.World_Map or Map_Type.Copy_Map;

    /// <summary>The player has tapped it, or its countdown has ended. Where its way leads out of a fight
    /// or a treasure, he is asked first.</summary>
    public async void Begin(GameTask task, int? map = null)
    {
        if (!IsHere(task, map) && !await Travel.ConfirmLeaving())
            return;
        End();
        (Task, Map) = (task, map);
        Step(isResuming: false);
    }

    static bool IsHere(GameTask task, int? map) => map is { } chosen ? chosen == GameGlobalData.instance.mapData.m_mapID : task.IsHere;

    /// <summary>He takes the next step as soon as he is free.</summary>
    public void GoOn(double afterSeconds = 0) => _due = Task is null ? double.PositiveInfinity : Clock.Time + afterSeconds;

    public void End()
    {
        (Task, Map, _due) = (null, null, double.PositiveInfinity);
        (_retrySeconds, _failures) = (RetrySeconds, 0);
        Routes.HuntingGround = null;
        StopWork();
    }

    /// <summary>He has done his part. After a side task the story goes on, as soon as no window is open.</summary>
    internal void Finish()
    {
        bool isSideTask = Task is { IsMain: false };
        End();
        if (isSideTask)
            UIEventManager.instance.OnEvent(UIEventEnum.MainTaskCountdown);
    }

    /// <summary>False while he is under way for another one.</summary>
    internal bool TakeUp(GameTask task)
    {
        if (Task is not null)
            return false;
        Task = task;
        GoOn();
        return true;
    }

    /// <summary>Nobody is called away from what he does or reads. `isScreenTaken`: the main screen explains
    /// something that a window would hide.</summary>
    internal TapTurn TurnOf(GameTask task, MainCharacterController hero, bool isScreenTaken)
    {
        if (TaskHandIns.instance.IsWaiting(task))
            return TapTurn.AfterThis;
        if (task.IsUnseen)
            return TapTurn.Now;
        if (Task is not null || IsInHand(hero) || Routes.IsTravelling || Travel.IsPending)
            return TapTurn.AfterThis;
        return hero.mDead || UIManager.instance.Room != NoticeRoom.Free || (task.OpensWindow && isScreenTaken)
            || !(MayLeaveMap || (task.NeedsHero && task.IsHere))
            ? TapTurn.Later
            : TapTurn.Now;
    }

    /// <summary>He fights or gathers for it from now on. While it is a kill task, auto-fight seeks only its monsters.</summary>
    internal void Work(GameTask task)
    {
        (Task, IsAtWork, _hasLeftOff, _due) = (task, true, false, double.PositiveInfinity);
        Routes.TaskSpecies = (task.taskTarget as KillMonster)?.species;
        Routes.HuntingGround = task.target is { } place ? new(place.transferId, place.position) : null;
    }

    internal void StopWork()
    {
        if (!IsAtWork)
            return;
        IsAtWork = false;
        Routes.TaskSpecies = null;
        AutoPick.instance.Stop();
    }

    /// <summary>Whatever has ended the fight, and not the work: a journey, for example, that the server may refuse.</summary>
    internal void OnFightEnded()
    {
        bool goesOn = IsAtWork && !_isOrdering;
        StopWork();
        if (!goesOn)
            return;
        // If the news that it is done comes first, auto-fight stays here.
        Routes.HuntingGround ??= Here;
        GoOn(RetrySeconds);
    }

    /// <summary>The server was asked to move him. After a refusal, or without an answer, he asks again,
    /// each time after a longer pause.</summary>
    internal void AwaitTravel()
    {
        GoOn(_retrySeconds);
        _retrySeconds *= 2;
    }

    /// <summary>The way to its place has broken off.</summary>
    internal void OnRouteBroken()
    {
        if (!_isOrdering)
            TryAgain();
    }

    /// <summary>After a moment, unless that has failed here too often: then it ends, and the answer is false.</summary>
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

    /// <summary>He is on another map or at another place. Whoever has gone home by a scroll stays: he wants to, or he has fled, and as weak
    /// as he is he would only flee again.</summary>
    internal void Land(bool byScroll)
    {
        StopWork();
        // He may have fled from the old place.
        if (Routes.HuntingGround is not null)
            StayHere();
        if (byScroll && SceneHelper.IsInTown)
            OnOrderByPlayer(lasts: true);
        GoOn(PauseSeconds);
    }

    /// <summary>Auto-fight that has begun at a place stays about it, except where he is to clear the whole map.</summary>
    internal static void StayHere() => Routes.HuntingGround = MayLeaveMap ? Here : null;

    /// <summary>True while the player reads a page: the one for which the hero has come opens some time after it.</summary>
    internal bool WaitForReader()
    {
        if (UIManager.instance.Room == NoticeRoom.Free)
            return false;
        LeaveOff();
        return true;
    }

    /// <summary>He goes on when he has had nothing else to do for a while, and no window is open.</summary>
    void LeaveOff()
    {
        _hasLeftOff = true;
        StopWork();
        GoOn(RetrySeconds);
    }

    /// <summary>Each frame.</summary>
    internal void Tick(MainCharacterController hero)
    {
        bool isWindowOpen = UIManager.instance.Room != NoticeRoom.Free;
        if (isWindowOpen)
            _windowSeenAt = Clock.Time;
        if (Task is null)
        {
            if (hero.Steering.IsManual)
                Routes.HuntingGround = null;
            return;
        }
        if (IsInHand(hero) || !(IsDue || IsActing) || (_hasLeftOff && isWindowOpen))
            LeaveOff();
        else if (Clock.Time >= _due && IsFree(hero))
            Step(isResuming: true);
    }

    /// <summary>He is on his way to it, or does it.</summary>
    bool IsActing => IsAtWork
        ? Routes.AutoFightState || AutoPick.instance.enabled || Progress.progress
        : HeroOrder.Has(OrderParts.Route) || TaskAutoRoute.instance.enabled;

    /// <summary>The player leads him, fights or gathers by hand. A press during the work is part of it.</summary>
    bool IsInHand(MainCharacterController hero) => hero.Steering.IsManual || (ControlKey.IsPresing && !Routes.AutoFightState) || IsInFight
        || (!IsAtWork && HeroCasts.instance.IsFightByHand)
        || (Progress.progress && !AutoPick.instance.enabled);

    /// <summary>Auto-fight is no reason to wait: where the player has asked for it, the main task waits for a tap. Nor are
    /// repeated blows that can fell nobody.</summary>
    static bool IsInFight => !Routes.AutoFightState && HeroOrder.Has(OrderParts.Cast | OrderParts.Repeat)
        && !TargetChoice.IsTargetInvulnerable;

    /// <summary>An auto-fight is over with the blow that he has struck back: the player has not asked for it. Behind a window he goes on
    /// with what opens none, and leaves the map behind none at all.</summary>
    bool IsFree(MainCharacterController hero) => !hero.mDead && !hero.IsHeld
        && (Routes.AutoFightState || !HeroOrder.Has(OrderParts.Route))
        && MayLeaveMap && !UGuideData.instance.IsGuideIng
        && (IsOnItsMap ? Task!.IsOutdoors || !UIRootInstrance.instance.IsCovered : UIManager.instance.Room == NoticeRoom.Free);

    void Step(bool isResuming)
    {
        (_due, _hasLeftOff) = (double.PositiveInfinity, false);
        (_isOrdering, IsResuming) = (true, isResuming);
        (Routes.UseType, Routes.UseId) = (GameTask.TeleportReason, Task!.taskId);
        try
        {
            Task.TakeStep();
        }
        finally
        {
            _isOrdering = false;
        }
        // A window that has opened is all that some tasks ask for.
        if (!IsAtWork && !IsDue && !TaskAutoRoute.instance.enabled)
            End();
    }

    static AutoTarget? Here =>
        MainCharacter.instance?.controller is { } hero ? new(GameGlobalData.instance.mapData.m_mapID, hero.At) : null;

    /// <summary>What lasts ends the story's lead.</summary>
    void OnOrderByPlayer(bool lasts)
    {
        if (_isOrdering)
            return;
        End();
        TaskHandIns.instance.DropTurnIns();
        if (lasts)
            UIEventManager.instance.OnEvent(UIEventEnum.MainTaskWaits, true);
        else
            UIEventManager.instance.OnEvent(UIEventEnum.MainTaskCountdown);
    }

    /// <summary>The next kind of monster is due, or the work is done. An item that was fetched is brought to its NPC.</summary>
    void Follow()
    {
        if (Task is not { } begun)
            return;
        if (TaskManager.instance.Find(begun.taskId) is not { NeedsHero: true } task)
        {
            // Auto-fight stays on, but where it is.
            var ground = Routes.HuntingGround ?? (IsAtWork ? Here : null);
            Finish();
            Routes.HuntingGround = ground;
            return;
        }
        Task = task;
        if (IsAtWork && task.IsGoing)
            Work(task);
        else if (IsAtWork)
        {
            StopWork();
            GoOn();
        }
    }
}
