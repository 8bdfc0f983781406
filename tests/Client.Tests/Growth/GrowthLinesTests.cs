using Willowgate.PracticeServer;
using Page = Willowgate.CharacterDetailPanelType;

namespace Willowgate.Tests.Growth;

public sealed class GrowthLinesTests : InGame
{
    const int Top = 10;

    void OpenPage(Page page)
    {
        UICharacter.OpenOwn(page);
        Wait(0.2);
    }

    /// <summary>Presses the button of the shown page up to the top, and holds each step against its table.</summary>
    void Climb(string window, Func<Ladder> ladder, RedDotType dot, Action? beforeStep = null)
    {
        while (ladder().Next is { } next)
        {
            beforeStep?.Invoke();
            var cost = Cells.Cost(next.Cost);
            var held = cost.Keys.ToDictionary(id => id, id => ItemManager.instance.GetPackageIDItemNum(id));
            Assert.True(RedDotManager.instance.Check(dot) && Sees($"{window}/actionDot"), $"{dot} is dark before level {next.Level}");
            Press($"{window}/action");
            Assert.Equal(next.Level, ladder().Level);
            Assert.All(cost, part => Assert.Equal(held[part.Key] - part.Value.count, ItemManager.instance.GetPackageIDItemNum(part.Key)));
        }
        Assert.False(RedDotManager.instance.Check(dot) || Sees($"{window}/action"));
        Assert.Equal("已满级", Read($"{window}/nextNotice"));
    }

    void ClimbLine(string window, int function, RedDotType dot) => Climb(window, () => Ladder.OfHero(function), dot);

    [Fact]
    public void Every_line_goes_from_nothing_to_the_top_and_stays_there_over_a_login()
    {
        Enter(SampleRole.Mage);
        OnServer(session =>
        {
            var state = session.Of<GrowthState>();
            state.Rows.Clear();
            state.Rank = 0;
        });
        Enter(SampleRole.Mage);
        Command("roll win");
        Command("money 1 9000000");

        OpenPage(Page.reincation);
        Climb("UICharacter", () => Ladder.OfRebirth(Helpers.PlayerInfo.m_reinLev), RedDotType.Character_Zs, () =>
        {
            Command("level 100");
            Wait(0.1);
        });
        Assert.Equal((90, 5), (Helpers.level, Helpers.PlayerInfo.m_reinLev));
        OpenPage(Page.neigong);
        ClimbLine("UICharacter", 26, RedDotType.Character_Ng);
        foreach (var ring in GodRing.All.Where(ring => ring.Function > 0))
        {
            OpenPage(ring.Page);
            ClimbLine("UICharacter", ring.Function, ring.Dot);
        }
        Open<UIJob>();
        Climb("UIJob", () => Ladder.OfRank(Helpers.PlayerInfo.m_jobLev), RedDotType.Job);
        foreach (var (window, first, dot) in new[] { ("UISiXiang", 27, RedDotType.Character_SX_ql), ("UIZijue", 31, RedDotType.Character_ZJ_tian) })
        {
            Open(window);
            for (int i = 0; i < 4; i++)
            {
                Press($"{window}/tab_{i + 1}");
                ClimbLine(window, first + i, dot + i);
            }
        }
        Open<UIBinghun>();
        foreach (var soul in WeaponSoul.All)
        {
            Press($"UIBinghun/sideTabs/tab_{soul.Number}");
            Assert.False(RedDotManager.instance.Check(soul.Dot(SoulLine.Star)));
            foreach (var line in (SoulLine[])[SoulLine.Stage, SoulLine.Level, SoulLine.Star])
            {
                Press($"UIBinghun/pageTabs/tab_{(int)line + 1}");
                ClimbLine("UIBinghun", soul.Function(line), soul.Dot(line));
            }
        }

        Enter(SampleRole.Mage);
        Assert.All(Enumerable.Range(26, 25), function => Assert.Equal(Top, Ladder.OfHero(function).Level));
        Assert.Equal((5, 6), (Helpers.PlayerInfo.m_reinLev, Helpers.PlayerInfo.m_jobLev));
    }

    /// <summary>What pays the first step of every ring no longer pays the second of the one that was raised.</summary>
    [Fact]
    public void The_reminder_of_the_rings_leads_to_one_that_is_still_due()
    {
        const string Icon = "UIMain/reminders/2;9";
        Enter(SampleRole.New);
        Array.ForEach(["task none", "level 70", "money 1 100000", "give 40013 2"], Command);
        for (int visit = 0; visit < 2; visit++)
        {
            Command("map 1002");
            Wait(2);
            Command("map 1001");
            Until(() => Sees(Icon), 10);
            Press(Icon);
            Assert.True(Sees("UICharacter/actionDot"), Read("UICharacter"));
            Press("UICharacter/action");
            Press("UICharacter/close");
        }
    }

