using Willowgate.PracticeServer;
using Xunit.Abstractions;

namespace Willowgate.Tests.Login;

/// <summary>Failures between the login screen and the world: each shows its text and lets the player go on.</summary>
public class LoginFlowTests(ITestOutputHelper output) : LoginTestBase
{
    const string NotIdentified = "登录网关认证失败";

    /// <summary>The request that fails, the steps that lead to it, and the text and screen that follow.</summary>
    sealed record Drill(string Request, Action Prepare, Action Press, string ExpectedText, GameStateEnum ExpectedScreen);

    /// <summary>Game servers are reached through looked-up gateways, or at the address that the login server sends.</summary>
    [Theory]
    [InlineData(true, 2)]
    [InlineData(false, 1)]
    public void A_new_account_reaches_the_world(bool hasGateways, int lookUps)
    {
        WinMain.IsOpenSWG = hasGateways;
        LogIn();
        Until(Sees<UIRecentServer>);
        Assert.Equal(Fresh, ServerDataManager.instance.choiceServer!.id);
        Enter();
        Press<UICreateRole>("front/create");
        Until(IsInWorld);
        WinMain.IsOpenSWG = true;
        Assert.Equal(lookUps, Server.Record.Count("/get_gw_node/"));
        int[] requests = [10001, 10004, 10007, 25001, 25003, 25005];
        Assert.Equal(requests, Server.Record.Entries.Where(entry => entry.Kind == Kind.Request && requests.Contains(entry.Id)).Select(entry => entry.Id));
        var states = Lines.Where(static line => line.Contains("Game state ")).Select(static line => line[(line.LastIndexOf(' ') + 1)..]);
        Assert.Equal(["Logo", "Init", "Login", "Recent_Server", "Create_Role", "Game_Play"], states);
    }

    /// <summary>After a time-out or a lost connection the text is shown, no overlay stays, and the next login succeeds.</summary>
    [Fact]
    public void Every_timeout_shows_its_text_and_allows_a_retry()
    {
        void Lost()
        {
            GoToLogin();
            Server.Command("drop 0");
            Until(static () => !GatewayClient.Inst.IsConnected);
        }
        void Login() => LogIn();
        void Servers() => GoToServer();
        void Roles() => GoToRoles();
        void NewRole() => GoToRoles(Fresh);
        void DeleteAccount()
        {
            Game.IsCancellation = true;
            GameStateMachine.instance.NextState(new GS_Login());
            Until(Sees<UIAccountCancellation>);
            App.Step(0);
            Write<UIAccountCancellation>("name", Account);
            Write<UIAccountCancellation>("password", Password);
            Press<UIAccountCancellation>("give");
        }
        Drill[] drills =
        [
            new("node", Lost, Login, Text(11048, 10000), GameStateEnum.Login),
            new("1", Lost, Login, NotIdentified, GameStateEnum.Login),
            new("10001", GoToLogin, Login, Text(11049, 10002), GameStateEnum.Login),
            new("10004", GoToLogin, Login, Text(11048, 10004), GameStateEnum.Login),
            new("10012", GoToLogin, () => Press<UILogin>("board/guest"), Text(11048, 10003), GameStateEnum.Login),
            new("10021", GoToLogin, DeleteAccount, Text(11048, 10003), GameStateEnum.Login),
            new("10007", Servers, Enter, Text(760024), GameStateEnum.Login),
            new("node", Servers, Enter, Text(11048, 10000), GameStateEnum.Login),
            new("1", Servers, Enter, NotIdentified, GameStateEnum.Login),
            new("25001", Servers, Enter, Text(760024), GameStateEnum.Login),
            new("25003", NewRole, () => Press<UICreateRole>("front/create"), Text(902411), GameStateEnum.Login),
            new("25005", Roles, Play, Text(902411), GameStateEnum.Login),
            new("25008", Roles, DeleteRole, Text(902411), GameStateEnum.Login),
            new("25010", GoToWorld, static () => NetworkHelper.ChoiceRole(NetworkHelper.State.GamePlay), Text(902411), GameStateEnum.Login),
        ];
        foreach (string fault in (string[])["silent", "drop"])
            foreach (var drill in drills)
                Run($"{fault} {drill.Request}", drill);
    }

