using Willowgate.PracticeServer;

namespace Willowgate.Tests.Guilds;

public sealed class GuildBuildingTests : GuildTest
{
    [Fact]
    public void Donations_fill_the_funds_that_raise_guild_building_and_bonus_and_pay_for_a_skill()
    {
        OpenGuild(SampleRole.Warrior, "tab_4", "donate", "card1/give", "card1/give", "card1/give");
        Assert.Equal((3_060_000, 3150, false), (Store.m_fund, Store.m_roleDevote, Sees("UIGuild/donation")));

        Use("raiseGuild", "shopCard/raise");
        Assert.Contains("20万", Question);
        DoubleClick($"UICommonHint/{UIHelper.GetOkWord()}");
        Assert.Single(Sent<c2gs_level_up_leaguebuilding>());
        Assert.True(Sees("UIGuild/升级成功"));
        Assert.Equal(("4级", "3级", "1860000"), (Read("UIGuild/summary/level"), Read("UIGuild/shopCard/level"), Read("UIGuild/summary/funds")));

        Use("bonusCard/enter", "固本/m_upBtn");
        Confirm();
        Assert.Equal("生命+240", Read("UIGuild/row/m_curAttr"));
        Use("back", "skillCard/enter", "row/raise");
        Confirm();
        Assert.Equal(("2%+40", "3050"), (Read("UIGuild/row/m_curAttr"), Read("UIGuild/contribution")));

        Receive(new gs2c_league_open_building_skill { skill_ids = { 9999, 201 } });
        Assert.Single(FindAll("UIGuild/row"));
    }

    [Fact]
    public void A_price_beyond_the_funds_has_a_colour_of_its_own()
    {
        OpenGuild(SampleRole.Warrior, "tab_4");
        Assert.Equal(Colour("summary/levelCost"), Colour("shopCard/cost"));
        Tell("guild fund 200000");
        Assert.NotEqual(Colour("summary/levelCost"), Colour("shopCard/cost"));

        Vector4 Colour(string price) => Find($"UIGuild/{price}").Get<Label>()!.Color;
    }

    [Fact]
    public void A_free_step_is_not_the_top_level_and_without_a_top_level_the_server_decides()
    {
        OpenGuild(SampleRole.Warrior, "tab_4");
        LeagueBuildingDefManager.Load(new LeagueBuildingDef { m_id = 1, m_type = 1, m_level = 3, m_up_need_lv = Store.m_shopLv });
        GlobalVariableDefManager.Load(new GlobalVariableDef { m_id = 1 });
        Tell("guild fund 200000");
        Assert.Equal(("升级需资金 0", "已满级"), (Read("UIGuild/shopCard/cost"), Read("UIGuild/bonusCard/cost")));
        Use("raiseGuild");
        Assert.Single(Sent<c2gs_level_up_league>());
    }

    [Fact]
    public void The_next_day_brings_new_donations_whether_or_not_the_server_says_so()
    {
        OpenGuild(SampleRole.Warrior, "tab_4", "donate", "card1/give", "card1/give", "card1/give");
        Wait(0.5);
        Use("donate");
        Assert.Equal("今日还可捐献 0 次", Read("UIGuild/donation/left"));
        Tell($"day {Server.Day + 1}");
        Assert.Equal("今日还可捐献 3 次", Read("UIGuild/donation/left"));
        Use("card1/give", "card1/give", "card1/give");
        Assert.Equal(6, Sent<c2gs_devote_league>().Count);
        Wait(0.5);

        OnServer(session => session.Of<Membership>().Donations = 1);
        Use("donate");
        Assert.Equal("今日还可捐献 2 次", Read("UIGuild/donation/left"));
    }

    [Fact]
    public void The_guild_that_he_has_joined_rises_by_a_step_a_day()
    {
        Enter(SampleRole.New);
        Command("task none");
        Command("level 20");
        Open<UIGuild>();
        Use("一键申请");
        Until(() => Store.m_haveGuild);
        List<string> steps = [];
        for (int day = 0; day < 6; day++)
        {
            Tell($"day {Server.Day + 1}");
            steps.Add($"{Store.m_fund / 10_000} {Store.m_cjgInfos.Sum(static bonus => bonus.m_lv)} {Store.m_shopLv}");
        }
        Assert.Equal(["290 6 2", "280 7 2", "270 8 2", "260 9 2", "250 10 2", "230 10 3"], steps);
    }

    [Fact]
    public void Bonuses_and_skills_count_in_the_attributes_until_the_role_leaves()
    {
        const int MaxHealth = 2, Attack = 6, Defence = 12;
        OpenGuild(SampleRole.Warrior, "tab_4", "bonusCard/enter", "固本/m_upBtn");
        int health = Attribute(MaxHealth), attack = Attribute(Attack), defence = Attribute(Defence);
        Confirm();
        Assert.True(Attribute(MaxHealth) >= health + 120);
        Use("back", "skillCard/enter", "row/raise");
        Confirm();
        Assert.True(Attribute(Attack) > attack + 20);
        Assert.Equal((defence, 150), (Attribute(Defence), OnServer(session => session.Of<Membership>().ExperienceBonus)));

        Tell("guild expel");
        Assert.True(Attribute(MaxHealth) < health && Attribute(Attack) < attack && Attribute(Defence) < defence);
        Assert.Equal(Attribute(MaxHealth), Hero.m_info.m_maxHP);

        int Attribute(int id) => OnServer(session => session.Of<Membership>().Progress.Attributes[id]);
    }

