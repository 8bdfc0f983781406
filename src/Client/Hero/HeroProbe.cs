namespace Willowgate;

/// After a lost connection the hero asks whether the game server hears him. Without an answer the login begins anew.
public static class HeroProbe
{
    const int WireScale = 100000, TimeoutSeconds = 5;

    static int s_lastRequest;

    /// Nobody hears of his steps: the connection is gone, or the server has not answered yet since it came back.
    public static bool IsAwaitingServer { get; private set; }

    static bool IsWaiting
    {
        get => NetworkCheck.instance.ReconnectAndWaitForTheServerResponse;
        set => NetworkCheck.instance.ReconnectAndWaitForTheServerResponse = value;
    }

    internal static void ConnectionLost() => IsAwaitingServer = true;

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

    /// Another hero begins, who has lost nothing yet.
    internal static void Reset() => IsWaiting = IsAwaitingServer = false;

    static void OnTimeout(int request)
    {
        if (!IsWaiting || request != s_lastRequest)
            return;
        Reset();
        WinMain.CloseHoldOn();
        Logging.Warn("跟网关连接上 确定服务端是否连接 长时间没收到消息返回");
        Road.LogInAgain();
    }
}