    [Fact]
    public void Every_refusal_shows_its_own_text()
    {
        void Refuse(string at, int code, string text, Action prepare, Action press, GameStateEnum state) =>
            Run($"refuse {at} {code}", new(at, prepare, press, text, state));
        for (int code = -16; code <= -1; code += 5)
            Refuse("10001", code, Text(20014 - code, code), GoToLogin, () => LogIn(), GameStateEnum.Login);
        Refuse("10001", -20, "地址被封禁(-20)", GoToLogin, () => LogIn(), GameStateEnum.Login);
        Refuse("10004", 1, Text(70803), GoToLogin, () => LogIn(), GameStateEnum.Login);
        Refuse("10007", 9, Text(760024), () => GoToServer(), Enter, GameStateEnum.Login);
        for (int code = 1; code <= 7; code++)
            Refuse("25001", code, Text(760024 + code), () => GoToServer(), Enter, GameStateEnum.Login);
        Refuse("25001", 12, string.Format(null, Text(760032), 12), () => GoToServer(), Enter, GameStateEnum.Login);
        for (int code = 1; code <= 4; code++)
            Refuse("25003", code, Text(760033 + code), () => GoToRoles(Fresh), () => Press<UICreateRole>("front/create"), GameStateEnum.Create_Role);
        Refuse("10012", 1, Text(730014), GoToLogin, () => Press<UILogin>("board/guest"), GameStateEnum.Login);
        Refuse("25008", 8, "会长不可以删除，请转移会长后进行操作", () => GoToRoles(), DeleteRole, GameStateEnum.Choice_Role);
        Refuse("25008", 3, string.Format(null, Text(760041), 3), () => GoToRoles(), DeleteRole, GameStateEnum.Choice_Role);
        Refuse("node", 1, "服务器维护中，请稍后再试", () => GoToServer(), Enter, GameStateEnum.Login);
    }

    [Fact]
    public void A_gateway_that_takes_no_connection_is_reported()
    {
        GoToServer();
        UseGateways(game: 1, login: Server.LoginGateway.Port);
        Enter();
        Until(static () => Dialog.Length > 0, pace: 0.05);
        AnswerDialog(Text(11050, 10001), GameStateEnum.Login);
    }

    /// <summary>One line per drill in the test's output.</summary>
    void Report(string drill, string comes) => output.WriteLine($"{drill,-18} {comes}");

    void Run(string command, Drill drill)
    {
        GoToLogin();
        drill.Prepare();
        string reported = "";
        var stopListening = UIEventEnum.LoginFailed.Subscribe(code => reported += $"({code})");
        Server.Command(command);
        drill.Press();
        if (!command.StartsWith("refuse", StringComparison.Ordinal))
            Until(static () => Dialog.Length > 0, pace: 0.05);
        Until(static () => Dialog.Length > 0);
        App.Step();
        string read = Dialog;
        bool covered = IsCovered;
        stopListening();
        // Scripts hear each code that the player reads.
        if (read.EndsWith(')'))
            Assert.Contains(read[read.LastIndexOf('(')..], reported);
        Server.Command("clear");
        Answer();
        Until(() => At(drill.ExpectedScreen) && !Sees<UICommonHint>());
        Report(command, read);
        Assert.Equal((command, drill.ExpectedText, false), (command, read, covered));
        GoToLogin();
        GoToWorld();
    }

    [Fact]
    public void A_wrong_password_and_unavailable_servers_show_their_texts()
    {
        GoToWorld();
        GoToLogin();
        LogIn(password: "another99");
        AnswerDialog(Text(20015, -1), GameStateEnum.Login);

        GoToServer(3);
        string queue = string.Format(null, Text(70601), 12, 5);
        Enter();
        AnswerDialog(queue, GameStateEnum.Recent_Server);
        Enter();
        AnswerDialog(queue, GameStateEnum.Recent_Server);
        Enter();
        Until(static () => At(GameStateEnum.Create_Role));

        GoToLogin();
        GoToServer(4);
        Enter();
        AnswerDialog(Text(760031), GameStateEnum.Login);

        GoToServer(5);
        Assert.False(UIManager.instance.GetUI<UIRecentServer>()!.Owner.Child(0)!.Child("board/enter")!.ActiveInScene);
        Pick(6);
        Server.Command("refuse c2ls_request_sel_gameserver 2");
        Enter();
        AnswerDialog(Text(760024), GameStateEnum.Login);
        Server.Command("clear");
        GoToWorld();
    }

    [Fact]
    public void Banned_and_auctioned_roles_cannot_enter_by_button_or_double_click()
    {
        GoToRoles();
        foreach (var (slot, text) in ((int, string)[])[(1, "当前角色被封禁，无法使用"), (2, "当前角色正在拍卖，无法使用")])
        {
            var role = UIManager.instance.GetUI<UIChoiceRole>()!.Owner.Child(0)!.Child("right/roles")!.Child(slot)!;
            Click(role);
            App.Step(1);
            Play();
            AnswerDialog(text, GameStateEnum.Choice_Role);
            App.Step(1);
            for (int click = 0; click < 2; click++)
            {
                Click(role);
                App.Step(0.1);
                App.Step(0);
            }
            AnswerDialog(text, GameStateEnum.Choice_Role);
        }
        Assert.Equal(0, Server.Record.Count(c2gs_enter_game.Id));
    }

