using Willowgate.PracticeServer;

namespace Willowgate.Tests.Activities;

public sealed class RewardHallTests : InHall
{
    [Fact]
    public void Dots_lead_a_new_role_to_its_prizes_and_go_when_they_are_taken()
    {
        EnterNewAt(20);
        Assert.True(Sees("UIMain/RewardActivity/dot"));
        Press("UIMain/RewardActivity");
        Assert.True(Sees($"{Hall}/rewards/dot") && Sees($"{Hall}/lefeList/等级奖励/m_reminder"));

        Press($"{Hall}/lefeList/等级奖励");
        DoubleClick($"{Row}/m_button");
        Assert.Equal("YCNNNNNNNN", States(2));
        Press($"{Row}/m_button");
        Assert.Equal("等级达到30级", Read($"{Row}/m_condition"));
        Assert.All(Record(2).GetActivityPrizeData(2)!.props, reward => Assert.True(Owned(reward.id) >= reward.number));
        Assert.DoesNotContain(FindAll($"{Hall}/m_reminder"), dot => Read(dot.Parent!) == "等级奖励");

        Press($"{Hall}/close");
        Command("online 50");
        Wait(1);
        Assert.Matches(@"^0分\d秒$", Read("UIMain/Online/time"));
        Wait(11, frame: 0.25);
        Assert.Equal("可领取", Read("UIMain/Online/time"));
        Press("UIMain/Online");
        Press($"{Row}/m_button");
        Assert.Equal("YNNNN", States(4));
    }

    [Fact]
    public void A_rebirth_takes_no_prize_for_the_levels_before_it()
    {
        EnterNewAt(100);
        Command("vip 1");
        Command("money 2 1000");
        Show(36);
        Press($"{Hall}/buyFund");
        Agree();
        Command("level 90");
        Command("grow rebirth 1");
        Assert.Equal(("CCCCCC", "CCCC"), (States(36), States(140)));
        Press($"{Hall}/rewards");
        Press($"{Hall}/lefeList/等级奖励");
        for (int prize = 0; prize < 10; prize++)
            Press($"{Row}/m_button");
        Assert.Equal("YYYYYYYYYY", States(2));
    }

    [Fact]
    public void Signing_and_making_up_a_day_and_midnight_under_the_open_calendar()
    {
        Enter();
        Show(1);
        int gold = Gold;
        Press($"{Row}/plainButton");
        Agree();
        Assert.Equal(("YCYCCNN", gold - 15), (States(1), Gold));

        Show(58);
        var today = ((SIDM)Record(58)).CurOrder;
        DoubleClick($"{Hall}/signIn/m_button");
        Press($"{Hall}/claimSerial");
        Assert.Equal([today, 103], Sent<c2gs_get_sign_in_award>().Select(request => request.order));
        Assert.True(Sees($"{Hall}/signedToday") && !Record(58).reminder);

        Command("clock 23:59");
        Wait(62, frame: 0.25);
        Assert.Equal(today + 1, ((SIDM)Record(58)).CurOrder);
        Assert.True(Sees($"{Hall}/signIn/m_button") && Catalogue.OnlineTime < 5 && States(4) == "NNNNN");
    }

    /// <summary>Beside a button's box the hero takes the press for a step.</summary>
    [Theory]
    [InlineData("UIMain/Online/time", Hall)]
    [InlineData("UIMain/DiscountActivity/time", Hall)]
    [InlineData("UIMain/SummonButton/time", "UICommonHint")]
    [InlineData($"{Hall}/signIn/点击签到", $"{Hall}/signedToday")]
    public void The_words_below_or_above_a_picture_belong_to_it(string words, string opens)
    {
        Enter();
        Command("callboss 300");
        Wait(1);
        if (words.StartsWith(Hall, StringComparison.Ordinal))
            Show(58);
        var point = Ui.ToScreen(Find(words).WorldPosition);
        Press($"@{MathF.Round(point.X)},{MathF.Round(Screen.Height - point.Y)}");
        Assert.True(Sees(opens));
    }

