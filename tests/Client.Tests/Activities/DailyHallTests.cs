namespace Willowgate.Tests.Activities;

public sealed class DailyHallTests : InHall
{
    const string Daily = nameof(UIDailyActivity);

    [Fact]
    public void The_hall_says_why_an_activity_cannot_be_joined_and_leads_into_one_that_can()
    {
        EnterNewAt(20);
        Join(10);
        Assert.Contains("活动尚未开启", Tips, StringComparison.Ordinal);
        Assert.Equal("妖兽攻城|今日20:00", Read(Find($"{Daily}/list/selected").Parent!));
        Join(63);
        Assert.Contains("达到30级", Tips, StringComparison.Ordinal);
        Assert.Empty(Sent<c2gs_pre_enter_map_activity>());

        Join(57);
        Until(() => GameGlobalData.instance.mapData.m_mapID == 1003 && !SceneHelper.bIsChangeScene);
        Assert.False(IsOpen<UIDailyActivity>());
    }

    [Fact]
    public void The_reminder_leads_to_an_activity_that_the_role_can_join()
    {
        EnterNewAt(22);
        Enter(PracticeServer.SampleRole.New);
        Press("UIMain/reminders/Activity");
        Assert.Equal("达到20级方可参加", Read("UIDailyActivity/levelLab"));
    }

    [Fact]
    public void A_reminder_that_the_player_has_followed_does_not_return_with_the_connection()
    {
        const string Reminder = "UIMain/reminders/Activity";
        Enter();
        Press(Reminder);
        Press($"{Daily}/close");
        Server.Command("drop 0");
        Wait(10, frame: 0.1);
        Assert.False(Sees(Reminder));
        Command("clock 20:01");
        Wait(0.5);
        Assert.True(Sees(Reminder));
    }

    [Fact]
    public void An_activity_that_opens_while_the_connection_is_lost_lights_the_reminder()
    {
        const string Reminder = "UIMain/reminders/Activity";
        Enter();
        Press(Reminder);
        Press($"{Daily}/close");
        Server.Command($"late {gs2c_reconnect.Id} 3000");
        Server.Command("drop 0");
        Until(static () => ClientSession.IsRestoring);
        Server.Command("clock 20:01");
        Until(static () => !ClientSession.IsRestoring);
        Assert.True(Sees(Reminder));
    }

    /// <summary>What is open all day would light it for good.</summary>
    [Fact]
    public void The_halls_button_has_a_dot_for_worship_and_for_what_ends_soon()
    {
        Enter();
        for (int left = 3; left > 0; left--)
        {
            Assert.True(HasDot());
            NpcOperations.Send(NpcOperation.Worship);
            Settle();
        }
        Assert.False(HasDot());
        Command("clock 20:10");
        Assert.True(HasDot());
        Command("clock 21:10");
        Assert.False(HasDot());

        bool HasDot() => Find("UIMain/DailyActivity").Child("dot")!.Active;
    }

    /// <summary>The last announcement decides which tab the hall shows by itself.</summary>
    [Theory]
    [InlineData(73, "夜战")]
    [InlineData(76, "跨服妖王")]
    public void A_closed_activity_is_shown_on_its_own_tab(int activity, string name)
    {
        Enter();
        Command($"activity {activity} close");
        ActivityManager.IsOverServer = Catalogue.GetActivity(activity)!.tabType == ActivityTab_Type.DailyActivity;
        Open(nameof(UIDailyActivity));
        UIManager.instance.GetUI<UIDailyActivity>()!.SetCommand($"{activity}");
        Wait(0.2);
        Assert.True(Sees($"{Daily}/list/{name}"));
    }

    [Theory]
    [InlineData(10, 5, "20:29", "今日20:00")]
    [InlineData(10, 5, "20:31", "明日20:00")]
    [InlineData(75, 6, "10:00", "每周三、六20:00")]
    public void The_next_opening_goes_by_the_servers_clock(int activity, int day, string time, string expected)
    {
        Enter();
        Command($"day {day}");
        Command($"clock {time}");
        Assert.Equal(expected, Catalogue.GetActivity(activity)!.GetNextOpenTime());
    }

    void Join(int activity)
    {
        (Catalogue.Type, ActivityManager.IsOverServer) = (activity, false);
        Open<UIDailyActivity>();
        Press($"{Daily}/details/m_button");
    }
}