    void AnswerDialog(string text, GameStateEnum screen)
    {
        Until(static () => Dialog.Length > 0);
        Assert.Equal(text, Dialog);
        Report("", text);
        Assert.False(IsCovered);
        Answer();
        Until(() => At(screen) && !Sees<UICommonHint>());
    }

    [Theory]
    [InlineData(1, 760038)]
    [InlineData(2, 760039)]
    [InlineData(4, 760040)]
    [InlineData(8, 10302)]
    [InlineData(99, 760041)]
    public void A_kick_out_is_not_followed_by_an_automatic_login(int type, int text)
    {
        foreach (var prepare in (Action[])[() => GoToRoles(), GoToWorld])
        {
            GoToLogin();
            prepare();
            Server.Command($"kick {type}");
            Until(static () => Dialog.Length > 0);
            Assert.Equal(string.Format(null, Text(text), type), Dialog);
            Report($"kick {type}", Dialog);
            int requests = Server.Record.Count(c2ls_login_test.Id);
            for (int step = 0; step < 100; step++)
                App.Step(0.2);
            Assert.Equal(requests, Server.Record.Count(c2ls_login_test.Id));
            Press<UICommonHint>("right");
            Until(static () => At(GameStateEnum.Login) && Sees<UILogin>());
        }
        GoToWorld();
    }

    [Fact]
    public void A_role_is_handed_over_and_comes_back()
    {
        GoToWorld();
        long role = ChoiceRoleData.instance.usePlayerId;
        foreach (int server in (int[])[1, Free])
        {
            int entered = Server.Record.Count(gs2c_enter_game_ret.Id);
            // A server may first say that the time on it is over.
            Server.Command("kick 8");
            Until(static () => Dialog.Length > 0);
            Server.Command($"cross {server}");
            Until(() => Server.Record.Count(gs2c_enter_game_ret.Id) > entered && IsInWorld(), pace: 0.005);
            Report($"cross {server}", $"role {role} plays on server {Game.MServerID}");
            Assert.Equal((server, role, server == 1, ""), (Game.MServerID, ChoiceRoleData.instance.usePlayerId, Game.MisCross, Dialog));
        }
        Assert.Equal(1, Server.Record.Count(c2ls_login_test.Id));
    }

    /// <summary>The other server is full, or nobody knows its gateway.</summary>
    [Theory]
    [InlineData($"refuse {nameof(c2gs_login)} 7")]
    [InlineData("refuse node")]
    public void A_role_that_another_server_does_not_take_comes_home(string drill)
    {
        GoToWorld();
        int lookUps = Server.Record.Count("/get_gw_node/"), entries = Server.Record.Count(c2gs_login.Id);
        Server.Command(drill);
        Server.Command("cross 1");
        Until(() => drill == "refuse node" ? Server.Record.Count("/get_gw_node/") > lookUps : Server.Record.Count(c2gs_login.Id) > entries);
        Server.Command("clear");
        Until(static () => Dialog.Length > 0 || IsInWorld());
        Assert.Equal(("", Free, false), (Dialog, Game.MServerID, Game.MisCross));
    }

    /// <summary>After a hand-over the player changes the role and enters one of the home server.</summary>
    [Fact]
    public void A_role_of_another_server_plays_there()
    {
        GoToWorld();
        Server.Command("cross 1");
        Until(static () => Game.MServerID == 1 && IsInWorld(), pace: 0.005);
        NetworkHelper.ChoiceRole(NetworkHelper.State.GamePlay);
        Until(static () => At(GameStateEnum.Choice_Role) && Sees<UIChoiceRole>());
        Play();
        Until(static () => Game.MServerID == Free && IsInWorld());
        Assert.Equal((1, false), (Server.Record.Count(c2ls_login_test.Id), Game.MisCross));
    }

