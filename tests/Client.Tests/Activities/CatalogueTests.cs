namespace Willowgate.Tests.Activities;

public sealed class CatalogueTests : InHall
{
    [Theory]
    [InlineData(2, "9 10 21-29 31 38")]
    [InlineData(1, "4 5 17 31-39 42 75")]
    [InlineData(1, "7-10 13-16 22-25 27 28 44 46 48 50-65 67 70 73 74 78 86 90 123")]
    public void Every_state_value_has_a_taker(int set, string indexes)
    {
        GoToLoginScreen();
        var all = indexes.Split(' ').Select(span => span.Split('-').Select(int.Parse).ToArray()).SelectMany(ends =>
            Enumerable.Range(ends[0], ends[^1] - ends[0] + 1));
        Assert.Equal("", string.Join(' ', all.Where(index => !StateValues.IsTaken(set, index))));
    }

    [Fact]
    public void State_values_become_prize_states()
    {
        EnterNewAt(20);
        (int Index, long Value, int Activity, string States)[] steps =
        [
            (24, 0b101, 2, "CYNNNNNNNN"), (22, (1L << 32) + 0b10110, 1, "CCNCNNN"), (23, 0b100, 1, "CYNCNNN"),
            (64, 500, 16, "CCNNN"), (67, 0b10, 16, "YCNNN"), (64, 2000, 16, "YCCNN"), (64, 0, 16, "NNNNN"),
            (10, 0b101, 202, "YNYNNNNNN"), (78, 3, 38, "CCCNNNN"), (46, 0b101, 38, "YCYNNNN"), (86, 0b10, 35, "NNNNNN"),
            (78, 7, 38, "YCYCCCC"), (46, 0b1000101, 38, "YCYCCCY"),
        ];
        foreach (var (index, value, activity, states) in steps)
        {
            Push(Values(StateValues.Player, (index, value)));
            Step();
            Assert.Equal((index, states), (index, States(activity)));
        }
        Push(Values(StateValues.Player, (46, 0b1111111), (78, 7)));
        Step();
        Assert.Null(Catalogue.GetActivity(Activity_Type.HighAward));
    }

    [Fact]
    public void What_is_listed_while_it_is_closed_keeps_its_prizes_there_and_over_a_new_login()
    {
        const int Lottery = 120;
        int[] listed = [2, 5, 17, Lottery, 131];
        GoToLoginScreen();
        foreach (int id in listed)
            Change(ActivityDefManager.GetDataByID(id), nameof(ActivityDef.m_alwaysShow), 1);
        Enter();
        string open = Look();
        Assert.StartsWith("12 ", open, StringComparison.Ordinal);
        foreach (int id in listed)
            Command($"activity {id} close");
        Wait(0.1);
        Assert.Equal(open, Look());
        Enter();
        Assert.Equal(open, Look());

        string Look() => $"{((RewardUsualActivityDataBase)Record(Lottery)).score} {string.Join(' ', listed.Select(States))}";
    }

    [Fact]
    public void One_message_tells_of_a_record_once_and_unknown_ids_change_nothing()
    {
        EnterNewAt(1);
        List<string> heard = [];
        UIEventEnum.ActivityChanged.Subscribe(id => heard.Add($"changed {id}"));
        UIEventEnum.ActivityReminderChanged.Subscribe(id => heard.Add($"dot {id}"));
        Push(Values(StateValues.Player, (64, 99999), (67, 0b110), (999, 1)), Values(3, (64, 0)),
            new gs2c_get_active_award { id = 16, order = 77 }, new gs2c_get_active_award { id = 999, order = 1 },
            new gs2c_active_info { type = 2, ids = { new active_info { id = 999 } } }, new gs2c_init_activity_of_buy_record { activity_id = 2, is_buy = 5 });
        Step();
        Assert.Equal(["dot 16", "changed 16"], heard);
        Assert.Equal([3, 4, 5, 1, 2], Record(16).prize.Select(prize => prize.prizeIndex));
    }

    [Fact]
    public void A_title_reaches_only_the_first_prize_that_names_it()
    {
        EnterNewAt(1);
        var first = Record(17).GetActivityPrizeData(1)!;
        Record(17).prize.Add(new(first.id, 4));
        Catalogue.SetTitleState(new gs2c_get_title { title_id = first.condition });
        Assert.Equal("CNNN", States(17));
    }

    [Fact]
    public void Members_that_only_scripts_use_work()
    {
        Enter();
        List<Activity_Type> notices = [];
        EventDeleManager.instance.ActivityNotice += notices.Add;
        Command("activity 8 close");
        Command("activity 24 open");
        Push(new gs2c_activity_data(), new gs2c_activity_prize(), new gs2c_rushval_rebate(), new gs2c_rushval_time());
        Step();
        Assert.Equal([Activity_Type.Feast], notices);
        Assert.Equal((null, Catalogue.GetActivity(57)), (Catalogue.Notice[Activity_Type.Feast], Catalogue.Notice[Activity_Type.CopyMap]));

        Catalogue.SetDailyExpendState(int.MaxValue);
        Catalogue.SetDailyExpendPrizeState(0b100);
        Assert.Equal("CYC", States(24));

        Show(24);
        Record(24).prize[0].conditionDes = "changed";
        Find($"{Hall}/prizes").Get<RewardUsualActivityPanel>()!.PrizeRefresh(1);
        Assert.Equal("changed", Read($"{Row}/m_condition"));
    }

