namespace Willowgate;

/// Into the world, back to it after a lost connection, and out of it.
public static partial class LoginFlow
{
    internal const int ConnectionLostText = 20035;

    /// How often a lost game server is looked for, and for how long.
    const float Search = 3, LongestSearch = 30;

    /// All but what the role takes along when it returns by itself or is handed over.
    static readonly ResetStep[] s_whole = Enum.GetValues<ResetStep>();

    static void EnterWorld(bool comesBack)
    {
        // A hand-over has put up the loading screen already.
        if (!Game.MChangeServer)
            IStage.Current.CloseWindows(delete: true);
        AudioPlayHelper.Clear();
        (Game.MAutoLogin, Game.MAutoLoginState, Game.MChangeServer) = (false, false, false);
        Game.AutoLoginSuc = comesBack;
        NetworkHelper.isReturnLogin = false;
        NetworkCheck.instance.OffLineTimeReset();
        GameStateMachine.instance.NextState(new GS_GamePlay());
        WinMain.OpenHeartBest();
        NetworkCheck.instance.OpenHeartbeatInit();
        IPlatformServices.Current.Report("enter game");
        GatewayClient.Inst.Send(new c2gs_get_rushval());
    }

    /// An accepted connection has ended by itself.
    internal static void OnLost()
    {
        bool isAwaited = s_waits > 0;
        Requests.CancelAll();
        if (Game.IsSystemReturnLogin || IsRunning || s_isResuming || isAwaited || s_isOver)
            return;
        var state = GameStateMachine.instance;
        if (IsAtServers)
            Begin(new(LoginGoal.Servers, IsQuiet: true));
        else if (state.In(GameStateEnum.Choice_Role) || state.In(GameStateEnum.Create_Role))
            To(LoginGoal.Roles, new());
        else if (state.In(GameStateEnum.Game_Play))
            Resume();
    }

    static bool s_isResuming;

    /// The connection stands again, and the server knows the role.
    public static event Action? Reconnected;

    /// The role plays: the server has told by what it will know it again.
    public static event Action? ReconnectKeyReceived;

    internal static void TellKnown() => ReconnectKeyReceived?.Invoke();

    /// The world stays as it is while its server is looked for; the key says which role comes back.
    static async void Resume()
    {
        s_isResuming = true;
        s_journey++;
        WaitOverlay.Hold();
        bool isBack = await Find() && await GiveKey();
        WaitOverlay.Release();
        bool isWanted = s_isResuming;
        s_isResuming = false;
        if (isWanted && !isBack)
            LogInAgain();
        else if (isWanted)
            Reconnected?.Invoke();
    }

    static async Task<bool> Find()
    {
        if (ChoiceRoleData.instance.useKey == ChoiceRoleData.NoKey)
            return false;
        double end = Clock.Real + LongestSearch;
        while (s_isResuming && Clock.Real < end)
        {
            double began = Clock.Real;
            switch (await Connect(1, tries: 1))
            {
                case null: return s_isResuming;
                case { IsSilence: false }: return false;
            }
            await LoginTimers.Delay((float)Math.Max(began + Search - Clock.Real, 0.1));
        }
        return false;
    }

    static async Task<bool> GiveKey()
    {
        var roles = ChoiceRoleData.instance;
        long key = roles.useKey;
        if (!GatewayClient.Inst.IsAccepted)
            return false;
        roles.useKey = ChoiceRoleData.NoKey;
        var reply = await Ask<gs2c_reconnect, int>(new c2gs_reconnect { player_id = roles.usePlayerId, key = key }, static reply => reply.ret_code);
        if (reply is not { Came: true, Value: 0 })
            return false;
        s_rung = Rung.World;
        return true;
    }

    /// The world is gone for the client: the same account, server and role begin anew, without being asked.
    internal static void LogInAgain()
    {
        TearDown(s_whole.Where(static step => step != ResetStep.Role));
        (Game.MAutoLogin, Game.MAutoLoginState) = (true, true);
        Begin(new(LoginGoal.World, ComesBack: true));
    }

    /// The game server sends the role on to another one.
    internal static void HandOver(gs2c_cross_ret to)
    {
        Game.MisCross = to.iscross == 1;
        if (to.serverId <= 0)
            return;
        Game.MServerID = to.serverId;
        Game.mSign = to.sign;
        s_userId = to.account_id;
        ServerDataManager.instance.ChoiceServerSuccess(new() { ip = to.ip, port = to.port, sign = to.sign, ret_code = to.ret_code });
        Cancel();
        TearDown(s_whole.Where(static step => step is not (ResetStep.Role or ResetStep.Disconnect)));
        (Game.MChangeServer, Game.MAutoLogin, Game.MAutoLoginState) = (true, true, true);
        GatewayClient.Inst.Disconnect();
        UIManager.instance.OpenUI<UILoading>();
        Begin(new(LoginGoal.World, Start: Rung.Server));
    }

