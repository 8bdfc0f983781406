namespace Willowgate;

/// <summary>A gateway that was looked up. `Result`: the service has answered, though perhaps without an address.</summary>
public sealed class GatewatAsyncResult
{
    public string Host = "";
    public int Port;
    public bool Result;
}

/// <summary>Single login steps by name. Each also runs the steps before it that are not done yet.</summary>
public static partial class NetworkHelper
{
    /// <summary>Completes when the condition holds, or after so many seconds.</summary>
    public static async Task WaitResult(Func<bool> hasResult, int timeout)
    {
        const float PollSeconds = 0.01f;
        for (double end = Clock.Real + timeout; !hasResult() && Clock.Real < end;)
            await LoginTimers.Delay(PollSeconds);
    }

    [NoScript]
    public static async Task<GatewatAsyncResult> GetGatewayNodeAsync(string url, IReadOnlyDictionary<string, string> param)
    {
        if (await LoginFlow.LookUp(url, param, tries: 3) is not { } node)
            return new();
        return node.IsFound ? new() { Host = node.gateCenterResult.Address, Port = node.Port, Result = true } : new() { Result = true };
    }

    [NoScript]
    public static Task<GatewatAsyncResult> GetLoginGatewayNodeAsync(string url, int serverId) =>
        GetGatewayNodeAsync(url, GatewayNodeInfo.GetLoginNodeParam(serverId));

    [NoScript]
    public static Task<GatewatAsyncResult> GetGameGatewayNodeAsync(string url, int serverId, string verifyKey) =>
        GetGatewayNodeAsync(url, GatewayNodeInfo.GetGameNodeParam(serverId, verifyKey));

    public static async void GetGameGatewayNode(Action<bool>? callback)
    {
        var node = await GetGameGatewayNodeAsync(Define.GameGateCenterUrl, Game.MServerID, Game.verifyKey);
        if (node.Host.Length > 0)
            (Game.IP, Game.Port) = (node.Host, node.Port);
        callback?.Invoke(node.Result);
    }

    /// <summary>Only the connection, without an identity.</summary>
    [NoScript]
    public static async Task<bool> ConnectGateway(string host, int port)
    {
        OpenHoldOn();
        bool isConnected = await GatewayClient.Inst.ConnectAsync(host, port);
        CloseHoldOn();
        return isConnected;
    }

    // To the login gateway

    public static Task<bool> ConnectLoginGatewaryAsync() => Reach(LoginGoal.LoginGateway);
    public static void FirstTimeServiceConnection(Action<bool>? callback = null) => ConnectLoginGatewary(callback);

    public static void FirstTimeServiceConnectionSuccessful()
    {
        GatewayClient.Inst.Send(new c2ls_announcement { channel = 1 });
        CloseHoldOn();
        ActionList.instance.ExeLoginServer();
    }

    public static void FirstTimeServiceConnectionFailed() => _ = LoginFlow.ShowFailure(LoginFailures.NotIdentified());
    public static Task<bool> AuthenticationAsync(byte version, int server, int serverId, int loginServerId) =>
        Reach(server == 0 ? LoginGoal.LoginGateway : LoginGoal.Roles);
    public static void SendDevInfo() => DeviceReport.Send();

    // To the list of servers

    public static Task<bool> AccountLoginAsync(string account, string password, int count = -1, object? userInfo = null) =>
        Login(account, password);
    public static Task<bool> LoginflowPathServerAsync(string account, string password, int count = -1, object? userInfo = null) =>
        Login(account, password);
    public static void TouristflowPathServerAsync(string account, string password, Action<bool>? callback = null, int count = -1,
        object? userInfo = null) => _ = Login(account, password);
    public static Task<bool> GetGameServerListAsync(long userID) => Reach(LoginGoal.Servers);

    // To the roles of a server

    public static Task<bool> SelGameServerAsync(ServerData data, int count = 0) => EnterGameServer(data);
    public static Task<bool> ConnectGameServerAsync() => Reach(LoginGoal.Roles);
    public static Task<bool> LoginGameServer() => Reach(LoginGoal.Roles);
    public static Task<bool> LoginGameServerAsync(long userId, string sign, int serverId) => Reach(LoginGoal.Roles);
    public static void GameServiceConnection(string ip, int port) => _ = Reach(LoginGoal.Roles);

    public static void GameServiceConnectionSuccessful()
    {
        CloseHoldOn();
        ActionList.instance.ExeGameServer();
    }

    public static void FirstGameTimeServiceConnection() => _ = Reach(LoginGoal.Roles);
    public static Task<bool> FirstGameTimeServiceConnectionAsync() => Reach(LoginGoal.Roles);
    public static void FirstGameTimeServiceConnectionSuccessful() => _ = Reach(LoginGoal.Roles);
    public static void GameServiceConnectionFailed() => OpenCommonHint("游戏服连接失败!", true);

    // Accounts

    public static Task<bool> GuestModeAsync(string deviceUniqueIdentifier) => LoginFlow.PlayAsGuest();
    public static Task<bool> RegisterAsync(string name, string password, string safePassword) =>
        LoginFlow.Register(name, password, safePassword);
    public static Task<bool> CancellationAsync(string name, string password) => LoginFlow.DeleteAccount(name, password);

    // Reconnecting and leaving

    public static async Task<bool> ReconnectGameServer(Action<bool>? callback = null) =>
        Report(callback, await LoginFlow.ReachGameGateway());
    public static void OnReconnection() => GatewayClient.Inst.Reconnect();
    public static void OnAutoLogin() => LoginFlow.LogInAgain();
    public static void NetworkException(Exception error) => OpenCommonHint(error.Message, true);
    public static void ClearGameData() => LoginFlow.TearDown();

    /// <summary>The connection stays, and its heartbeat with it.</summary>
    public static void ClearCache()
    {
        LoginFlow.TearDown(except: [ResetStep.Disconnect]);
        WinMain.OpenHeartBest();
    }

    /// <summary>A role in the world that logs in automatically goes on at the chosen server; else the login screen follows.</summary>
    public static void ChangeServer()
    {
        if (IsInWorld && Game.MAutoLoginState)
            LoginFlow.LogInAgain();
        else
            LoginFlow.ShowLogin();
    }

    /// <summary>Stops the automatic actions and saves the settings.</summary>
    public static void StopEvent()
    {
        WorldReset.Run(ResetStep.Stop);
        WorldReset.Run(ResetStep.Save);
        WinMain.OpenHeartBest();
    }

    static async Task<bool> Reach(LoginGoal goal) => await LoginFlow.To(goal, new()) == LoginOutcome.Reached;
}
