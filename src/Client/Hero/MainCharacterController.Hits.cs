namespace Willowgate;

/// <summary>Whether a teleport that the player asked for is still due.</summary>
public enum TransferState { TransferStart, TransferEnd }

/// <summary>The steps of a teleport by a scroll that is used automatically.</summary>
public enum AutoTransferFlow { None, Start, End }

/// <summary>What happens to the hero: hits, pushes, death, revival and teleports.</summary>
public sealed partial class MainCharacterController
{
    /// <summary>The hero falls after this time-out if the killing blow is never shown.</summary>
    const float FallTimeoutSeconds = 4;

    const float TransferTimeoutSeconds = 3, ReopenAutoFightSeconds = 1;

    /// <summary>A teleport that comes later than this after a scroll has another cause.</summary>
    const float ScrollTimeoutSeconds = 5;

    /// <summary>So long he waits to hear where his charge has ended.</summary>
    const float ChargeTimeoutSeconds = 1.2f;

    /// <summary>A push waits for the caster's swing; only a charge pushes at once.</summary>
    const float PushDelaySeconds = 0.1f;

    /// <summary>A shield with more time left was dispelled, and plays no burst effect.</summary>
    const float ShieldBurstLeftSeconds = 2;

    const int MaleDeathSound = 2004, FemaleDeathSound = 2003;

    DelayedCall? _deadTask;
    bool _hasFallen;
    double _transferEnds, _chargeEnds, _reopensAutoFightUntil;

    /// <summary>Raised when the hero dies, and when the hero is revived. Static, since every map gets a new hero unit.</summary>
    public static event Action? Fell, Rose;

    /// <summary>A return scroll is in use.</summary>
    [Own] public bool useBackCityItem { get; set; }

    [Own] public TransferState currTransferState => Clock.Time < _transferEnds ? TransferState.TransferStart : TransferState.TransferEnd;

    private protected override bool DoesShieldBurst => IHeroCasts.Current?.ShieldSeconds is not > ShieldBurstLeftSeconds;

    public override void OnHit(long caster)
    {
        if (IsDeadOrDying || IsPushed || FsmMachine.IsOrWillBe(CharacterStateType.SKILL_STATE)
            || FsmMachine.Is(CharacterStateType.HIT_STATE))
            return;
        if (Next is null)
            FsmMachine.NextState(HeroPoseState.Hit());
        else
            _isFlinching = true;
    }

    public override void OnPushMove(long caster, Vector3 cell, int skill, Vector3 casterCell)
    {
        if (IsDeadOrDying)
            return;
        Next = null;
        _isFlinching = false;
        _slideFrom = null;
        _pushTarget = Round(cell);
        float delay = skill / 100 == SkillFamily.Charge ? 0 : PushDelaySeconds;
        FsmMachine.NextState(new MainCharacterPushMove(Round(cell), casterCell == default ? null : Round(casterCell), delay));
    }

    /// <summary>He has begun a charge. Only the server knows where it ends, so he makes no step until it says so.</summary>
    internal void AwaitCharge() => _chargeEnds = Clock.Time + ChargeTimeoutSeconds;

    /// <summary>The hero's own skill moves the hero. During the cast the model slides to the new cell.</summary>
    public override void OnSkillMove(Vector3 cell, int skill)
    {
        _chargeEnds = 0;
        var from = Owner.Position;
        SnapTo(Round(cell));
        if (!FsmMachine.Is(CharacterStateType.SKILL_STATE))
            return;
        Owner.Position = from;
        (_slideFrom, _slideSeconds) = (from, 0);
    }

    // Death

    /// <summary>The killing blow is known, but not shown yet.</summary>
    public override void OnDead(long caster)
    {
        if (mDead)
            return;
        mDead = true;
        _isFlinching = false;
        _deadTask = After(FallTimeoutSeconds, () => OnAnimationDead(0));
        HeroOrder.GiveUp();
        AutoRealize.instance.CloseReset();
        Steering.ReleaseAll();
        if ((_pushTarget ?? Next) is { } cell)
            SnapTo(cell);
        CharacterManager.instance.RaiseDied(this, caster);
    }

    public override void OnAnimationDead(long caster)
    {
        OnDead(caster);
        _deadTask?.Cancel();
        if (_hasFallen)
            return;
        _hasFallen = true;
        m_info.m_HP = 0;
        FsmMachine.NextState(HeroPoseState.Dead());
        IUnitEffects.Current.PlaySound(m_info.m_sex != 0 ? MaleDeathSound : FemaleDeathSound, Owner);
        CloseAllStateEffect();
        GameGlobalData.instance.mSeleteCharacter = null;
        SceneEventManager.instance.OnEvent(SceneEventEnum.CloseClickScreen);
        Fell?.Invoke();
    }

    public override void ResetAlive()
    {
        if (!mDead)
            return;
        _deadTask?.Cancel();
        mDead = _hasFallen = false;
        RestoreHealth();
        FsmMachine.NextState(HeroPoseState.Idle());
        Rose?.Invoke();
    }

    /// <summary>The dialog may have been lost while the player was away.</summary>
    protected override void OnFocus(bool focused)
    {
        if (!focused || !Helpers.playerData.HasNewConditions)
            return;
        Helpers.playerData.HasNewConditions = false;
        if (_hasFallen)
            CharacterManager.instance.RaiseHeroStillDead();
    }

    // Teleports

    public override void Teleport(Vector3 cell)
    {
        if (Clock.Time < _reopensAutoFightUntil)
        {
            _reopensAutoFightUntil = 0;
            UIEventManager.instance.OnEvent(UIEventEnum.ControlKeyEnd);
            After(ReopenAutoFightSeconds, static () => GameEntry.Event.CommonEvent.Dispatch((int)CommonEventEnum.OpenAutoFight));
        }
        SwitchTransferState(false);
        Travel.Release();
        AutoRealize.instance.CloseReset();
        HeroOrder.GiveUp();
        GameGlobalData.instance.mSeleteCharacter = null;
        PlaceAt(Round(cell));
    }

    /// <summary>True: a teleport was asked for, and no step begins until it comes.</summary>
    public void SwitchTransferState(bool isDue) => _transferEnds = isDue ? Clock.Time + TransferTimeoutSeconds : 0;

    /// <summary>A scroll is used by hand. It ends auto-fight; if that was on, it starts again where the scroll leads.</summary>
    public void CloseAutoFightAndRestore()
    {
        _reopensAutoFightUntil = AutoRealize.instance.AutoFightState ? Clock.Time + ScrollTimeoutSeconds : 0;
        AutoRealize.instance.CloseAutoFight();
    }

    /// <summary>Turns all 2D figures off.</summary>
    public static void Switch2dAnd3d()
    {
        var save = LocallySaveFile.instance;
        if (save.Me2D)
            save.Me2D = false;
        if (save.MeOtherRole2D)
            save.MeOtherRole2D = false;
        if (save.MeAllRole2D)
            save.MeAllRole2D = false;
    }
}
