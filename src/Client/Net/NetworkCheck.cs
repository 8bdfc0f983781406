namespace Willowgate;

/// <summary>Counts heartbeats without an answer. With the third the connection counts as lost.</summary>
public sealed class NetworkCheck
{
    const int Limit = 3;
    const double MaxOfflineSeconds = 300;

    int _missed;
    double? _offlineSince;
    volatile Network _network;

    public static NetworkCheck instance { get; } = new();

    /// <summary>Connections lost to a heartbeat time-out since the last reply or identity.</summary>
    public int reconnectionCount;

    /// <summary>The hero waits for the server's reply after a reconnect.</summary>
    public bool ReconnectAndWaitForTheServerResponse
    {
        get => ClientSession.State == SessionState.Probing;
        set => ClientSession.State = value ? SessionState.Probing
            : ReconnectAndWaitForTheServerResponse ? SessionState.Playing : ClientSession.State;
    }

    /// <summary>A connection to a game server waits for its identity.</summary>
    public bool IsGameServerInformation;

    /// <summary>Counts a sent heartbeat; called on the heartbeat thread.</summary>
    public void SendHeartbeat()
    {
        Interlocked.Increment(ref _missed);
        if (!IsSwitchNetwork())
        {
            ImmediateReconnection();
            BackstageNetworkInit();
        }
        if (IsReconnection())
            MainThread.Post(Reconnect);
    }

    public void ReceiveHeartbeat()
    {
        OpenHeartbeatInit();
        reconnectionCount = 0;
    }

    /// <summary>Enough heartbeats were missed to require a reconnect.</summary>
    public bool IsReconnection() => Volatile.Read(ref _missed) >= Limit;

    /// <summary>Forces a reconnect, as if too many heartbeats had been missed.</summary>
    public void ImmediateReconnection() => Volatile.Write(ref _missed, Limit + 1);

    public void OpenHeartbeatInit() => Volatile.Write(ref _missed, 0);

    public void OpenGameServer()
    {
        Log.Info($"true  就是打开游戏服: {IsGameServerInformation}");
        IsGameServerInformation = false;
    }

    /// <summary>Records the current network type.</summary>
    public void BackstageNetworkInit() => _network = Device.Network;

    /// <summary>True while the network has not changed.</summary>
    public bool IsSwitchNetwork() => GatewayClient.Inst.IsLocal || _network == Device.Network;

    /// <summary>Only writes to the log that the connection has been lost for long; `LoginFlow` decides when to log in again.</summary>
    public void SetOffLineTime()
    {
        _offlineSince ??= Clock.Real;
        if (Clock.Real - _offlineSince > MaxOfflineSeconds)
            Log.Info("掉线超过时间 回到登录");
    }

    public void OffLineTimeReset() => _offlineSince = null;

    /// <summary>Tells the player when there is no network at all.</summary>
    public void InternetReachability()
    {
        if (!IsConnect.NetAvailable)
            ILoginFlow.Current?.Unreachable();
    }

    void Reconnect()
    {
        if (!IsReconnection())
            return;
        OpenHeartbeatInit();
        reconnectionCount++;
        SetOffLineTime();
        GatewayClient.Inst.Reconnect();
    }
}

/// <summary>Whether there is a network. Loopback is enough for a local server.</summary>
public static class IsConnect
{
    public static bool NetAvailable => GatewayClient.Inst.IsLocal || Device.Network != Network.None;

    public static bool IsWifi => NetAvailable;

    /// <summary>Whether a request to that address has a network to go through.</summary>
    public static bool CanReach(string address) =>
        Device.Network != Network.None || Uri.TryCreate(address, UriKind.Absolute, out var url) && url.IsLoopback;
}
