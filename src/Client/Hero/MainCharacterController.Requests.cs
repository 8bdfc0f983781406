namespace Willowgate;

/// What the player, the features and the server ask of the hero. A request never acts at once: it is looked at with his next tick.
public sealed partial class MainCharacterController
{
    MoveOrWalkState _gait = MoveOrWalkState.Walk;

    void Listen(bool on)
    {
        var bus = UIEventManager.instance;
        bus.Hear<bool>(on, UIEventEnum.HeroWanders, MoveRandom);
        bus.Hear<float, float>(on, UIEventEnum.ControlKey_Stop, Stop);
        bus.Hear(on, UIEventEnum.HeroFigureChanged, ChangeModelMesh);
        bus.Hear(on, UIEventEnum.Switch_me_2d_Or_3d, ChangeModelMesh);
        var features = EventDeleManager.instance;
        features.controlKeyMoveEvent -= Move;
        features.moveOrWalkEvent -= MoveState;
        if (!on)
            return;
        features.controlKeyMoveEvent += Move;
        features.moveOrWalkEvent += MoveState;
    }

    bool IsFallen => mDead || FsmMachine.Is(CharacterStateType.DEAD_STATE) || FsmMachine.IsAskedFor(CharacterStateType.DEAD_STATE);

    /// The stick points that way over the ground.
    public void Move(Vector3 direction) => Lead(HeroLeader.Stick, direction);

    /// The finger on the ground does.
    internal void Press(Vector3 direction) => Lead(HeroLeader.Press, direction);

    void Lead(HeroLeader leader, Vector3 direction)
    {
        if (IsFallen || Direction.Toward(new(direction.X, -direction.Z)) is not { } way)
            return;
        Steering.Lead(leader, way, leader == HeroLeader.Press ? MoveOrWalkState.Walk : _gait);
        SetOff();
    }

    /// Looks that way, and goes where he is led.
    public void MoveTo(Vector3 facing)
    {
        if (IsFallen)
            return;
        if (Direction.Toward(new(facing.X, -facing.Z)) is { } way && Next is null)
            Face(way, atOnce: false);
        SetOff();
    }

    bool IsStuck => mIsParalysis || mIsFrozon || mIsDizziness || mIsImmobilized;

    /// No step begins: a condition holds him, or nobody would hear of it.
    internal bool IsHeld => IsStuck || HeroProbe.IsUnheard;

    void SetOff()
    {
        if (!IsHeld && !FsmMachine.Is(CharacterStateType.MOVE_STATE) && !FsmMachine.IsAskedFor(CharacterStateType.MOVE_STATE)
            && (FsmMachine.GetState()?.IsCanMove() ?? true))
            FsmMachine.NextState(new MainCharacterMoveState());
    }

    public void MoveState(MoveOrWalkState gait) => _gait = gait;

    /// Fear drives him about, or does no longer.
    public void MoveRandom(bool on)
    {
        if (IsFallen)
            return;
        Steering.Wander(on, At);
        if (on)
            SetOff();
    }

    public void FindNextWay() => AutoRealize.instance.FindNextWayAsync();

    /// Nobody leads him any more. He stands when he has finished his step.
    public void Stop(float x, float y)
    {
        if (IsFallen || FsmMachine.Is(CharacterStateType.SKILL_STATE))
            return;
        if (Steering.Leader == HeroLeader.Route)
            AutoRealize.instance.StopFindWay(false);
        else if (Steering.Leader != HeroLeader.Wander)
            Steering.ReleaseAll();
        if (Next is null)
            Idle();
    }

    public void Idle()
    {
        if (!FsmMachine.Is(CharacterStateType.SKILL_STATE) && !FsmMachine.IsAskedFor(CharacterStateType.SKILL_STATE)
            && !FsmMachine.IsAskedFor(CharacterStateType.PUSH_MOVE_STATE))
            ConstraintIdle();
    }

    public void ConstraintIdle() => Rest(HeroPoseState.Idle());

    public void FightIdle()
    {
        if (!FsmMachine.Is(CharacterStateType.FIGHT_IDLE_STATE) && !IsStuck && !mIsFear)
            ConstraintFightIdle();
    }

    public void ConstraintFightIdle() => Rest(HeroPoseState.Stance());

    /// A step that was told is finished first.
    void Rest(HeroPoseState state)
    {
        if (!IsFallen && Next is null)
            FsmMachine.NextState(state);
    }

    void ChangeModelMesh() => SetClothes(m_info.m_modelName, null, m_info.m_sex, 0);

    // What the server says of him

    public override void OnHit(long caster)
    {
        if (IsFallen || FsmMachine.GetState() is { Kind: CharacterStateType.SKILL_STATE or CharacterStateType.PUSH_MOVE_STATE or CharacterStateType.HIT_STATE })
            return;
        if (Next is null)
            FsmMachine.NextState(HeroPoseState.Hit());
        else
            _isFlinching = true;
    }

    public override void OnPushMove(long caster, Vector3 cell, int skill, Vector3 casterCell)
    {
        if (IsFallen)
            return;
        Next = null;
        FsmMachine.NextState(new MainCharacterPushMove(new((int)MathF.Round(cell.X), (int)MathF.Round(cell.Z))));
    }

    public override void OnSkillMove(Vector3 cell, int skill) => PutOn(new((int)MathF.Round(cell.X), (int)MathF.Round(cell.Z)));

    public override void Teleport(Vector3 cell) => PlaceAt(new((int)MathF.Round(cell.X), (int)MathF.Round(cell.Z)));

    public override void OnShowHitEffect(SkillDef row) => PlayHurt();

    public override void OnDead(long caster) => OnAnimationDead(caster);

    public override void OnAnimationDead(long caster)
    {
        if (mDead)
            return;
        mDead = true;
        AutoRealize.instance.CloseReset();
        Steering.ReleaseAll();
        if (Next is { } cell)
            PutOn(cell);
        FsmMachine.NextState(HeroPoseState.Dead());
        SceneEventManager.instance.OnEvent(SceneEventEnum.CloseClickScreen);
    }

    public override void ResetAlive()
    {
        mDead = false;
        FsmMachine.NextState(HeroPoseState.Idle());
    }
}