    [Fact]
    public void The_calendar_keeps_the_chosen_reward_until_others_can_be_claimed()
    {
        Enter();
        Show(58);
        Press($"{Hall}/signIn/累计15天");
        Server.Command("drop 0");
        Wait(10, frame: 0.1);
        Assert.True(IsChosen(15));

        Push(Values(StateValues.Player, ((int)PlayerValue.SignedCount, 7)));
        Assert.True(IsChosen(7));
        Press($"{Hall}/signIn/累计3天");
        Push(new gs2c_get_sign_in_award { order = ((SIDM)Record(58)).CurOrder });
        Assert.True(IsChosen(3));
        Push(new gs2c_continue_sign_in_award { order = 3 });
        Assert.True(IsChosen(7));
        Press($"{Hall}/signIn/累计7天");
        Push(new gs2c_continue_sign_in_award { order = 7 }, Values(StateValues.Player, ((int)PlayerValue.SignedCount, 15)));
        Assert.True(IsChosen(15));

        bool IsChosen(int days) => Find($"{Hall}/signIn/累计{days}天").Above<Toggle>()!.Value;
    }

    [Fact]
    public void Whoever_comes_back_after_the_first_days_can_make_up_the_last_of_them_too()
    {
        Enter();
        Command("day 15");
        Show(1);
        for (int missed = 0; missed < 3; missed++)
        {
            Press($"{Row}/plainButton");
            Agree();
        }
        Assert.Equal("YCYCCYY", States(1));
    }

    [Fact]
    public void An_exchange_follows_the_bag_and_stays_used_up_after_a_new_login()
    {
        EnterNewAt(20);
        Show(28);
        Assert.Equal("NNNNN", States(28));
        Command("give 80003 7");
        Wait(0.1);
        Assert.Equal("7/3", Read($"{Row}/m_exchangeProp").Replace("[ffffff]", "").Replace("[-]", ""));
        Assert.False(Sees($"{Row}/m_exchangeProp/bound"));
        Press($"{Row}/m_button");
        Assert.Equal(("NNNYN", 4), (States(28), Owned(80003)));
        Enter(SampleRole.New);
        Assert.Equal("NNNYN", States(28));
    }

    [Fact]
    public void An_exchange_that_costs_money_follows_the_purse()
    {
        GoToLoginScreen();
        Change(ActivityPrizeDefManager.GetDataByID(80067), nameof(ActivityPrizeDef.m_srcItems), "1,500,0");
        EnterNewAt(20);
        Command("money 1 0");
        Show(28);
        string before = States(28);
        Command("money 1 600");
        Wait(0.1);
        Assert.Equal(("NNNNN", "CNNNN", true), (before, States(28), Record(28).reminder));
        Assert.Equal("600/500", Read($"{Row}/m_exchangeProp").Replace("[ffffff]", "").Replace("[-]", ""));
    }

    [Theory]
    [InlineData(28, 80067, "conditionNum")]
    [InlineData(35, 80135, "priceGroup")]
    public void Many_costs_and_rewards_cover_nothing_beside_them(int activity, int prize, string next)
    {
        GoToLoginScreen();
        var row = ActivityPrizeDefManager.GetDataByID(prize);
        Change(row, nameof(ActivityPrizeDef.m_srcItems), "1,10,0;1,10,0;1,10,0;1,10,0");
        Change(row, nameof(ActivityPrizeDef.m_awardItems), "1,10,0;1,10,0;1,10,0;1,10,0;1,10,0;1,10,0;1,10,0");
        EnterNewAt(20);
        Command("money 1 600");
        Show(activity);
        var rewards = Area("m_propGrid");
        // The box of a text is somewhat wider than what it shows.
        Assert.InRange(rewards.Right, rewards.X, Area(next).X + 2);
        if (activity == 28)
            Assert.True(Area("m_exchangePropGrid").Right <= Area("arrow").X && Area("arrow").Right <= rewards.X);
        Press($"{Row}/m_prop#7");
        Assert.True(Sees("UIGoodsTips"));

        Rect Area(string part) => Ui.Bounds(Find($"{Row}/{part}"), Find(Row));
    }

