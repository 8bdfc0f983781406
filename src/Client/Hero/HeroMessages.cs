namespace Willowgate;

/// <summary>Server messages about the hero's position.</summary>
static class HeroMessages
{
    /// <summary>A position correction: the unit is placed on the server's cell at once.</summary>
    [MessageHandler]
    static void Processergs2c_player_sync_pos(gs2c_player_sync_pos message)
    {
        var cell = Vector3SCChange.S2C(message.pos_x, message.pos_y, message.pos_z);
        if (CharacterManager.instance.GetCharacter(message.player_id) is not { } unit)
            return;
        if (unit is not MainCharacterController hero)
        {
            unit.Teleport(cell);
            return;
        }
        Logging.Warn($"没有对上 同步服务器玩家位置: {cell} 格子位置 {hero.At} 下一步格子: {hero.Next}");
        UIEventManager.instance.OnEvent(UIEventEnum.RemoteSensingReset);
        hero.PlaceAt(new((int)MathF.Round(cell.X), (int)MathF.Round(cell.Z)));
        UIEventManager.instance.OnEvent(UIEventEnum.ClosePath);
    }

    /// <summary>The reply to `HeroProbe`.</summary>
    [MessageHandler]
    static void ProcessergS2c_player_stop_move(gs2c_player_stop_move message)
    {
        Logging.Text("收到这个协议 代表服务端已经通了");
        if (message.player_id == IHeroUnit.Current.Id)
            HeroProbe.OnReply();
    }
}
