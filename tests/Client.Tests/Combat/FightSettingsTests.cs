namespace Willowgate.Tests.Combat;

public sealed class FightSettingsTests : InFight
{
    /// <summary>The automatic skills on the settings page, with their ticks.</summary>
    Dictionary<string, bool> Ticks => FindAll("UISetting/skillToggle")
        .ToDictionary(static row => Read(row)["自动释放".Length..], static row => row.Get<Toggle>()!.Value);

    void OpenPage(string page)
    {
        Open<UISetting>();
        Press("UISetting/tabs/" + page);
    }

    [Fact]
    public void Whoever_switches_repeated_attacks_off_strikes_once_more_at_most()
    {
        EnterWastes(SampleRole.Warrior);
        Spawn(Dummy);
        Press(Button(0));
        Wait(3);
        OpenPage("战斗");
        ClearSent();
        Press("UISetting/togAutoDoubleHit");
        Wait(5);
        Assert.InRange(Sent<c2gs_use_skill>().Count, 0, 1);
    }

    [Fact]
    public void The_tick_of_an_automatic_skill_stays_with_it_wherever_it_lies()
    {
        EnterWastes(SampleRole.Mage);
        OpenPage("战斗");
        Press("UISetting/自动释放法盾");
        int shield = SlotOf(SkillFamily.MagicShield), storm = SlotOf(SkillFamily.IceStorm);
        Skills.SetAllShowSlot(shield, Skills.AllShowSlot[storm]);
        Step();
        Assert.Equal(new Dictionary<string, bool> { ["法盾"] = true, ["冰暴"] = false }, Ticks);
        Skills.SetAllShowSlot(storm, -1);
        Step();
        Assert.Equal(new Dictionary<string, bool> { ["冰暴"] = false }, Ticks);
    }

    [Fact]
    public void A_press_on_a_skills_name_unticks_it_and_its_slider_only_slides()
    {
        Enter(SampleRole.Taoist);
        OpenPage("挂机");
        var heal = Skills.GetSlotSkill(SlotOf(1301))!.m_info;
        Drag($"UISetting/{heal.m_name}/thumb", 200, 0);
        Assert.Equal((100, true), (HealThresholds.Of(heal.m_id), SkillSettingSaveFile.instance.IsAllowed(heal)));
        Press($"UISetting/{heal.m_name}");
        Assert.False(SkillSettingSaveFile.instance.IsAllowed(heal));
        Press($"UISetting/{heal.m_name}/selectObj");
        Assert.True(SkillSettingSaveFile.instance.IsAllowed(heal));
    }

    [Theory]
    [InlineData("战斗", "自动释放燃刃")]
    [InlineData("挂机", "燃刃")]
    public void What_he_learns_meanwhile_appears_on_the_open_page(string page, string skill)
    {
        Enter(SampleRole.New);
        Command("task none");
        OpenPage(page);
        Assert.False(Sees("UISetting/" + skill));
        Command("level 8");
        Until(() => Sees("UISetting/" + skill), 3);
        Assert.False(Sees("UISetting/empty"));
    }
}
