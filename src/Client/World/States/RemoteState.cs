namespace Willowgate;

/// <summary>A state of a server-driven unit. It sends nothing.</summary>
public abstract class RemoteState : CharacterState<CharacterStateType, MessageCharacterController>
{
    /// <summary>True while requested states must wait for this one to end. Death, pushes and hits never wait.</summary>
    public virtual bool BlocksNextState(MessageCharacterController unit) => false;

    /// <summary>Per-frame movement.</summary>
    public virtual void Frame(MessageCharacterController unit, float seconds) { }

    /// <summary>The state was requested, but is replaced before it was entered. Applies what must not be lost.</summary>
    public virtual void Skip(MessageCharacterController unit) { }

    /// <summary>The server has placed the unit elsewhere: the state no longer writes its position.</summary>
    public virtual void CancelSlide() { }
}

/// <summary>A state that is little more than a pose.</summary>
public class PoseState(CharacterStateType kind, Pose pose) : RemoteState
{
    public static readonly PoseState Idle = new(CharacterStateType.IDLE_STATE, Pose.Stand);
    public static readonly PoseState Stance = new(CharacterStateType.FIGHT_IDLE_STATE, Pose.Stance) { DurationSeconds = 3 };
    public static readonly PoseState Grow = new(CharacterStateType.GROW_STATE, Pose.Grow) { DurationSeconds = 2 };

    public override CharacterStateType Kind => kind;

    public float DurationSeconds { get; init; } = float.PositiveInfinity;

    /// <summary>The clip's event that ends it earlier.</summary>
    public string EndEvent { get; init; } = "";

    public override bool BlocksNextState(MessageCharacterController unit) => EndEvent.Length > 0 && !unit.m_machine.IsOver;

    public override void Enter(MessageCharacterController unit) => unit.Pose = pose;

    public override void Update(MessageCharacterController unit)
    {
        if (unit.m_machine.ElapsedSeconds >= DurationSeconds)
            unit.FinishState();
    }

    public override void OnEvent(MessageCharacterController unit, string text)
    {
        if (EndEvent.Length > 0 && text == EndEvent)
            unit.FinishState();
    }

    public override void ResetAnimat(MessageCharacterController unit) => unit.Pose = pose;
}

/// <summary>A flinch.</summary>
public sealed class OtherHitState : PoseState
{
    const int MaleHitSound = 2006, FemaleHitSound = 2007;

    readonly long _caster;

    public OtherHitState(long caster) : base(CharacterStateType.HIT_STATE, Pose.Flinch) =>
        (_caster, DurationSeconds, EndEvent) = (caster, 0.6f, "HitOver");

    public override void Enter(MessageCharacterController unit)
    {
        base.Enter(unit);
        var info = unit.m_info;
        if (info.m_configID != MonsterBase.TrainingDummy && CharacterManager.instance.GetCharacter(_caster) is { } attacker)
            unit.Face(attacker.m_info.m_pos);
        IUnitEffects.Current.PlaySound(info.m_objType is OBJECT_TYPE.NTYPE_MONSTER or OBJECT_TYPE.NTYPE_PET ? info.m_hitMusicID
            : info.m_sex != 0 ? MaleHitSound : FemaleHitSound, unit.Owner);
    }
}

/// <summary>A gesture with its effect; lasts until another state is requested.</summary>
public sealed class OtherCommonAnimState(RoleActionDef row) : PoseState(CharacterStateType.COMMON_STATE, Pose.Gesture(row.m_animationID))
{
    internal static readonly EffectPlace EffectPlace = new(Space.Raise(default, 0.25f), new(0, 0, 180), 0.3f);

    SceneObject? _effect;

    public override void Enter(MessageCharacterController unit)
    {
        unit.UnderTheMount();
        base.Enter(unit);
        if (row.m_texiao.Length > 0)
            _effect = IUnitEffects.Current.On(unit.Owner, row.m_texiao, EffectPlace, once: false);
    }

    /// <summary>Nobody sees the effect of a hidden player.</summary>
    public override void Frame(MessageCharacterController unit, float seconds) =>
        _effect.Live()?.Active = unit.resObj is { Active: true };

    public override void OnEvent(MessageCharacterController unit, string text)
    {
        if (EmbraceAfter(text) is { } embrace)
            unit.Pose = embrace;
    }

    /// <summary>An embrace's second clip starts at an event of the first, which has brought the partners together.</summary>
    internal static Pose? EmbraceAfter(string clipEvent) => clipEvent switch
    {
        "HugAnimPlay" => Pose.Embrace(1),
        "PrincessHugAnimPlay" => Pose.Embrace(2),
        "KissAnimPlay" => Pose.Embrace(3),
        _ => null,
    };

    public override void Release(MessageCharacterController unit)
    {
        _effect?.DestroyNow();
        _effect = null;
    }
}
