namespace Willowgate;

/// <summary>The last step of a reconnect: the server has to answer the hero.</summary>
public static class HeroProbe
{
    const int WireScale = 100000, TimeoutSeconds = 5;

    static TaskCompletionSource? s_reply;

    /// <summary>True when the server has answered, or there is no hero to ask for.</summary>
    internal static async Task<bool> Run(CancellationToken attempt)
    {
        if (MainCharacter.instance?.controller is not { } hero)
            return true;
        var reply = s_reply = new(TaskCreationOptions.RunContinuationsAsynchronously);
        SendStopMessage(hero);
        await Task.WhenAny(reply.Task, LoginTimers.Delay(TimeoutSeconds, attempt));
        if (!reply.Task.IsCompleted && !attempt.IsCancellationRequested)
            Logging.Warn("跟网关连接上 确定服务端是否连接 长时间没收到消息返回");
        return reply.Task.IsCompleted;
    }

    /// <summary>Names the cell on which he stands when the step under way has ended.</summary>
    public static void SendStopMessage(MainCharacterController hero)
    {
        var cell = hero.Next ?? hero.At;
        GatewayClient.Inst.Send(new c2gs_player_stop_move
        {
            map_data_id = GameGlobalData.instance.mapData.m_mapID,
            pos_x = cell.X * WireScale,
            pos_y = cell.Z * WireScale,
            time = WinMain.C_LocalTimeMs,
            direction = (int)(hero.Owner.Angles.Y * WireScale),
        });
    }

    internal static void OnReply() => s_reply?.TrySetResult();
}