    [Fact]
    public void Offers_fund_code_and_bowl_pay_as_often_as_they_should()
    {
        Enter(SampleRole.Mage);
        Command("give 2 5000");
        Show(150);
        int gold = Gold;
        for (int bought = 1; bought <= 3; bought++)
        {
            Press($"{Row}/m_button");
            Assert.Contains($"{bought}/3", Read($"{Row}/m_condition"), StringComparison.Ordinal);
        }
        Assert.Equal(("YCCC", gold - 150), (States(150), Gold));

        Show(203);
        Press($"{Hall}/oneKeyBuyBtn");
        Assert.Equal(("YYYYY", gold -= 150 + 360), (States(203), Gold));

        Show(36);
        Press($"{Hall}/buyFund");
        Agree();
        Press($"{Row}/m_button");
        Assert.Equal(("YCCCCN", gold += 400 - 1000), (States(36), Gold));

        Show(7);
        for (int tries = 0; tries < 2; tries++)
        {
            Type($"{Hall}/m_input", "WILLOW");
            Press($"{Hall}/redeem");
        }
        Assert.Equal(gold += 100, Gold);

        Show(52);
        Assert.False(Find($"{Hall}/bowl/m_button").Get<Button>()!.Usable);
        Command("activity 52 end");
        Wait(0.1);
        DoubleClick($"{Hall}/bowl/m_button");
        Assert.Equal(gold + 128 + 15 + 36 + 100, Gold);
        Assert.True(Sees($"{Hall}/m_sprite") && !Sees($"{Hall}/bowl/m_button"));
    }

    [Fact]
    public void A_locked_activity_has_its_lock_until_the_player_reaches_the_level()
    {
        const string Locked = $"{Hall}/战力奖励";
        GoToLoginScreen();
        var row = new UnlockTipsDef
        {
            m_id = (int)Crc32.GetCrc32("战力奖励"), m_mainSwitch = 1, m_showRequirement = "1;0;0;0", m_openRequirement = "90;0;0;0", m_des = 5009200,
        };
        UnlockTipsDefManager.Load([.. UnlockTipsDefManager.data.Values, row]);
        EnterNewAt(20);
        Show(2);
        Press($"{Hall}/lockFuncName");
        Assert.Equal(("等级奖励", true), (Read("activityName"), Tips.Length > 0));
        Command("level 90");
        Wait(0.2);
        Assert.False(Sees($"{Hall}/lockFuncName"));
        Press(Locked);
        Assert.Equal("战力奖励", Read("activityName"));
    }

    /// <summary>80009 is a recharge option of 68 yuan.</summary>
    [Theory]
    [InlineData(203, 80150, 5, 30, "30银两")]
    [InlineData(203, 80150, 2, 30, "30元宝")]
    [InlineData(202, 80142, 80009, 60, "68元")]
    public void A_packs_button_names_what_it_is_paid_with(int activity, int pack, int param1, int param2, string price)
    {
        GoToLoginScreen();
        Change(ActivityPrizeDefManager.GetDataByID(pack), nameof(ActivityPrizeDef.m_param1), param1);
        Change(ActivityPrizeDefManager.GetDataByID(pack), nameof(ActivityPrizeDef.m_param2), param2);
        Enter();
        Show(activity);
        Assert.True(Sees($"{Hall}/m_activity/{price}"));
    }

    [Fact]
    public void Small_sums_fill_the_bowl_too()
    {
        Enter();
        int before = OnServer(session => session.Of<RewardBook>().Bowl);
        OnServer(session => Array.ForEach([4, 9, 7], gold => session.TryPay(new Goods(Purse.Gold, gold))));
        Assert.Equal(before + 2, OnServer(session => session.Of<RewardBook>().Bowl));
    }

    [Fact]
    public void A_code_that_finds_no_room_is_refused_in_words()
    {
        Enter();
        Command("fillbag");
        Show(7);
        Type($"{Hall}/m_input", "WILLOW");
        Press($"{Hall}/redeem");
        Wait(0.1);
        Assert.True(Sees("UIMessageNew/背包空间不足"));
    }

