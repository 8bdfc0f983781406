namespace Willowgate;

/// <summary>Creating and deleting roles, entering the world, and leaving it.</summary>
public static partial class LoginFlow
{
    static void EnterWorld(bool isAutomatic)
    {
        // A hand-over has opened the loading screen already.
        if (!ClientSession.IsHandOver)
            IStage.Current.CloseWindows(delete: true);
        AudioPlayHelper.Clear();
        Game.AutoLoginSuc = isAutomatic;
        ClientSession.Begin(SessionState.Playing);
        NetworkCheck.instance.OffLineTimeReset();
        GameStateMachine.instance.NextState(new GS_GamePlay());
        WinMain.OpenHeartBest();
        NetworkCheck.instance.OpenHeartbeatInit();
        IPlatformServices.Current.Report("enter game");
        GatewayClient.Inst.Send(new c2gs_get_rushval());
    }

    /// <summary>The game server moves the role to another server.</summary>
    internal static void HandOver(gs2c_cross_ret to)
    {
        Game.MisCross = to.iscross == 1;
        if (to.serverId <= 0)
            return;
        Game.MServerID = to.serverId;
        Game.mSign = to.sign;
        s_userId = to.account_id;
        ServerDataManager.instance.ChoiceServerSuccess(new() { ip = to.ip, port = to.port, sign = to.sign, ret_code = to.ret_code });
        Cancel(SessionState.Leaving);
        TearDown(except: [ResetStep.Role, ResetStep.Disconnect]);
        GatewayClient.Inst.Disconnect();
        UIManager.instance.OpenUI<UILoading>();
        Begin(new(LoginGoal.World) { Start = LoginStep.Server, IsHandOver = true });
    }

    /// <summary>Enters as a role that belongs to another server. The answer may also be a hand-over.</summary>
    internal static async void EnterOnOtherServer(RoleItemData role)
    {
        int server = role.m_msg.server_id;
        ChoiceRoleData.instance.usePlayerId = role.m_msg.player_id;
        if (await AskOrShowTimeout<ls2c_sel_gameserver_ret>(new c2ls_request_sel_gameserver { server_id = server }) is not { } reply)
            return;
        if (RefusalOf(reply) is { } failure)
        {
            await ShowFailure(failure);
            return;
        }
        (Game.MServerID, Game.MisCross) = (server, true);
        GatewayClient.Inst.Disconnect();
        await Begin(new(LoginGoal.World) { Start = LoginStep.Server });
    }

    /// <summary>Leaves the world or the role screens. A text is shown before the next screen.</summary>
    public static async void Leave(LoginGoal to, string text)
    {
        Cancel(SessionState.Leaving);
        TearDown();
        if (text.Length > 0)
            await IStage.Current.Ask(text, UIHelper.GetOkWord());
        if (to == LoginGoal.LoginGateway)
            ShowLogin();
        else
            await To(to, new());
    }

    /// <summary>Back to the role list of the same server.</summary>
    internal static async void ChangeRole()
    {
        if (SentRequests.IsDue(static request => request is c2gs_return_select_role))
            return;
        // The question lies above the overlay. Without the line the list comes with a new login.
        if (ClientSession.IsRestoring)
        {
            Leave(LoginGoal.Roles, "");
            return;
        }
        Cancel(SessionState.Leaving);
        WorldReset.Run(ResetStep.Stop);
        WorldReset.Run(ResetStep.Save);
        if (await AskOrShowTimeout<gs2c_return_select_role>(new c2gs_return_select_role()) is null)
            return;
        s_step = LoginStep.Roles;
        ClientSession.State = SessionState.LoggingIn;
        // `Stop` runs again: until its answer the server could still start something, such as a map change.
        TearDown(except: [ResetStep.Save, ResetStep.Disconnect]);
        WinMain.OpenHeartBest();
        ShowRoles();
    }

    /// <summary>The line may have been lost on the screen of the roles, and a queue may have ended the way back.</summary>
    static async Task<bool> ReachRoles() =>
        (GatewayClient.Inst.IsAccepted && s_step >= LoginStep.Roles) || await To(LoginGoal.Roles, new()) == LoginOutcome.Reached;

    /// <summary>The reply's handler refreshes the list.</summary>
    internal static async Task DeleteRole(long role)
    {
        const int IsGuildLeader = 8;
        if (!await ReachRoles())
            return;
        var reply = await AskOrShowTimeout<gs2c_delete_player_ret>(new c2gs_delete_player { player_id = role });
        if (reply is { ret_code: IsGuildLeader })
            await ShowFailure(new("会长不可以删除，请转移会长后进行操作", LeadsToLogin: false, IsTimeout: false));
        else if (reply is { ret_code: not 0 })
            await ShowFailure(LoginFailures.Refused(c2gs_delete_player.Id, reply.ret_code));
    }

    /// <summary>The new role enters the world at once.</summary>
    internal static async Task CreateRole(string name, int career, int sex)
    {
        if (!await ReachRoles())
            return;
        var request = new c2gs_create_player { name = name, career = career, sex = sex, server_id = Game.MServerID };
        var reply = await AskOrShowTimeout<gs2c_create_player_ret>(request);
        if (reply is { ret_code: 0, player: { } role })
            await To(LoginGoal.World, new(Role: role.player_id));
        else if (reply is not null)
            await ShowFailure(LoginFailures.Refused(c2gs_create_player.Id, reply.ret_code));
    }

    /// <summary>After a kick-out there is no automatic reconnect.</summary>
    internal static async void OnKicked(string text, bool tearsDown)
    {
        var attempt = Cancel(SessionState.Leaving);
        WinMain.CloseHeartBest(true);
        if (tearsDown)
            TearDown();
        bool logsIn = await IStage.Current.Ask(text, Helpers.Language(70433), Helpers.Language(70434), attempt);
        // When the time on another server is over, the role may still be handed home.
        if (attempt.IsCancellationRequested)
            return;
        if (logsIn)
            ShowLogin();
        else
            IPlatformServices.Current.Quit();
    }

    /// <summary>Goes to the login screen from anywhere. An idle connection to the login server is kept for the next attempt.</summary>
    internal static void ShowLogin()
    {
        bool isHandOver = ClientSession.IsHandOver;
        Cancel(SessionState.Offline);
        if (s_step >= LoginStep.GameGateway || isHandOver || GameStateMachine.instance.In(GameStateEnum.Game_Play))
            TearDown();
        Game.MisCross = false;
        if (!GameStateMachine.instance.In(GameStateEnum.Login) || UIManager.instance.GetUI<UILogin>() is not { Owner.Active: true })
            GameStateMachine.instance.NextState(new GS_Login());
    }

    /// <summary>Runs the steps of the world reset.</summary>
    internal static void TearDown(params ResetStep[] except)
    {
        foreach (var step in Enum.GetValues<ResetStep>().Except(except))
            WorldReset.Run(step);
    }

    internal static void LeaveServer()
    {
        if (Game.mServer == GameServer)
            GatewayClient.Inst.Send(new c2gs_leave_game());
        GatewayClient.Inst.Disconnect();
        s_step = LoginStep.None;
    }
}