    [Fact]
    public void What_is_missing_is_named_and_nothing_is_sent()
    {
        Enter(SampleRole.Mage);
        OpenPage(Page.baoji);
        ClearSent();
        Press("UICharacter/action");
        Assert.Contains("需要1转", Tips);

        OpenPage(Page.neigong);
        Command("money 1 0");
        Wait(0.2);
        Assert.Contains("|0/", Read("UICharacter/body/cost"), StringComparison.Ordinal);
        Assert.False(Sees("UICharacter/actionDot") || Find("UICharacter/body/cost").Get<CostLine>()!.IsAffordable);
        Press("UICharacter/action");
        Assert.Contains("金币不足", Tips);
        Assert.DoesNotContain(Sent<c2gs_npc_operator>(), request => request.operator_type is (int)NpcOperation.RaiseLine or (int)NpcOperation.RaiseInnerPower);
    }

    [Fact]
    public void A_rank_out_of_reach_is_refused_in_words_that_say_why()
    {
        Enter(SampleRole.Mage);
        OnServer(session => session.Of<GrowthState>().Rebirth = 0);
        Command("grow rank 4");
        Open<UIJob>();
        Press("UIJob/action");
        Assert.Contains("未达到晋升条件", Tips);
        Assert.Equal(4, Helpers.PlayerInfo.m_jobLev);
    }

    [Fact]
    public void Who_is_insured_five_times_pays_only_the_difference_to_ten_times()
    {
        Enter(SampleRole.Mage);
        OpenPage(Page.evoil);
        int held = ItemManager.instance.GetPackageIDItemNum((int)Purse.Gold);
        Press("UICharacter/five");
        Assert.Equal(held - 50, ItemManager.instance.GetPackageIDItemNum((int)Purse.Gold));
        Press("UICharacter/ten");
        Assert.Equal(held - 100, ItemManager.instance.GetPackageIDItemNum((int)Purse.Gold));
    }

    [Fact]
    public void A_rings_level_condition_is_not_read_as_rebirths()
    {
        Enter(SampleRole.Mage);
        Attribute_summaryDefManager.Load(
            new Attribute_summaryDef { m_id = 44801, m_tipy = 48, m_level = 1, m_consume = "1,1,0", m_strengthening_conditions = "23,50" });
        OpenPage(Page.kuangfeng);
        Press("UICharacter/action");
        Assert.Contains(Sent<c2gs_npc_operator>(), request => request is { operator_type: (int)NpcOperation.RaiseLine, content: "44801" });
    }

    [Fact]
    public void Pages_without_rows_in_their_tables_are_empty()
    {
        Enter();
        Attribute_summaryDefManager.Load();
        ReincarnationDefManager.Load();
        OfficialtitleDefManager.Load();
        ChibangDefManager.Load();
        LuckupgradeDefManager.Load();
        Fashion_costDefManager.Load();
        foreach (var page in Enum.GetValues<Page>().Where(page => page >= Page.sixiang && page is not (Page.mabi or Page.chaoma)))
        {
            OpenPage(page);
            Assert.False(Sees("UICharacter/action"), $"{page}");
        }
        foreach (string window in (string[])["UIJob", "UIWing", "UISiXiang", "UIBinghun"])
        {
            Open(window);
            Assert.Equal(("暂未开放", false), (Read($"{window}/nextNotice"), Sees($"{window}/action")));
        }
    }

    [Fact]
    public void A_souls_page_tab_loses_its_dot_with_the_money()
    {
        Enter();
        Open<UIBinghun>();
        Assert.True(Sees("UIBinghun/pageTabs/tab_2/dot"));
        Command("money 1 0");
        Until(() => !Sees("UIBinghun/pageTabs/tab_2/dot"));
    }

    [Fact]
    public void Only_a_rise_of_the_shown_line_is_a_success_and_the_button_outlives_a_silent_server()
    {
        Enter();
        OpenPage(Page.neigong);
        foreach (string line in (string[])["answer 0 999999 0", "answer 999 0 0", "grow 28 6"])
        {
            Command(line);
            Wait(0.2);
            Assert.False(Sees("UICharacter/成功"), line);
        }

        Command($"silent {nameof(c2gs_npc_operator)}");
        ClearSent();
        Press("UICharacter/action");
        Press("UICharacter/action");
        Assert.Single(Sent<c2gs_npc_operator>(), request => request.operator_type == (int)NpcOperation.RaiseInnerPower);
        Command("clear");
        Wait(SentRequests.TimeoutSeconds);
        Press("UICharacter/action");
        Assert.True(Sees("UICharacter/成功"));
        Assert.Equal(("当前等级:  5", "下一等级:  6"), (Read("UICharacter/nowCaption"), Read("UICharacter/nextCaption")));
    }

