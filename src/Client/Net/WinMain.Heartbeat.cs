namespace Willowgate;

/// <summary>Sends a heartbeat to the game server every three seconds; the reply synchronises the clock.</summary>
public partial class WinMain
{
    const double Interval = 3;

    /// <summary>How often the thread polls the engine's clock, which a test moves by hand.</summary>
    const int PollMs = 50;

    static Thread? s_heartbeatThread;
    static volatile bool s_isHeartbeatRunning;

    /// <summary>When the heartbeat that awaits its answer was sent; NaN when none does.</summary>
    static double s_lastBeat = double.NaN;

    /// <summary>Heartbeats may be sent.</summary>
    public static volatile bool IsSendHeartbeat;

    /// <summary>Milliseconds from the last heartbeat to its answer.</summary>
    public static long CurPing { get; private set; }

    /// <summary>Server time when that answer came.</summary>
    public static long CurPingTimer { get; private set; }

    /// <summary>Starts the heartbeat thread, so that heartbeats are also sent while the main thread loads a map.</summary>
    public static void StartSendHearttime()
    {
        if (s_heartbeatThread != null)
            return;
        s_isHeartbeatRunning = true;
        s_heartbeatThread = new Thread(RunHeartbeat) { IsBackground = true, Name = "heartbeat" };
        s_heartbeatThread.Start();
        NetworkCheck.instance.OpenHeartbeatInit();
    }

    public static void StopSendHearttime()
    {
        s_isHeartbeatRunning = false;
        s_heartbeatThread?.Join();
        s_heartbeatThread = null;
    }

    public static void OpenHeartBest()
    {
        Log.Info("开启心跳");
        IsSendHeartbeat = true;
    }

    /// <summary>Stops the heartbeat; without `isClose` only when connected to a login server, which has none.</summary>
    public static void CloseHeartBest(bool isClose)
    {
        Log.Info("关闭心跳");
        Volatile.Write(ref s_lastBeat, double.NaN);
        if (isClose)
            NetworkCheck.instance.OpenHeartbeatInit();
        Game.IsOneLogin = false;
        if (isClose || Game.mServer == 0)
            IsSendHeartbeat = false;
    }

    static void RunHeartbeat()
    {
        var next = Clock.Real + Interval;
        while (s_isHeartbeatRunning)
        {
            Thread.Sleep(PollMs);
            if (Clock.Real < next)
                continue;
            next = Clock.Real + Interval;
            if (s_isClockSet && IsSendHeartbeat && Game.mServer == 1 && GatewayClient.Inst.IsAccepted)
                SendHeart();
        }
    }

    static void SendHeart()
    {
        Volatile.Write(ref s_lastBeat, Clock.Real);
        GatewayClient.Inst.Send(new c2gs_heart_beat { servertime = C_LocalTimeMs / 1000 });
        NetworkCheck.instance.SendHeartbeat();
    }

    [MessageHandler]
    static void Processergs2c_servertime(gs2c_servertime message)
    {
        double sentAt = Interlocked.Exchange(ref s_lastBeat, double.NaN);
        if (!double.IsNaN(sentAt))
            CurPing = (long)Math.Max((Clock.Real - sentAt) * 1000, 0);
        CurPingTimer = C_LocalTimeMs;
        if (message.servertime is >= 0 and <= LatestTimeMs)
            C_LocalTimeMs = message.servertime;
        else
            Log.Warn($"The server's time {message.servertime} is outside the calendar and is ignored");
        NetworkCheck.instance.ReceiveHeartbeat();
        UIEventManager.instance.OnEvent(UIEventEnum.PingChanged, CurPing);
    }
}

/// <summary>Keeps the heartbeat thread running as long as the game runs.</summary>
public sealed class MainSendHeart : Component
{
    protected override void OnStart()
    {
        Owner.Persistent = true;
        WinMain.StartSendHearttime();
    }

    protected override void OnDestroyed()
    {
        WinMain.StopSendHearttime();
        GatewayClient.Inst.DisconnectAndFlush();
    }
}
