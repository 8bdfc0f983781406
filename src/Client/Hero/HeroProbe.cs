namespace Willowgate;

/// After a lost connection the hero asks whether the game server hears him. Without an answer the login begins anew.
public static class HeroProbe
{
    const int Wire = 100000, Patience = 5;

    static int s_asked;

    /// Nobody hears of his steps: the connection is gone, or the server has not answered yet since it came back.
    public static bool IsUnheard { get; private set; }

    static bool IsWaiting
    {
        get => NetworkCheck.instance.ReconnectAndWaitForTheServerResponse;
        set => NetworkCheck.instance.ReconnectAndWaitForTheServerResponse = value;
    }

    internal static void ConnectionLost() => IsUnheard = true;

    public static void SendStopMessage(MainCharacterController? hero)
    {
        if (hero is null)
        {
            Forget();
            return;
        }
        IsWaiting = true;
        WinMain.OpenHoldOn();
        int question = ++s_asked;
        GatewayClient.Inst.Send(new c2gs_player_stop_move
        {
            map_data_id = GameGlobalData.instance.mapData.m_mapID,
            pos_x = hero.At.X * Wire,
            pos_y = hero.At.Z * Wire,
            time = WinMain.C_LocalTimeMs,
            direction = (int)(hero.Owner.Angles.Y * Wire),
        });
        hero.After(Patience, () => GiveUp(question), real: true);
    }

    internal static void Answered()
    {
        Forget();
        WinMain.CloseHoldOn();
        NetworkCheck.instance.OffLineTimeReset();
        NetworkHelper.isReturnLogin = false;
    }

    /// Another hero begins, who has lost nothing yet.
    internal static void Forget() => IsWaiting = IsUnheard = false;

    static void GiveUp(int question)
    {
        if (!IsWaiting || question != s_asked)
            return;
        Forget();
        WinMain.CloseHoldOn();
        Logging.Warn("跟网关连接上 确定服务端是否连接 长时间没收到消息返回");
        Road.LogInAgain();
    }
}
