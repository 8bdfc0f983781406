namespace Willowgate;

/// A state of the hero.
public abstract class HeroState : CharacterState<CharacterStateType, MainCharacterController>
{
    /// Seconds since it began.
    protected float Since { get; private set; }

    public override void Enter(MainCharacterController hero) => ResetAnimat(hero);
    public override void Update(MainCharacterController hero) => Since += Clock.Delta;
}

public sealed class MainCharacterMachine : FSMMachine<MainCharacterController, HeroState>
{
    public MainCharacterMachine() => NextState(HeroPoseState.Idle());

    public bool Is(CharacterStateType kind) => GetState()?.KindOf(kind) ?? false;
    public bool IsAskedFor(CharacterStateType kind) => m_nextState?.KindOf(kind) ?? false;

    public void OnEvent(MainCharacterController hero, string text) => m_curState?.OnEvent(hero, text);
}

/// Stands there in some pose. It may end by itself: after a time, or when the figure says so. Who is not free cannot ride either.
public sealed class HeroPoseState(CharacterStateType kind, Pose pose, float lasts = float.PositiveInfinity, string endsWith = "", bool isFree = true) : HeroState
{
    const float FlinchLasts = 0.6f, StanceLasts = 3;
    const int ManCries = 2006, WomanCries = 2007;

    public static HeroPoseState Idle() => new(CharacterStateType.IDLE_STATE, Pose.Stand);
    public static HeroPoseState Stance() => new(CharacterStateType.FIGHT_IDLE_STATE, Pose.Stance, StanceLasts);
    public static HeroPoseState Hit() => new(CharacterStateType.HIT_STATE, Pose.Flinch, FlinchLasts, "HitOver", isFree: false);
    public static HeroPoseState Dead() => new(CharacterStateType.DEAD_STATE, Pose.Fall, isFree: false);
    public static HeroPoseState Gesture(int number) => new(CharacterStateType.COMMON_STATE, Pose.Gesture(number), isFree: false);

    public override CharacterStateType Kind => kind;
    public override bool IsCanMove() => isFree;
    public override bool IsCanSkill() => isFree;

    public override void Enter(MainCharacterController hero)
    {
        base.Enter(hero);
        if (!isFree)
            Helpers.instance.UpOrDownMount(false);
        if (kind == CharacterStateType.HIT_STATE)
            IUnitEffects.Current.PlaySound(hero.m_info.m_sex != 0 ? ManCries : WomanCries);
    }

    public override void ResetAnimat(MainCharacterController hero) => hero.Pose = pose;

    public override void Update(MainCharacterController hero)
    {
        base.Update(hero);
        if (Since >= lasts)
            hero.GoOn();
    }

    public override void OnEvent(MainCharacterController hero, string text)
    {
        if (endsWith.Length > 0 && text == endsWith)
            hero.GoOn();
    }
}

/// Slides to the cell to which a blow has sent him.
public sealed class MainCharacterPushMove(Cell to) : HeroState
{
    const float Slides = 0.15f, Lasts = 0.6f;

    Vector3 _from;

    public override CharacterStateType Kind => CharacterStateType.PUSH_MOVE_STATE;
    public override bool IsCanMove() => false;
    public override bool IsCanSkill() => false;

    public override void Enter(MainCharacterController hero)
    {
        _from = hero.Owner.Position;
        Helpers.instance.UpOrDownMount(false);
        base.Enter(hero);
    }

    public override void ResetAnimat(MainCharacterController hero) => hero.Pose = Pose.Flinch;

    public override void Update(MainCharacterController hero)
    {
        base.Update(hero);
        hero.Owner.Position = Maths.Lerp(_from, Define.CellToWorld(to), MathF.Sqrt(Since / Slides));
        if (Since >= Lasts)
            hero.GoOn();
    }

    public override void OnEvent(MainCharacterController hero, string text)
    {
        if (text == "HitOver" && Since >= Slides)
            hero.GoOn();
    }

    public override void Release(MainCharacterController hero) => hero.PutOn(to);
}
