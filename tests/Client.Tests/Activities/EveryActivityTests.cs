namespace Willowgate.Tests.Activities;

public sealed class EveryActivityTests : InHall
{
    [Theory]
    [InlineData("03:00", "10 24 69 75")]
    [InlineData("20:10", "24 69")]
    public void Every_listed_activity_shows_its_panel(string time, string closed)
    {
        Enter();
        Command($"clock {time}");
        Assert.Equal(ActivityDefManager.data.Count, Catalogue.Data.Count);
        var unannounced = Catalogue.Data.Values.Where(record => !record.IsOpen && record.type != Activity_Type.Donation);
        Assert.Equal(closed, string.Join(' ', unannounced.Select(record => record.id).Order()));

        foreach (var record in new[] { 1, 2, 3, 4, 5, 6, 9, 12, 15 }.SelectMany(Catalogue.GetUnlockedActivity))
        {
            string window = record is DailyActivityDataBase ? nameof(UIDailyActivity) : Hall;
            (Catalogue.TabType, Catalogue.Type, ActivityManager.IsOverServer) = (record.tabType, record.id, record.tabType == 4);
            UIManager.instance.OpenUI(window);
            Until(() => Sees($"{window}/frame"));
            Step();
            List<ActivityPanelBase> panels = [];
            Find($"{window}/frame").Parent!.AllBelow(panels);

            var shown = Assert.Single(panels, panel => panel.Owner.ActiveInScene);
            Assert.Equal(record.id, shown.activityId);
            string text = Read(shown.Owner);
            Assert.Contains(record.name, text, StringComparison.Ordinal);
            Assert.DoesNotMatch(@"\{\d\}|/n", text);
            if (shown is RewardUsualActivityPanel)
                Assert.True(Sees($"{Row}/m_prop"), record.name);
        }
    }

    [Fact]
    public void Each_button_of_the_main_screen_opens_its_tab_or_window()
    {
        Enter();
        (string Button, string Shows)[] buttons =
        [
            ("RewardActivity", "每日签到"), ("LimitTimeActivity", "单笔充值"), ("SpecailActivity", "柳叶兑换"), ("OpenServiceActivity", "开服登录礼"),
            ("DiscountActivity", "材料特惠"), ("SingleRushValCheck", "单笔充值"), ("buyDirection", "直购礼包"), ("wangzhedianfeng", "王者之路"),
            ("Online", "在线奖励"), ("LoginGift", "登录有礼"), ("DailyActivity", "膜拜"), ("OverServerActivity", "跨服膜拜"), ("UISponsorshipPackage", "赞助礼包"),
            ("LotteryActivity", "幸运转盘"), ("RechargeLotteryActivity", "充值转盘"),
        ];
        foreach (var (button, shows) in buttons)
        {
            Press($"UIMain/{button}");
            Assert.Equal(shows, Read(button.Contains("Lottery", StringComparison.Ordinal) ? "leftBtns" : "activityName"));
            UIManager.instance.CloseAllUI();
        }
    }

    [Fact]
    public void The_dot_of_an_entry_that_was_opened_stays_off_with_another_role()
    {
        const string Entry = "UIMain/buyDirection";
        Enter();
        Assert.True(Sees($"{Entry}/dot"));
        Press(Entry);
        UIManager.instance.CloseAllUI();
        Enter(PracticeServer.SampleRole.Mage);
        Assert.Equal((true, false), (Sees(Entry), Sees($"{Entry}/dot")));
    }
}
