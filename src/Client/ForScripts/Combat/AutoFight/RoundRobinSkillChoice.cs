namespace Willowgate;

/// <summary>Another way to choose a taoist's skill: by reach, the longest first, and each choice starts one skill further
/// on. Auto-fight does not use it.</summary>
public sealed class RoundRobinSkillChoice : RoleStore<RoundRobinSkillChoice>
{
    int _start;

    public RoundRobinSkillChoice()
    {
        Listen(UIEventEnum.ControlKey_Stop, Restart);
        Listen(UIEventEnum.SkillBarChanged, Restart);
    }

    /// <summary>The slot to cast; 0 is the plain attack.</summary>
    public int DisSkillDsIndex(SkillSituation now)
    {
        var skills = now.Skills.OrderByDescending(static skill => skill.Row.m_distance_grid).Skip(_start);
        _start = _start + 1 < now.Skills.Count ? _start + 1 : 0;
        foreach (var skill in skills.Where(skill => !IsPassedOver(now, skill)))
        {
            if (EndsSearch(now, skill.Row))
                return 0;
            if (skill.IsReady && !(skill.Row.Kind == CommonType.AddBuff && skill.HasBuff) && (now.IsPack || !skill.IsArea))
                return skill.Slot;
        }
        return 0;
    }

    static bool IsPassedOver(SkillSituation now, BarSkill skill) => skill.Row switch
    {
        { Kind: CommonType.Move } or { Kind: CommonType.Hurt, TargetType: CommonTargetType.UseItOnYourSelf } =>
            skill.Row.m_range < now.Distance,
        var row when SkillChoice.IsHealing(row) => now.HealthPercent > skill.HealPercent,
        var row => SkillChoice.IsPoison(row) && now.HasTargetBothPoisons,
    };

    static bool EndsSearch(SkillSituation now, SkillDef row) => IsInvisibility(row) || (row.Kind == CommonType.Summon && now.HasAllPets);

    static bool IsInvisibility(SkillDef row) => row.Family is 1305 or 1311;

    void Restart() => _start = 0;
}
