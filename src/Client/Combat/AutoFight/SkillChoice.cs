namespace Willowgate;

/// <summary>A skill of the bar that the player lets auto-fight use.</summary>
public readonly record struct BarSkill(int Slot, SkillDef Row)
{
    /// <summary>It can be cast now, or when the present cast ends.</summary>
    public bool IsReady { get; init; }

    /// <summary>The same so soon that a plain attack would not be over by then.</summary>
    public bool IsReadySoon { get; init; }

    /// <summary>The map or the server forbids it.</summary>
    public bool IsForbidden { get; init; }

    /// <summary>The hero has one of the buffs that it gives.</summary>
    public bool HasBuff { get; init; }

    /// <summary>A healing skill is used at or below this health, in percent.</summary>
    public int HealPercent { get; init; }

    public bool IsArea => Row.RangeType is CommonRangeType.ArcAlly or CommonRangeType.ArcEnemy or CommonRangeType.CircularRangeAlly
        or CommonRangeType.CircularRangeEnemy or CommonRangeType.HalfMoon or CommonRangeType.HotWall
        or CommonRangeType.CircularRangeAllPlayer;

    public bool IsAimed => Row.TargetType is CommonTargetType.UseOnATarget or CommonTargetType.MapUseAtSomePoint;
}

/// <summary>All that the choice of the next skill depends on.</summary>
public readonly record struct SkillSituation
{
    public required CommonEnum.Career_Type Career { get; init; }

    /// <summary>Those with a priority, the highest first.</summary>
    public required List<BarSkill> Skills { get; init; }

    /// <summary>Cells to the target.</summary>
    public int Distance { get; init; }

    /// <summary>How many enemies stand together at the target.</summary>
    public int Enemies { get; init; }

    public float HealthPercent { get; init; }
    public int Mana { get; init; }
    public bool HasAllPets { get; init; }
    public bool IsTargetCommon { get; init; }
    public bool HasTargetBothPoisons { get; init; }

    public bool IsPack => Enemies >= 2;
}

/// <summary>Chooses the slot that a player of the hero's career would cast next; 0 is the plain attack.</summary>
public static class SkillChoice
{
    const int MeleeReach = 1;

    delegate bool Rule(in SkillSituation now, in BarSkill skill);

    /// <summary>The table lets auto-fight choose it.</summary>
    public static bool IsCandidate(SkillDef row, CommonEnum.Career_Type career) =>
        row.m_sill_priority != -1 && !(career == CommonEnum.Career_Type.Warrior && row.m_autoJudge == (int)CommonAutoJudge.ActiveButtons);

    public static bool IsHealing(SkillDef row) => row.Family is 1301 or 1302;

    internal static bool IsPoison(SkillDef row) => row.Family is 1304 or 1313;

    public static int Next(in SkillSituation now) => now.Career switch
    {
        CommonEnum.Career_Type.Warrior => now.Distance > MeleeReach ? WarriorFromAfar(now) : First(now, WarriorUses)?.Slot ?? 0,
        CommonEnum.Career_Type.Master => Mage(now),
        _ => First(now, TaoistUses)?.Slot ?? 0,
    };

    /// <summary>He has mana for a skill at one enemy that is almost ready, so he waits for it instead of striking plainly.</summary>
    public static bool IsSkillFloor(in SkillSituation now)
    {
        foreach (var skill in now.Skills)
            if (skill is { IsReadySoon: true, IsForbidden: false, Row.TargetType: CommonTargetType.UseOnATarget }
                && !(skill.IsArea && !now.IsPack) && skill.Row.m_mp > 0 && skill.Row.m_mp < now.Mana && !IsPoison(skill.Row))
                return true;
        return false;
    }

    /// <summary>The ready skill of the highest priority that the rule accepts.</summary>
    static BarSkill? First(in SkillSituation now, Rule accepts)
    {
        foreach (var skill in now.Skills)
            if (skill.IsReady && CanHit(now, skill) && accepts(now, skill))
                return skill;
        return null;
    }

    /// <summary>An attack around the hero needs the target within its radius.</summary>
    static bool CanHit(in SkillSituation now, in BarSkill skill) =>
        skill.IsAimed || !skill.IsArea || skill.Row.Kind == CommonType.AddBuff || IsHealing(skill.Row)
            || now.Distance <= Math.Max(skill.Row.m_range, 1);

    static bool WarriorUses(in SkillSituation now, in BarSkill skill) => now.IsPack || !skill.IsArea;

    /// <summary>The longest reach; against a pack an area skill of a higher priority.</summary>
    static int WarriorFromAfar(in SkillSituation now)
    {
        BarSkill? longest = null;
        foreach (var skill in now.Skills)
            if (skill.IsReady && CanHit(now, skill) && (now.IsPack || skill.Row.Family != SkillFamily.HalfMoon)
                && skill.Row.m_distance_grid > (longest?.Row.m_distance_grid ?? -1))
                longest = skill;
        if (now.IsPack && First(now, static (in _, in skill) => skill.IsArea) is { } area
            && area.Row.m_sill_priority > longest?.Row.m_sill_priority)
            return area.Slot;
        return longest?.Slot ?? 0;
    }

    /// <summary>A missing buff by its priority; against a pack an area skill in reach, then another skill in
    /// reach; else a skill at one enemy.</summary>
    static int Mage(in SkillSituation now)
    {
        var single = First(now, static (in _, in skill) => skill.Row.Kind == CommonType.AddBuff ? !skill.HasBuff : !skill.IsArea);
        var area = now.IsPack ? First(now, static (in now, in skill) => skill.IsArea && Reaches(now, skill)) : null;
        var near = now.IsPack ? First(now, static (in now, in skill) => skill.Row.Kind != CommonType.AddBuff && Reaches(now, skill)) : null;
        bool isBuffFirst = single?.Row.Kind == CommonType.AddBuff && single.Value.Row.m_sill_priority >= (area?.Row.m_sill_priority ?? 0);
        return (isBuffFirst ? single : area ?? near ?? single)?.Slot ?? 0;
    }

    static bool Reaches(in SkillSituation now, in BarSkill skill) => !skill.IsAimed || skill.Row.m_distance >= now.Distance;

    static bool TaoistUses(in SkillSituation now, in BarSkill skill) => skill.Row switch
    {
        { TargetType: CommonTargetType.UseOnATarget, RangeType: CommonRangeType.CircularRangeEnemy } when !now.IsPack => false,
        var row when IsPoison(row) => !now.IsTargetCommon && !now.HasTargetBothPoisons,
        var row when IsHealing(row) => !skill.HasBuff && now.HealthPercent <= skill.HealPercent,
        { Kind: CommonType.AddBuff } => !skill.HasBuff,
        { Kind: CommonType.Summon } => !now.HasAllPets,
        _ => true,
    };
}
