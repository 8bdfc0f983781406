namespace Willowgate;

/// <summary>Steps from cell to cell as steered. A step that was sent to the server is always finished.</summary>
public sealed class MainCharacterMoveState : HeroState
{
    /// <summary>Time spent turning on the spot before a manual change of direction.</summary>
    const float TurnSeconds = 0.06f;

    /// <summary>Cells per step on a running mount.</summary>
    const int MountedStep = 2;

    /// <summary>Time of moving on foot after which the hero mounts.</summary>
    const float AutoMountSeconds = 2;

    const int FootstepSound = 2310;

    Direction? _way;
    float _turnSeconds, _onFootSeconds;
    MoveOrWalkState _gait;

    public override CharacterStateType Kind => CharacterStateType.MOVE_STATE;

    public override void ResetAnimat(MainCharacterController hero) => hero.Pose = _gait == MoveOrWalkState.Walk ? Pose.Walk : Pose.Run;

    public override void Enter(MainCharacterController hero) => _gait = hero.Steering.Gait;

    public override void OnEvent(MainCharacterController hero, string text)
    {
        if (text.Contains("Sound", StringComparison.Ordinal))
            IUnitEffects.Current.PlaySound(FootstepSound, hero.Owner);
    }

    public override void Update(MainCharacterController hero)
    {
        base.Update(hero);
        if (hero.IsWaitingForMap)
            return;
        float seconds = Clock.Delta;
        while (seconds > 0)
        {
            if (hero.Next is null && !TryBeginStep(hero, ref seconds))
                return;
            if (hero.Next is { } next)
            {
                // The step may be older than this state.
                if (Direction.Between(hero.At, next) is { } way)
                    hero.Face(way, atOnce: false);
                seconds = hero.Glide(seconds);
            }
        }
        AutoMount(hero);
    }

    /// <summary>Picks the next cell and sends the step. False when the hero stays.</summary>
    bool TryBeginStep(MainCharacterController hero, ref float seconds)
    {
        // A requested state takes over on this cell, not in the middle of a new step.
        if (hero.FsmMachine.m_nextState is not null)
            return false;
        if (hero.IsHeld)
        {
            hero.Idle();
            return false;
        }
        _gait = hero.Steering.Gait;
        if (NextCell(hero) is not { } next || Direction.Between(hero.At, next) is not { } way)
        {
            hero.StopAtCell();
            return false;
        }
        // He slows down on the last step to loot.
        if (AutoRealize.instance is { IsPickUp: true, GetPathPosList.Count: 1 })
            _gait = MoveOrWalkState.Walk;
        if (hero.Steering.IsManual && _way is { } before && before != way)
        {
            hero.Face(way, atOnce: false);
            _turnSeconds += seconds;
            if (_turnSeconds < TurnSeconds)
            {
                seconds = 0;
                return true;
            }
            seconds = Math.Min(_turnSeconds - TurnSeconds, seconds);
        }
        if (_way is null)
            WinMain.c_immediateMoveProtocolTime = WinMain.C_LocalTimeMs;
        (_way, _turnSeconds) = (way, 0);
        // The step began when the last one ended, which may lie within this frame.
        long begun = hero.EarliestStepStart(WinMain.C_LocalTimeMs - (long)(seconds * 1000));
        if (MoveMessage.For(GameGlobalData.instance.mapData.m_mapID, hero.At, next, _gait, hero.m_info.m_speed, begun) is not { } message)
        {
            hero.StopAtCell();
            return false;
        }
        hero.BeginStep(next, way, _gait, message);
        ResetAnimat(hero);
        return true;
    }

    /// <summary>The next cell in the steered direction; null when it is blocked.</summary>
    Cell? NextCell(MainCharacterController hero)
    {
        if (hero.Steering.Source == SteeringSource.Route)
            return AutoRealize.instance.NextCell(hero.At);
        if (hero.Steering.Heading is not { } way)
            return null;
        var map = MapControl.Instance;
        var next = way.From(hero.At);
        if (!map.IsWalkOrRun(next.X, next.Z))
            return null;
        if (hero.Steering.Source == SteeringSource.Stick && !hero.m_info.m_bInSafeArea && hero.IsPlayerOn(next))
            return Sidestep(hero, way, next);
        var far = way.From(hero.At, MountedStep);
        return hero.IsMount() && _gait == MoveOrWalkState.Run && map.IsWalkOrRun(far.X, far.Z) ? far : next;
    }

    /// <summary>The cell left or right of a blocking player; null when both are taken.</summary>
    static Cell? Sidestep(MainCharacterController hero, Direction way, Cell blocked)
    {
        Cell at = hero.At;
        var (left, right) = way.IsStraight
            ? (new Cell(blocked.X + way.Z, blocked.Z - way.X), new Cell(blocked.X - way.Z, blocked.Z + way.X))
            : (new Cell(blocked.X, at.Z), new Cell(at.X, blocked.Z));
        bool IsFree(Cell cell) => MapControl.Instance.IsWalkOrRun(cell.X, cell.Z) && !hero.IsPlayerOn(cell);
        return IsFree(left) ? left : IsFree(right) ? right : null;
    }

    /// <summary>Mounts after a while of manual movement on foot, unless the map forbids it or the model is flat.</summary>
    void AutoMount(MainCharacterController hero)
    {
        if (hero.IsMount() || !hero.Steering.IsManual || hero.m_info.m_mount < 1 || (_onFootSeconds += Clock.Delta) <= AutoMountSeconds)
            return;
        _onFootSeconds = 0;
        // On a slow line the last request may still be under way: the player has pressed nothing, so he needs no word about it.
        if (Helpers.instance.CanMountAgain && !Helpers.instance.CannotUseMountByMap && hero.MeshController is not { is_2D_Role: true }
            && !SentRequests.IsDue(static request => request is c2gs_npc_operator { operator_type: (int)NpcOperation.Ride }))
        {
            Helpers.instance.UpOrDownMount(true);
        }
    }

    public static long GetTimeStamp() => DateTimeOffset.UtcNow.ToUnixTimeSeconds();
}