    /// <summary>The server still knows the role, has dropped it, or is unreachable for a while.</summary>
    [Theory]
    [InlineData("", 0, 0)]
    [InlineData($"refuse {nameof(c2gs_reconnect)} 3", 0, 1)]
    [InlineData($"drop {nameof(c2gs_reconnect)}", 0, 1)]
    [InlineData("drop node", 10, 0)]
    [InlineData("silent node", 10, 0)]
    public void A_lost_connection_in_the_world_is_restored(string drill, double seconds, int logins)
    {
        GoToWorld();
        var before = (ChoiceRoleData.instance.usePlayerId, GameGlobalData.instance.mapData.m_mapID, Logins: Server.Record.Count(c2ls_login_test.Id));
        if (drill.Length > 0)
            Server.Command(drill);
        long key = ChoiceRoleData.instance.useKey;
        Server.Command("drop 0");
        double end = Clock.Real + seconds;
        if (seconds > 0)
            Until(() => Clock.Real >= end, pace: 0.05);
        Server.Command("clear");
        if (seconds == 0 && drill.Length > 0)
            Server.Command(drill);
        Until(() => IsInWorld() && ChoiceRoleData.instance.useKey != key, pace: 0.01);
        Report($"{drill}{(drill.Length > 0 ? ", " : "")}drop 0", logins == 0 ? "back in the world" : "back in the world after a new login");
        Assert.Equal((before.usePlayerId, before.m_mapID, before.Logins + logins),
            (ChoiceRoleData.instance.usePlayerId, GameGlobalData.instance.mapData.m_mapID, Server.Record.Count(c2ls_login_test.Id)));
        Assert.Equal("", Dialog);
    }

    [Fact]
    public void Reconnecting_to_a_dead_server_stops_within_a_minute()
    {
        GoToWorld();
        double lost = Clock.Real;
        Server.Command("drop node");
        Server.Command("drop 0");
        Until(static () => Dialog.Length > 0, pace: 0.05);
        Assert.Equal(Text(20035), Dialog);
        Report("drop node, drop 0", $"{Dialog} {Clock.Real - lost:F0} s");
        Assert.InRange(Clock.Real - lost, 30, 60);
        Assert.False(IsCovered);
        Server.Command("clear");
        Answer();
        Until(static () => At(GameStateEnum.Login) && Sees<UILogin>());
        GoToWorld();
    }

    /// <summary>These names are for scripts, which say from which screen they ask.</summary>
    [Fact]
    public void The_way_back_depends_on_the_screen()
    {
        GoToServer();
        Press<UIRecentServer>("board/server/other");
        Until(static () => At(GameStateEnum.Choice_Server));
        NetworkHelper.RecentServer(NetworkHelper.State.RecentServer);
        NetworkHelper.ChoiceRole(NetworkHelper.State.ChoieServer);
        App.Step();
        Assert.True(At(GameStateEnum.Choice_Server));
        NetworkHelper.RecentServer(NetworkHelper.State.ChoieServer);
        Until(static () => At(GameStateEnum.Recent_Server) && Sees<UIRecentServer>());
        Assert.Equal(1, Server.Record.Count(c2ls_login_test.Id));
        NetworkHelper.GetGameGatewayNode(null);
        Until(() => Game.Port == Server.GameGateway.Port);

        Enter();
        Until(static () => At(GameStateEnum.Choice_Role) && Sees<UIChoiceRole>());
        NetworkHelper.ChoiceRole(NetworkHelper.State.CreateRole);
        Until(static () => At(GameStateEnum.Choice_Role) && Sees<UIChoiceRole>());
        NetworkHelper.StopEvent();
        Assert.True(WinMain.IsSendHeartbeat);
        NetworkHelper.ClearCache();
        Assert.Equal((true, true, 0),
            (GatewayClient.Inst.IsAccepted, WinMain.IsSendHeartbeat, Server.Record.Count(c2gs_return_select_role.Id)));
    }

    [Fact]
    public void A_script_that_has_connected_a_gateway_closes_the_overlay()
    {
        Action[] calls = [NetworkHelper.FirstTimeServiceConnectionSuccessful, NetworkHelper.GameServiceConnectionSuccessful];
        foreach (var connected in calls)
        {
            NetworkHelper.OpenHoldOn();
            Until(Sees<UIHoldOn>);
            connected();
            Until(static () => !IsCovered);
        }
    }

    [Fact]
    public void A_reported_failure_reconnects_with_the_key_and_leads_to_the_login_without_one()
    {
        GoToWorld();
        int logins = Server.Record.Count(c2ls_login_test.Id);
        NetworkHelper.OpenCommonHint("", true);
        Until(() => Server.Record.Count(c2gs_reconnect.Id) == 1 && IsInWorld());
        Assert.Equal((logins, ""), (Server.Record.Count(c2ls_login_test.Id), Dialog));

        ChoiceRoleData.instance.useKey = ChoiceRoleData.NoKey;
        NetworkHelper.OpenCommonHint("", true);
        Until(static () => Dialog.Length > 0);
        Assert.Equal(Text(20035), Dialog);
        Answer();
        Until(static () => At(GameStateEnum.Login) && Sees<UILogin>());
    }

