namespace Willowgate;

/// <summary>Requests from input, features and the server. A request takes effect at the hero's next tick.</summary>
public sealed partial class MainCharacterController
{
    MoveOrWalkState _gait = MoveOrWalkState.Walk;

    void ListenToEvents()
    {
        ListenAlways(UIEventEnum.HeroWanders, MoveRandom);
        ListenAlways(UIEventEnum.ControlKey_Stop, Stop);
        ListenAlways(UIEventEnum.HeroFigureChanged, ChangeModelMesh);
        ListenAlways(UIEventEnum.HeroWeaponItemChanged, ChangeWeaponMesh);
        ListenAlways(UIEventEnum.Switch_me_2d_Or_3d, ChangeModelMesh);
        ListenAlways(() => ref EventDeleManager.instance.controlKeyMoveEvent, Move);
        ListenAlways(() => ref EventDeleManager.instance.moveOrWalkEvent, MoveState);
    }

    bool IsDeadOrDying => mDead || FsmMachine.IsOrWillBe(CharacterStateType.DEAD_STATE);

    bool IsPushed => FsmMachine.IsOrWillBe(CharacterStateType.PUSH_MOVE_STATE);

    /// <summary>Steers by the stick, in a direction on the ground plane.</summary>
    public void Move(Vector3 direction) => Steer(SteeringSource.Stick, direction);

    /// <summary>Steers by a press on the ground.</summary>
    internal void Press(Vector3 direction) => Steer(SteeringSource.Press, direction);

    void Steer(SteeringSource source, Vector3 direction)
    {
        if (IsDeadOrDying || Direction.Toward(new(direction.X, -direction.Z)) is not { } way)
            return;
        if (Steering.Source != source || Steering.Heading != way)
            HeroOrder.Replace();
        Steering.Steer(source, way, source == SteeringSource.Press ? MoveOrWalkState.Walk : _gait);
        RequestMove();
    }

    /// <summary>Faces that direction and starts moving as steered.</summary>
    public void MoveTo(Vector3 facing)
    {
        if (IsDeadOrDying)
            return;
        if (Direction.Toward(new(facing.X, -facing.Z)) is { } way && Next is null)
            Face(way, atOnce: false);
        if (!AutoRealize.instance.SkillAuto && !FsmMachine.IsOrWillBe(CharacterStateType.MOVE_STATE))
            HeroOrder.PauseForWalk();
        RequestMove();
    }

    bool IsImmobile => mIsParalysis || mIsFrozon || mIsDizziness || mIsImmobilized;

    /// <summary>He stands on the arena's stage, and the countdown has not ended.</summary>
    internal static bool AwaitsArenaStart => IMapRules.Current.Type == Map_Type.FightLand && !Helpers.playerData.IsDuelOn;

    /// <summary>No step may begin: a condition or the arena's countdown immobilises the hero, the server would not receive it, or it has
    /// yet to say where a charge or a teleport has led.</summary>
    internal bool IsHeld => IsImmobile || AwaitsArenaStart || ClientSession.IsRestoring || Travel.IsPending
        || currTransferState == TransferState.TransferStart || Clock.Time < _chargeEnds;

    /// <summary>Begins to move as steered, or goes on with it.</summary>
    internal void RequestMove()
    {
        bool canMove = FsmMachine.m_curState?.IsCanMove() != false && FsmMachine.m_nextState?.IsCanMove() != false;
        if (canMove && !IsHeld && !FsmMachine.IsOrWillBe(CharacterStateType.MOVE_STATE))
            FsmMachine.NextState(new MainCharacterMoveState());
    }

    public void MoveState(MoveOrWalkState gait) => _gait = gait;

    /// <summary>Starts or ends the random walk of fear.</summary>
    public void MoveRandom(bool on)
    {
        if (IsDeadOrDying)
            return;
        Steering.Wander(on, At);
        if (on)
            RequestMove();
    }

    public void FindNextWay() => AutoRealize.instance.FindNextWayAsync();

    /// <summary>Ends the steering by hand or, without it, his order. A step, a cast or a push that
    /// is under way is finished first.</summary>
    public void Stop(float x, float y)
    {
        if (IsDeadOrDying)
            return;
        // A skill that was pressed while the stick was held stays pending after its release.
        if (Steering.IsManual)
            Steering.ReleaseAll();
        else
            HeroOrder.Replace();
        if (Next is null)
            Idle();
        var events = UIEventManager.instance;
        events.OnEvent(UIEventEnum.AutoRetaliateHit, false);
        events.OnEvent(UIEventEnum.AutoTransfer, AutoTransferFlow.None);
        events.OnEvent(UIEventEnum.InitiativeSkillOpen, 0, false);
        EventDeleManager.instance.skillDefEvent?.Invoke(null);
        // A stick that is still held keeps steering.
        events.OnEvent(UIEventEnum.Go_On_Drag, false, false);
    }

    public void Idle()
    {
        if (!FsmMachine.IsOrWillBe(CharacterStateType.SKILL_STATE))
            ConstraintIdle();
    }

    public void ConstraintIdle() => RequestIfStanding(HeroPoseState.Idle());

    public void FightIdle()
    {
        if (!FsmMachine.Is(CharacterStateType.FIGHT_IDLE_STATE) && !IsImmobile && !mIsFear)
            ConstraintFightIdle();
    }

    public void ConstraintFightIdle() => RequestIfStanding(HeroPoseState.Stance());

    /// <summary>A step that was sent to the server is finished first.</summary>
    void RequestIfStanding(HeroPoseState state)
    {
        if (!IsDeadOrDying && !IsPushed && Next is null)
            FsmMachine.NextState(state);
    }

    void ChangeModelMesh() => SetClothes(m_info.m_modelName, null, m_info.m_sex, 0);
}
