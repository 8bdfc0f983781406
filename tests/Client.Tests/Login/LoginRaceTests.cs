namespace Willowgate.Tests.Login;

/// <summary>One operation of the login overtakes another, or a reply leaves no screen to stay on.</summary>
public class LoginRaceTests : LoginTestBase
{
    [Fact]
    public void A_queue_during_the_automatic_login_leads_to_the_login_screen()
    {
        GoToWorld();
        Commands($"refuse {nameof(c2gs_reconnect)} 3", $"refuse {nameof(c2ls_request_sel_gameserver)} 1", "drop 0");
        Until(static () => Dialog.Length > 0, pace: 0.01);
        Answer();
        Until(static () => At(GameStateEnum.Login) && Sees<UILogin>());
    }

    [Fact]
    public void A_kick_out_during_a_request_keeps_its_text()
    {
        GoToRoles();
        Server.Command($"silent {nameof(c2gs_delete_player)}");
        DeleteRole();
        Until(() => Server.Record.Count(c2gs_delete_player.Id) == 1);
        Commands("clear", "kick 4");
        Until(static () => Dialog.Length > 0);
        Pass(1);
        Assert.Equal(Text(760040), Dialog);
    }

    [Fact]
    public void A_hand_over_that_answers_the_choice_of_a_server_is_no_failure()
    {
        GoToWorld();
        Server.Command($"silent {nameof(c2ls_request_sel_gameserver)}");
        LoginFlow.EnterOnOtherServer(new(new() { player_id = ChoiceRoleData.instance.usePlayerId, server_id = 1 }));
        Until(() => Server.Record.Count(c2ls_request_sel_gameserver.Id) == 2);
        Commands("clear", "cross 1");
        Until(static () => Game.MServerID == 1 && IsInWorld());
        Assert.Equal("", Dialog);

        GoToLogin();
        Assert.False(Game.MisCross);
    }

    [Fact]
    public void An_automatic_login_ends_a_running_reconnect()
    {
        GoToWorld();
        int lookups = Lookups;
        Commands("drop node", "drop 0");
        Until(() => Lookups > lookups);
        Pass(0.5);
        Server.Command("clear");
        NetworkHelper.ReturnLogin(true, "");
        Until(() => Server.Record.Count(c2gs_enter_game.Id) == 2 && IsInWorld());
        Pass(5);
        Assert.Equal((0, 2), (Server.Record.Count(c2gs_reconnect.Id), Server.Record.Count(c2gs_enter_game.Id)));
    }

    /// <summary>The question was open as the line broke.</summary>
    [Fact]
    public void A_change_of_role_that_is_confirmed_during_a_reconnect_leads_to_the_roles()
    {
        GoToWorld();
        Commands("drop node", "drop 0");
        Until(static () => ClientSession.IsRestoring, pace: 0.01);
        Server.Command("clear");
        NetworkHelper.ChoiceRole(NetworkHelper.State.GamePlay);
        Until(static () => Dialog.Length > 0 || At(GameStateEnum.Choice_Role) && Sees<UIChoiceRole>());
        Assert.Equal("", Dialog);
    }

    [Fact]
    public void One_failed_lookup_on_the_role_screen_is_retried()
    {
        GoToRoles();
        int lookups = Lookups;
        Commands("drop node", "drop 0");
        Until(() => Lookups > lookups);
        Pass(0.5);
        Server.Command("clear");
        Until(static () => !LoginFlow.IsRunning, pace: 0.01);
        Assert.Equal(("", true), (Dialog, GatewayClient.Inst.IsAccepted));
    }

    [Fact]
    public void Changing_the_account_cancels_the_login_behind_the_server_screen()
    {
        GoToServer();
        Commands($"silent {nameof(c2ls_login_test)}", "drop 0");
        Until(() => Server.Record.Count(c2ls_login_test.Id) == 2);
        Press<UIRecentServer>("board/account");
        Server.Command("clear");
        LogIn("another1");
        Until(static () => !LoginFlow.IsRunning, pace: 0.005);
        Assert.Equal(("", "another1"), (Dialog, LocallySaveFile.instance.Account));
    }

    [Fact]
    public void The_late_refusal_of_a_wrong_password_does_not_answer_the_right_one()
    {
        GoToServer();
        GoToLogin();
        Server.Command($"late {ls2c_login_ret.Id} 11000");
        LogIn(password: "another99");
        Until(static () => Dialog.Length > 0, pace: 0.02);
        Answer();
        Server.Command($"late {ls2c_login_ret.Id} 3000");
        LogIn();
        Until(static () => Dialog.Length > 0 || At(GameStateEnum.Recent_Server), pace: 0.02);
        Assert.Equal("", Dialog);
    }

    /// <summary>Behind the server screen the login is repeated without a word.</summary>
    [Fact]
    public void The_late_answer_to_a_silent_login_does_not_accept_a_wrong_password()
    {
        GoToServer();
        Commands($"late {ls2c_login_ret.Id} 11000", "drop 0");
        Until(static () => LoginFlow.IsRunning, pace: 0.02);
        Until(static () => !LoginFlow.IsRunning, pace: 0.02);
        Server.Command($"late {ls2c_login_ret.Id} 3000");
        Press<UIRecentServer>("board/account");
        LogIn(password: "another99");
        Until(static () => !LoginFlow.IsRunning, pace: 0.02);
        Assert.NotEqual("", Dialog);
    }

