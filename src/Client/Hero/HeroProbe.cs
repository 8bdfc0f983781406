namespace Willowgate;

/// After a reconnect, checks that the game server answers the hero's messages. A time-out restarts the login.
public static class HeroProbe
{
    const int WireScale = 100000, TimeoutSeconds = 5;

    static int s_lastRequest;

    /// The connection is lost, or the server has not replied since the reconnect. No steps are made meanwhile.
    public static bool IsAwaitingServer { get; private set; }

    static bool IsWaiting
    {
        get => NetworkCheck.instance.ReconnectAndWaitForTheServerResponse;
        set => NetworkCheck.instance.ReconnectAndWaitForTheServerResponse = value;
    }

    /// No reply can come any more. The probe after the next reconnect starts its own time-out.
    internal static void ConnectionLost() => (IsWaiting, IsAwaitingServer) = (false, true);

    public static void SendStopMessage(MainCharacterController? hero)
    {
        if (hero is null)
        {
            Reset();
            return;
        }
        IsWaiting = true;
        WinMain.OpenHoldOn();
        int request = ++s_lastRequest;
        GatewayClient.Inst.Send(new c2gs_player_stop_move
        {
            map_data_id = GameGlobalData.instance.mapData.m_mapID,
            pos_x = hero.At.X * WireScale,
            pos_y = hero.At.Z * WireScale,
            time = WinMain.C_LocalTimeMs,
            direction = (int)(hero.Owner.Angles.Y * WireScale),
        });
        hero.After(TimeoutSeconds, () => OnTimeout(request), real: true);
    }

    internal static void OnReply()
    {
        Reset();
        WinMain.CloseHoldOn();
        NetworkCheck.instance.OffLineTimeReset();
        NetworkHelper.isReturnLogin = false;
    }

    /// Resets the state for a new hero unit.
    internal static void Reset() => IsWaiting = IsAwaitingServer = false;

    static void OnTimeout(int request)
    {
        if (!IsWaiting || request != s_lastRequest)
            return;
        Reset();
        WinMain.CloseHoldOn();
        Logging.Warn("跟网关连接上 确定服务端是否连接 长时间没收到消息返回");
        LoginFlow.LogInAgain();
    }
}
