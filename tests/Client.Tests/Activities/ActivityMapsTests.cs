using Willowgate.PracticeServer;

namespace Willowgate.Tests.Activities;

public sealed class ActivityMapsTests : InHall
{
    const string Box = "UIMain/Mission_Party", Tasks = $"{Box}/MissionInterFace";

    static int Map => SceneHelper.bIsChangeScene ? 0 : GameGlobalData.instance.mapData.m_mapID;

    void Join(int activity)
    {
        Command($"activity {activity} open");
        Catalogue.SkipToDailyActivity(Catalogue.GetActivity(activity));
        Press("UIDailyActivity/m_button");
        Until(() => Map == Catalogue.GetActivity(activity)!.mapId);
        Wait(0.5, frame: 0.1);
    }

    void GoHome()
    {
        bool asks = Sees($"{Box}/Leave");
        Assert.NotEqual(asks, Sees($"{Box}/outMapBtn"));
        Press(asks ? $"{Box}/Leave" : $"{Box}/outMapBtn");
        if (asks)
            Agree();
        Until(() => Map == 1001 && Sees(Tasks));
        Assert.False(Sees($"{Box}/Leave"));
    }

    void Kill(int count) => OnServer(session =>
    {
        var monsters = session.Server.Shared<Population>().Entities.Where(entity => entity.Map == session.Of<RoleLocation>().Map && entity.CanBeFought);
        foreach (var monster in monsters.Take(count).ToList())
            session.Server.Shared<Fights>().Strike(session, monster, 1_000_000);
    });

    [Fact]
    public void Every_activity_with_a_map_says_what_to_do_shows_its_panel_and_leads_home()
    {
        (int Activity, int Kills, string Shows)[] visits =
        [
            (3, 2, "剩余怪物数量:8"), (63, 0, "剩余怪物数量:10"), (64, 10, "剩余怪物数量:0"), (68, 3, "击杀怪物数量:3/10"), (8, 0, "Feast/1倍"),
            (65, 1, "rewardObj/秦破岳"), (74, 2, "ttshilian/200"), (75, 0, "castleObj/听涛阁"), (67, 0, "scoreRankObj/myData/未上榜"),
            (79, 0, "scoreRankObj/小满"), (73, 0, "您当前的阵营为:红方"), (69, 0, "scoreRankObj/小满"), (76, 0, "scoreRankObj/小满"),
        ];
        Enter();
        var withMap = Catalogue.Data.Values.Where(record => record.mapId != 0 && record.type is not (Activity_Type.CopyMap or Activity_Type.MonsterSiege));
        Assert.Equal(withMap.Select(record => record.id).Order(), visits.Select(visit => visit.Activity).Order());
        foreach (var (activity, kills, shows) in visits)
        {
            Join(activity);
            int rule = Cells.Numbers(ActivityDefManager.GetDataByID(activity)!.m_details)[0][0];
            Assert.Contains(Helpers.Language(rule)[..^2], Read("UIMain"), StringComparison.Ordinal);
            Kill(kills);
            Until(() => Sees($"UIMain/{shows}"), what: shows);
            GoHome();
        }
    }

    /// <summary>The server has just sent him home from the field's hunt, and he has yet to hear of it.</summary>
    [Fact]
    public void Whoever_asks_for_the_next_place_on_his_way_home_finds_it_begun()
    {
        const int Town = 1001, Field = 1002, Hunt = 65, Stage = 1006, TownStone = 10002;
        Enter();
        Command("activity 68 open");
        Command("activity 76 open");
        UArenaData.SendOpenMsg();
        Wait(0.5);
        (Action Press, int Map)[] presses =
        [
            (Send(new c2gs_pre_leave_copy_map()), Field), (Send(new c2gs_pre_enter_map_activity { activity_id = 68 }), 80068),
            (Send(new c2gs_pre_enter_copy_map { copy_id = 101, enter_type = (int)CopyEntry.Activity }), 1003),
            (Send(new c2gs_cross_req { type = 76 }), 80076),
            (Send(new c2gs_begin_start_arena { rank = UArenaData.instance.Challenge_Players[0].m_rank }), Stage),
            (static () => ItemUse.Use(ItemManager.instance.GetPackageItemByConID(TownStone)!), Town),
        ];
        foreach (var (press, map) in presses)
        {
            Command($"map {Field}");
            Join(Hunt);
            Server.Invoke(() => Server.Playing[^1].Of<PracticeServer.Travel>().AnnounceReturn());
            press();
            Until(() => Map == map);
            Settle();
            Assert.Equal((map, map, map is not (Town or Field or Stage), map == Stage), OnServer(session =>
                (Map, session.Of<RoleLocation>().Map, session.Of<ActivityVisit>().Run is not null, session.Of<ArenaLadder>().Duel is not null)));
        }

        static Action Send(IMessage request) => () => GatewayClient.Inst.Send(request);
    }

