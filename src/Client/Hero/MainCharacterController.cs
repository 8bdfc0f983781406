namespace Willowgate;

/// <summary>The hero: the character that the player controls.</summary>
public sealed partial class MainCharacterController : CharacterBase
{
    /// <summary>Fraction of the remaining turn made in 1/60 s.</summary>
    const float TurningSpeed = 0.5f;

    const float ChargeSlideSeconds = 0.25f;

    /// <summary>Small, so that no tap on a monster behind him hits him.</summary>
    const float ColliderRadius = 0.05f;

    /// <summary>The most by which a late time sync may set the clock back during a walk.</summary>
    const long MaxClockCorrectionMs = 5000;

    /// <summary>A hit came in mid-step; the flinch is played when the step ends.</summary>
    bool _isFlinching;

    /// <summary>Where the latest push ends; null once the hero has been placed there or anywhere else.</summary>
    Cell? _pushTarget;

    long _stepEndMs;
    MoveOrWalkState _stepGait;

    /// <summary>Where the model was when a charge moved the hero.</summary>
    Vector3? _slideFrom;

    /// <summary>For how long the model has been sliding from `_slideFrom`.</summary>
    float _slideSeconds;

    [Own] public MainCharacterMachine FsmMachine { get; } = new();
    [Own] public HeroSteering Steering { get; } = new();

    /// <summary>The current cell; during a step, the one it started from.</summary>
    [Own] public Cell At { get; private set; }

    /// <summary>The target of the current step; null while standing.</summary>
    [Own] public Cell? Next { get; private set; }

    /// <summary>Scripts clear it while the hero mounts; the joystick then only shows a tip.</summary>
    public bool mouseStopStar = true;

    /// <summary>The map is changing or not loaded yet.</summary>
    internal bool IsWaitingForMap => GameGlobalData.instance.mapData.m_isChangingMap || !_isReady;

    [Own] public bool mDead { get; private set; }

    /// <summary>The caster whose cast shows the trap that it lays; 0 = none.</summary>
    [Own] public long releaseTrapRoleID { get; set; }

    bool _isReady;

    protected override void OnCreated()
    {
        base.OnCreated();
        // The hero shares the player's record.
        m_info = Helpers.playerData.m_info;
        mMainCharacter = true;
        var body = Owner.Add<Capsule>();
        (body.IsTrigger, body.Radius, body.Height) = (true, ColliderRadius, ColliderRadius * 2);
        Owner.Add<ShadowTrigger>();
        Owner.Add<ObstacleDetection>();
        SnapTo(new((int)m_info.m_pos.X, (int)m_info.m_pos.Z));
        mDead = m_info.m_HP <= 0 || (m_info.m_state & GameDefaultSet.DEAD_STATE) != 0;
        Helpers.playerData.HasArrivedDead = _hasFallen = mDead;
        if (mDead)
            FsmMachine.NextState(HeroPoseState.Dead());
        ListenToEvents();
        ListenToRiding();
        SetClothes(m_info.m_modelName, null, m_info.m_sex, 0);
        SwitchState(m_info.m_state);
        IUnitEffects.Current.On(Owner, "MainCercle", new(Space.Raise(default, 0.1f), default), once: false);
    }

    /// <summary>The map is loaded: the hero starts ticking.</summary>
    public void OnInit()
    {
        _isReady = true;
        SafeAreas.Check(this);
    }

    protected override void OnFrame()
    {
        if (!_isReady || SceneHelper.bIsChangeScene)
            return;
        if (Steering.Advance(Clock.Delta, At))
            RequestMove();
        // A step that was announced is finished in any state. The move state itself goes on to the next one.
        if (Next is not null && !FsmMachine.Is(CharacterStateType.MOVE_STATE))
            Glide(Clock.Delta);
        Slide();
        IHeroCasts.Current?.Tick(this);
        FsmMachine.Update(this);
        ResumeRide();
        AutoRealize.instance.FixedUpdateAsync();
    }

    protected override void OnDestroyed()
    {
        RemoveHead();
        base.OnDestroyed();
    }

    public override void SetClothesOver(bool complete)
    {
        base.SetClothesOver(complete);
        CheckTransparencyState(again: true);
        FsmMachine.GetState()?.ResetAnimat(this);
    }

    public override void OnEvent(string text)
    {
        if (text == "OnMountOver")
            Idle();
        else
            FsmMachine.OnEvent(this, text);
    }

    // Position

    /// <summary>Places the hero at once and cancels step, route, push and flinch. Fear continues.</summary>
    public void PlaceAt(Cell cell)
    {
        AutoRealize.instance.StopFindWay(false);
        if (Steering.Source != SteeringSource.Wander)
            Steering.ReleaseAll();
        _isFlinching = false;
        SnapTo(cell);
        if (!mDead)
            FsmMachine.NextState(Steering.Source == SteeringSource.Wander ? new MainCharacterMoveState() : HeroPoseState.Idle());
    }

