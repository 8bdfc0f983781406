namespace Willowgate.Tables;

/// <summary>What shortens a player's casts: milliseconds, and ten-thousandths of the cast's length.</summary>
public readonly record struct AttackSpeed(float Milliseconds, int Share);

/// <summary>A cast's length, the factor by which its clip runs faster, and the skill's cooldown.</summary>
public readonly record struct CastTimes(float Seconds, float Haste, float CooldownSeconds)
{
    const int DefaultCastMs = 1000, DefaultCountedMs = 100, DefaultCooldownMs = 350;
    const float MinSeconds = 0.05f;

    public static CastTimes Of(SkillDef row, AttackSpeed attackSpeed)
    {
        var settings = GlobalVariableDefManager.GetDataByID(1) ?? new();
        bool hasLength = row.m_animatingCD > 0;
        float whole = (hasLength ? row.m_animatingCD : DefaultCastMs) / 1000f;
        float seconds = Math.Max(whole * ShareLeft(hasLength ? row.m_animatingCD : DefaultCountedMs, attackSpeed, settings), MinSeconds);
        float cooldownShare = Array.Exists(Cells.Numbers(settings.m_skill_sp), entry => entry[0] == row.m_id)
            ? ShareLeft(hasLength ? row.m_animatingCD : DefaultCooldownMs, attackSpeed, settings)
            : 1;
        return new(seconds, whole / seconds, (row.m_cd > 0 ? row.m_cd * cooldownShare : DefaultCooldownMs) / 1000);
    }

    /// <summary>The fraction of that duration that remains after attack speed; never less than the global floor.</summary>
    static float ShareLeft(int length, AttackSpeed speed, GlobalVariableDef settings)
    {
        float saved = Math.Min(speed.Milliseconds + (long)length * speed.Share / 10000, length - settings.m_sp_min);
        return (length - Math.Max(saved, 0)) / length;
    }
}
