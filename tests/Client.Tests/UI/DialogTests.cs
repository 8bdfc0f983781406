namespace Willowgate.Tests.UI;

public sealed class DialogTests : WindowWorld
{
    static UICommonHint Ask(HintType type, string text = "?")
    {
        var dialog = Windows.OpenUI<UICommonHint>();
        dialog.SetHint(type, text, "no", null, "yes", null);
        App.Step();
        return dialog;
    }

    static string Shown => Read(Windows.GetUI<UICommonHint>()!.Owner);

    [Fact]
    public void A_countdown_keeps_its_pace_however_often_the_question_changes()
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
    public void What_lies_behind_a_question_gets_no_more_keys()
    {
        var field = new SceneObject("field").Add<TextField>();
        int sent = 0;
        field.Submitted.Add((_, _) => sent++);
        field.Focused = true;
        Ask(HintType.Center | HintType.Text, "wrong password");
        Fake.Key(Key.Enter);
        App.Step();
        Assert.Equal(0, sent);
    }

    [Fact]
    public void A_new_question_has_neither_the_seconds_nor_the_cross_of_the_one_before()
    {
        var dialog = Ask(HintType.Center | HintType.Text, "come");
        dialog.SetTimeCountDown(60);
        dialog.SetRightlabTimeCountDown(60);
        Pass(0.1);
        Assert.True(dialog.Content!.m_exitButton.Active);

        Ask(HintType.Both | HintType.Text, "delete?");
        Pass(1.1);
        Assert.DoesNotContain("秒", Shown);
        Assert.False(dialog.Content.m_exitButton.Active);
    }

    [Theory]
    [InlineData(false, false, "secondary", "primary")]
    [InlineData(false, true, "secondary", "danger")]
    [InlineData(true, false, "primary", "secondary")]
    [InlineData(true, true, "danger", "secondary")]
    public void The_coloured_button_is_the_one_that_agrees(bool confirmsLeft, bool isDestructive, string left, string right)
    {
        _ = new WindowStage().Confirm("?", isDestructive: isDestructive, confirmsLeft: confirmsLeft);
        Pass(0.1);
        var dialog = Windows.GetUI<UICommonHint>()!.Content!;
        Assert.Equal((left, right), (dialog.m_leftButton.Normal, dialog.m_rightButton.Normal));
    }

    [Fact]
    public void What_comes_by_itself_waits_until_the_player_has_answered()
    {
        var stage = new WindowStage();
        var deletes = stage.Confirm("delete?", "no", "yes");
        var lapses = stage.Confirm("come soon", "", "go", seconds: 5);
        Pass(5.1);
        Assert.True(lapses is { IsCompleted: true, Result: false });
        var earlier = stage.Confirm("come", "", "go", seconds: 60);
        var later = stage.Confirm("come there", "", "go", seconds: 60);
        UIHelper.ShowHintOnlyOK("maintenance at eight");
        Pass(10);
        Assert.Contains("delete?", Shown);
        Assert.DoesNotContain("秒", Shown);
        Assert.True(earlier is { IsCompleted: true, Result: false });

        PressButton("right");
        Assert.True(deletes is { IsCompleted: true, Result: true });
        Assert.Contains("come there", Shown);
        Assert.Contains("50秒", Shown);
        var last = stage.Confirm("come back", "", "go", seconds: 60);
        Pass(0.1);
        Assert.True(later is { IsCompleted: true, Result: false });
        Assert.Contains("come back", Shown);
        PressButton("center");
        Assert.True(last is { IsCompleted: true, Result: true });
        Assert.Contains("maintenance", Shown);
        PressButton("center");
        Assert.False(Windows.GetUI<UICommonHint>()!.Owner.Active);
    }