    [Fact]
    public void The_late_answer_to_a_registration_does_not_accept_another_password()
    {
        Press<UILogin>("board/new");
        Register(Password, lateness: 11000);
        Assert.Equal(Text(11048, 10003), Dialog);
        Answer();
        Register("another99", lateness: 3000);
        Assert.Equal(Text(730014), Dialog);

        void Register(string password, int lateness)
        {
            Server.Command($"late {ls2c_register_ret.Id} {lateness}");
            Until(Sees<UIRegister>);
            Write<UIRegister>("name", Account);
            Write<UIRegister>("password", password);
            Write<UIRegister>("again", password);
            Write<UIRegister>("safe", password);
            Press<UIRegister>("register");
            Until(static () => Dialog.Length > 0 || Sees<UIRealNameConfirm>(), pace: 0.02);
        }
    }

    [Fact]
    public void The_request_that_follows_a_reconnect_is_dropped_by_a_logout()
    {
        GoToWorld();
        Until(() => Server.Record.Count(c2gs_get_rushval.Id) == 1);
        long key = ChoiceRoleData.instance.useKey;
        Server.Command("drop 0");
        Until(() => IsInWorld() && ChoiceRoleData.instance.useKey != key);
        GoToLogin();
        GoToServer();
        Pass(2);
        Assert.Equal(1, Server.Record.Count(c2gs_get_rushval.Id));
    }

    [Fact]
    public void A_request_that_is_made_twice_is_sent_once_and_the_first_one_goes_on()
    {
        GoToWorld();
        Twice(static () => NetworkHelper.ChoiceRole(NetworkHelper.State.GamePlay), c2gs_return_select_role.Id);
        Until(static () => At(GameStateEnum.Choice_Role) && Sees<UIChoiceRole>());
        int roles = ChoiceRoleData.instance.Count;
        Twice(static () => _ = LoginFlow.DeleteRole(ChoiceRoleData.instance.Get(0)!.m_msg.player_id), c2gs_delete_player.Id);
        Until(() => ChoiceRoleData.instance.Count == roles - 1);
        Pass(1);
        Assert.Equal("", Dialog);

        void Twice(Action ask, int request)
        {
            Server.Invoke(() => Server.HoldsRequests = true);
            ask();
            Pass(0.5);
            ask();
            Pass(0.5);
            Assert.Equal(("", 1), (Dialog, Server.Record.Count(request)));
            Server.Invoke(() => Server.HoldsRequests = false);
        }
    }

    /// <summary>The overlay keeps the keyboard away from the forms too.</summary>
    [Fact]
    public void Enter_pressed_again_before_the_answer_changes_nothing()
    {
        Press<UILogin>("board/new");
        Until(Sees<UIRegister>);
        App.Step(0);
        foreach (var (line, text) in ((string, string)[])[("name", "newcomer1"), ("password", Password), ("again", Password), ("safe", Password)])
            Write<UIRegister>(line, text);
        EnterTwice<UIRegister>("safe", ls2c_register_ret.Id, c2ls_register_test.Id);
        Assert.Equal((false, 1), (Sees<UIRegister>(), Server.Record.Count(c2ls_register_test.Id)));

        Close<UIRealNameConfirm>();
        GoToRoles(Fresh);
        Write<UICreateRole>("front/name", "小满儿");
        EnterTwice<UICreateRole>("front/name", gs2c_enter_game_ret.Id, c2gs_enter_game.Id);
        Assert.Equal(("", 1), (Dialog, Server.Record.Count(c2gs_create_player.Id)));

        void EnterTwice<T>(string field, int lateAnswer, int request) where T : class, IUIPanel
        {
            Server.Command($"late {lateAnswer} 1000");
            UIManager.instance.GetUI<T>()!.GetSceneObject().Child(0)!.Child(field)!.Get<TextField>()!.Focused = true;
            Fake.Key(Key.Enter);
            Until(() => Server.Record.Count(request) == 1, pace: 0.01);
            Fake.Key(Key.Enter);
            Pass(3);
            Server.Command("clear");
        }
    }

    [Fact]
    public void Who_types_the_name_of_a_role_types_on_after_a_lost_connection()
    {
        GoToRoles(Fresh);
        Write<UICreateRole>("front/name", "小");
        var name = UIManager.instance.GetUI<UICreateRole>()!.GetSceneObject().Child(0)!.Child("front/name")!.Get<TextField>()!;
        name.Focused = true;
        Server.Command("drop 0");
        Until(static () => LoginFlow.IsRunning, pace: 0.01);
        Until(static () => !LoginFlow.IsRunning, pace: 0.01);
        Fake.Type("满儿");
        App.Step(0);
        Assert.Equal("小满儿", name.Value);
    }

    int Lookups => Server.Record.Count("/get_gw_node/");

    void Commands(params string[] lines) => Array.ForEach(lines, line => Server.Command(line));

    void Pass(double seconds)
    {
        double end = Clock.Real + seconds;
        Until(() => Clock.Real >= end, pace: 0.02);
    }
}
