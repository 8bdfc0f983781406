using Willowgate.PracticeServer;
using Page = Willowgate.CharacterDetailPanelType;

namespace Willowgate.Tests.Growth;

public sealed class GrowthPagesTests : InGame
{
    static GamePlayerInfo Info => Helpers.PlayerInfo;

    List<string> Contents(NpcOperation operation) =>
        [.. Sent<c2gs_npc_operator>().Where(request => request.operator_type == (int)operation).Select(request => request.content)];

    void OpenPage(Page page)
    {
        UICharacter.OpenOwn(page);
        Wait(0.2);
    }

    void TrainUpTo(string devil, int level)
    {
        Press($"UINewDevil/{devil}/auto");
        Type("UINewDevil/target/field", $"{level}");
        Press("UINewDevil/dialog/yes");
    }

    [Fact]
    public void A_devil_trains_to_its_target_one_request_at_a_time_and_stops_without_material_or_answer()
    {
        Enter();
        Command("roll lose");
        Open<UINewDevil>();
        TrainUpTo("devil_4", 2);
        Until(() => !Sees("UINewDevil/取消自动"));
        Assert.Equal("Lv.2", Read("UINewDevil/devil_4/level"));
        Assert.Equal(Enumerable.Repeat("2", 12), Contents(NpcOperation.TrainDevil));

        Command($"silent {nameof(c2gs_npc_operator)}");
        ClearSent();
        TrainUpTo("devil_4", 9);
        Press("UINewDevil/devil_2/train");
        Wait(SentRequests.TimeoutSeconds);
        Assert.Single(Contents(NpcOperation.TrainDevil));
        Assert.False(Sees("UINewDevil/取消自动"));

        Command("clear");
        OnServer(session => session.TryPay(new Goods(40012, (int)session.CountOf(40012) - 2), new Goods(40015, 897)));
        ClearSent();
        Press("UINewDevil/tick_1");
        TrainUpTo("devil_2", 9);
        Until(() => !Sees("UINewDevil/取消自动"));
        Assert.Equal(Enumerable.Repeat("5;40012", 4), Contents(NpcOperation.TrainDevil));
        Assert.Contains("消耗不足", Tips);
    }

    [Fact]
    public void The_record_that_the_window_asks_for_is_not_the_answer_to_an_attempt()
    {
        Enter();
        Command("roll win");
        Command($"late {gs2c_get_smalldevil_data.Id} 3000");
        Open<UINewDevil>();
        TrainUpTo("devil_4", 1);
        Until(() => !Sees("UINewDevil/取消自动"));
        Wait(4);
        Assert.Equal(["2"], Contents(NpcOperation.TrainDevil));
        Assert.Equal("Lv.1", Read("UINewDevil/devil_4/level"));

        UIManager.instance.CloseAllUI();
        Open<UINewDevil>();
        Press("UINewDevil/devil_4/train");
        Until(() => Sees("UINewDevil/success") || Sees("UINewDevil/failure"));
        Assert.True(Sees("UINewDevil/success"));
    }

    [Fact]
    public void Automatic_training_shows_its_results_on_its_own_page_only()
    {
        Enter();
        Open<UINewDevil>();
        TrainUpTo("devil_4", 9);
        foreach (int tab in (int[])[2, 3, 1])
        {
            Press($"UINewDevil/sideTabs/tab_{tab}");
            Assert.Equal(tab == 1, Sees("UINewDevil/成功") || Sees("UINewDevil/失败"));
        }
    }

    [Fact]
    public void A_target_that_was_reached_while_it_was_being_chosen_costs_no_attempt()
    {
        Enter();
        Command("roll win");
        Open<UINewDevil>();
        Server.Invoke(() => Server.HoldsRequests = true);
        Press("UINewDevil/devil_4/train");
        Press("UINewDevil/devil_4/auto");
        Server.Invoke(() => Server.HoldsRequests = false);
        Until(() => Read("UINewDevil/devil_4/level") == "Lv.1");
        Press("UINewDevil/dialog/yes");
        Wait(2);
        Assert.Equal(["2"], Contents(NpcOperation.TrainDevil));
    }

    [Fact]
    public void A_devil_trains_on_after_a_lost_connection()
    {
        Enter();
        Command("roll lose");
        Command($"late {gs2c_get_smalldevil_data.Id} 700");
        Open<UINewDevil>();
        TrainUpTo("devil_4", 1);
        Until(() => Contents(NpcOperation.TrainDevil).Count > 0);
        Server.Command("drop 0");
        Until(() => Sees("UINewDevil/devil_4/Lv.1"), 60);
    }

