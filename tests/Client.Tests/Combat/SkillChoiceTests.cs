using static Willowgate.Tables.CommonRangeType;
using static Willowgate.Tables.CommonTargetType;

namespace Willowgate.Tests.Combat;

public sealed class SkillChoiceTests
{
    const int Plain = 0;

    static BarSkill Skill(int slot, int family, CommonTargetType target, CommonRangeType range, int reach, CommonType kind = CommonType.Hurt) => new(slot, new()
    {
        m_id = family * 100 + 1, m_sill_priority = 10 - slot, m_type = (int)kind, m_targetType = (int)target, m_rangeType = (int)range,
        m_distance = reach, m_distance_grid = reach, m_range = 1, m_mp = 5,
    })
    { HealPercent = 80 };

    /// <summary>The slots named in `cooling` are not ready, and those in `buffs` have given their buff. A lower slot has the higher priority.</summary>
    static SkillSituation Situation(CommonEnum.Career_Type career, string cooling, string buffs, params BarSkill[] bar) => new()
    {
        Career = career,
        Skills = [.. bar.Select(skill => skill with { IsReady = !cooling.Contains($"{skill.Slot}"), HasBuff = buffs.Contains($"{skill.Slot}") })],
        Distance = 1, Enemies = 1, HealthPercent = 100, Mana = 100,
    };

    static SkillSituation Warrior(string cooling) => Situation(CommonEnum.Career_Type.Warrior, cooling, "",
        Skill(1, 1105, NoTarget, CircularRangeEnemy, 0), Skill(2, 1102, UseOnATarget, HalfMoon, 1),
        Skill(3, 1101, UseOnATarget, LinearRangeEnemy, 2), Skill(4, 1104, UseOnATarget, LinearRangeEnemy, 4));

    [Theory]
    [InlineData(1, 1, "", 3)]
    [InlineData(1, 3, "", 1)]
    [InlineData(1, 3, "1", 2)]
    [InlineData(1, 1, "34", Plain)]
    [InlineData(2, 1, "", 4)]
    [InlineData(2, 1, "34", Plain)]     // no whirl at an enemy out of its radius, no arc at one
    [InlineData(2, 2, "", 2)]
    public void A_warrior_uses_areas_on_packs_and_his_longest_reach_from_afar(int distance, int enemies, string cooling, int slot) =>
        Assert.Equal(slot, SkillChoice.Next(Warrior(cooling) with { Distance = distance, Enemies = enemies }));

    [Theory]
    [InlineData(3, 1, "", "", 1)]
    [InlineData(3, 3, "", "", 1)]
    [InlineData(3, 1, "", "1", 2)]
    [InlineData(3, 3, "", "1", 3)]
    [InlineData(5, 3, "", "1", 4)]
    [InlineData(7, 3, "", "1", 2)]
    [InlineData(3, 1, "2", "1", Plain)]
    public void A_mage_keeps_his_shield_up_and_answers_a_pack_with_an_area_in_reach(int distance, int enemies, string cooling, string buffs, int slot)
    {
        var now = Situation(CommonEnum.Career_Type.Master, cooling, buffs,
            Skill(1, 1201, UseItOnYourSelf, SingleTargetAlly, 0, CommonType.AddBuff), Skill(2, 1202, UseOnATarget, SingleTargetEnemy, 6),
            Skill(3, 1207, MapUseAtSomePoint, CircularRangeEnemy, 4), Skill(4, 1206, MapUseAtSomePoint, HotWall, 6));
        Assert.Equal(slot, SkillChoice.Next(now with { Distance = distance, Enemies = enemies }));
    }

    [Theory]
    [InlineData(1, 1)]
    [InlineData(3, 2)]
    public void Against_a_pack_a_mage_without_an_area_skill_prefers_a_skill_in_reach(int enemies, int slot)
    {
        var now = Situation(CommonEnum.Career_Type.Master, "", "",
            Skill(1, 1204, UseOnATarget, SingleTargetEnemy, 3), Skill(2, 1202, UseOnATarget, SingleTargetEnemy, 6));
        Assert.Equal(slot, SkillChoice.Next(now with { Distance = 5, Enemies = enemies }));
    }

    [Theory]
    [InlineData(80, 1, true, true, "", 1)]
    [InlineData(81, 1, true, true, "", 5)]
    [InlineData(100, 1, false, true, "", 2)]
    [InlineData(100, 1, true, false, "", 3)]
    [InlineData(100, 2, true, true, "", 4)]
    [InlineData(100, 1, true, true, "5", Plain)]
    public void A_taoist_heals_poisons_and_summons_only_when_that_is_of_use(int health, int enemies, bool isCommon, bool hasPets, string cooling, int slot)
    {
        var now = Situation(CommonEnum.Career_Type.Taoist, cooling, "",
            Skill(1, 1301, UseItOnYourSelfOrATarget, SingleTargetAlly, 6, CommonType.AddBuff),
            Skill(2, 1304, UseOnATarget, SingleTargetEnemy, 6, CommonType.AddBuff), Skill(3, 1306, NoTarget, SingleTargetAlly, 0, CommonType.Summon),
            Skill(4, 1308, UseOnATarget, CircularRangeEnemy, 6), Skill(5, 1303, UseOnATarget, SingleTargetEnemy, 6));
        Assert.Equal(slot, SkillChoice.Next(now with { HealthPercent = health, Enemies = enemies, IsTargetCommon = isCommon, HasAllPets = hasPets }));
    }

    [Fact]
    public void He_waits_for_a_skill_that_is_almost_ready_but_not_for_a_forbidden_or_unpayable_one()
    {
        var now = Warrior("1234");
        Assert.False(SkillChoice.IsSkillFloor(now));
        now = now with { Skills = [.. now.Skills.Select(skill => skill with { IsReadySoon = true })] };
        Assert.True(SkillChoice.IsSkillFloor(now));
        Assert.False(SkillChoice.IsSkillFloor(now with { Mana = 0 }));
        Assert.False(SkillChoice.IsSkillFloor(now with { Skills = [.. now.Skills.Select(skill => skill with { IsForbidden = true })] }));
    }
}
