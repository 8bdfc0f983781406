namespace Willowgate;

/// Casts of others and what comes of them, shown as soon as the server tells it.
static class CastMessages
{
    const int Damage = 2, Reels = 3, Dies = 5, Revives = 7;

    [MessageHandler]
    static void Processergs2c_use_skill(gs2c_use_skill message) =>
        (CharacterManager.instance.GetCharacter(message.casterid) as MessageCharacterController)?.Skill(message);

    [MessageHandler]
    static void Processergs2c_skill_effect(gs2c_skill_effect message)
    {
        foreach (var met in message.effectList)
            if (CharacterManager.instance.GetCharacter(met.targetid) is { } unit)
                foreach (var effect in met.effects)
                    Show(unit, effect, message);
    }

    static void Show(CharacterBase unit, role_effect_info effect, gs2c_skill_effect cast)
    {
        switch (effect.effect_type)
        {
            case Damage:
                unit.OnShowDamage(effect.data, unit == IHeroUnit.Current.Unit);
                unit.HitMagicShield();
                if (SkillDefManager.GetDataByID(cast.skillid) is { } row)
                    unit.OnShowHitEffect(row);
                break;
            case Reels: unit.OnHit(cast.casterid); break;
            case Dies: unit.OnDead(cast.casterid); break;
            case Revives: unit.ResetAlive(); break;
            default: unit.OtherEffect(effect, cast.casterid, cast.skillid); break;
        }
    }
}
