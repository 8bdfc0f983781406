namespace Willowgate;

/// <summary>The steps of a login, in their order.</summary>
enum LoginStep
{
    None,

    /// <summary>Connect to the login gateway and identify.</summary>
    LoginGateway,

    /// <summary>Log the account in.</summary>
    Account,

    /// <summary>Fetch the list of game servers.</summary>
    ServerList,

    /// <summary>Get the address and the login token (`sign`) for one of them.</summary>
    Server,

    /// <summary>Connect to its gateway and identify.</summary>
    GameGateway,

    /// <summary>Log in at the game server, which lists the account's roles.</summary>
    Roles,

    /// <summary>Enter the world as one of them.</summary>
    World,
}

public static partial class LoginFlow
{
    const int OwnAccountsPlatform = 100, ServerClosedCode = 100;

    /// <summary>Values of `Game.mServer`.</summary>
    internal const byte LoginServer = 0, GameServer = 1;

    /// <summary>The value of `Game.IdentifyMessage` once a gateway has accepted the client.</summary>
    const string Identified = "identified";

    /// <summary>The last step of each `LoginGoal`.</summary>
    static readonly LoginStep[] s_lastSteps = [LoginStep.LoginGateway, LoginStep.ServerList, LoginStep.Roles, LoginStep.World];

    /// <summary>The last step done on the current connection.</summary>
    static LoginStep s_step;

    /// <summary>Kept here, because `GameGlobalData` is dropped before each entry.</summary>
    static long s_userId;

    /// <summary>Steps are lost with their connection, and a connection to a game server cannot serve the login server's steps.</summary>
    static LoginStep LastDoneStep(Attempt attempt)
    {
        if (!GatewayClient.Inst.IsAccepted)
            return attempt.Start;
        return attempt.Goal <= LoginGoal.Servers && s_step >= LoginStep.GameGateway ? LoginStep.None : s_step;
    }

    static Task<LoginFailure?> RunStep(Attempt attempt, LoginStep step) => step switch
    {
        LoginStep.LoginGateway => Connect(LoginServer, LookupTries(attempt)),
        LoginStep.Account => LogIn(),
        LoginStep.ServerList => ListServers(attempt),
        LoginStep.Server => ChooseServer(),
        LoginStep.GameGateway => Connect(GameServer, LookupTries(attempt)),
        LoginStep.Roles => ListRoles(),
        _ => Enter(),
    };

    /// <summary>An attempt that is retried as a whole, by `RunWithRetries` or by the start-up, looks its gateway up once per try.</summary>
    static int LookupTries(Attempt attempt) =>
        attempt is { Goal: >= LoginGoal.Roles } or { Goal: LoginGoal.LoginGateway, IsQuiet: true } ? 1 : MaxTries;

    /// <summary>Connects to the game server `Game.MServerID`, in place of the current connection.</summary>
    internal static async Task<LoginOutcome> ReachGameGateway() =>
        await Connect(GameServer, MaxTries) is null ? LoginOutcome.Reached : LoginOutcome.Failed;

    /// <summary>Looks the gateway up, connects and identifies.</summary>
    static async Task<LoginFailure?> Connect(byte kind, int lookupTries)
    {
        var attempt = ClientSession.Attempt;
        Game.mServer = kind;
        GatewayClient.Inst.Disconnect();
        s_step = LoginStep.None;
        string ip;
        int port;
        if (kind == GameServer && !WinMain.IsOpenSWG && ServerDataManager.instance.ipPort is { } direct)
            (ip, port) = (direct.ip, direct.port);
        else
        {
            var form = kind == LoginServer
                ? GatewayNodeInfo.GetLoginNodeParam(Game.MLoginServerID)
                : GatewayNodeInfo.GetGameNodeParam(Game.MServerID, Game.verifyKey);
            var node = await LookUp(Define.LoginGateCenterUrl, form, lookupTries);
            if (attempt.IsCancellationRequested || node is null)
                return LoginFailures.LookupTimedOut();
            if (!node.IsFound)
                return LoginFailures.LookupRefused(node.gateCenterResponse.Message);
            (ip, port) = (node.gateCenterResult.Address, node.Port);
        }
        if (!await GatewayClient.Inst.ConnectAsync(ip, port))
            return LoginFailures.NoConnection();
        var identity = new WhoAmIMessage(Game.version, kind, Game.MServerID, Game.MLoginServerID);
        if (!await GatewayClient.Inst.IdentifyAsync(identity) || attempt.IsCancellationRequested)
            return LoginFailures.NotIdentified();
        (Game.IP, Game.Port) = (ip, port);
        Game.IdentifyMessage = Identified;
        s_step = kind == LoginServer ? LoginStep.LoginGateway : LoginStep.GameGateway;
        if (kind == LoginServer)
        {
            DeviceReport.Send();
            ActionList.instance.ExeLoginServer();
        }
        else
            ActionList.instance.ExeGameServer();
        return null;
    }

