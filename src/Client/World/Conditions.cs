namespace Willowgate;

/// <summary>A status condition: its effect, its look, and which of the hero's controls it locks.</summary>
readonly record struct Condition(long Bit, string Effect = "", string Material = "", Vector4? Tint = null, bool LocksStick = false,
    bool LocksSkills = false)
{
    static readonly Vector4 s_green = new(0, 1, 0, 1), s_red = new(1, 0, 0, 1);

    /// <summary>Where two rows set the same thing the later one wins.</summary>
    public static readonly Condition[] All =
    [
        new(GameDefaultSet.PARALYSIS_STATE, "FX_debuff_shihua", "mat_shihua_1", LocksStick: true, LocksSkills: true),
        new(GameDefaultSet.SHIELD_STATE, "fs_gyd_l"),
        new(GameDefaultSet.VIP_STATE),
        new(GameDefaultSet.PK_STATE),
        new(GameDefaultSet.greenPosion, "FX_debuff_lvdu", Tint: s_green),
        new(GameDefaultSet.TEAMLEADER_STATE),
        new(GameDefaultSet.INVISIBLE_STATE),
        new(GameDefaultSet.ATTACK_COLORCHANGE_STATE),
        new(GameDefaultSet.SKILL_CRAZY, "zs_kbsh"),
        new(GameDefaultSet.IMMOBILIZED, Material: "mat_dingshen_1", LocksStick: true, LocksSkills: true),
        new(GameDefaultSet.SILENCE, "FX_debuff_chenmo", LocksSkills: true),
        new(GameDefaultSet.cutting),
        new(GameDefaultSet.fear, "Fx_debuff_kongju", LocksStick: true, LocksSkills: true),
        new(GameDefaultSet.repel, LocksSkills: true),
        new(GameDefaultSet.treatment, "FX_debuff_jinliao"),
        new(GameDefaultSet.sarcasm, "FX_debuff_chaofeng"),
        new(GameDefaultSet.invincible),
        new(GameDefaultSet.notUseItem),
        new(GameDefaultSet.redPosion, "FX_debuff_hongdu", Tint: s_red),
        new(GameDefaultSet.fireBorn, "FX_debuff_ranshao"),
        new(GameDefaultSet.posion, "FX_debuff_zhongdu"),
        new(GameDefaultSet.frozon, "FX_debuff_bingdong", LocksStick: true),
        new(GameDefaultSet.dizziness, "FX_debuff_xuanyun", LocksStick: true, LocksSkills: true),
        new(GameDefaultSet.slowDown, "Fx_debuff_jiansu"),
        new(GameDefaultSet.disarm, "FX_debuff_jiaoxie"),
        new(GameDefaultSet.weakness),
        new(GameDefaultSet.seriouslyInjured, "FX_debuff_zhongshang"),
        new(GameDefaultSet.Lucency_STATE),
        new(GameDefaultSet.RAGING_FIRE_STATE),
    ];
}

/// <summary>How a character shows its conditions.</summary>
public abstract partial class CharacterBase
{
    /// <summary>Where condition effects are attached.</summary>
    static readonly EffectPlace s_onBody = new(Space.Raise(default, 0.3f), new(0, 0, 180), 0.35f);

    const float ShieldFlashSeconds = 1, ShieldBurstSeconds = 1;

    static readonly int s_shield = Array.FindIndex(Condition.All, static row => row.Bit == GameDefaultSet.SHIELD_STATE);

    SceneObject?[]? _effects;
    bool _areEffectsVisible = true;
    long _shown;

    bool Has(long bit) => (_shown & bit) != 0;

    public bool mIsParalysis => Has(GameDefaultSet.PARALYSIS_STATE);
    public bool mIsRagingFire => Has(GameDefaultSet.RAGING_FIRE_STATE);
    public bool mIsVIP => Has(GameDefaultSet.VIP_STATE);
    public bool mIsGreenPosion => Has(GameDefaultSet.greenPosion);
    public bool mIsTeamLeader => Has(GameDefaultSet.TEAMLEADER_STATE);
    public bool mIsAttackChange => Has(GameDefaultSet.ATTACK_COLORCHANGE_STATE);
    public bool mIsInvisible => Has(GameDefaultSet.INVISIBLE_STATE);
    public bool mIsPK => Has(GameDefaultSet.PK_STATE);
    public bool mIsShield => Has(GameDefaultSet.SHIELD_STATE);
    public bool mIsCrazy => Has(GameDefaultSet.SKILL_CRAZY);
    public bool mIsImmobilized => Has(GameDefaultSet.IMMOBILIZED);
    public bool mIsSilence => Has(GameDefaultSet.SILENCE);
    public bool mIsCutting => Has(GameDefaultSet.cutting);
    public bool mIsFear => Has(GameDefaultSet.fear);
    public bool mIsRepel => Has(GameDefaultSet.repel);
    public bool mIsTreatment => Has(GameDefaultSet.treatment);
    public bool mIsSarcasm => Has(GameDefaultSet.sarcasm);
    public bool mIsInvincible => Has(GameDefaultSet.invincible);
    public bool mIsNotUseItem => Has(GameDefaultSet.notUseItem);
    public bool mIsRedPosion => Has(GameDefaultSet.redPosion);
    public bool mIsFireBorn => Has(GameDefaultSet.fireBorn);
    public bool mIsPosion => Has(GameDefaultSet.posion);
    public bool mIsFrozon => Has(GameDefaultSet.frozon);
    public bool mIsDizziness => Has(GameDefaultSet.dizziness);
    public bool mIsSlowDown => Has(GameDefaultSet.slowDown);
    public bool mIsDisarm => Has(GameDefaultSet.disarm);
    public bool mIsWeakness => Has(GameDefaultSet.weakness);
    public bool mIsSeriouslyInjured => Has(GameDefaultSet.seriouslyInjured);
    public bool mIsLucency => Has(GameDefaultSet.Lucency_STATE);