    [Fact]
    public void Every_dot_opens_its_page_and_a_sub_window_leads_back_to_its_page()
    {
        const string Pages = "UICharacter/pages/";
        (string Dots, string Opens)[] pages =
        [
            ("Character_Bless", Pages + "blessing"), ("Character_SX_", Pages + "sixiang"), ("Character_Zs", Pages + "rebirth"),
            ("Character_Ng", Pages + "innerPower"), ("Character_ZJ_", Pages + "zijue"), ("Character_BH_", "UIBinghun"),
            ("Character_SJ_", Pages + "rings"), ("Character_SZ_", Pages + "fashion"), ("Character_Sm", Pages + "devil"),
            ("Job", "UIJob"), ("Wing", "UIWing/title/神翼"), ("Mount", "UIWing/title/坐骑"),
        ];
        Enter();
        var dots = Enum.GetValues<RedDotType>().Where(type =>
            $"{type}".StartsWith("Character_") || type is RedDotType.Job or RedDotType.Wing or RedDotType.Mount);
        Assert.All(dots, dot =>
        {
            UIManager.instance.CloseAllUI();
            RedDotManager.instance.OpenUI(dot);
            Wait(0.1);
            Assert.Equal(pages.Single(page => $"{dot}".StartsWith(page.Dots, StringComparison.Ordinal)).Opens, pages.Single(page => Sees(page.Opens)).Opens);
        });

        OpenPage(Page.equipmentPanel);
        Press("UICharacter/HolyThings");
        Press("UICharacter/pageTabs/zijue");
        Press("UICharacter/go");
        Press("UIZijue/close");
        Assert.True(Sees("UICharacter/pages/zijue"));
        OpenPage(Page.neigong);
        Press("UICharacter/限时折扣");
        Press("UIRewardActivity/close");
        Assert.True(Sees("UICharacter/pages/innerPower"));
        Press("UICharacter/close");
        Open<UICharacter>();
        Assert.True(Sees("UICharacter/pages/equipment"));
    }

    [Fact]
    public void Another_player_is_shown_without_buttons_and_dots_until_the_window_closes()
    {
        Enter();
        var other = Server.Neighbours[4].Of<GrowthState>();
        Helpers.SeePlayer(Server.Neighbours[4].Id, BeforeSee_Type.Team);
        Until(() => Sees("UICharacter/pages/equipment"));
        var window = UIManager.instance.GetUI<UICharacter>()!;
        foreach (var page in Enum.GetValues<Page>().Where(page => page >= Page.sixiang))
        {
            window.OpenPanel(UICharacter.TabOf(page), page);
            Wait(0.2);
            Assert.False(((string[])["action", "go", "selfObj", "chooseBtn", "show", "_btnFollow", "dot"]).Any(name => Sees($"UICharacter/{name}")), $"{page}");
        }
        window.OpenPanel(UICharacter.CharacterTabType.Raintaion, Page.neigong);
        Assert.Equal($"当前等级:  {other.LevelOf(26)}", Read("UICharacter/nowCaption"));

        UIManager.instance.OpenFromHere(nameof(UIJob));
        Wait(0.3);
        Assert.Contains(OfficialtitleDefManager.GetDataByID(other.Rank)!.m_current_ID, Read("UIJob/nowCaption"));
        Open<UISocial>();
        Open<UICharacter>();
        Assert.False(UICharacter.IsLookOtherInfo);
        Until(() => Sees("UICharacter/sideTabs/Raintaion/dot"));
    }

    [Theory]
    [InlineData("6,100,1;7,200,1", false, "攻击:100-200")]
    [InlineData("6,100,1;7,200,1", true, "攻击:0-0")]
    [InlineData("2,25,2;26,250,10000;6,7,1", false, "生命上限: +12.5|暴击率: +2.5%|攻击: +7")]
    [InlineData("2,5,0;999,1,1", false, "生命上限: +0")]
    public void Attributes_are_written_as_lines(string cell, bool isZero, string lines) =>
        Assert.Equal(lines, string.Join('|', Reincarnation.GetAttrStrList(cell, isZero)));

    [Fact]
    public void A_cost_that_names_an_item_twice_asks_for_the_sum()
    {
        Enter();
        Assert.True(SynthesisDefManager.IsMatEnough("66,30,0;66,30,0", notify: false));
        Assert.False(SynthesisDefManager.IsMatEnough("66,30,0;66,31,0", notify: false));
    }

    [Fact]
    public void A_success_does_not_stay_for_the_next_line()
    {
        Enter(SampleRole.Mage);
        Command("roll win");
        Command("grow rebirth 5");
        OpenPage(Page.baoji);
        Press("UICharacter/action");
        Assert.True(Sees("UICharacter/success/成功"));
        PressDown("UICharacter/hushen");
        Release();
        Assert.False(Sees("UICharacter/success/成功"));
    }
}