    [Fact]
    public void Unknown_bonuses_and_no_skills_leave_pages_that_say_so_and_the_steward_is_walked_to()
    {
        OpenGuild(SampleRole.Warrior, "tab_4", "bonusCard/enter");
        Receive(new gs2c_league_lv_cjg { old_id = 101, new_id = 9999 });
        Assert.Equal((4, "3000000"), (FindAll("UIGuild/row").Count, $"{Store.m_fund}"));
        var record = OnServer(session => session.Of<Membership>().Record()!);
        record.league_props.Clear();
        Receive(new gs2c_get_league_info { league = record });
        Assert.True(Sees("UIGuild/empty"));
        Use("back", "skillCard/enter");
        Receive(new gs2c_league_open_building_skill());
        Assert.True(Sees("UIGuild/empty"));

        Use("back", "steward");
        Assert.False(IsOpen<UIGuild>());
        Until(() => OpenWindows.Any(window => Sees($"{window}/帮会总管") && window.Contains("Npc", StringComparison.OrdinalIgnoreCase)), seconds: 30);
    }

    [Fact]
    public void The_shop_sells_for_contribution_and_asks_once_when_its_time_has_passed()
    {
        OpenGuild(SampleRole.Warrior, "tab_4", "shopCard/enter", "帮会秘卷/buy");
        Assert.Equal("guild.contribution", Find("UIBuy/m_totalPrice/icon").Get<Sprite>()!.Picture);
        Assert.Equal("剩余 5", Read("UIBuy/note"));
        Find("UIBuy/picker").Get<CountPicker>()!.Set(2, 1, 5);
        Press("UIBuy/m_buy");
        Assert.Equal(("3", "2760", 2), (Read("UIGuild/row#4/m_num"), Read("UIGuild/contribution"), UIHelper.GetItemNumber(70002)));
        Assert.Equal((1, true), (FindAll("UIGuild/m_selete").Count, Sees("UIGuild/row#4/m_selete")));

        Tell("clock 23:59:58");
        ClearSent();
        Wait(6, frame: 0.1);
        Assert.Equal((1, "5"), (Sent<c2gs_get_leagueshop_items>().Count, Read("UIGuild/row#4/m_num")));

        Command($"silent {nameof(c2gs_get_leagueshop_items)}");
        var stale = new gs2c_get_leagueshop_items { refresh_time = 1, league_shop_items = { new league_shop_item { shop_id = 1, item_data_id = 999_999 } } };
        for (int i = 0; i < 3; i++)
        {
            Receive(stale);
            Wait(1.5, frame: 0.1);
            Command("clear");
        }
        Assert.Equal((2, true), (Sent<c2gs_get_leagueshop_items>().Count, Sees("UIGuild/empty")));
    }

    /// <summary>Each step mends what the one before was refused for.</summary>
    [Fact]
    public void Upgrades_are_refused_in_their_order_and_send_nothing()
    {
        Enter(SampleRole.Mage);
        Wait(0.5);
        ClearSent();
        var (skill, bonus) = (PerBonusData.Of(109)!, CollecBonusData.Of(103)!);
        Func<GuildUpgrade> shop = () => GuildUpgrade.Of(GuildBuilding.Shop), ofSkill = () => GuildUpgrade.Of(skill), ofBonus = () => GuildUpgrade.Of(bonus);
        (Action Prepare, Func<GuildUpgrade> Upgrade, int Refusal)[] cases =
        [
            (() => Store.m_level = 6, GuildUpgrade.OfGuild, 80000021),
            (() => { Store.SetRole(1); Store.m_shopLv = 6; }, shop, 920103),
            (() => Store.m_shopLv = 5, shop, 80000021),
            (() => (Store.m_shopLv, Store.m_fund) = (2, 199_999), shop, 920102),
            (() => Store.m_fund = bonus.m_upNeed, ofBonus, 920105),
            (() => Store.m_collecBouns = 4, ofBonus, 920104),
            (() => (Helpers.PlayerInfo.m_level, Store.m_roleDevote, Helpers.playerData.m_coin) = (1, 0, 0), ofSkill, 920107),
            (() => Store.m_personBouns = 5, ofSkill, 920108),
            (() => Helpers.PlayerInfo.m_level = skill.playerLv, ofSkill, 920109),
            (() => Store.m_roleDevote = skill.devoteCost, ofSkill, 920114),
            (() => Helpers.playerData.m_coin = skill.coinCost, ofSkill, 920115),
        ];
        foreach (var (prepare, upgrade, refusal) in cases)
        {
            Until(() => Tips.Length == 0);
            prepare();
            upgrade().Begin();
            Wait(0.5);
            string asked = IsOpen<UICommonHint>() ? Question : "";
            if (asked.Length > 0)
                Confirm();
            Assert.Contains(string.Format(Helpers.Language(refusal), skill.playerLv), asked + Tips);
        }
        Assert.DoesNotContain(Sent<IMessage>(), request => request.GetType().Name.Contains("league", StringComparison.Ordinal));
    }
}