    internal void SnapTo(Cell cell)
    {
        (At, Next) = (cell, null);
        _pushTarget = null;
        _slideFrom = null;
        m_info.m_pos = new(cell.X, 0, cell.Z);
        m_info.m_next_pos = default;
        Owner.Position = Define.CellToWorld(cell);
        if (_isReady)
            SafeAreas.Check(this);
        CheckTransparencyState();
    }

    /// <summary>The hero is see-through behind tall scenery, and an outline behind monsters.</summary>
    internal void CheckTransparencyState(bool again = false)
    {
        bool isCovered = MapControl.Instance.IsLucency(At.X, At.Z), isBehindMonster = Owner.Get<ShadowTrigger>() is { IsCovered: true };
        m_meshController.Live()?.SwitchMaterial(isCovered || isBehindMonster, again, isBehindMonster ? 2 : 1);
    }

    /// <summary>No step starts before the previous one has ended, even if a time sync has just set the clock back.</summary>
    internal long EarliestStepStart(long now) => now < _stepEndMs && _stepEndMs - now < MaxClockCorrectionMs ? _stepEndMs : now;

    /// <summary>Starts a step and sends it to the server.</summary>
    internal void BeginStep(Cell next, Direction way, MoveOrWalkState gait, c2gs_player_move message)
    {
        Next = next;
        _stepGait = gait;
        _slideFrom = null;
        m_info.m_next_pos = m_info.m_will_server_next_pos = new(next.X, 0, next.Z);
        m_info.m_dir = way.Vector;
        _stepEndMs = message.pos_infos.time;
        WinMain.c_moveProtocolTime = WinMain.C_LocalTimeMs;
        GatewayClient.Inst.Send(message);
    }

    /// <summary>Advances the current step; returns the seconds left over when it ends.</summary>
    internal float Glide(float seconds)
    {
        var goal = Define.CellToWorld(Next!.Value);
        float pace = MoveMessage.Pace(_stepGait, m_info.m_speed), far = Vector3.Distance(Owner.Position, goal);
        if (far > pace * seconds)
        {
            Owner.Position = Maths.Towards(Owner.Position, goal, pace * seconds);
            return 0;
        }
        FinishStep();
        return FsmMachine.m_nextState is null && pace > 0 ? seconds - far / pace : 0;
    }

    /// <summary>A pending flinch comes first, unless he casts; otherwise a cast may begin on this cell.</summary>
    void FinishStep()
    {
        SnapTo(Next!.Value);
        if (_isFlinching && !FsmMachine.IsOrWillBe(CharacterStateType.SKILL_STATE))
            FsmMachine.NextState(HeroPoseState.Hit());
        _isFlinching = false;
        IHeroCasts.Current?.Tick(this);
    }

    /// <summary>Moves the model after a charge, fastest at the start.</summary>
    void Slide()
    {
        if (_slideFrom is not { } from)
            return;
        _slideSeconds += Clock.Delta;
        Owner.Position = Maths.Lerp(from, GetRoleWorldPos(), MathF.Sqrt(_slideSeconds / ChargeSlideSeconds));
        if (_slideSeconds >= ChargeSlideSeconds)
            _slideFrom = null;
    }

    /// <summary>The nearest of the eight directions to the one he faces.</summary>
    internal Direction Facing => Direction.Toward(new(Owner.Forward.X, -Owner.Forward.Z)) ?? Direction.All[0];

    internal void Face(Direction way, bool atOnce)
    {
        var turned = Quaternion.CreateFromYawPitchRoll(float.DegreesToRadians(way.Yaw), 0, 0);
        Owner.Rotation = atOnce ? turned : Maths.Slerp(Owner.Rotation, turned, 1 - MathF.Pow(1 - TurningSpeed, Clock.Delta * 60));
        m_info.m_dir = way.Vector;
    }

    /// <summary>A living player stands on that cell.</summary>
    internal bool IsPlayerOn(Cell cell)
    {
        foreach (var player in PlayerManager.instance.All)
            if (!player.m_bDead && Round(player.m_info.m_pos) == cell)
                return true;
        return false;
    }

    internal static Cell Round(Vector3 cell) => new((int)MathF.Round(cell.X), (int)MathF.Round(cell.Z));

    /// <summary>False once a correction, a teleport or a later push has overruled the push to that cell.</summary>
    internal bool IsPushedTo(Cell cell) => _pushTarget == cell;

    // Ends of states

    /// <summary>The current state is over: move on if steered, else stand.</summary>
    internal void FinishState(bool keepsStance = false)
    {
        if (mDead || FsmMachine.m_nextState is not null)
            return;
        if (Steering.Source != SteeringSource.None)
            FsmMachine.NextState(new MainCharacterMoveState());
        else
            FsmMachine.NextState(keepsStance ? HeroPoseState.Stance() : HeroPoseState.Idle());
    }

    /// <summary>There is no next cell.</summary>
    internal void StopAtCell()
    {
        if (Steering.Source == SteeringSource.Route)
            Steering.Release(SteeringSource.Route);
        FsmMachine.NextState(HeroPoseState.Idle());
    }
}