    [Fact]
    public void Whoever_never_arrived_at_the_next_activity_goes_on_with_the_last_one()
    {
        const int Chest = 3, LoneTrial = 68;
        Enter();
        Join(Chest);
        Command($"activity {LoneTrial} open");
        Server.Command($"late {gs2c_pre_enter_map_activity.Id} 60000");
        GatewayClient.Inst.Send(new c2gs_pre_enter_map_activity { activity_id = LoneTrial });
        Wait(0.5);
        Server.Command("drop 0");
        Server.Command("clear");
        Until(() => Server.Record.Count(c2gs_reconnect.Id) == 1 && IsInWorld);
        Kill(1);
        Until(() => Sees("UIMain/剩余怪物数量:9"));
    }

    [Theory]
    [InlineData("activity 8 close")]
    [InlineData("arena win")]
    public void Whose_way_home_was_lost_with_the_line_is_sent_home_again(string end)
    {
        const int Feast = 8, Town = 1001;
        Enter();
        if (end.StartsWith("arena", StringComparison.Ordinal))
        {
            Open<UIArena>();
            Press("UIArena/opponent1/challenge");
            Until(() => UArenaData.instance.MirrorId != 0);
        }
        else
            Join(Feast);
        Server.Command($"late {gs2c_pre_leave_copy_map.Id} 60000");
        Command(end);
        Until(() => Server.Record.Count(gs2c_pre_leave_copy_map.Id) == 1);
        Server.Command("drop 0");
        Server.Command("clear");
        Until(() => Server.Record.Count(c2gs_reconnect.Id) == 1);
        Until(() => Map == Town && IsInWorld);
    }

    [Fact]
    public void Activities_pay_the_prize_that_the_hall_shows()
    {
        const int InEveryPrize = 80002;
        Enter();
        foreach (int activity in (int[])[68, 69, 65, 67, 75])
        {
            Join(activity);
            int owned = UIHelper.GetItemNumber(InEveryPrize);
            AutoRealize.instance.Start();
            Until(() => UIHelper.GetItemNumber(InEveryPrize) == owned + 1, seconds: 240, what: $"{activity}");
            AutoRealize.instance.CloseAutoFight();
            GoHome();
        }
    }

    [Fact]
    public void Whoever_has_had_the_prize_of_the_day_reads_so_before_he_fights_for_it_again()
    {
        const int Tomb = 64;
        const string Notice = "UIMessageNew/今天的奖励已经领过了";
        Enter();
        Join(Tomb);
        Assert.False(Sees(Notice));
        Kill(10);
        Until(() => Map == 1001, 12);
        Join(Tomb);
        Until(() => Sees(Notice), 3);
        Assert.True(Sees("UIMain/剩余怪物数量:10"));
    }

    [Fact]
    public void Where_nothing_is_left_to_do_the_way_home_begins_by_itself()
    {
        const int LoneTrial = 68, EscapeTrial = 74, NightBattle = 73, InEveryPrize = 80002;
        Enter();
        foreach (int activity in (int[])[3, 65, 69, LoneTrial, EscapeTrial])
        {
            Join(activity);
            int map = Map, owned = UIHelper.GetItemNumber(InEveryPrize);
            bool isTrial = activity is LoneTrial or EscapeTrial;
            Kill(9);
            Wait(10, frame: 0.1);
            if (isTrial)
                Assert.Equal(map, Map);
            Kill(1);
            if (isTrial)
            {
                Until(() => Sees($"UIMessageNew/{Catalogue.GetActivity(activity)!.name}已完成，8秒后离开"));
                // What was won can be read before the next map covers it.
                Assert.Equal(owned + 1, UIHelper.GetItemNumber(InEveryPrize));
            }
            Until(() => Map == 1001, 12);
        }

        Join(NightBattle);
        Kill(6);
        Wait(20, frame: 0.1);
        Assert.NotEqual(1001, Map);
    }