    [Fact]
    public void An_offer_lapses_and_a_question_goes_when_events_have_answered_it()
    {
        var stage = new WindowStage();
        var offer = stage.Confirm("come", "", "go", seconds: 3);
        Pass(3.1);
        Assert.True(offer is { IsCompleted: true, Result: false });
        Assert.False(Windows.GetUI<UICommonHint>()!.Owner.Active);

        using CancellationTokenSource found = new();
        var network = stage.Ask("no network", "again", null, found.Token);
        var files = stage.Ask("no files", "quit", "again", found.Token);
        Pass(0.1);
        Assert.Contains("no network", Shown);
        found.Cancel();
        Pass(0.1);
        Assert.True(network is { IsCompleted: true, Result: false } && files is { IsCompleted: true, Result: false });
        Assert.False(Windows.GetUI<UICommonHint>()!.Owner.Active);
    }

    static void PressButton(string name)
    {
        Pass(Ui.DoubleClickSeconds);
        Assert.True(Fake.Click(Windows.GetUI<UICommonHint>()!.Content!.Owner.Child(name)!));
        Pass(0.1);
    }

    /// <summary>`docs/adding-a-feature.md` names these for scripts.</summary>
    [Fact]
    public void Scripts_ask_note_and_sound()
    {
        Define.ModeType = "Debug";
        LuaComponent.instance.Restart();
        LuaComponent.instance.DoString("""
            local windows = game.UIManager.instance
            windows:OpenUI("UICommonHint"):SetHint(36, "come?", "go", function() went = true windows:CloseUI("UICommonHint") end)
            game.AppDebug.Debug("noted")
            game.AudioPlayHelper.PlaySFX("click")
            """);
        Assert.True(App.RunUntil(static () => AudioManager.instance.Owner.Below<SoundSource>() is { Playing: true }, 600));
        Assert.Contains("come?", Shown);
        Assert.Contains(DebugHelper.Notes(DebugTypeEnum.RunningLog), static note => note.Text == "noted");
        PressButton("center");
        LuaComponent.instance.DoString("assert(went)");
        Assert.False(Windows.GetUI<UICommonHint>()!.Owner.Active);

        LuaComponent.instance.Dispose();
    }

    [Fact]
    public void A_question_set_before_the_template_loaded_is_shown_afterwards()
    {
        int pressed = 0;
        Windows.OpenUI<UICommonHint>().SetHint(HintType.Center | HintType.Text, "one/ntwo", "fine", () => pressed++);
        App.Step();

        Assert.Contains("one\ntwo", Shown);
        Assert.True(Fake.Click(Windows.GetUI<UICommonHint>()!.Owner.Below<CommonHint>()!.m_centerButton.Owner));
        Pass(0.1);
        Assert.Equal(1, pressed);
    }

    /// <summary>The question survives the end of a map change, which closes all windows.</summary>
    [Fact]
    public void New_resources_ask_for_a_restart_whose_button_waits_five_seconds()
    {
        var platform = new CountingPlatform();
        (IStage.Current, IPlatformServices.Current) = (new WindowStage(), platform);
        _ = GameStart.instance;
        UIEventManager.instance.OnEvent(UIEventEnum.ResartApp);
        Pass(0.1);
        Windows.CloseAllUI();
        Pass(0.1);
        Assert.Null(UISplash.Current.Live());
        var button = Windows.GetUI<UICommonHint>()!.Content!.m_centerButton.Owner;

        Pass(4);
        Assert.True(Fake.Click(button));
        Pass(1.5);
        Assert.Equal(0, platform.Restarts);
        Assert.True(Fake.Click(button));
        Pass(0.1);
        (IStage.Current, IPlatformServices.Current) = (new LoggedStage(), new Desktop());
        Assert.Equal(1, platform.Restarts);
    }

    sealed class CountingPlatform : IPlatformServices
    {
        public int Restarts { get; private set; }

        public void Restart() => Restarts++;
        public void Report(string what, string value = "") { }
        public void Pay(string order, RushValDef? goods) { }
        public void Quit() { }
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
}
