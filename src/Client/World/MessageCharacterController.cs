namespace Willowgate;

// What a unit does next, the strongest first:
// - Death replaces all that waits, and a dead unit takes no order until it is revived.
// - A push ends the path. Only death or another push replaces it; a cast that comes meanwhile waits behind it.
// - A cast, growing, the fighting stance and a gesture replace what is requested and queued.
//   A unit that walks takes no stance, and its gesture waits until it stands.
// - A flinch comes only while no cast runs and no push, flinch or cast is requested.
// - A move replaces the path and ends a cast or a pose; only a push, a flinch or a requested cast comes first.
//   A stop close by places the unit at once.
// After each state comes what was requested, else the rest of the path, else the gesture that waits, else idling.

/// <summary>A character that goes only where the server sends it.</summary>
public abstract partial class MessageCharacterController : CharacterBase
{
    /// <summary>A stop within this many world units places the unit without walking.</summary>
    const float SnapDistance = 0.05f;

    readonly Queue<ActionNode> m_actionQueue = new();
    bool _isPlaying;
    RoleActionDef? _gesture;

    [Own] public bool m_bDead { get; private set; }

    /// <summary>The gait of its present move.</summary>
    [Own] public MoveOrWalkState move_state { get; set; } = MoveOrWalkState.Run;

    [Own] public MessageCharacterMachine m_machine { get; } = new();

    internal CharacterMovePath MovePath { get; } = new();

    /// <summary>Keeps running past its target cell until the next one is sent.</summary>
    internal virtual bool Extrapolates => false;

    /// <summary>Turns instantly instead of smoothly.</summary>
    internal virtual bool TurnsAtOnce => false;

    /// <summary>A revival counts before its state has begun.</summary>
    bool IsDeadOrDying => m_machine.m_nextState is null
        ? m_machine.Is(CharacterStateType.DEAD_STATE)
        : m_machine.IsRequested(CharacterStateType.DEAD_STATE);

    private protected virtual SceneObject Root => UnitRoot.instance.Owner;

    /// <summary>Names and places the scene object; the model is loaded later.</summary>
    internal void Place()
    {
        Owner.Name = $"{m_info.m_objType}_{m_info.m_ID}";
        Owner.SetParent(Root);
        SnapTo(m_info.m_pos);
        // The other conditions show with his figure.
        ShowConditions(m_info.m_state & GameDefaultSet.INVISIBLE_STATE);
        if ((m_info.m_state & GameDefaultSet.DEAD_STATE) != 0 || (IsPlayer && m_info.m_HP <= 0))
            SpawnDead();
    }

    protected override void OnFrame()
    {
        if (m_actionQueue.Count > 0)
            DequeueAction();
        else
            _isPlaying = false;
        if (m_machine.m_curState is RemoteState state && !IsPushRequested)
            state.Frame(this, Clock.Delta);
        UpdateCover();
    }

    protected override void OnStep() => m_machine.Update(this);

    /// <summary>The first queued action starts at once, later ones at their time; one per frame.</summary>
    void DequeueAction()
    {
        if (IsPushRequested || (_isPlaying && m_actionQueue.Peek().m_time >= WinMain.C_LocalTimeMs))
            return;
        _isPlaying = true;
        RequestState(m_actionQueue.Dequeue().m_state);
    }

    bool IsPushRequested => m_machine.IsRequested(CharacterStateType.PUSH_MOVE_STATE);

    /// <summary>A flinch, push or cast waits to be entered; moves and stops do not replace it.</summary>
    bool IsActionRequested =>
        IsPushRequested || m_machine.IsRequested(CharacterStateType.HIT_STATE) || m_machine.IsRequested(CharacterStateType.SKILL_STATE);

    void RequestState(RemoteState state)
    {
        var replaced = m_machine.m_nextState as RemoteState;
        m_machine.NextState(state);
        replaced?.Skip(this);
    }

    /// <summary>Requests a state and clears the queue. Only a requested push is kept, and comes first.</summary>
    void ReplaceQueue(RemoteState state)
    {
        ClearQueue();
        if (IsPushRequested && state.Kind is not (CharacterStateType.DEAD_STATE or CharacterStateType.PUSH_MOVE_STATE))
            m_actionQueue.Enqueue(new(state, WinMain.C_LocalTimeMs));
        else
            RequestState(state);
    }

    void ClearQueue()
    {
        while (m_actionQueue.TryDequeue(out var action))
            action.m_state.Skip(this);
        _isPlaying = false;
        _gesture = null;
    }

    /// <summary>The current state is over. Next comes a requested state, else the rest of the path,
    /// else a waiting gesture or idle.</summary>
    internal void FinishState(PoseState? rest = null)
    {
        m_machine.IsOver = true;
        if (m_machine.m_nextState is not null)
            return;
        if (!MovePath.IsDone)
        {
            RequestState(OtherMoveState.Instance);
            return;
        }
        RequestState(_gesture is { } row ? new OtherCommonAnimState(row) : rest ?? PoseState.Idle);
        _gesture = null;
    }

    // Moving

    /// <summary>A move from cell to cell, with the server's times in milliseconds. It replaces the current path.</summary>
    public virtual void Move(Vector3 from, Vector3 to, long start, long end, MoveOrWalkState gait) => FollowPath(from, to, isEnd: false);