    /// <summary>The client sees room on the unbound stacks, which take no bound piece. Other servers may answer with a code that names no reason.</summary>
    [Theory]
    [InlineData(1, 0)]
    [InlineData(0, 1)]
    public void A_prize_that_finds_too_few_cells_is_refused_for_want_of_room(int freeCells, int code)
    {
        EnterNewAt(20);
        foreach (var reward in Record(2).GetActivityPrizeData(1)!.props)
            Command($"give {reward.id} 1");
        Command("fillbag");
        OnServer(session => session.Of<Bag>().TakeOut(BagKind.Materials, session.Of<Bag>().OpenCells - freeCells));
        if (code != 0)
            Server.Command($"refuse c2gs_get_active_award {code}");
        Show(2);
        Press($"{Row}/m_button");
        Assert.Single(Sent<c2gs_get_active_award>());
        Assert.Contains("背包空间不足", Tips);
        Assert.Equal('C', States(2)[0]);
    }

    [Fact]
    public void A_recharge_moves_its_activities_on_and_is_acknowledged_once()
    {
        Enter(SampleRole.Taoist);
        Show(51);
        Command("recharged 3");
        Wait(0.1);
        Assert.Equal(("CCCN", "CCNNN", "CCN", "CCCNN"), (States(14), States(15), States(23), States(45)));
        Assert.Contains("680元宝", Read(Assert.Single(FindAll($"{Hall}/m_receive")).Parent!), StringComparison.Ordinal);
        Assert.Single(Sent<c2gs_is_rushval>());
    }

    [Fact]
    public void A_pack_priced_in_yuan_is_bought_through_the_payment_window()
    {
        Enter(SampleRole.Taoist);
        Command("paymode inside");
        Open<UISponsorshipPackage>();
        Press("UISponsorshipPackage/row#2/m_button");
        Press("BuyTypePanel/confirm");
        Until(() => States(320) == "NYNN");
    }

    [Fact]
    public void Daily_tasks_are_run_and_handed_in_from_their_rows()
    {
        Enter();
        Show(190);
        Assert.Equal("0/20", Read($"{Row}/conditionNum"));
        Press($"{Row}/plainButton");
        Until(() => GameGlobalData.instance.mapData.m_mapID == 1002 && !SceneHelper.bIsChangeScene);
        Assert.False(IsOpen<UIRewardActivity>());

        foreach (var (activity, task) in new[] { (190, 50201), (80160, 50202) })
        {
            Command($"task done {task}");
            Show(activity);
            Assert.True(Record(activity).reminder);
            Press($"{Row}/m_button");
            Assert.True(TaskManager.instance.IsCompleteTask(task));
            Assert.Equal(("王者之路", "已完成"), (Read("activityName"), Read($"{Row}/m_yetReceive")));
        }
    }

    [Theory]
    [InlineData(false, "每日签到")]
    [InlineData(true, "战力奖励")]
    public void A_path_to_the_hall_opens_its_first_tab(bool isRecommendation, string shown)
    {
        Enter();
        Catalogue.TabType = ActivityTab_Type.WangZheDianFeng;
        ItemUse.OpenPath(80001, isRecommendation);
        Wait(0.5, frame: 0.1);
        Assert.Equal(shown, Read("activityName"));
    }

    [Fact]
    public void An_open_hall_follows_the_schedule_and_keeps_its_selection_over_a_rebuild()
    {
        Enter();
        Show(1);
        Press($"{Hall}/lefeList/理财计划");
        Command("day 6");
        Wait(0.1);
        Assert.Equal(("理财计划", "YCNCCCN"), (Read("activityName"), States(1)));

        Show(28);
        Command("activity 28 close");
        Wait(0.1);
        Assert.False(Sees($"{Hall}/柳叶兑换"));
        Assert.Single(FindAll($"{Hall}/lefeList/selected"));
    }

