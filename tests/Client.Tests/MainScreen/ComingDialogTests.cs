namespace Willowgate.Tests.MainScreen;

/// <summary>Dialogs that come by themselves while the player does something else.</summary>
public sealed class ComingDialogTests : InGame
{
    const string Dialog = nameof(UICommonHint);

    /// <summary>The player presses the ground around the hero, or a button of a page.</summary>
    [Theory]
    [InlineData("die", "left")]
    [InlineData("rally 燕归来 1002 40 40", "center")]
    [InlineData("announce 5 maintenance", "center")]
    [InlineData("kick 1", "right")]
    [InlineData("kick 8", "right")]
    [InlineData("rally 燕归来 1002 40 40", "center", "UIMall")]
    public void A_press_does_not_answer_what_has_just_come_up_there(string command, string button, string page = "")
    {
        Enter(PracticeServer.SampleRole.New);
        Command("task none");
        Open<UICommonHint>();
        var place = UiQuery.CentreOf(UIManager.instance.GetUI<UICommonHint>()!.Content!.Owner.Child(button)!);
        UIManager.instance.CloseUI<UICommonHint>();
        if (page.Length > 0)
            Open(page);
        Wait(1);

        Server.Command(command);
        Until(() => Sees($"{Dialog}/{button}"));
        Wait(0.1);
        Fake.Press(place);
        Wait(0.4);
        Fake.Release();
        Wait(0.5);
        Assert.True(Sees(Dialog));
        Press($"{Dialog}/{button}");
        Assert.False(Sees(Dialog));
    }

    [Fact]
    public void A_call_that_is_followed_while_the_line_is_restored_waits()
    {
        Enter();
        Command("task none");
        Command("rally 燕归来 1002 40 40");
        Server.Command("silent node");
        Server.Command("drop 0");
        Until(() => ClientSession.IsRestoring);
        Press($"{Dialog}/确定");
        Assert.Contains("请稍候", Tips);
        Server.Command("clear");
        Until(() => !ClientSession.IsRestoring, 60);
        Press($"{Dialog}/确定");
        Assert.Equal((1002, false), (GameGlobalData.instance.mapData.m_mapID, Sees(Dialog)));
    }

    [Fact]
    public void A_text_of_the_server_outlasts_a_gate_and_a_death_until_it_is_read()
    {
        Enter();
        Command("task none");
        Command("announce 5 maintenance");
        Command("map 1002");
        Assert.Contains("maintenance", Read(Dialog));
        Command("die");
        Wait(6);
        Assert.Contains("maintenance", Read(Dialog));
        Press($"{Dialog}/确定");
        Assert.False(Sees(Dialog));
    }
}