    /// <summary>Null when the service does not answer.</summary>
    internal static async Task<GateCenterResponses?> LookUp(string url, IReadOnlyDictionary<string, string> form, int tries)
    {
        GateCenterResponses? node = null;
        for (int tried = 0; node is null && tried < tries; tried++)
        {
            if (tried > 0)
                await LoginTimers.Delay(RetryDelaySeconds, ClientSession.Attempt);
            node = await ServiceForm.Post(url, form) is { } text ? GateCenterResponses.Read(text) : null;
        }
        if (node is { IsFound: false })
            UIEventManager.instance.OnEvent(UIEventEnum.LookupRefused, node.gateCenterResponse.Message);
        return node;
    }

    static async Task<LoginFailure?> LogIn()
    {
        var login = LoginData.instance;
        var reply = await Ask<ls2c_login_ret>(new c2ls_login_test
        {
            account = login.m_account,
            sign = AccountRules.Digest(login.m_password),
            platform_id = OwnAccountsPlatform,
            device_imei = Device.Id,
            screen_size = "",
            channel_id = (int)Define.ChannelId,
        });
        if (reply is null)
            return LoginFailures.TimedOut(c2ls_login_test.Id);
        if (reply.result != 0)
            return LoginFailures.Refused(c2ls_login_test.Id, reply.result);
        s_userId = reply.user_id;
        if (!ClientSession.IsAutomatic)
            UILoginBroadcastEvent.instance.OnEvent(LoginBroadcast.Login_Success);
        return null;
    }

    /// <summary>The server list has come, as it does after each login; with the account's id.</summary>
    public static event Action<long>? ServersListed;

    /// <summary>Only a login from the login screen picks a default server; otherwise the player's choice stays.</summary>
    static async Task<LoginFailure?> ListServers(Attempt attempt)
    {
        var reply = await Ask<ls2c_gameserverlist_ret>(new c2ls_request_game_server_list());
        if (reply is null)
            return LoginFailures.TimedOut(c2ls_request_game_server_list.Id);
        if (reply.game_servers.Count == 0)
            return LoginFailures.Refused(c2ls_request_game_server_list.Id, 0);
        bool keepsChoice = attempt.Goal != LoginGoal.Servers || !GameStateMachine.instance.In(GameStateEnum.Login);
        ServerDataManager.instance.Init(reply, keepsChoice);
        ServersListed?.Invoke(s_userId);
        return null;
    }

    static async Task<LoginFailure?> ChooseServer()
    {
        if (ServerDataManager.instance.choiceServer is not { } server)
            return LoginFailures.Refused(c2ls_request_sel_gameserver.Id, ServerClosedCode);
        Game.MServerID = server.id;
        // The chosen server is the home server, even if a hand-over had begun.
        Game.MisCross = false;
        return await Ask<ls2c_sel_gameserver_ret>(new c2ls_request_sel_gameserver { server_id = server.id }) is { } reply
            ? RefusalOf(reply)
            : LoginFailures.TimedOut(c2ls_request_sel_gameserver.Id);
    }

    static LoginFailure? RefusalOf(ls2c_sel_gameserver_ret reply)
    {
        const int Queued = 1, SecondsPerMinute = 60;
        if (reply.ret_code == 0)
            return null;
        UIEventManager.instance.OnEvent(UIEventEnum.ServerRefused, reply);
        return reply.ret_code == Queued
            ? LoginFailures.Refused(c2ls_request_sel_gameserver.Id, Queued, reply.queue_rank, reply.queue_time / SecondsPerMinute)
            : LoginFailures.Refused(c2ls_request_sel_gameserver.Id, reply.ret_code);
    }

    static async Task<LoginFailure?> ListRoles()
    {
        var reply = await Ask<gs2c_login_ret>(new c2gs_login { account_id = s_userId, sign = Game.mSign ?? "", version = Game.MServerID });
        if (reply is null)
            return LoginFailures.TimedOut(c2gs_login.Id);
        return reply.ret_code == 0 ? null : LoginFailures.Refused(c2gs_login.Id, reply.ret_code);
    }

    /// <summary>Waits for the hero's data too, which may come before or after the reply: without it the hero
    /// would be created with no health.</summary>
    static async Task<LoginFailure?> Enter()
    {
        GameGlobalData.instance.Destroy();
        GameGlobalData.instance.userData.userId = s_userId;
        var heroData = Requests.Expect<gs2c_player_property>();
        var reply = await Ask<gs2c_enter_game_ret>(new c2gs_enter_game { player_id = ChoiceRoleData.instance.usePlayerId });
        return reply is null || await heroData is null ? LoginFailures.TimedOut(c2gs_enter_game.Id) : null;
    }
}
