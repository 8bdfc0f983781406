namespace Willowgate;

/// After a lost connection the hero asks whether the game server hears him. Without an answer the login begins anew.
public static class HeroProbe
{
    const int Wire = 100000, Patience = 5;

    static int s_asked;

    /// The latest question waits for its answer.
    public static bool IsWaiting { get; private set; }

    public static void SendStopMessage(MainCharacterController? hero)
    {
        if (hero is null)
            return;
        IsWaiting = true;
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
        IsWaiting = false;
        WinMain.CloseHoldOn();
    }

    static void GiveUp(int question)
    {
        if (!IsWaiting || question != s_asked)
            return;
        IsWaiting = false;
        Logging.Warn("跟网关连接上 确定服务端是否连接 长时间没收到消息返回");
        Road.LogInAgain();
    }
}