    private protected void FollowPath(Vector3 from, Vector3 to, bool isEnd)
    {
        if (m_bDead || IsDeadOrDying)
            return;
        MovePath.AddNode(from, to, isEnd);
        if (m_machine.m_nextState is null ? !m_machine.Is(CharacterStateType.MOVE_STATE) : !IsActionRequested)
            RequestState(OtherMoveState.Instance);
    }

    /// <summary>Places the unit on that cell if it is near, else walks it there.</summary>
    public virtual void Stop(Vector3 from, Vector3 to, long start, long end, float rotate)
    {
        if (m_bDead || IsDeadOrDying)
            return;
        to = new(MathF.Round(to.X), to.Y, MathF.Round(to.Z));
        if (Vector3.Distance(Owner.Position with { Y = 0 }, CharacterMovePath.World(to)) > SnapDistance)
            FollowPath(m_info.m_pos, to, isEnd: true);
        else if (!IsPushRequested)
        {
            SnapTo(to);
            if (!IsActionRequested && (m_machine.Is(CharacterStateType.MOVE_STATE) || m_machine.IsRequested(CharacterStateType.MOVE_STATE)))
                RequestState(PoseState.Idle);
        }
    }

    /// <summary>Speed in world units per second.</summary>
    internal virtual float Pace(Vector3 place, Vector3 goal) => m_info.m_speed;

    internal virtual void OnArrived() { }

    /// <summary>Places the unit at once; by default this also ends its path.</summary>
    internal void SnapTo(Vector3 cell, bool endsPath = true)
    {
        m_info.m_pos = m_info.m_next_pos = cell;
        Owner.Position = CharacterMovePath.World(cell);
        if (!endsPath)
            return;
        MovePath.Cancel();
        OnArrived();
    }

    public override void Teleport(Vector3 cell)
    {
        (m_machine.m_curState as RemoteState)?.CancelSlide();
        ClearQueue();
        if (!IsDeadOrDying)
            RequestState(PoseState.Idle);
        SnapTo(cell);
    }

    internal void Face(Vector3 cell) => Turn(cell, 0);

    /// <summary>Faces a cell, rounded to the nearest of the eight directions.</summary>
    internal void FaceSnapped(Vector3 cell) => Turn(cell, 45);

    void Turn(Vector3 cell, float stepDegrees)
    {
        var way = CharacterMovePath.World(cell) - Owner.Position with { Y = 0 };
        if (way.LengthSquared() < 1e-6f)
            return;
        m_info.m_dir = Maths.Normal(way);
        float yaw = float.RadiansToDegrees(MathF.Atan2(way.X, way.Z));
        Owner.Angles = new(0, stepDegrees > 0 ? MathF.Round(yaw / stepDegrees) * stepDegrees : yaw, 0);
    }

    // Other states

    public virtual void Skill(gs2c_use_skill cast)
    {
        if (m_bDead || SkillDefManager.GetDataByID(cast.skillid) is not { } row || IgnoresSkill(row))
            return;
        ReplaceQueue(new OtherSkillState(row, cast.targetid, cast.time));
    }

    private protected virtual bool IgnoresSkill(SkillDef row) => false;

    public void Idle()
    {
        if (!m_bDead && !IsActionRequested)
            RequestState(PoseState.Idle);
    }

    public void FightIdle()
    {
        if (!m_bDead && MovePath.IsDone && !m_machine.IsRequested(CharacterStateType.SKILL_STATE))
            ReplaceQueue(PoseState.Stance);
    }

    public void Grow()
    {
        if (!m_bDead && !IsDeadOrDying)
            ReplaceQueue(PoseState.Grow);
    }

    /// <summary>The gesture of a moving unit waits until it stands.</summary>
    public void OtherActionPlay(RoleActionDef row)
    {
        if (m_bDead)
            return;
        if (!MovePath.IsDone)
            _gesture = row;
        else
            ReplaceQueue(new OtherCommonAnimState(row));
    }

    private protected void EndGesture()
    {
        _gesture = null;
        if (m_machine.Is(CharacterStateType.COMMON_STATE) || m_machine.IsRequested(CharacterStateType.COMMON_STATE))
            Idle();
    }

    public override void OnHit(long caster)
    {
        if (!m_bDead && !m_machine.Is(CharacterStateType.SKILL_STATE) && !IsActionRequested)
            RequestState(new OtherHitState(caster));
    }

    public override void OnPushMove(long caster, Vector3 cell, int skill, Vector3 casterCell)
    {
        if (m_bDead || IsDeadOrDying)
            return;
        MovePath.Cancel();
        ReplaceQueue(new OtherPushMove(new(casterCell, cell)));
    }

    public override void OnSkillMove(Vector3 cell, int skill)
    {
        if ((m_machine.m_nextState as OtherSkillState ?? m_machine.m_curState as OtherSkillState) is not { } cast)
            return;
        MovePath.Cancel();
        cast.SetMovePos(cell);
    }

    public override void OnEvent(string text) => m_machine.OnEvent(this, text);

    internal void ShowTrail(bool on) => m_meshController.Live()?.OpenOrHideGhost(on);

    /// <summary>Length of the cast clip in seconds; 0 until it plays.</summary>
    internal float CastLength =>
        m_meshController.Live()?.Animator is { } animator && animator.State.Contains("cast", StringComparison.Ordinal)
        ? animator.StateLength
        : 0;
}
