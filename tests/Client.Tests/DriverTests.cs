namespace Willowgate.Tests;

public sealed class DriverTests : InGame
{
    [Fact]
    public void A_covered_or_hidden_button_cannot_be_pressed()
    {
        Enter();
        Open<UISocial>();
        _ = IStage.Current.Ask("question", "answer");
        Settle();
        Assert.Contains("cannot be pressed", Assert.Throws<DriverException>(() => Press("UISocial/close")).Message);
        Press("answer");
        Press("UISocial/close");
        Assert.Contains("is not shown", Assert.Throws<DriverException>(() => Press("UISocial/close")).Message);
    }

    [Fact]
    public void A_row_out_of_view_is_reached_by_wheel_or_drag()
    {
        Enter();
        Command("mail 20");
        Open<UISocial>();
        Assert.Throws<DriverException>(() => Press("UISocial/row#8"));
        float top = Find("UISocial/list/scroll").Get<ScrollView>()!.Offset.Y;
        Wheel("UISocial/row#2", -1);
        float turned = Find("UISocial/list/scroll").Get<ScrollView>()!.Offset.Y;
        Drag("UISocial/row#5", 0, -100);
        Assert.NotEqual(top, turned);
        Assert.True(Math.Abs(Find("UISocial/list/scroll").Get<ScrollView>()!.Offset.Y - top) > Math.Abs(turned - top));
        Press("UISocial/row#8");
    }

    [Fact]
    public void The_second_of_two_clicks_comes_before_the_answer_to_the_first()
    {
        Enter();
        Open<UISocial>();
        List<int> answers = [];
        // Not the click: what has sent a request takes no second one.
        Ui.Listen(Find("UISocial/tabs/mail")).Press.Add((_, isDown) =>
        {
            if (!isDown)
                return;
            answers.Add(Server.Record.Count(gs2c_servertime.Id));
            GatewayClient.Inst.Send(new c2gs_heart_beat());
        });
        DoubleClick("UISocial/tabs/mail");
        Assert.Equal([answers[0], answers[0]], answers);
        Assert.Equal(2, Sent<c2gs_heart_beat>().Count);
    }

    [Theory]
    [InlineData(SampleRole.New, 1)]
    [InlineData(SampleRole.Mage, 95)]
    public void A_second_role_enters_after_the_first_and_walks(SampleRole role, int level)
    {
        Enter();
        Enter(role);
        Assert.Equal(level, Helpers.playerData.m_info.m_level);
        var start = Hero.At;
        PressKey(Key.Left, 1);
        Assert.NotEqual(start, Hero.At);
        Assert.Equal(Hero.At, OnServer(session => session.Of<PracticeServer.RoleLocation>().At));
    }
}