    [Theory]
    [InlineData(2, "80001;x")]
    [InlineData(9, "")]
    [InlineData(150, "")]
    public void A_row_that_cannot_be_built_costs_one_log_line(int kind, string prizes)
    {
        GoToLoginScreen();
        Assert.Null(ActivityDataBase.Build(new() { m_iD = 999, m_detailType = kind, m_reward = prizes }));
        Assert.StartsWith("活动配置出错:id==999", Assert.Single(TakeErrors()), StringComparison.Ordinal);
    }

    /// <summary>730005 is the text "{0}天{1}时{2}分{3}秒".</summary>
    [Theory]
    [InlineData("20,05,0,30", "20天05时00分30秒")]
    [InlineData("20,05,0,30,21,00", "20天5时0分30秒")]
    public void The_hours_of_a_daily_activity_are_shown_as_the_table_has_them(string times, string text)
    {
        GoToLoginScreen();
        Assert.Equal(text, new DailyActivityDataBase(new() { m_time = 730005, m_times = times }).activityTime);
    }

    /// <summary>Kinds whose row in the table states a panel, and none.</summary>
    [Theory]
    [InlineData(Activity_Type.HolidayGift, ActivityPanel_Type.HolidayGift)]
    [InlineData(Activity_Type.DiscountMall, ActivityPanel_Type.CDKey)]
    public void The_class_of_a_feature_decides_what_the_table_leaves_out(Activity_Type kind, int panel)
    {
        GoToLoginScreen();
        ActivityKinds.Own(kind, static def => new CDKeyActivityData(def));
        Assert.Equal(panel, ActivityDataBase.Build(new() { m_iD = 999, m_detailType = (int)kind })!.panelType);
    }

    [Theory]
    [InlineData(5, 4, "战力达到1万")]
    [InlineData(5, 5, "战力达到1.5万")]
    [InlineData(4, 2, "今日在线5分钟")]
    [InlineData(130, 3, "第4至10名")]
    [InlineData(17, 2, "称号“江湖传奇”")]
    [InlineData(150, 1, "洗炼礼包\n已购 0/3")]
    public void Condition_texts_follow_their_recipes(int activity, int index, string text)
    {
        GoToLoginScreen();
        var record = (RewardActivityDataBase)ActivityDataBase.Build(ActivityDefManager.GetDataByID(activity))!;
        Assert.Equal(text, record.GetActivityPrizeData(index)!.conditionDes);
    }

    /// <summary>A day has one large picture for all careers.</summary>
    [Theory]
    [InlineData(SampleRole.Warrior)]
    [InlineData(SampleRole.Mage)]
    [InlineData(SampleRole.Taoist)]
    public void The_large_picture_of_each_of_the_seven_days_shows_its_first_reward(SampleRole role)
    {
        Enter(role);
        string[] rewards = [.. Record(38).prize.OrderBy(day => day.prizeIndex).Select(day => day.props[0].def!.m_name)];
        var shown = Record(38).Args.Split(';').Select(cell => cell.Split(',')).Select(cell => ItemDefManager.data.Values.First(item =>
            cell is ["1", var picture, ..] ? item.m_bagicon == picture : item.m_equipMesh == cell[2]).m_name);
        Assert.Equal(rewards, shown);
    }

    /// <summary>The server opened on the 24th of October.</summary>
    [Theory]
    [InlineData(8, 31, true, 0, "31 days, today 31, signable: ")]
    [InlineData(8, 31, true, Define.SignIn_ResetMonth, "30 days, today 1, signable: 1")]
    [InlineData(5, 28, true, Define.SignIn_ResetDay, "31 days, today 29, signable: 29")]
    [InlineData(5, 28, false, Define.SignIn_ResetDay, "31 days, today 29, signable: 29")]
    [InlineData(5, 29, false, Define.SignIn_ResetDay, "31 days, today 29, signable: 29")]
    public void Only_today_can_be_signed(int serverDay, int today, bool isSigned, int reset, string expected)
    {
        Enter();
        Command($"day {serverDay}");
        Command("activity 58 open");
        Command("clock 23:59");
        Push(Values(StateValues.Player, (53, isSigned ? 1L << today : 0), (54, today)), new gs2c_reset_sign_in_award { type = reset });
        Step();
        var calendar = (SIDM)Record(58);
        var signable = calendar.Days.Where(day => day.state == SignInState_Type.CanSignIn).Select(day => day.order);
        Assert.Equal(expected, $"{calendar.days} days, today {calendar.CurOrder}, signable: {string.Join(' ', signable)}");
    }
}