    /// A role that lives on another server is played there.
    internal static async void EnterElsewhere(RoleItemData role)
    {
        int server = role.m_msg.server_id;
        ChoiceRoleData.instance.usePlayerId = role.m_msg.player_id;
        if (await ChooseServer(server) is { } failure)
        {
            await Tell(failure);
            return;
        }
        (Game.MServerID, Game.MisCross) = (server, true);
        GatewayClient.Inst.Disconnect();
        await Begin(new(LoginGoal.World, Start: Rung.Server));
    }

    /// Out of the world, or of the choice of roles. With a text the player reads it first.
    public static async void Leave(LoginGoal to, string text)
    {
        Cancel();
        TearDown(s_whole);
        if (text.Length > 0)
            await IStage.Current.Ask(text, UIHelper.GetOkWord());
        if (to == LoginGoal.LoginGateway)
            ShowLogin();
        else
            await To(to, new());
    }

    /// Back to the choice of roles on the same server.
    internal static async void ChangeRole()
    {
        Cancel();
        WorldReset.Run(ResetStep.Stop);
        WorldReset.Run(ResetStep.Save);
        if (await Ask<gs2c_return_select_role>(new c2gs_return_select_role()) is null)
        {
            await Tell(LoginFailures.Silent(c2gs_return_select_role.Id));
            return;
        }
        s_rung = Rung.Roles;
        // Until the answer came, the server could still begin something for the role.
        TearDown(s_whole.Where(static step => step is ResetStep.Stop or > ResetStep.Disconnect));
        WinMain.OpenHeartBest();
        ShowRoles();
    }

    /// Handlers show what is left.
    internal static async Task<bool> DeleteRole(long role)
    {
        const int leader = 8;
        var reply = await Ask<gs2c_delete_player_ret>(new c2gs_delete_player { player_id = role });
        if (reply is null)
            await Tell(LoginFailures.Silent(c2gs_delete_player.Id));
        else if (reply.ret_code == leader)
            await Tell(new("会长不可以删除，请转移会长后进行操作", false, false));
        else if (reply.ret_code != 0)
            await Tell(LoginFailures.Refused(c2gs_delete_player.Id, reply.ret_code));
        return reply is { ret_code: 0 };
    }

    /// A new role goes into the world at once.
    internal static async Task<bool> CreateRole(string name, int career, int sex)
    {
        var reply = await Ask<gs2c_create_player_ret>(new c2gs_create_player { name = name, career = career, sex = sex, server_id = Game.MServerID });
        if (reply is { ret_code: 0, player: { } role })
            return await To(LoginGoal.World, new(Role: role.player_id)) == LoginOutcome.Reached;
        await Tell(reply is null ? LoginFailures.Silent(c2gs_create_player.Id) : LoginFailures.Refused(c2gs_create_player.Id, reply.ret_code));
        return false;
    }

    /// The server has put the player out: nothing brings him back but himself.
    internal static async void OnKicked(string text, bool isOver)
    {
        Game.IsSystemReturnLogin = true;
        Cancel();
        WinMain.CloseHeartBest(true);
        if (isOver)
            TearDown(s_whole);
        if (await IStage.Current.Ask(text, Helpers.Language(70433), Helpers.Language(70434)))
            ShowLogin();
        else
            IPlatformServices.Current.Quit();
    }

    /// To the login screen, wherever the player is. A connection to the login server may serve the next try.
    internal static void ShowLogin()
    {
        Cancel();
        if (s_rung >= Rung.GameGateway || GameStateMachine.instance.In(GameStateEnum.Game_Play))
            TearDown(s_whole);
        (Game.MAutoLogin, Game.MAutoLoginState) = (false, false);
        if (!GameStateMachine.instance.In(GameStateEnum.Login) || UIManager.instance.GetUI<UILogin>() is not { Owner.Active: true })
            GameStateMachine.instance.NextState(new GS_Login());
    }

    internal static void Cancel()
    {
        s_climb = null;
        s_journey++;
        s_isResuming = s_isOver = false;
        Requests.CancelAll();
    }

    internal static void TearDown() => TearDown(s_whole);

    static void TearDown(IEnumerable<ResetStep> steps)
    {
        foreach (var step in steps)
            WorldReset.Run(step);
    }

    internal static void SayFarewell()
    {
        GatewayClient.Inst.Send(new c2gs_leave_game());
        GatewayClient.Inst.Disconnect();
        s_rung = Rung.Ground;
    }

    /// As if the game had just begun.
    internal static void Reset()
    {
        (s_climb, s_rung, s_userId, s_waits) = (null, Rung.Ground, 0, 0);
        s_isResuming = s_isOver = false;
        WaitOverlay.Reset();
    }
}