    /// <summary>He would strike nobody there, and might strike everybody at home.</summary>
    [Fact]
    public void Whoever_leaves_a_duel_for_a_brawl_may_attack_everybody_there_and_nobody_at_home()
    {
        const int Brawl = 67, Peace = 1, All = 4;
        Enter();
        Open<UIArena>();
        Press("UIArena/opponent1/challenge");
        Until(() => UArenaData.instance.MirrorId != 0);
        Command($"activity {Brawl} open");
        Catalogue.SkipToDailyActivity(Catalogue.GetActivity(Brawl));
        Press("UIDailyActivity/m_button");
        Agree();
        Until(() => Map == Catalogue.GetActivity(Brawl)!.mapId);
        Settle();
        Assert.Equal(All, Helpers.playerData.m_info.m_pkState);
        GoHome();
        Assert.Equal(Peace, Helpers.playerData.m_info.m_pkState);
    }

    [Theory]
    [InlineData(67)]
    [InlineData(73)]
    [InlineData(79)]
    public void In_a_brawl_automatic_fighting_scores_and_revivals_run_out(int brawl)
    {
        const string Left = "您当前剩余复活次数:";
        Enter();
        Join(brawl);
        AutoRealize.instance.Start();
        Until(IsOnBoard, seconds: 40);
        AutoRealize.instance.CloseAutoFight();

        bool hasLimit = Sees($"UIMain/{Left}5");
        Assert.Equal(brawl != 73, hasLimit);
        for (int left = 4; hasLimit && left >= 0; left--)
        {
            Die();
            Until(() => !Hero.mDead);
            Assert.True(Sees($"UIMain/{Left}{left}"), $"{left}");
        }
        if (hasLimit)
            Die();
        else
            GoHome();
        Until(() => Map == 1001);
        Assert.Equal(1, Helpers.playerData.m_info.m_pkState);

        bool IsOnBoard() => OnServer(session => session.Of<ActivityVisit>().Run is ScoreRun { Board.MyRank: > 0 });

        void Die()
        {
            Command("die");
            Until(() => Hero.mDead);
        }
    }

    [Fact]
    public void Messages_without_a_window_raise_their_events_or_change_nothing()
    {
        Enter();
        var (events, heard) = (EventDeleManager.instance, new List<string>());
        events.activityAwardOpen += record => heard.Add($"open {record.id}");
        events.activityAwardUpdate += record => heard.Add($"update {record.id}");
        events.promotionEvent += message => heard.Add(message.tuiguangma);
        Push(new gs2c_activity_map_award { activity_id = 63 }, new gs2c_activity_map_award { activity_id = 47 },
            new gs2c_activity_map_award_update { activity_id = 64, items = { new() { item_id = 20001, item_number = 2 } } },
            new gs2c_copy_complete(), new gs2c_need_buy_copy_map_cd(),
            new gs2c_get_promotion_gata { tuiguangma = "code", bingWX = "", bingPhone = "", account = "", password = "" });
        Wait(0.2);
        Assert.Equal(["open 63", "update 64", "code"], heard);
    }

    [Fact]
    public void The_night_battle_completes_the_camp_task_for_good()
    {
        const int CampTask = 50103, NightBattle = 73;
        Enter();
        Command("camp 0 0 0");
        Enter();
        Command($"task {CampTask}");
        Until(() => TaskManager.instance.Find(CampTask) is not null);
        Assert.False(IsMet());
        Join(NightBattle);
        GoHome();
        Assert.True(IsMet());
        Enter();
        Assert.True(IsMet());

        static bool IsMet() => TaskManager.instance.IsCompleteTask(CampTask) || TaskManager.instance.Find(CampTask)!.CanHandIn;
    }

    [Fact]
    public void The_raid_brings_its_wolves_to_the_field_while_it_is_open()
    {
        Enter();
        Join(10);
        Assert.Equal(12, Raiders());
        Command("activity 10 close");
        Wait(1.5, frame: 0.1);
        Assert.Equal((0, 1002), (Raiders(), Map));

        int Raiders() => OnServer(session => session.Server.Shared<Population>().Entities.Count(entity => entity is WildMonster { Row.m_id: 80013 }));
    }