    [Theory]
    [InlineData(404024)]
    [InlineData(902411)]
    public void A_return_to_the_login_leaves_the_world_standing_until_its_text_is_answered(int text)
    {
        GoToWorld();
        if (text == 902411)
            NetworkHelper.OpenTimeout();
        else
            NetworkHelper.OpenCommonHintReturnLogin("", false);
        App.Step();
        Until(static () => Dialog.Length > 0);
        Assert.Equal((Text(text), true), (Dialog, ChoiceRoleData.instance.useKey != ChoiceRoleData.NoKey));
        Answer();
        Until(static () => At(GameStateEnum.Login) && Sees<UILogin>());
        Assert.Equal("", Dialog);
    }

    /// <summary>The screen stays, and so does what is chosen or typed there.</summary>
    [Theory]
    [InlineData(GameStateEnum.Recent_Server)]
    [InlineData(GameStateEnum.Choice_Server)]
    [InlineData(GameStateEnum.Choice_Role)]
    [InlineData(GameStateEnum.Create_Role)]
    public void A_connection_lost_on_a_login_screen_is_restored_unnoticed(GameStateEnum screen)
    {
        Func<bool> isKept = static () => true;
        if (screen == GameStateEnum.Choice_Role)
        {
            GoToRoles();
            var last = UIManager.instance.GetUI<UIChoiceRole>()!.Owner.Child(0)!.Child("right/roles")!.Child(3)!;
            Click(last);
            isKept = () => last.Child("on")!.Active;
        }
        else if (screen == GameStateEnum.Create_Role)
        {
            GoToRoles(Fresh);
            var name = UIManager.instance.GetUI<UICreateRole>()!.Owner.Child(0)!.Child("front/name")!.Get<TextField>()!;
            name.Value = "云中鹤";
            isKept = () => name.Value == "云中鹤";
        }
        else
            GoToServer(1);
        if (screen == GameStateEnum.Choice_Server)
        {
            Press<UIRecentServer>("board/server/other");
            Until(() => At(screen));
        }
        int accepted = Server.Record.Count((int)GameCode.CMD_C2W_WHO_AM_I), picked = ServerDataManager.instance.choiceServer!.id;
        Server.Command("drop 0");
        Until(() => Server.Record.Count((int)GameCode.CMD_C2W_WHO_AM_I) > accepted && !LoginFlow.IsRunning && GatewayClient.Inst.IsAccepted);
        Assert.Equal((picked, "", false, true), (ServerDataManager.instance.choiceServer!.id, Dialog, IsCovered, At(screen)));
        Assert.True(isKept());
    }

    /// <summary>The server has a queue, so the way back to it ends before its gateway.</summary>
    [Theory]
    [InlineData(GameStateEnum.Create_Role)]
    [InlineData(GameStateEnum.Choice_Role)]
    public void A_role_is_made_or_deleted_after_the_line_was_lost_and_the_server_had_a_queue(GameStateEnum screen)
    {
        GoToRoles(screen == GameStateEnum.Create_Role ? Fresh : Free);
        int roles = ChoiceRoleData.instance.Count;
        Server.Command($"refuse {nameof(c2ls_request_sel_gameserver)} 1");
        Server.Command("drop 0");
        Until(static () => Dialog.Length > 0);
        Server.Command("clear");
        Answer();
        Until(() => At(screen) && !Sees<UICommonHint>());
        if (screen == GameStateEnum.Create_Role)
            Press<UICreateRole>("front/create");
        else
            DeleteRole();
        Until(() => Dialog.Length > 0 || IsInWorld() || ChoiceRoleData.instance.Count == roles - 1);
        Assert.Equal("", Dialog);
    }

    /// <summary>A new account is offered a different server than the one picked.</summary>
    [Fact]
    public void Going_back_from_the_roles_keeps_the_chosen_server()
    {
        GoToRoles(1);
        Press<UIChoiceRole>("front/topLeft/back");
        Until(static () => At(GameStateEnum.Recent_Server) && Sees<UIRecentServer>());
        Assert.Equal(1, ServerDataManager.instance.choiceServer!.id);
    }

    [Fact]
    public void A_long_wait_can_be_cancelled()
    {
        GoToServer();
        Server.Command($"silent {nameof(c2ls_request_sel_gameserver)}");
        Enter();
        Until(Sees<UINetworkTimeout>, pace: 0.05);
        Press<UINetworkTimeout>("yes");
        Until(static () => At(GameStateEnum.Login) && !IsCovered);
        Assert.Equal("", Dialog);
        Server.Command("clear");
        GoToWorld();
    }
}
