namespace Willowgate.Tests.UI;

public sealed class DialogTests : WindowWorld
{
    const HintType Revive = HintType.Both | HintType.Text | HintType.Resurgence | HintType.CustomColor;

    public DialogTests() => Config.ContentTables.Load();

    static UICommonHint Ask(HintType type, string text = "?")
    {
        var dialog = Windows.OpenUI<UICommonHint>();
        dialog.SetHint(type, text, "no", null, "yes", null);
        App.Step();
        return dialog;
    }

    static string Shown => Read(Windows.GetUI<UICommonHint>()!.Owner);

    [Fact]
    public void A_countdown_loses_one_second_a_second_however_often_the_question_changes()
    {
        var dialog = Ask(HintType.Both | HintType.Text);
        dialog.SetTimeCountDown(60);
        dialog.SetRightlabTimeCountDown(60);
        Pass(10);
        for (int i = 0; i < 5; i++)
            dialog.SetHint(HintType.Both | HintType.Text, $"{i}", "no", null, "yes", null);
        Pass(10.5);

        Assert.Contains("[FF4040]40秒", Shown);
        Assert.Contains("|40秒", Shown);
    }

    [Fact]
    public void What_was_asked_before_the_template_came_is_shown_with_it()
    {
        int pressed = 0;
        Windows.OpenUI<UICommonHint>().SetHint(HintType.Center | HintType.Text, "one/ntwo", "fine", () => pressed++);
        App.Step();

        Assert.Contains("one\ntwo", Shown);
        Assert.True(Fake.Click(Windows.GetUI<UICommonHint>()!.Owner.Below<CommonHint>()!.m_centerButton.Owner));
        Pass(0.1);
        Assert.Equal(1, pressed);
    }

    [Fact]
    public void The_restart_button_waits_five_seconds()
    {
        int pressed = 0;
        Windows.OpenUI<UICommonHint>().SetHint(HintType.RestartApp | HintType.Text, "new resources", "", () => pressed++);
        App.Step();
        var button = Windows.GetUI<UICommonHint>()!.Owner.Below<CommonHint>()!.m_centerButton;

        button.OnClick();
        Pass(4.5);
        button.OnClick();
        Assert.Equal(0, pressed);
        Pass(1);
        button.OnClick();
        Assert.Equal(1, pressed);
    }

    [Theory]
    [InlineData("close")]
    [InlineData("delete")]
    [InlineData("reuse")]
    [InlineData("ask")]
    public void A_displaced_question_comes_back_and_a_displaced_confirmation_is_declined(string how)
    {
        var stage = new WindowStage();
        var required = stage.Ask("required", "no", "yes");
        var optional = stage.Confirm("optional", "no", "yes");
        Pass(0.1);
        if (how == "reuse")
            Ask(HintType.Both | HintType.Text, "other");
        else if (how == "ask")
            _ = stage.Ask("other", "no", "yes");
        else
            stage.CloseWindows(delete: how == "delete");
        Pass(0.1);
        Assert.True(optional is { IsCompleted: true, Result: false });

        if (how is "reuse" or "ask")
        {
            Assert.Contains("other", Shown);
            Hint.Current.Left.Action?.Invoke();
            Windows.CloseUI<UICommonHint>();
            Pass(0.1);
        }
        Assert.Contains("required", Shown);
        Assert.False(required.IsCompleted);
        Assert.True(Fake.Click(Windows.GetUI<UICommonHint>()!.Content!.m_rightButton.Owner));
        Pass(0.1);
        Assert.True(required is { IsCompleted: true, Result: true });
        Assert.False(Windows.GetUI<UICommonHint>()!.Owner.Active);
    }

    /// Closing the dialog does not save the hero from being revived in the city.
    [Fact]
    public void A_dead_hero_is_revived_after_half_a_minute()
    {
        Ask(Revive);
        Pass(20);
        Ask(Revive, "again");
        Pass(9);
        Assert.True(Windows.GetUI<UICommonHint>()!.Owner.Active);
        Pass(2);
        Assert.False(Windows.GetUI<UICommonHint>()!.Owner.Active);
    }
}
