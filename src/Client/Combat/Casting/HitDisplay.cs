namespace Willowgate;

/// <summary>Shows one hit report on its targets: reactions, numbers and hit effects.</summary>
static class HitDisplay
{
    /// <summary>The effects with a word of their own, in the order in which they appear.</summary>
    static readonly Effect_Type[] s_worded =
    [
        Effect_Type.Boom_Hit, Effect_Type.Suck_Blood, Effect_Type.Elude, Effect_Type.Role_Effect_bingdong, Effect_Type.Role_Effect_du,
        Effect_Type.Cut,
        Effect_Type.Rebound,
    ];

    /// <summary>The killed are dead from the report's arrival on, though they fall only when it is shown.</summary>
    public static void NoteDeaths(long caster, List<skill_effect> targets)
    {
        foreach (var target in targets)
            if (Find(target, Effect_Type.Dead) is not null)
                CharacterManager.instance.GetCharacter(target.targetid)?.OnDead(caster);
    }

    public static void Show(long caster, int skill, List<skill_effect> targets)
    {
        var row = SkillDefManager.GetDataByID(skill);
        if (row is { m_shake: 1 })
            SceneEventManager.instance.OnEvent(SceneEventEnum.Camera_Shake, row.m_shakeTime, row.m_shakeRange);
        var attacker = CharacterManager.instance.GetCharacter(caster) as MessageCharacterController;
        foreach (var target in targets)
        {
            if (CharacterManager.instance.GetCharacter(target.targetid) is not { } unit)
                continue;
            if (unit.mMainCharacter && attacker is { m_bDead: false } && IsAttack(row))
                HeroCasts.instance.BeatBack(attacker);
            React(unit, target, caster);
            ShowNumbers(unit, target, caster, skill);
            if (unit.mMainCharacter && attacker is PlayerBase && Find(target, Effect_Type.Hit) is not null)
                Helpers.instance.UpOrDownMount(false);
            if (row is not null && (Find(target, Effect_Type.Suck_Blood) ?? Find(target, Effect_Type.Rebound)) is null)
                unit.OnShowHitEffect(row);
            RaiseHealth(unit, isRevived: Find(target, Effect_Type.RecoverLife) is not null);
        }
        // A hero without health falls, also when no report names him. The health of one who is revived may come later.
        if (!targets.Exists(static target => Find(target, Effect_Type.RecoverLife) is not null))
            IHeroUnit.Current.RoleDeadState();
    }

    static bool IsAttack(SkillDef? row) =>
        row?.Kind is CommonType.Hurt or CommonType.CiShaJianFa or CommonType.Trap or CommonType.ShoulderDash
        or CommonType.BossAttack or CommonType.Fireball or CommonType.FireBang or CommonType.ThunderBolt or CommonType.SoulFireSign;

    static void React(CharacterBase unit, skill_effect target, long caster)
    {
        if (Find(target, Effect_Type.RecoverLife) is not null)
            unit.ResetAlive();
        else if (Find(target, Effect_Type.Dead) is not null || unit.m_info.m_HP <= 0)
        {
            unit.m_info.m_HP = 0;
            unit.OnAnimationDead(caster);
        }
        else if (Find(target, Effect_Type.HitAni) is not null)
            unit.OnHit(caster);
    }

    static void ShowNumbers(CharacterBase unit, skill_effect target, long caster, int skill)
    {
        if (Find(target, Effect_Type.Hit) is { } hit)
        {
            unit.OnShowDamage(hit.data, unit.mMainCharacter);
            if (unit.mMainCharacter)
                unit.HitMagicShield();
        }
        foreach (var kind in s_worded)
            if (Find(target, kind) is { } effect)
                unit.OtherEffect(effect, caster, skill);
        if (Find(target, Effect_Type.Boom_Hit) is not null)
            unit.PlayHurt();
    }

    static void RaiseHealth(CharacterBase unit, bool isRevived)
    {
        var info = unit.m_info;
        if (unit.mMainCharacter || isRevived)
            UIEventManager.instance.OnEvent(UIEventEnum.HeroHealth, info.m_HP, info.m_maxHP, info.m_ID);
        if (info.m_HP > 0 && GameGlobalData.instance.seleteCharacter == unit)
            UIEventManager.instance.OnEvent(UIEventEnum.TargetHealth, info.m_HP, info.m_maxHP, info.m_ID);
    }

    /// <summary>Of several effects of one type the last counts.</summary>
    static role_effect_info? Find(skill_effect target, Effect_Type kind)
    {
        for (int i = target.effects.Count - 1; i >= 0; i--)
            if (target.effects[i].effect_type == (int)kind)
                return target.effects[i];
        return null;
    }
}
