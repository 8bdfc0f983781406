namespace Willowgate.Tests.MainScreen;

public sealed class FrameTests : InGame
{
    /// <summary>The list of modes opens over the tab's button.</summary>
    [Fact]
    public void A_double_click_on_an_attack_mode_founds_no_team()
    {
        Enter();
        Press("UIMain/teamTog");
        Vector2 create = UiQuery.PointOn(Find("TeamTab/create"))!.Value;
        Press("UIMain/pk");
        Assert.StartsWith("mode", Ui.Top(create)!.Name, StringComparison.Ordinal);
        DoubleClick($"@{create.X},{Screen.Height - create.Y}", between: static () => { });
        Assert.Single(Sent<c2gs_change_pk_state>());
        Assert.Empty(Sent<c2gs_create_team>());
    }

    [Fact]
    public void The_frame_follows_health_level_power_and_mode()
    {
        Enter();
        int max = Hero.m_info.m_maxHP;
        Assert.False(Sees("UIMain/Player/warning"));
        Push(new gs2c_player_single_property { type = 6, value = 1 });
        Flush();
        Assert.Equal($"1/{max}", Read("UIMain/Player/health"));
        Assert.True(Sees("UIMain/Player/warning"));

        Command("level 96");
        Assert.Equal("96", Read("UIMain/Player/badge"));
        Assert.Contains(Enumerable.Range(0, Hero.Owner.ChildCount), i => Hero.Owner.Child(i).Child("sparks") is not null);

        int before = Hero.m_info.m_fightIngcapacity;
        Command("power 2000000000");
        Assert.InRange(int.Parse(Read("UIFightingChange/mFight")), before + 1, 1999999999);
        Wait(1.2);
        Assert.Equal(("2000000000", $"+{2000000000 - before}"), (Read("UIFightingChange/mFight"), Read("UIFightingChange/mAdd")));
        Until(() => !IsOpen<UIFightingChange>(), 2);

        Command("guild expel");
        Press("UIMain/pk");
        Press("UIMain/modes/mode3");
        Assert.Empty(Sent<c2gs_change_pk_state>());
        Press("UIMain/modes/mode4");
        Assert.Equal("button_quanti", Find("UIMain/pk").Get<Sprite>()!.Picture);
        Assert.False(Sees("UIMain/modes"));
        Press("UIMain/pk");
        Press("@800,250");
        Assert.False(Sees("UIMain/modes"));
    }

    [Fact]
    public void A_slow_line_loses_bars()
    {
        Enter();
        foreach (var (ping, bars) in new[] { (79, 4), (80, 3), (160, 2), (5000, 1) })
        {
            UIEventManager.instance.OnEvent(UIEventEnum.PingChanged, ping);
            Assert.Equal(bars, Enumerable.Range(1, 4).Count(bar => Sees($"UIMain/ping{bar}")));
        }
    }

    [Fact]
    public void A_sign_fades_under_a_control_also_that_of_the_selected_unit()
    {
        Enter();
        var unit = NpcManager.instance.All.First(npc => npc.m_info.m_name == "仓库掌柜");
        var sign = unit.Owner.Below<SignFade>()!.Owner;
        var button = Find("UIMain/UIPlayerBag");
        button.WorldPosition = Ui.ToWorld(Camera.Main!.WorldToScreen(sign.WorldPosition).AsVector2());
        Shows(0.4f);
        GameGlobalData.instance.mSeleteCharacter = unit;
        Shows(0.4f);
        button.Active = false;
        Shows(1);

        void Shows(float alpha)
        {
            Wait(0.5);
            Assert.Equal(alpha, sign.Get<Panel>()!.Alpha);
        }
    }

    [Fact]
    public void A_new_role_has_potions_at_hand_and_few_buttons_until_it_grows()
    {
        Enter(SampleRole.New);
        Assert.Contains("10", Read("UIMain/QuickSlots/slot1"));
        Assert.False(Sees("UIMain/LotteryActivity"));
        Command("level 30");
        Assert.True(Sees("UIMain/LotteryActivity"));
    }

    [Fact]
    public void The_server_heals_gives_the_daily_gift_once_and_leads_out_of_an_activity_map()
    {
        Enter();
        Command("prop 6 1");
        NpcOperations.Send(NpcOperation.Heal);
        Until(() => Hero.m_info.m_HP == Hero.m_info.m_maxHP, 1);

        NpcOperations.Send(NpcOperation.TakeDailyGift);
        Until(() => Tips.Contains("*1000"));
        NpcOperations.Send(NpcOperation.TakeDailyGift);
        Until(() => Tips.Contains("今天已经领过了"));

        Command("map 1007");
        Travel.OutMap();
        Until(() => GameGlobalData.instance.mapData.m_mapID == 1001);
    }

