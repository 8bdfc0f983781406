using Willowgate.PracticeServer;

namespace Willowgate.Tests.Combat;

public sealed class SkillBookTests : InGame
{
    static MainCharacterSkills Skills => MainCharacterSkills.instance;
    static int[] Families => [.. Skills.AllShowSlot.Take(9).Select(id => id / 100)];

    [Fact]
    public void The_arranged_bar_is_the_same_after_a_new_login()
    {
        Enter(SampleRole.Warrior);
        Assert.Equal([1001, 1101, 1102, 1103, 1106, 1107, 1104, 1105, 1109], Families);
        Open<UISkill>();
        Press("UISkill/穿云刺/raise");
        Assert.Contains("技能强化成功", Tips);
        Assert.Equal("穿云刺+3", Read("UISkill/curSkillName"));

        Press("UISkill/回风斩/lockBtn");
        Drag("UISkill/回风斩/skillicon", "UISkill/allShowKuang_8");
        Drag("UISkill/allShowKuang_1/icon", "UISkill/allShowKuang_5");
        Press("UISkill/燃刃/puBtn");
        Assert.Contains("请先选择要放入的栏位", Tips);
        Press("UISkill/allShowKuang_4/icon");
        Press("UISkill/燃刃/puBtn");
        int[] arranged = [1001, 1107, 0, 1106, 1103, 1101, 1104, 1105, 1102];
        Assert.Equal(arranged, Families);

        Enter(SampleRole.Mage);
        Enter(SampleRole.Warrior);
        Assert.Equal(arranged, Families);
        Assert.Equal(110103, Skills.AllShowSlot[5]);
    }

    /// <summary>Their texts promise a share of all damage, however strong the skill is.</summary>
    [Fact]
    public void What_raises_damage_by_a_percentage_raises_that_of_a_strong_skill_as_much()
    {
        const int Cleave = 110403, Mastery = 115103, MasteryPercent = 11, Added = 2000, AddedPercent = 20;
        Enter(SampleRole.New);
        Array.ForEach(["task none", "level 19", "spawn 80004", $"learn {Cleave}"], Command);
        int plain = Strike();
        Command($"learn {Mastery}");
        Assert.Equal(plain * (100 + MasteryPercent) / 100, Strike(), 1.0);
        OnServer(static session => session.Of<SkillBook>().SetDamageBonus("test", [(Cleave, Added)]));
        Assert.Equal(plain * (100 + MasteryPercent) * (100 + AddedPercent) / 10_000, Strike(), 1.0);

        int Strike() => OnServer(static session =>
        {
            var fights = session.Server.Shared<Fights>();
            var target = session.Server.Shared<Population>().Entities.Last(static entity => entity is MonsterEntity { Row.m_id: 80004 });
            int before = target.Health;
            fights.Dice = new(1);
            fights.Strike(session, target, SkillDefManager.GetDataByID(Cleave)!);
            return before - target.Health + target.Defence;
        });
    }

    [Fact]
    public void A_press_that_slips_on_an_icon_chooses_its_skill_or_its_slot()
    {
        const float Slip = 9;
        Enter(SampleRole.Warrior);
        Open<UISkill>();
        Drag("UISkill/燃刃/skillicon", Slip, 0);
        Assert.StartsWith("燃刃", Read("UISkill/curSkillName"), StringComparison.Ordinal);
        Drag("UISkill/allShowKuang_4/icon", Slip, 0);
        Press("UISkill/燃刃/puBtn");
        Assert.Equal(1103, Families[4]);
    }

    [Fact]
    public void What_is_arranged_quickly_or_without_a_connection_reaches_the_server()
    {
        Enter(SampleRole.Warrior);
        Open<UISkill>();
        Drag("UISkill/allShowKuang_1/icon", "UISkill/allShowKuang_5");
        Drag("UISkill/allShowKuang_5/icon", "UISkill/allShowKuang_1");
        Drag("UISkill/allShowKuang_1/icon", "UISkill/allShowKuang_5");
        AssertServerHasBar();

        Server.Command("drop 0");
        MainCharacterSkills.instance.SetAllShowSlot(3, -1);
        SkillMessages.SendSlot(110301, -1);
        Until(() => IsInWorld, 60);
        Wait(2);
        AssertServerHasBar();

        void AssertServerHasBar()
        {
            var known = OnServer(static session => session.Of<SkillBook>().Entries.ToDictionary(static entry => entry.Row.Group, static entry => entry.Slot));
            Assert.All(Skills.SkillDic.Values.Where(static skill => skill is { m_isLearn: true, IsPassivitySkill: false }),
                skill => Assert.Equal((skill.m_info.m_name, skill.m_slotIndexAllShow), (skill.m_info.m_name, known[skill.m_info.Group])));
        }
    }

    [Fact]
    public void Levels_and_books_teach_skills()
    {
        Enter(SampleRole.New);
        Command("task none");
        Assert.Equal([1001, 1101, 0], Families[..3]);
        Command("level 4");
        Until(() => Sees("SkillBar/slot2"));

        Command("level 30");
        Command("give 30011 1");
        Settle();
        ItemActions.Use(ItemManager.instance.GetPackageIDItem(30011)[0]);
        Settle();
        Assert.Equal([1001, 1101, 1102, 1103, 1106, 1107, 1104, 0, 0], Families);
        Assert.True(Skills.Find(115101)!.m_isLearn);
    }

    [Fact]
    public void A_book_that_came_too_early_is_offered_at_its_level()
    {
        Enter(SampleRole.New);
        Command("task none");
        Command("level 29");
        Command("give 30011");
        Assert.False(IsOpen<UISkillTips>());
        Command("level 30");
        Assert.True(IsOpen<UISkillTips>());
    }

