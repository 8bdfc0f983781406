namespace Willowgate;

/// The rungs of the ladder, and how each is reached from the one below.
enum Rung
{
    Ground,

    /// Connected to the login gateway, which has accepted us.
    LoginGateway,

    /// The login server knows the account.
    Account,

    /// The list of game servers is there.
    List,

    /// The login server has opened the way to one of them.
    Server,

    /// Connected to its gateway.
    GameGateway,

    /// The game server knows the account; its roles are there.
    Roles,

    /// A role plays.
    World,
}

public static partial class LoginFlow
{
    const int OwnAccounts = 100, Closed = 100;

    /// What the start-up sees once a gateway has accepted us.
    const string Identified = "identified";

    /// The highest rung that each goal needs.
    static readonly Rung[] s_tops = [Rung.LoginGateway, Rung.List, Rung.Roles, Rung.World];

    /// The highest rung reached on the present connection.
    static Rung s_rung;

    /// Kept here, since what belongs to the role is thrown away before it enters.
    static long s_userId;

    /// A rung holds as long as its connection, and a connection to a game server is of no use on the way to the others.
    static Rung Standing(Climb climb)
    {
        if (!GatewayClient.Inst.IsAccepted)
            return climb.Start;
        return climb.Goal <= LoginGoal.Servers && s_rung >= Rung.GameGateway ? Rung.Ground : s_rung;
    }

    static Task<LoginFailure?> Step(Climb climb, Rung from) => from switch
    {
        Rung.Ground => Connect(0, climb),
        Rung.LoginGateway => LogIn(),
        Rung.Account => ListServers(climb),
        Rung.List => ChooseServer(),
        Rung.Server => Connect(1, climb),
        Rung.GameGateway => ListRoles(),
        _ => Enter(),
    };

    /// Whoever tries again by himself asks once.
    static Task<LoginFailure?> Connect(byte kind, Climb climb) =>
        Connect(kind, climb is { Goal: <= LoginGoal.Servers, ComesBack: false } and not { Goal: LoginGoal.LoginGateway, IsQuiet: true } ? Tries : 1);

    /// To the game server `Game.MServerID`, whatever the connection was for.
    internal static async Task<LoginOutcome> ReachGameGateway() => await Connect(1, Tries) is null ? LoginOutcome.Reached : LoginOutcome.Failed;

    /// Asks for a gateway, connects and says who we are. 0 leads to the login server, 1 to the game server `Game.MServerID`.
    static async Task<LoginFailure?> Connect(byte kind, int tries)
    {
        int journey = s_journey;
        Game.mServer = kind;
        GatewayClient.Inst.Disconnect();
        s_rung = Rung.Ground;
        string ip;
        int port;
        if (kind == 1 && !WinMain.IsOpenSWG && ServerDataManager.instance.ipPort is { } told)
            (ip, port) = (told.ip, told.port);
        else
        {
            var form = kind == 0 ? GatewayNodeInfo.GetLoginNodeParam(Game.MLoginServerID) : GatewayNodeInfo.GetGameNodeParam(Game.MServerID, Game.verifyKey);
            var node = await LookUp(Define.LoginGateCenterUrl, form, tries);
            if (journey != s_journey || node is null)
                return LoginFailures.NobodyLooksUp();
            if (!node.IsThere)
                return LoginFailures.Told(node.gateCenterResponse.Message);
            (ip, port) = (node.gateCenterResult.Address, node.Port);
        }
        if (!await GatewayClient.Inst.ConnectAsync(ip, port))
            return LoginFailures.NoConnection();
        if (!await GatewayClient.Inst.IdentifyAsync(new WhoAmIMessage(Game.version, kind, Game.MServerID, Game.MLoginServerID)) || journey != s_journey)
            return LoginFailures.NotIdentified();
        (Game.IP, Game.Port, Game.IdentifyMessage) = (ip, port, Identified);
        s_rung = kind == 0 ? Rung.LoginGateway : Rung.GameGateway;
        if (kind == 0)
        {
            DeviceReport.Send();
            ActionList.instance.ExeLoginServer();
        }
        else
            ActionList.instance.ExeGameServer();
        return null;
    }