    [Fact]
    public void What_only_scripts_call_works()
    {
        Enter();
        Assert.Equal(20, RightButton.GetPileNumber(Travel.ShoeItem));
        OtherHeadInfo.TradeRequire(7);
        Flush();
        Assert.Equal(7, Assert.Single(Sent<c2gs_trade_require>()).player_id);
        Push(new gs2c_map_cfg { resources = "tiles/" });
        Flush();
        Assert.Equal("tiles/", MapActionData.instance.m_resources);

        MonsterInfo king = new(2006, 1, default, 0), weak = new(2002, 1, default, 0);
        Assert.Equal([weak, king, null], new[] { null, king, weak }.Order(new CompareInfo()));

        var menu = Find("UIMain").Below<BottomButton>()!;
        menu.OtherBtnCallBack();
        Assert.Contains("功能暂未开放", Tips);
        var arrow = new SceneObject("arrow");
        var turn = arrow.Add<Tween>();
        (turn.Of, turn.To, turn.Duration, turn.Enabled) = (TweenOf.Angles, new(0, 0, 90, 0), 0.1f, false);
        foreach (float angle in (float[])[90, 0])
        {
            menu.ResetTweenRotate(arrow);
            Wait(0.3);
            Assert.Equal(angle, arrow.Angles.Z, 0.1);
        }

        var bar = Find("UIMain").Below<MinExp>()!;
        bar.JoinIn(isBottom: true);
        Assert.Null(bar.Owner.Above<UIMain>());
    }

    [Fact]
    public void The_list_of_improvements_scrolls_to_its_last_entry()
    {
        Enter();
        Press("UIMain/growBtn");
        Assert.InRange(Find("UIMain/strongList").Get<Sprite>()!.Height, 80, 420);
        Wheel("UIMain/strongList/entry", -100);
        Wait(1);
        Press("UIMain/strongList/技能升级");
        Assert.True(IsOpen<UISkill>());
    }

    [Fact]
    public void After_a_quick_change_of_role_signs_belong_to_the_worlds_camera()
    {
        Enter();
        Enter(SampleRole.New);
        Assert.Same(Camera.Main!.Owner, Camera.For(Hero.Owner.Below<SignFade>()!.Owner)!.Owner.Parent);
    }

    [Fact]
    public void A_gesture_of_the_list_is_played()
    {
        Enter();
        Press("UIMain/gestures");
        Press("UIMain/action_window/起舞");
        Assert.Equal(3, Sent<c2gs_player_action_play>()[0].action_id);
        Assert.True(Hero.FsmMachine.Is(CharacterStateType.COMMON_STATE));
    }

    [Theory]
    [InlineData(30000, 30000, 3, 3, 1)]
    [InlineData(19000, 30000, 3, 2, 0.9f)]
    [InlineData(5000, 30000, 3, 1, 0.5f)]
    [InlineData(50, 200, 0, 1, 0.25f)]
    [InlineData(5, 0, 3, 1, 1)]
    public void A_boss_loses_its_bars_one_by_one(int health, int max, int bars, int left, float fill)
    {
        Assert.Equal(left, OtherHeadInfo.BarsOf(health, max, bars).Bars);
        Assert.Equal(fill, OtherHeadInfo.BarsOf(health, max, bars).Fill, 0.01);
    }

    [Fact]
    public void The_target_frame_shows_bars_and_owner_and_forgets_the_owner_with_the_target()
    {
        Enter();
        Command("map 1002 146 73");
        var king = MonsterManager.instance.All.First(monster => monster.m_info.m_name == "苍狼王");
        GameGlobalData.instance.mSeleteCharacter = king;
        Flush();
        Assert.Equal("X6", Read("UIMain/Target/hpCount"));
        Command("owner 小满");
        Assert.Equal("归属：小满", Read("UIMain/guishuLab"));
        Push(new gs2c_player_single_property_sync { player_id = king.m_info.m_ID, type = 6, value = king.m_info.m_maxHP * 3 / 4 });
        Flush();
        Assert.Equal("X5", Read("UIMain/Target/hpCount"));

        GameGlobalData.instance.mSeleteCharacter = null;
        GameGlobalData.instance.mSeleteCharacter = king;
        Assert.False(Sees("UIMain/guishuLab"));
    }

    /// <summary>Also on the portrait, and after he has spoken to an NPC, whom the frame does not show.</summary>
    [Theory]
    [InlineData("frame", true)]
    [InlineData("face", false)]
    public void A_players_frame_opens_the_menu_for_that_player(string part, bool choosesNpc)
    {
        Enter();
        var neighbour = PlayerManager.instance.All.First();
        GameGlobalData.instance.mSeleteCharacter = neighbour;
        if (choosesNpc)
            GameGlobalData.instance.mSeleteCharacter = NpcManager.instance.All.First();
        Flush();
        var place = UiQuery.CentreOf(Find($"UIMain/Target/{part}"));
        Press($"@{place.X},{Screen.Height - place.Y}");
        Press("UIButtonList/加好友");
        Assert.Equal(neighbour.m_info.m_ID, Assert.Single(Sent<c2gs_add_friend>()).player_id);
    }