    [Fact]
    public void The_level_ranking_pays_by_mail_once_and_the_login_gift_outlasts_its_end()
    {
        Enter();
        int mails = 0;
        UIEventEnum.MailArrived.Subscribe(() => mails++);
        Command("activity 130 end");
        Command("activity 130 close");
        string gift = States(11);
        Assert.Equal("YCCCNNN", gift);
        Command("activity 11 close");
        Wait(0.1);
        Assert.Equal((1, gift), (mails, States(11)));

        Enter();
        Show(11);
        Press($"{Row}/m_button");
        Assert.Equal("YYCCNNN", States(11));
    }

    [Fact]
    public void A_fund_without_its_vip_level_names_the_level()
    {
        Enter();
        Command("money 2 5000");
        Command("vip 0");
        Show(36);
        Press($"{Hall}/buyFund");
        Agree();
        Assert.Equal((5000, true), (Gold, Tips.Contains("VIP1")));
    }

    [Fact]
    public void A_yes_to_an_offer_that_has_ended_buys_nothing_else()
    {
        Enter();
        Command("money 2 5000");
        Show(35);
        Press($"{Row}/m_button");
        Command("activity 35 close");
        Agree();
        Assert.Empty(Sent<c2gs_get_active_award>());
        Assert.Contains("活动已结束", Tips);
        Assert.Equal(5000, Gold);
    }

    [Fact]
    public void A_refused_claim_loses_nothing_and_can_be_tried_again()
    {
        Enter();
        Show(11);
        Command($"refuse {nameof(c2gs_get_active_award)} 9");
        Press($"{Row}/m_button");
        Assert.Equal(("YCCCNNN", true), (States(11), Tips.Length > 0));
        Command("clear");
        Press($"{Row}/m_button");
        Assert.Equal("YYCCNNN", States(11));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(500)]
    public void A_list_of_any_length_draws_with_few_rows(int prizes)
    {
        Enter();
        Record(11).prize.Clear();
        Record(11).prize.AddRange(Enumerable.Range(1, prizes).Select(index => new PrizeData(80001, index)));
        Show(11);
        Assert.Equal(prizes == 0, Sees($"{Hall}/noPrizes"));
        Assert.InRange(FindAll(Row).Count, Math.Min(prizes, 4), Math.Min(prizes, 10));
    }

    [Fact]
    public void An_open_hall_allocates_only_when_a_shown_second_changes()
    {
        Enter();
        Show(16);
        Wait(3);
        var frames = Enumerable.Range(0, 120).Select(_ =>
        {
            long second = Helpers.serverTime, before = GC.GetAllocatedBytesForCurrentThread();
            App.Step(1 / 60f);
            return (Bytes: GC.GetAllocatedBytesForCurrentThread() - before, IsNewSecond: second != Helpers.serverTime);
        }).ToList();
        Assert.InRange(frames.Count(frame => frame.Bytes > 0 && !frame.IsNewSecond), 0, 4);
    }

    [Fact]
    public void A_code_that_was_entered_as_the_line_broke_stays()
    {
        Enter();
        Show(7);
        Type($"{Hall}/m_input", "WILLOW");
        Server.Command("silent node");
        Server.Command("drop 0");
        Until(() => ClientSession.IsRestoring);
        PressKey(Key.Enter);
        Server.Command("clear");
        Until(() => !ClientSession.IsRestoring, 60);
        Wait(1);
        Assert.Equal("WILLOW", Read($"{Hall}/m_input"));
    }

    /// <summary>The offer that is used up goes to the end of the list, and the next one moves under the pointer.</summary>
    [Theory]
    [InlineData(28, 4, "CCCYC")]
    [InlineData(59, 1, "YCC")]
    public void A_slow_double_click_takes_only_one_offer(int activity, int row, string states)
    {
        EnterNewAt(60);
        Command("give 80002 60");
        Command("give 80003 30");
        Command("money 5 90000");
        Show(activity);
        DoubleClick($"{Row}#{row}/m_button", between: () => Wait(0.2));
        Assert.Equal(states, States(activity));
    }
}