    /// <summary>That map has no exit of the activity's, after which it would go on.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_story_leaves_him_in_the_raid_and_goes_on_after_it(bool isLineLost)
    {
        const int Raid = 10, Hunt = 50030, Wastes = 30001;
        Enter(SampleRole.New);
        Command($"task {Hunt}");
        Until(() => Map == Wastes && AutoRealize.instance.AutoFightState, 120);
        Join(Raid);
        int field = Map;
        Wait(10, frame: 0.1);
        Until(static () => Sees("Mission_Party/mainTipSp"), 10);
        Assert.Equal(field, Map);
        Assert.True(Travel.Fly(field, 24, 66, Travel.ToCell));
        Wait(3, frame: 0.1);
        Press("UIMain/挂机");
        Until(static () => Tips.Contains("妖兽攻城已完成"), 60);
        Press("UIMain/挂机");
        Wait(15, frame: 0.1);
        Assert.Equal(field, Map);
        if (isLineLost)
            Server.Command("drop 0");
        Server.Command($"activity {Raid} close");
        Until(static () => Map == Wastes, 20);
    }

    [Fact]
    public void Who_hunts_on_after_a_raid_is_not_called_away_when_the_next_one_ends()
    {
        Enter(SampleRole.New);
        Command("task 50030");
        Join(10);
        int field = Map;
        Command("activity 10 close");
        Press("UIMain/挂机");
        Command("activity 10 open");
        Command("activity 10 close");
        Wait(15, frame: 0.1);
        Assert.Equal(field, Map);
    }

    [Fact]
    public void The_end_of_a_raid_leaves_a_task_on_its_map_where_it_is()
    {
        Enter(SampleRole.New);
        Command("level 30");
        Join(10);
        Command("task 50010");
        Wait(1);
        TaskUnderWay.instance.Begin(TaskManager.instance.Find(50010)!);
        Until(static () => TaskUnderWay.instance.IsAtWork, 60);
        var ground = AutoRealize.instance.HuntingGround;
        Assert.NotNull(ground);
        Command("activity 10 close");
        Assert.True(TaskUnderWay.instance.IsAtWork);
        Assert.Equal(ground, AutoRealize.instance.HuntingGround);
    }

    [Fact]
    public void What_an_activity_has_spawned_waits_for_a_lost_player_only_as_long_as_his_key_is_valid()
    {
        Enter();
        Join(10);
        Server.Command("drop node");
        Server.Command("drop 0");
        Wait(20, frame: 0.2);
        Assert.Equal(12, Raiders());
        Wait(300, frame: 0.2);
        Assert.Equal(0, Raiders());

        int Raiders()
        {
            int count = 0;
            Server.Invoke(() => count = Server.Shared<Population>().Entities.Count(entity => entity is WildMonster { Row.m_id: 80013 }));
            return count;
        }
    }

    [Fact]
    public void The_feast_counts_each_second_by_the_bought_multiplier_and_again_at_the_next_visit()
    {
        Enter();
        Join(8);
        var feast = FeastActivityData.Current!;
        int gain = (int)((Math.Pow(Helpers.level, 1.3) + Helpers.level) * 1.2), gold = Gold;
        Assert.Equal((gain, false), (NextGain(), Sees(Tasks)));

        Press($"{Box}/Feast/buy");
        Agree();
        Assert.Equal((2 * gain, gold - 20), (NextGain(), Gold));
        Assert.Equal($"{feast.exp}", Read($"{Box}/Feast/m_expContent"));
        GoHome();
        int atHome = feast.exp;
        Wait(2, frame: 0.1);
        Assert.Equal(atHome, feast.exp);

        Join(8);
        Assert.Equal(2 * gain, NextGain());
        Push(new gs2c_buy_map_exp(), new gs2c_buy_map_exp(), new gs2c_buy_map_exp());
        Until(() => Sees($"{Box}/Feast/5倍") && !Sees($"{Box}/Feast/buy"));
        Command("activity 8 close");
        Until(() => Map == 1001);

        int NextGain()
        {
            int before = feast.exp;
            Until(() => feast.exp != before, seconds: 1.2);
            return feast.exp - before;
        }
    }

    /// <summary>On a new day also without a word of the server.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_feast_goes_back_to_single_gains(bool isNewDay)
    {
        Enter();
        Join(8);
        Press($"{Box}/Feast/buy");
        Agree();
        Until(() => Sees($"{Box}/Feast/2倍"));
        if (isNewDay)
            Helpers.instance.ServiceOpenDays++;
        else
            Push(new gs2c_enter_map_activity { @double = 1 });
        Step();
        Assert.Equal((true, 20), (Sees($"{Box}/Feast/1倍"), FeastActivityData.Current!.currentSpend.next!.gold));
    }