    [Fact]
    public void A_team_request_has_one_countdown_and_its_answer_names_the_player()
    {
        Enter();
        long refused = 0;
        UIEventEnum.RefuseTeamApply.Subscribe(id => refused = id);
        Request(new(1, "小满", IsInvitation: true));
        Wait(8, 0.2);
        Request(new(2, "[ff0000]阿青", IsInvitation: false));
        Wait(4.1, 0.1);
        Assert.Equal(("[ff0000]阿青申请加入你的队伍", "(6)"), (Read("UIMain/teamStrip/text"), Read("UIMain/teamStrip/seconds")));
        Press("UIMain/teamStrip/refuse");
        Assert.Equal(2, refused);
        Assert.False(Sees("UIMain/teamStrip"));

        static void Request(TeamReminder request)
        {
            ReminderStore.instance.TeamRequest = request;
            EventDeleManager.instance.bottomRemindTypeEvent!(BottomRemindType.Team, true);
        }
    }

    [Fact]
    public void A_summon_counts_down_and_leads_there_and_a_bad_one_is_dropped()
    {
        Enter();
        Command("rally 小满 9999 1 1");
        Assert.False(IsOpen<UICommonHint>());
        Assert.Single(Lines, line => line.Contains("A summon cannot be followed"));

        Command("rally 小满 1002 20 60");
        Assert.Contains("60", Read("UICommonHint").Replace("20,60", ""));
        Wait(61, 0.2);
        Assert.False(IsOpen<UICommonHint>());

        AutoRealize.instance.Start();
        Command("rally 小满 1002 50 60");
        Press("UICommonHint/确定");
        Assert.Equal((1002, new Cell(50, 60)), (GameGlobalData.instance.mapData.m_mapID, Hero.At));
        Assert.False(AutoRealize.instance.AutoFightState);
    }

    [Fact]
    public void The_mount_button_mounts_dismounts_and_waits_five_seconds()
    {
        Enter(SampleRole.New);
        Command("task none");
        Press("UIMain/mount");
        Assert.Contains("请先激活坐骑", Tips);

        Enter();
        Press("UIMain/mount");
        Until(Hero.IsMount);
        Wait(1);
        Press("UIMain/mount");
        Assert.Equal((false, "5S"), (Hero.IsMount(), Read("UIMain/mount/seconds")));
        Press("UIMain/mount");
        Assert.Contains("秒可上马", Tips);
        Wait(4.5);
        Press("UIMain/mount");
        Until(Hero.IsMount);
    }

    [Fact]
    public void Auto_fight_starts_by_button_or_task_and_pauses_while_the_connection_is_lost_under_a_window()
    {
        Enter();
        GameEntry.Event.CommonEvent.Dispatch((int)CommonEventEnum.OpenTaskAutoFight);
        GameEntry.Event.CommonEvent.Dispatch((int)CommonEventEnum.OpenTaskAutoFight);
        Assert.True(Sees("UIMain/AutoFight"));
        Press("UIMain/auto");
        Until(() => !Sees("UIMain/AutoFight"));

        Press("UIMain/auto");
        Assert.Contains("镇上没有怪物", Tips);
        Open<UISocial>();
        Assert.True(AutoRealize.instance.AutoFightState);
        List<bool> changes = [];
        AutoRealize.instance.AutoFightChanged += changes.Add;
        Command("drop 0");
        Until(() => changes.Count == 2);
        Assert.Equal([false, true], changes);
    }

    [Fact]
    public void A_summoned_boss_has_a_button_until_its_time_is_up()
    {
        Enter();
        var summon = SummonManager.instance;
        (summon.m_mapID, summon.m_monsterID, summon.m_posX, summon.m_posY) = (1002, 2006, 20, 60);
        summon.OpenWorldBoss(8, canTravel: true);
        Flush();
        Press("UIMain/SummonButton");
        Press("UICommonHint/确定");
        Assert.Equal((1002, new Cell(20, 60), 18), (GameGlobalData.instance.mapData.m_mapID, Hero.At, Travel.Shoes));
        Until(() => !Sees("UIMain/SummonButton"), 8);
    }

    [Fact]
    public void The_arena_counts_down_before_every_fight()
    {
        Enter();
        for (int fight = 0; fight < 2; fight++)
        {
            Helpers.instance.IsBeginFight = false;
            Command("map 1006");
            Assert.True(Sees("UIMain/Map/count"));
            Until(() => Helpers.instance.IsBeginFight, 4);
        }
    }
}
