namespace Willowgate;

/// <summary>A state of the hero.</summary>
public abstract class HeroState : CharacterState<CharacterStateType, MainCharacterController>
{
    /// <summary>Seconds since it began.</summary>
    protected float ElapsedSeconds { get; private set; }

    public override void Enter(MainCharacterController hero) => ResetAnimat(hero);
    public override void Update(MainCharacterController hero) => ElapsedSeconds += Clock.Delta;
}

public sealed class MainCharacterMachine : FSMMachine<MainCharacterController, HeroState>
{
    public MainCharacterMachine() => NextState(HeroPoseState.Idle());

    public bool Is(CharacterStateType kind) => GetState()?.KindOf(kind) ?? false;
    public bool IsRequested(CharacterStateType kind) => m_nextState?.KindOf(kind) ?? false;
    public bool IsOrWillBe(CharacterStateType kind) => Is(kind) || IsRequested(kind);

    public void OnEvent(MainCharacterController hero, string text) => m_curState?.OnEvent(hero, text);
}

/// <summary>A state that holds a pose, optionally until a time-out or a clip event. One that allows no actions also dismounts.</summary>
public sealed class HeroPoseState(CharacterStateType kind, Pose pose, float durationSeconds = float.PositiveInfinity,
    string endEvent = "", bool allowsActions = true) : HeroState
{
    const float FlinchSeconds = 0.6f, StanceSeconds = 3, MountedIdleSeconds = 1;
    const int MaleHitSound = 2006, FemaleHitSound = 2007;

    public static HeroPoseState Idle() => new(CharacterStateType.IDLE_STATE, Pose.Stand);
    public static HeroPoseState Stance() => new(CharacterStateType.FIGHT_IDLE_STATE, Pose.Stance, StanceSeconds);
    public static HeroPoseState Hit() => new(CharacterStateType.HIT_STATE, Pose.Flinch, FlinchSeconds, "HitOver", allowsActions: false);
    public static HeroPoseState Dead() => new(CharacterStateType.DEAD_STATE, Pose.Fall, allowsActions: false);
    public static HeroPoseState MountedIdle() => new(CharacterStateType.ZUOJI_IDLE_START, Pose.Stand, MountedIdleSeconds);
    public static HeroPoseState Stunt() => new(CharacterStateType.SINGLE_STUNTSTATE, Pose.Flinch);

    public override CharacterStateType Kind => kind;
    public override bool IsCanMove() => allowsActions;
    public override bool IsCanSkill() => allowsActions;

    public override void Enter(MainCharacterController hero)
    {
        base.Enter(hero);
        if (!allowsActions)
            Helpers.instance.UpOrDownMount(false);
        if (kind == CharacterStateType.HIT_STATE)
            IUnitEffects.Current.PlaySound(hero.m_info.m_sex != 0 ? MaleHitSound : FemaleHitSound, hero.Owner);
    }

    public override void ResetAnimat(MainCharacterController hero) => hero.Pose = pose;

    public override void Update(MainCharacterController hero)
    {
        base.Update(hero);
        if (ElapsedSeconds >= durationSeconds)
            hero.FinishState();
    }

    public override void OnEvent(MainCharacterController hero, string text)
    {
        if (endEvent.Length > 0 && text == endEvent)
            hero.FinishState();
    }
}

/// <summary>A knock-back: the hero slides to a cell, facing the caster or, without one, the place he came from.
/// The slide begins after a delay.</summary>
public sealed class MainCharacterPushMove(Cell to, Cell? caster, float delaySeconds) : HeroState
{
    const float SlideSeconds = 0.15f, DurationSeconds = 0.6f;

    Vector3 _from;

    public override CharacterStateType Kind => CharacterStateType.PUSH_MOVE_STATE;
    public override bool IsCanMove() => false;
    public override bool IsCanSkill() => false;

    public override void Enter(MainCharacterController hero)
    {
        _from = hero.Owner.Position;
        var facing = (caster is { } cell ? Define.CellToWorld(cell) : _from) - Define.CellToWorld(to);
        if (facing.LengthSquared() > 1e-6f)
        {
            hero.Owner.Rotation = Maths.Look(facing);
            hero.m_info.m_dir = Maths.Normal(facing);
        }
        Helpers.instance.UpOrDownMount(false);
        base.Enter(hero);
    }

    public override void ResetAnimat(MainCharacterController hero) => hero.Pose = Pose.Flinch;

    public override void Update(MainCharacterController hero)
    {
        base.Update(hero);
        if (hero.IsPushedTo(to))
            hero.Owner.Position =
                Maths.Lerp(_from, Define.CellToWorld(to), MathF.Sqrt(Math.Max(ElapsedSeconds - delaySeconds, 0) / SlideSeconds));
        if (ElapsedSeconds >= DurationSeconds)
            hero.FinishState();
    }

    public override void OnEvent(MainCharacterController hero, string text)
    {
        if (text == "HitOver" && ElapsedSeconds >= delaySeconds + SlideSeconds)
            hero.FinishState();
    }

    public override void Release(MainCharacterController hero)
    {
        if (hero.IsPushedTo(to))
            hero.SnapTo(to);
    }
}