    /// Null: nobody answers.
    internal static async Task<GateCenterResponses?> LookUp(string url, IReadOnlyDictionary<string, string> form, int tries)
    {
        GateCenterResponses? node = null;
        for (int attempt = 1; node is null && attempt <= tries; attempt++)
        {
            if (attempt > 1)
                await LoginTimers.Delay(Breath);
            node = await ServiceForm.Post(url, form) is { } text ? GateCenterResponses.Read(text) : null;
        }
        if (node is { IsThere: false })
            UIEventManager.instance.OnEvent(UIEventEnum.LookupRefused, node.gateCenterResponse.Message);
        return node;
    }

    static async Task<LoginFailure?> LogIn()
    {
        var login = LoginData.instance;
        var reply = await Ask<ls2c_login_ret>(new c2ls_login_test
        {
            account = login.m_account,
            sign = Helpers.GetMD5(login.m_password),
            platform_id = OwnAccounts,
            device_imei = Device.Id,
            screen_size = "",
            channel_id = (int)Define.ChannelId,
        });
        if (reply is null)
            return LoginFailures.Silent(c2ls_login_test.Id);
        if (reply.result != 0)
            return LoginFailures.Refused(c2ls_login_test.Id, reply.result);
        s_userId = reply.user_id;
        s_rung = Rung.Account;
        if (!Game.MAutoLogin)
            UILoginBroadcastEvent.instance.OnEvent(LoginBroadcast.Login_Success);
        return null;
    }

    /// Only who comes from the login screen gets a pick from the list; all others keep theirs.
    static async Task<LoginFailure?> ListServers(Climb climb)
    {
        var reply = await Ask<ls2c_gameserverlist_ret, ls2c_gameserverlist_ret>(new c2ls_request_game_server_list(), list =>
        {
            bool keepsChoice = climb.Goal != LoginGoal.Servers || !GameStateMachine.instance.In(GameStateEnum.Login);
            if (list.game_servers.Count > 0)
                ServerDataManager.instance.Init(list, keepsChoice);
            return list;
        });
        if (!reply.Came)
            return LoginFailures.Silent(c2ls_request_game_server_list.Id);
        if (reply.Value!.game_servers.Count == 0)
            return LoginFailures.Refused(c2ls_request_game_server_list.Id, 0);
        s_rung = Rung.List;
        return null;
    }

    static bool IsAtServers => GameStateMachine.instance.In(GameStateEnum.Recent_Server) || GameStateMachine.instance.In(GameStateEnum.Choice_Server);

    static async Task<LoginFailure?> ChooseServer()
    {
        if (ServerDataManager.instance.choiceServer is not { } server)
            return LoginFailures.Refused(c2ls_request_sel_gameserver.Id, Closed);
        Game.MServerID = server.id;
        if (await ChooseServer(server.id) is { } failure)
            return failure;
        s_rung = Rung.Server;
        return null;
    }

    static async Task<LoginFailure?> ChooseServer(int id)
    {
        const int queue = 1, minute = 60;
        var reply = await Ask<ls2c_sel_gameserver_ret>(new c2ls_request_sel_gameserver { server_id = id });
        if (reply is null)
            return LoginFailures.Silent(c2ls_request_sel_gameserver.Id);
        if (reply.ret_code == 0)
            return null;
        UIEventManager.instance.OnEvent(UIEventEnum.ServerRefused, reply);
        return reply.ret_code == queue
            ? LoginFailures.Refused(c2ls_request_sel_gameserver.Id, queue, reply.queue_rank, reply.queue_time / minute)
            : LoginFailures.Refused(c2ls_request_sel_gameserver.Id, reply.ret_code);
    }

    static async Task<LoginFailure?> ListRoles()
    {
        var reply = await Ask<gs2c_login_ret>(new c2gs_login { account_id = s_userId, sign = Game.mSign ?? "", version = Game.MServerID });
        if (reply is null)
            return LoginFailures.Silent(c2gs_login.Id);
        if (reply.ret_code != 0)
            return LoginFailures.Refused(c2gs_login.Id, reply.ret_code);
        s_rung = Rung.Roles;
        return null;
    }

    static async Task<LoginFailure?> Enter()
    {
        GameGlobalData.instance.Destroy();
        GameGlobalData.instance.userData.userId = s_userId;
        if (await Ask<gs2c_enter_game_ret>(new c2gs_enter_game { player_id = ChoiceRoleData.instance.usePlayerId }) is null)
            return LoginFailures.Silent(c2gs_enter_game.Id);
        s_rung = Rung.World;
        return null;
    }
}