    [Theory]
    [InlineData("2,3,400;5,6,7", 2f, 400f)]
    [InlineData("x,3,0;5,6,7", 1.3f, 3_000_000f)]
    [InlineData("2,3,400;5,6", 1.3f, 3_000_000f)]
    public void Broken_feast_coefficients_keep_their_defaults(string cell, float exponent, float band)
    {
        GoToLoginScreen();
        var feast = new FeastActivityData(ActivityDefManager.GetDataByID(8)!, new() { m_feast_exp = cell });
        Assert.Equal((exponent, band), (feast.expRatio[0], feast.expRatio[2]));
    }

    [Fact]
    public void The_trial_ends_from_500_points_and_the_siege_counts_down()
    {
        Enter();
        Join(74);
        Command("score 499");
        Step();
        Assert.False(Sees($"{Box}/shilianBtn"));
        Open<UIWorldBoss>();
        Command("score 500");
        Press("UIWorldBoss/close");
        Press($"{Box}/outMapBtn");
        Press("UICommonHint/取消");
        Press($"{Box}/shilianBtn");
        Until(() => Map == 1001);

        // Nor need he wait when all have fallen.
        Join(74);
        Kill(10);
        Press($"{Box}/shilianBtn");
        Until(() => Map == 1001, 4);

        Join(75);
        Push(new gs2c_zhuan_sheng { ret_code = 74, level = 3, type = 1 }, new gs2c_update_castle_info { league_name = "" });
        Until(() => Sees($"{Box}/准备倒计时:0分2秒") && Sees($"{Box}/无行会占领"), seconds: 2);
        Until(() => Sees($"{Box}/00:00"), seconds: 3);
    }

    [Fact]
    public void Donations_in_window_and_hall_raise_the_player_and_wrong_amounts_are_corrected()
    {
        const string Window = nameof(UIDonateRank);
        Enter();
        Command("give 2 5000");
        int gold = Gold;
        Open<UIDonateRank>();
        Until(() => Read($"{Window}/myDonateRank") == "11");
        int health = Helpers.PlayerInfo.m_maxHP;
        Press($"{Window}/donate");
        Press($"{Window}/yes");
        Assert.Contains("捐赠数量不能少于100", Tips);
        Assert.Equal(gold, Gold);
        Command("give 2 100");
        Assert.Contains($"{gold += 100}", Read($"{Window}/Donatepanel/text"));
        Press($"{Window}/+100");
        Press($"{Window}/yes");
        Assert.Equal(("1000", "10", gold - 200), (Read($"{Window}/myDonateNum"), Read($"{Window}/myDonateRank"), Gold));

        // The warrior has a small percentage on top of all health.
        Assert.InRange(Helpers.PlayerInfo.m_maxHP - health, 100, 110);

        Show(80055);
        Press($"{Hall}/donation/donate");
        Type($"{Hall}/m_input", "999999999");
        Press($"{Hall}/inputTip/yes");
        Assert.Equal(gold - 200, Gold);
        Press($"{Hall}/inputTip/yes");
        Assert.Equal(0, Gold);
        Assert.Contains("秦破岳", Read($"{Hall}/donation/rankLine"));
        Assert.InRange(Helpers.PlayerInfo.m_maxHP - health, 600, 660);
        Assert.Equal(5, OnServer(session => session.Of<SkillBook>().DamageBonusPercent(session.Of<SkillBook>().Find(110101)!.Row)));
    }

    [Fact]
    public void The_rewards_of_the_donation_board_stay_over_a_recharge()
    {
        const string Window = nameof(UIDonateRank);
        Enter();
        Command("money 2 0");
        Open<UIDonateRank>();
        Press($"{Window}/rewardsTab");
        Press($"{Window}/donate");
        Press($"{Window}/yes");
        Press("UICommonHint/确定");
        Press("UIRecharge/close");
        Assert.True(Sees($"{Window}/attrScroll") && !Sees($"{Window}/rankScroll"));
        Press($"{Window}/close");
        Open<UIDonateRank>();
        Assert.True(Sees($"{Window}/rankScroll"));
    }
}