    [Fact]
    public void A_devil_trains_on_when_the_line_breaks_between_two_attempts()
    {
        Enter();
        Command("roll lose");
        Open<UINewDevil>();
        TrainUpTo("devil_4", 1);
        Server.Command("silent node");
        Server.Command("drop 0");
        Until(() => ClientSession.IsRestoring);
        Wait(0.5);
        Server.Command("clear");
        Until(() => Sees("UINewDevil/devil_4/Lv.1"), 60);
    }

    [Fact]
    public void A_devil_trains_though_the_page_was_opened_anew_before_the_last_attempt_was_answered()
    {
        Enter();
        Command("roll win");
        Open<UINewDevil>();
        Command($"late {gs2c_get_smalldevil_data.Id} 4000");
        Press("UINewDevil/devil_1/train");
        Press("UINewDevil/close");
        Open<UINewDevil>();
        TrainUpTo("devil_4", 1);
        Until(() => Sees("UINewDevil/devil_4/Lv.1"));
    }

    [Fact]
    public void A_press_on_another_devil_waits_for_the_answer_and_one_on_the_same_is_told_to_wait()
    {
        Enter();
        Open<UINewDevil>();
        Server.Invoke(() => Server.HoldsRequests = true);
        Press("UINewDevil/devil_1/train");
        Press("UINewDevil/devil_1/train");
        Assert.Contains("请稍候", Tips);
        Press("UINewDevil/devil_2/train");
        Server.Invoke(() => Server.HoldsRequests = false);
        Wait(0.5);
        Assert.Equal(["1", "5"], Contents(NpcOperation.TrainDevil));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Automatic_blessing_outlasts_the_window_only_with_its_tick(bool isTicked)
    {
        Enter();
        OpenPage(Page.godBlessing);
        if (isTicked)
            Press("UICharacter/goonBlessing");
        Press("UICharacter/auto");
        Until(() => Read("UICharacter/curExpSp") == "1350/1400");
        Press("UICharacter/close");
        int value = Info.blessingVal;
        Wait(2.2);
        Assert.Equal(isTicked, Info.blessingVal >= value + 200);
    }

    [Fact]
    public void Blessing_oil_that_is_used_from_the_bag_opens_its_page()
    {
        const int Oil = 66;
        Enter();
        Open<UIPlayerBag>();
        int value = Info.blessingVal;
        ItemUse.Use(ItemManager.instance.GetPackageItemByConID(Oil)!);
        Settle();
        Assert.True(Sees("UICharacter/goonBlessing"));
        Assert.Equal(value + 100, Info.blessingVal);
    }

    [Fact]
    public void Both_pages_of_the_stunning_ring_show_what_the_worn_one_gives()
    {
        const string None = "0-0", Plain = "10-20", Great = "30-60";
        Enter(SampleRole.New);
        Array.ForEach(["task none", "level 100", $"give {GodRing.Paralysis}", $"give {GodRing.SuperParalysis}"], Command);
        Assert.Equal([None, Plain], Shown(Page.mabi));
        Press("UICharacter/action");
        Assert.Equal([Plain], Shown(Page.mabi));
        Assert.Equal([Plain, Great], Shown(Page.chaoma));
        Press("UICharacter/action");
        Assert.Equal([Great], Shown(Page.chaoma));
        Assert.Equal([Great], Shown(Page.mabi));

        string[] Shown(Page page)
        {
            OpenPage(page);
            return [.. Read("UICharacter/body").Split('|').Where(static text => text.Contains('-'))];
        }
    }

    [Fact]
    public void A_refine_shows_arrows_and_is_adopted_and_a_pending_soul_sends_nothing()
    {
        Enter();
        Open<UIBinghun>();
        Press("UIBinghun/pageTabs/tab_4");
        Press("UIBinghun/tick_2");
        Press("UIBinghun/tick_1");
        Press("UIBinghun/action");
        Assert.Equal(3, FindAll("UIBinghun/up").Count);
        string offered = Read("UIBinghun/nextList");
        Press("UIBinghun/changeBtn");
        Assert.Equal(offered, Read("UIBinghun/nowList"));
        Assert.Equal(["1;45101;40011;40010", "1;-1;40010;40011"], Contents(NpcOperation.RefineSoul));

        Command($"silent {nameof(c2gs_get_binhun_xilain)}");
        Press("UIBinghun/sideTabs/tab_4");
        Assert.False(Find("UIBinghun/action").Get<Button>()!.Usable);
        Command("clear");
        Wait(5);
        Press("UIBinghun/action");
        Assert.Equal("4;45401", Contents(NpcOperation.RefineSoul)[^1]);
    }

    /// <summary>Otherwise he would adopt other attributes than those that he sees.</summary>
    [Fact]
    public void A_refine_whose_answer_was_lost_is_shown_after_the_reconnect()
    {
        Enter();
        Open<UIBinghun>();
        Press("UIBinghun/pageTabs/tab_4");
        Press("UIBinghun/action");
        OnServer(static session => session.Of<GrowthState>().Refined[1].replace_properitys[0].value = 1234);
        Press("UIBinghun/limits");
        long key = ChoiceRoleData.instance.useKey;
        Server.Command("drop 0");
        Until(() => ChoiceRoleData.instance.useKey != key && IsInWorld, 60);
        Until(() => Read("UIBinghun/nextList").Contains("+1234", StringComparison.Ordinal), 5);
        Assert.True(Sees("UIBinghun/maxAttrTips"));
    }

    [Fact]
    public void After_a_change_of_career_the_old_ones_equipment_lies_in_the_bag_as_it_was()
    {
        const int Coat = 1, Weapon = 5;
        Enter();
        Command("money 2 5000");
        var old = EquipMents.instance.GetEquipMentItem(Weapon)!;
        Command("fillbag");
        GatewayClient.Inst.Send(new c2gs_change_career { career = 3 });
        Wait(0.3);
        Assert.Equal((5000, old), (Helpers.playerData.m_gold, EquipMents.instance.GetEquipMentItem(Weapon)));

        OnServer(session => session.Of<Bag>().OpenCells += 14);
        GatewayClient.Inst.Send(new c2gs_change_career { career = 3 });
        Until(() => EquipMents.instance.GetEquipMentItem(Weapon) is null);
        Assert.Null(EquipMents.instance.GetEquipMentItem(Coat));
        Assert.Equal(old.EquipStart, ItemManager.instance.GetPackageItemByID(old.ID)!.EquipStart);
        Assert.All(EquipMents.instance.Worn, item => Assert.True(item.UseCareer is 0 or 3));
        Wait(1);
    }

    [Fact]
    public void What_a_new_career_cannot_wear_is_no_longer_offered()
    {
        const int Weapon = 5;
        Enter();
        GatewayClient.Inst.Send(new c2gs_unequip_item { part = Weapon });
        Until(IsOpen<UIEquipmentTips>);
        Push(new gs2c_player_single_property { type = (int)Property_Type.ResetCareer, value = 3 });
        Wait(0.3);
        Assert.False(IsOpen<UIEquipmentTips>());
    }

    [Fact]
    public void A_mount_is_activated_trained_over_a_grade_browsed_and_refused_in_the_cave()
    {
        Enter(SampleRole.New);
        Command("task none");
        Command("level 20");
        Command("give 40 99");
        WingLine.Mounts.Open();
        Wait(0.3);
        for (int step = 0; step < 11; step++)
        {
            Assert.Equal(step switch { 0 => "激活", 10 => "进阶", _ => "升星" }, Read("UIWing/action"));
            Press("UIWing/action");
        }
        Assert.Equal((1010, 1010, 6.2f), (Info.m_mount, Info.m_mountConfigID, Info.m_speed));

        Press("UIWing/left");
        Assert.False(Sees("UIWing/action"));
        Press("UIWing/isUseTog");
        Assert.Equal((1009, 6f), (Info.m_mountConfigID, Info.m_speed));
        Press("UIWing/isShowWing");
        Assert.False(Hero.IsMount());

        // He mounts what he rode last, whatever the window has drawn since, and a better one as soon as he has ticked it.
        Press("UIWing/right");
        Press("UIWing/close");
        foreach (int ridden in (int[])[1009, 1010])
        {
            Helpers.instance.UpOrDownMount(true);
            Until(Hero.IsMount);
            Assert.Equal(ridden, Info.m_mountConfigID);
            WingLine.Mounts.Open();
            Wait(0.3);
            if (ridden == 1009)
                Press("UIWing/isUseTog");
            Press("UIWing/isShowWing");
            Assert.False(Hero.IsMount());
            Press("UIWing/close");
        }

        Command("map 1003");
        Until(() => GameGlobalData.instance.mapData.m_mapID == 1003 && !SceneHelper.bIsChangeScene);
        WingLine.Mounts.Open();
        Wait(0.3);
        Press("UIWing/isShowWing");
        Assert.Contains("此场景不能骑马", Tips);
        Assert.False(Find("UIWing/isShowWing").Get<Toggle>()!.Value);
    }

    [Fact]
    public void A_suit_is_activated_turned_and_worn_and_quick_changes_leave_one_model()
    {
        Enter();
        OpenPage(Page.fashionPanel);
        Assert.Equal((3, 4), (Count(sex: 1), Count(sex: 0)));
        var page = Find("UICharacter/pages/fashion").Get<Fashion>()!;
        for (int i = 0; i < 20; i++)
        {
            page.ClickFashion(Fashion_costDefManager.GetDataByID(40101 + i % 8)!);
            Wait(i % 3 / 60.0);
        }
        Press("UICharacter/套装");
        Press("UICharacter/玄夜统领");
        var turntable = Find("UICharacter/turntable");
        Assert.Equal(1, turntable.ChildCount);
        Drag("UICharacter/preview/handle", 100, 0);
        Assert.NotEqual(Quaternion.Identity, turntable.Rotation);

        Press("UICharacter/action");
        Press("UICharacter/show");
        Assert.Equal(("look_night_man", 40106, "不展示"), (Hero.m_info.m_modelName, Hero.m_info.m_fashionWeaponId, Read("UICharacter/show")));
        Press("UICharacter/show");
        Assert.Equal((0, 0), (Info.m_fashionId, Info.m_fashionWeaponId));

        // Another robe takes the place of the whole suit.
        Press("UICharacter/show");
        Press("UICharacter/衣装");
        Press("UICharacter/竹林青衫");
        Press("UICharacter/show");
        Assert.Equal(("look_bamboo_man", 0), (Hero.m_info.m_modelName, Hero.m_info.m_fashionWeaponId));

        static int Count(int sex) => Fashion.LooksOf(1, sex).Concat(Fashion.LooksOf(4, sex)).Count();
    }

    /// <summary>Its line has a single row, of level 0.</summary>
    [Fact]
    public void A_look_that_cannot_be_raised_is_activated_and_worn()
    {
        const int Look = 40101, Row = 900;
        Enter();
        OnServer(static session => session.Of<GrowthState>().Rows.Remove(Look));
        Info.npcFuncUpLevFunIds.Remove(Look);
        Attribute_summaryDefManager.Load(
            new Attribute_summaryDef { m_id = Row, m_tipy = Look, m_rpg_add = "2,10,1", m_consume = "1,1,0", m_success_rate = 100 });
        OpenPage(Page.fashionPanel);
        Press($"UICharacter/{ItemDefManager.GetDataByID(Look)!.m_name}");
        Assert.Equal(("激活", false, true), (Read("UICharacter/action"), Sees("UICharacter/show"), Sees("UICharacter/selected")));
        Press("UICharacter/action");
        Assert.Equal(("展示", false, true), (Read("UICharacter/show"), Sees("UICharacter/action"), Sees("UICharacter/成功")));
        Press("UICharacter/show");
        Assert.Equal(("不展示", Look), (Read("UICharacter/show"), Info.m_fashionId));
    }

    [Fact]
    public void A_ring_is_activated_by_wearing_it_which_shows_the_super_rings_tab()
    {
        Enter();
        OpenPage(Page.mabi);
        Assert.False(Sees("UICharacter/chaoma"));
        Press("UICharacter/action");
        Assert.Equal("已激活", Read("UICharacter/nextNotice"));
        Assert.NotEqual(UiQuery.CentreOf(Find("UICharacter/baoji")), UiQuery.CentreOf(Find("UICharacter/chaoma")));
        Press("UICharacter/chaoma");
        Assert.Equal("激活", Read("UICharacter/action"));
    }

    [Fact]
    public void A_rebirth_shows_what_it_adds_to_the_power_with_the_levels_it_takes()
    {
        Enter();
        Command("level 100");
        Wait(4);
        int before = Info.m_fightIngcapacity;
        OpenPage(Page.reincation);
        Press("UICharacter/rebirth/action");
        Assert.Equal(before + int.Parse(Read("UIFightingChange/mAdd")), Info.m_fightIngcapacity);
    }

    [Fact]
    public void A_gained_title_is_offered_worn_and_taken_off()
    {
        Enter();
        OnServer(static session => TitlesFeature.Grant(session, 999));
        Command("title 3");
        Wait(0.3);
        Assert.False(IsOpen<UITitleTips>());
        Command("title 4");
        Press("UITitleTips/wear");
        Assert.Equal(4, Hero.m_info.m_titleID);
        OpenPage(Page.titlePanel);
        Press("UICharacter/卸下");
        Assert.Equal(0, Hero.m_info.m_titleID);
    }

    [Fact]
    public void The_details_of_the_last_title_open_in_view()
    {
        Enter();
        OpenPage(Page.titlePanel);
        Wheel("UICharacter/titles/scroll", -20);
        Press(FindAll("UICharacter/titles/head")[^1]);
        var list = Find("UICharacter/titles/scroll").Get<ScrollView>()!;
        var details = Ui.Bounds(FindAll("UICharacter/titles/detailObj")[^1], list.Owner);
        Assert.Equal(default, list.OffsetToShow(new(0, details.Y), new(0, details.Top)));
    }

    /// <summary>A server need not send the list of titles again.</summary>
    [Fact]
    public void A_title_that_is_gained_beside_the_open_page_counts_as_gained()
    {
        Enter();
        OpenPage(Page.titlePanel);
        int missing = FindAll("UICharacter/missing").Count;
        Push(new gs2c_get_title { title_id = TitleDefManager.data.Keys.First(static id => !UTitleData.instance.HaveTitleList.ContainsKey(id)) });
        Wait(0.1);
        Assert.Equal(missing - 1, FindAll("UICharacter/missing").Count);
    }

    [Fact]
    public void A_step_without_a_cost_is_offered_and_taken()
    {
        const int Function = 26, Row = 900;
        Enter();
        Info.npcFuncUpLevFunIds.Remove(Function);
        OnServer(static session => session.Of<GrowthState>().Rows.Remove(Function));
        Attribute_summaryDefManager.Load(
            new Attribute_summaryDef { m_id = Row, m_level = 1, m_tipy = Function, m_rpg_add = "2,40,1", m_success_rate = 100 });
        OpenPage(Page.neigong);
        Assert.True(Sees("UICharacter/actionDot"));
        Press("UICharacter/action");
        Assert.Equal(1, Ladder.OfHero(Function).Level);
    }

    [Fact]
    public void The_services_answer_in_words_or_numbers()
    {
        Enter(SampleRole.Mage);
        (string Window, string Button, string Label, string Text)[] cases =
        [
            ("UIKuangbao", "open", "rageState", "已开启"), ("UICastleDonate", "donate1", "winnerShare", "胜利方:9030"),
            ("UILevelBreak", "break2", "breakTime", "突破还需静修4天"), ("UILevelBreak", "break3", "breakTime", "您已突破"),
        ];
        foreach (var (window, button, label, text) in cases)
        {
            Open(window);
            Press($"{window}/{button}");
            Assert.Equal(text, Read($"{window}/{label}"));
            Press($"{window}/close");
        }
        Open<UILevelBreak>();
        Assert.False(Sees("UILevelBreak/break3"));
        Open<UIQieGe>();
        Press("UIQieGe/exchange");
        Assert.Contains("兑换成功", Tips);

        OpenPage(Page.evoil);
        Press("UICharacter/five");
        Press("UICharacter/five");
        Assert.Contains("您已经投过保了", Tips);
        Press("UICharacter/ten");
        Assert.Equal("已投保", Read("UICharacter/tenState"));
    }

    [Fact]
    public void A_new_career_comes_with_its_skills_after_the_next_login()
    {
        Enter(SampleRole.Mage);
        Open<UIAllService>().SetCommand("2");
        Press("UIAllService/mage");
        Assert.Contains("您当前已经是该职业,无需转换", Tips);
        Press("UIAllService/taoist");
        Press("UIAllService/commit");
        Press("UICommonHint/确定");
        Until(IsOpen<UIChoiceRole>);
        Wait(1);
        // The same role is chosen.
        Press("UIChoiceRole/enter");
        Until(() => IsInWorld && Info.m_name == "苏映雪");
        Assert.Equal((CommonEnum.Career_Type.Taoist, 1), (Info.m_career, Helpers.playerData.dogzCount));
        Assert.All(OnServer(session => session.Of<SkillBook>().Entries.ToArray()), skill => Assert.Equal(13, skill.Row.m_id / 10000));
    }

    [Fact]
    public void A_change_of_sex_leads_to_the_role_list_and_lasts()
    {
        Enter();
        Open<UIAllService>().SetCommand("1");
        Press("UIAllService/woman");
        Press("UIAllService/commit");
        Press("UICommonHint/确定");
        Until(IsOpen<UIChoiceRole>);
        Enter();
        Assert.Equal(0, Info.m_sex);
    }

    [Fact]
    public void The_question_after_a_change_of_sex_goes_with_the_world()
    {
        Enter();
        Push(new gs2c_player_single_property { type = (int)Property_Type.ResetSex, value = 0 });
        Until(IsOpen<UICommonHint>);
        LogOut();
        Wait(1);
        Assert.False(IsOpen<UICommonHint>());
    }

    [Fact]
    public void Each_npc_of_growth_opens_his_service()
    {
        Enter();
        Command("task none");
        string[] opened =
        [
            "UICharacter/1转", "UIJob", "UICharacter/佩戴中", "UICharacter/pages/fashion", "UIKuangbao",
            "UIAllService", "UIQieGe", "UICastleDonate", "UILevelBreak",
        ];
        for (int i = 0; i < opened.Length; i++)
        {
            UIManager.instance.CloseAllUI();
            TaskManager.instance.GotoNpcAndOpenUI(NpcDefManager.GetDataByID(40001 + i)!);
            for (int frame = 0; frame < 300 && !Sees(opened[i]); frame++)
                Step(0.1);
            Assert.True(Sees(opened[i]), opened[i]);
        }
    }

    [Fact]
    public void The_gate_closes_and_opens_on_the_castle_map_only_and_code_5_leaves_the_game()
    {
        Enter();
        foreach (var (map, level, isFree) in new[] { (1004, 1, true), (80075, 1, false), (80075, 0, true) })
        {
            if (GameGlobalData.instance.mapData.m_mapID != map)
                Command($"map {map}");
            Until(() => GameGlobalData.instance.mapData.m_mapID == map && !SceneHelper.bIsChangeScene);
            Command($"answer 75 {level} 0");
            Wait(0.1);
            Assert.Equal(isFree, MapControl.Instance.Finder!.Grid.IsFree(25, 37));
        }
        Command("answer 5 0 0");
        Until(() => !Sees("UIMain"));
    }

    [Fact]
    public void Every_answer_has_its_text_and_its_event_once()
    {
        Enter();
        (int Code, int Level, int Type, string Text, IEvent? Event, Func<bool>? Holds)[] cases =
        [
            (0, 2, 79, "", null, () => Tips.Contains("认证失败")),
            (2, 0, 0, "进阶失败", null, null), (3, 0, 0, "兑换成功", null, null), (4, 1, 0, "", UIEventEnum.ServerTransferCondition, null),
            (11, 0, 0, "转生等级没找到", null, null), (12, 0, 0, "转生所需等级不足", null, null), (13, 0, 0, "消耗不足", UIEventEnum.CostNotEnough, null),
            (15, 0, 0, "您已经拥有狂暴之力，无法再次购买", null, null), (16, 0, 0, "精炼成功", null, null), (17, 0, 0, "精炼失败", null, null),
            (20, 0, 0, "附魔成功", null, null), (21, 0, 0, "绑定成功", null, null), (22, 0, 0, "火祭装备成功", UIEventEnum.FireSacrificeDone, null),
            (19, 0, 0, "", UIEventEnum.Synthesized, null), (23, 0, 0, "合成失败", null, null),
            (24, 0, 0, "验证失败", null, null), (25, 0, 0, "活动还未开启", null, null), (26, 0, 0, "强化失败", null, null),
            (27, 0, 0, "星级转移成功", UIEventEnum.StarsTransferred, null), (62, 0, 0, "兵魂洗炼失败", null, null),
            (73, 0, 0, "设置失败", UIEventEnum.FriendSettingAnswered, null), (74, 5, 1, "", UIEventEnum.EscapeTrialTime, null),
            (75, 1, 0, "", null, null), (79, 5, 1, "", UIEventEnum.EscapeTrialState, null), (80, 5, 140, "", UIEventEnum.ItemLuckChanged, null),
            (1, 0, 0, "", null, null), (-3, 0, 0, "", null, null),
            (0, 44101, 0, "", UIEventEnum.GrowthChanged, () => Info.npcFuncUpLevFunIds[41] == 44101),
            (0, 3, 1, "", UIEventEnum.RebirthChanged, () => Info.m_reinLev == 3), (0, 4, 8, "", UIEventEnum.RankChanged, () => Info.m_jobLev == 4),
            (0, 2, 9, "", UIEventEnum.LevelBreakTime, null), (0, 2, 10, "", UIEventEnum.ServiceValueAnswered, null),
            (0, 2, 11, "", UIEventEnum.CastleDonationTotal, null), (0, 1, 12, Helpers.Language(70036), UIEventEnum.GiftFlagSet, () => Info.isBuyGiftPakage),
            (0, 0, 12, "", null, () => !Info.isBuyGiftPakage), (0, 7, 13, "", UIEventEnum.BagItemRemoved, () => Info.recycleEquipAttr == 7),
            (0, 9, 15, "礼包购买成功", UIEventEnum.GiftPackBought, () => Info.buyiedGiftPakage.Contains(9)),
            (0, 2, 20, "", UIEventEnum.DailyReminderChanged, () => Info.restMoBiaTime == 2),
            (0, 6, 21, "", UIEventEnum.BossKillCountChanged, () => Info.m_killBossCount == 6),
            (0, 3, 22, "", UIEventEnum.DailyReminderChanged, () => Info.restKFMoBiaTime == 3),
            (0, 1, 73, "设置成功", UIEventEnum.FriendSettingAnswered, () => Info.isRefuseFriendReq),
            (0, 0, 79, "", UIEventEnum.RealNameConfirmed, () => LoginData.instance.isRealNameConfirm),
        ];
        List<string> texts = [];
        UIEventEnum.NewMessage.Subscribe(texts.Add);
        Assert.All(cases, row =>
        {
            int raised = 0;
            texts.Clear();
            var stop = row.Event?.Subscribe(() => raised++);
            Push(new gs2c_zhuan_sheng { ret_code = row.Code, level = row.Level, type = row.Type });
            Wait(0.05);
            stop?.Invoke();
            Assert.Equal((row.Text, row.Event is null ? 0 : 1, true), (string.Join('|', texts), raised, row.Holds?.Invoke() ?? true));
        });
    }

    /// <summary>An attempt that he has cancelled meanwhile is not sent.</summary>
    [Theory]
    [InlineData(false, "Lv.1")]
    [InlineData(true, "Lv.0")]
    public void Automatic_training_waits_for_the_answer_to_another_devils_attempt(bool isCancelled, string level)
    {
        Enter();
        Command("roll win");
        Open<UINewDevil>();
        Command($"late {gs2c_get_smalldevil_data.Id} 2500");
        Press("UINewDevil/devil_1/train");
        Press("UINewDevil/devil_4/auto");
        Press("UINewDevil/dialog/yes");
        Wait(0.5);
        if (isCancelled)
            Press("UINewDevil/取消自动");
        Wait(6, frame: 0.1);
        Assert.Equal((level, false), (Read("UINewDevil/devil_4/level"), Sees("UINewDevil/取消自动")));
    }

    [Fact]
    public void A_look_at_another_players_page_leaves_the_hero_his_reminder()
    {
        const string Icon = "UIMain/reminders/1;6";
        Enter();
        EventDeleManager.instance.bottomRemindTypeEvent?.Invoke(BottomRemindType.Rein, true);
        Until(() => Sees(Icon));
        LookedAtPlayer.Record = new() { name = "甲", career = 2 };
        Open<UICharacter>();
        Press("UICharacter/sideTabs/Raintaion");
        Press("UICharacter/close");
        Assert.True(Sees(Icon));

        OpenPage(Page.reincation);
        Press("UICharacter/close");
        Assert.False(Sees(Icon));
    }

    [Fact]
    public void The_details_of_a_title_stay_open_when_the_list_comes_again()
    {
        Enter();
        OpenPage(Page.titlePanel);
        var row = FindAll("UICharacter/titles/row")[2];
        Press(row.Child("head")!);
        // As after a restored connection.
        GatewayClient.Inst.Send(new c2gs_open_title());
        Wait(0.2);
        Assert.True(row.Child("detailObj")!.ActiveInScene);
        Press("UICharacter/close");
        OpenPage(Page.titlePanel);
        Assert.False(row.Child("detailObj")!.ActiveInScene);
    }
}