    /// <summary>Sets all conditions at once, as bits of `GameDefaultSet`.</summary>
    public virtual void SwitchState(long mask)
    {
        m_info.m_state = mask;
        ShowConditions(mask);
    }

    /// <summary>Hides all conditions; the record keeps them.</summary>
    public void CloseAllStateEffect() => ShowConditions(0);

    private protected void ShowConditions(long mask)
    {
        long before = _shown;
        _shown = mask;
        ShowConditionEffects();
        if (before == mask)
            return;
        ApplyConditionLook();
        if (mMainCharacter)
            LockHero(before, mask);
        mBind?.Refresh();
    }

    /// <summary>Starts missing effects and ends those whose condition is over.</summary>
    void ShowConditionEffects()
    {
        if (_effects is null && _shown == 0)
            return;
        _effects ??= new SceneObject?[Condition.All.Length];
        for (int i = 0; i < _effects.Length; i++)
        {
            var row = Condition.All[i];
            if (!Has(row.Bit))
            {
                if (_effects[i].Live() is { } over)
                    EndEffect(over);
                _effects[i] = null;
            }
            else if (row.Effect.Length > 0 && _effects[i].Live() is null)
            {
                _effects[i] = IUnitEffects.Current.On(Owner, row.Effect, s_onBody, once: false);
                _effects[i]?.Active = _areEffectsVisible;
            }
        }
    }

    /// <summary>A hidden unit's effects are hidden too.</summary>
    private protected void SetEffectsVisible(bool on)
    {
        if (_areEffectsVisible == on)
            return;
        _areEffectsVisible = on;
        foreach (var effect in _effects ?? [])
            effect.Live()?.Active = on;
    }

    /// <summary>A shield plays its burst; other effects are destroyed at once.</summary>
    void EndEffect(SceneObject effect)
    {
        if (effect.Child("broken") is not { } shards || !DoesShieldBurst)
        {
            effect.DestroyNow();
            return;
        }
        ShowShield(effect, isHit: false);
        effect.Child("loop")?.Active = false;
        shards.Active = true;
        effect.Destroy(ShieldBurstSeconds);
    }

    /// <summary>Derives material, tint and animation speed from all conditions together.</summary>
    void ApplyConditionLook()
    {
        UpdateVisibility();
        if (m_meshController.Live() is not { } figure)
            return;
        string material = "";
        Vector4? tint = null;
        foreach (var row in Condition.All)
        {
            if (!Has(row.Bit))
                continue;
            if (row.Material.Length > 0)
                material = row.Material;
            tint = row.Tint ?? tint;
        }
        // An invisible hero is drawn see-through.
        figure.ShowCondition(material, tint, mIsLucency || (mMainCharacter && mIsInvisible));
        SetSpeed(_speed);
    }

    /// <summary>Shows or hides the model, considering every reason to hide it.</summary>
    protected virtual void UpdateVisibility() { }

    // The hero's locks

    static (bool LocksStick, bool LocksSkills) Locks(long mask)
    {
        bool stick = false, skills = false;
        foreach (var row in Condition.All)
            if ((mask & row.Bit) != 0)
                (stick, skills) = (stick | row.LocksStick, skills | row.LocksSkills);
        return (stick, skills);
    }

    /// <summary>A condition forbids casting.</summary>
    public bool AreSkillsLocked => _shown != 0 && Locks(_shown).LocksSkills;

    static void LockHero(long before, long now)
    {
        var (old, locks) = (Locks(before), Locks(now));
        var events = SceneEventManager.instance;
        bool Began(long bit) => (now & ~before & bit) != 0;
        bool Ended(long bit) => (before & ~now & bit) != 0;

        if (Began(GameDefaultSet.PARALYSIS_STATE))
            IHeroUnit.Current.Stop();
        if (old.LocksSkills != locks.LocksSkills)
            events.OnEvent(locks.LocksSkills ? SceneEventEnum.StopSkillControl : SceneEventEnum.StartSkillControl);
        if (old.LocksStick != locks.LocksStick)
            events.OnEvent(locks.LocksStick ? SceneEventEnum.StopJoyControl : SceneEventEnum.StartJoyControl);
        if (Began(GameDefaultSet.PARALYSIS_STATE) || Ended(GameDefaultSet.PARALYSIS_STATE))
            events.OnEvent(SceneEventEnum.PosionControl, Began(GameDefaultSet.PARALYSIS_STATE));
        if (Began(GameDefaultSet.fear) || Ended(GameDefaultSet.fear))
            UIEventManager.instance.OnEvent(UIEventEnum.HeroWanders, Began(GameDefaultSet.fear));
    }

    // The mage's shield

    /// <summary>Whether the shield bursts when it ends, or just vanishes.</summary>
    private protected virtual bool DoesShieldBurst => true;

    /// <summary>Flashes the shield, if there is one.</summary>
    public void HitMagicShield()
    {
        if (!mIsShield || _effects?[s_shield].Live() is not { } shield)
            return;
        ShowShield(shield, isHit: true);
        After(ShieldFlashSeconds, () =>
        {
            if (shield.IsAlive && mIsShield)
                ShowShield(shield, isHit: false);
        });
    }

    static void ShowShield(SceneObject shield, bool isHit)
    {
        shield.Child("hit")?.Active = isHit;
        shield.Child("loop")?.Active = !isHit;
    }
}