    /// <summary>The story gives him one, and its card goes after ten seconds.</summary>
    [Fact]
    public void A_holy_pet_whose_offer_he_has_let_pass_is_offered_at_the_next_level()
    {
        const int Egg = 40301;
        Enter(SampleRole.New);
        Command("task none");
        Command("level 20");
        Command($"give {Egg} 2");
        Wait(10.5, frame: 0.1);
        Assert.False(IsOpen<UISkillTips>());
        Command("level 21");
        Press("UISkillTips/accept");
        Assert.True(MainCharacterBuffs.instance.HaveBuff(ItemDefManager.data[Egg].m_param1));
        Command("level 22");
        Assert.False(IsOpen<UISkillTips>());
    }

    /// <summary>The story gives books just before its lessons.</summary>
    [Fact]
    public void A_book_can_be_read_while_a_lesson_masks_the_screen()
    {
        Enter(SampleRole.New);
        Command("task none");
        Command("level 35");
        Command("task 50027");
        Until(static () => UGuideData.instance.IsGuideIng);
        Command("give 30012");
        Press("UISkillTips/accept");
        Assert.True(Skills.Find(ItemDefManager.data[30012].m_param1)!.m_isLearn);
    }

    [Fact]
    public void A_book_is_no_longer_offered_when_its_skill_was_learned_from_another()
    {
        const int Book = 30011;
        Enter(SampleRole.New);
        Command("task none");
        Command("level 30");
        Command($"give {Book} 2");
        Assert.True(IsOpen<UISkillTips>());
        ItemActions.Use(ItemManager.instance.GetPackageIDItem(Book)[^1]);
        Settle();
        Assert.Single(ItemManager.instance.GetPackageIDItem(Book));
        Assert.False(IsOpen<UISkillTips>());
    }

    /// <summary>The taoist has more skills than buttons.</summary>
    [Theory]
    [InlineData(SampleRole.Warrior)]
    [InlineData(SampleRole.Mage)]
    [InlineData(SampleRole.Taoist)]
    public void All_that_auto_fight_casts_is_on_the_bar_of_a_grown_role(SampleRole role)
    {
        Enter(role);
        var missing = Skills.SkillDic.Values.Where(static skill => skill is { m_isLearn: true, IsPassivitySkill: false, m_slotIndexAllShow: < 0 });
        Assert.All(missing, static skill => Assert.True(skill.m_info.m_sill_priority < 0, skill.m_info.m_name));
    }

    [Fact]
    public void Who_comes_back_to_his_career_still_has_its_skills()
    {
        Enter();
        var before = Learned();
        foreach (int career in (int[])[2, 1])
        {
            Assert.NotEmpty(before);
            GatewayClient.Inst.Send(new c2gs_change_career { career = career });
            Until(() => OnServer(session => session.Of<Role>().Career) == career);
            Enter(SampleRole.Mage);
            Enter();
            Assert.Equal(career == 1, before.SetEquals(Learned()));
        }

        static HashSet<(int Id, int Slot)> Learned() =>
            [.. Skills.SkillDic.Values.Where(static skill => skill.m_isLearn).Select(static skill => (skill.m_info.m_id, skill.m_slotIndexAllShow))];
    }

    [Fact]
    public void Who_comes_back_outside_the_town_is_reminded_again()
    {
        const int Wastes = 30001;
        foreach (var role in new[] { SampleRole.Warrior, SampleRole.Mage, SampleRole.Warrior })
        {
            Enter(role);
            Until(static () => ReminderStore.instance.Due.Contains(BottomRemindType.Skill), 5);
            Command($"map {Wastes}");
            Until(static () => GameGlobalData.instance.mapData.m_mapID == Wastes && !SceneHelper.bIsChangeScene);
        }
    }

    /// <summary>On a slow line the bag comes after the main screen.</summary>
    [Fact]
    public void The_dot_of_the_main_screen_follows_a_bag_that_comes_anew()
    {
        Enter(SampleRole.Warrior);
        Assert.True(Sees("UIMain/skill/dot"));
        Push(new gs2c_bag_items { type = BagType.Materials });
        Until(static () => !Sees("UIMain/skill/dot"), 3);
        OnServer(static session => session.Of<Bag>().SendAll(BagKind.Materials));
        Until(static () => Sees("UIMain/skill/dot"), 3);
    }

    [Fact]
    public void A_dot_leads_to_a_passive_skill_that_can_be_raised()
    {
        Enter(SampleRole.New);
        Array.ForEach(["task none", "level 30", "money 1 2000", "give 30001 3"], Command);
        Open<UISkill>();
        Assert.True(Sees("UISkill/passive/dot"));
        Press("UISkill/passive");
        Assert.Contains("妖兽掉落", Read("UISkill/materialNote"));
        Press("UISkill/刀法精通/raise");
        Assert.False(Sees("UISkill/passive/dot"));
    }

    [Fact]
    public void A_refused_raise_changes_nothing()
    {
        Enter(SampleRole.Warrior);
        Assert.True(RedDotManager.instance.Check(RedDotType.SkillUpgrade));
        int[] bar = [.. Skills.AllShowSlot];
        Command($"refuse {nameof(c2gs_level_up_skill)} 1");
        Open<UISkill>();
        DoubleClick("UISkill/穿云刺/raise");
        Assert.Single(Sent<c2gs_level_up_skill>());
        Assert.Equal(bar, Skills.AllShowSlot);
    }
}
