namespace Willowgate;

/// <summary>Announcements of map changes, and the map's lines.</summary>
static class MapMessages
{
    /// <summary>Also refuses every other kind of journey.</summary>
    [MessageHandler]
    static void Processergs2c_pre_changemap_at_transport(gs2c_pre_changemap_at_transport message)
    {
        if (message.ret == (int)JourneyResult.Accepted)
            Go(ChangeMapTypeEnum.Port_Map, message.map_data_id, message.x, message.y);
        else
            SentRequests.Refuse();
    }

    [MessageHandler]
    static void Processergs2c_pre_transport_by_npc(gs2c_pre_transport_by_npc message)
    {
        if (message.ret == (int)JourneyResult.Accepted)
            Go(ChangeMapTypeEnum.Npc_Map, message.map_data_id, message.x, message.y);
    }

    [MessageHandler]
    static void Processergs2c_pre_transfer_shoes(gs2c_pre_transfer_shoes message) =>
        Go(ChangeMapTypeEnum.Shoes_Map, message.map_data_id, message.x, message.y);

    [MessageHandler]
    static void Processergs2c_pre_leave_copy_map(gs2c_pre_leave_copy_map message) =>
        Go(ChangeMapTypeEnum.LeaveCopy_Map, message.copy_id, message.x, message.y);

    [MessageHandler]
    static void Processergs2c_pre_enter_copy_map(gs2c_pre_enter_copy_map message)
    {
        if (message.ret != (int)JourneyResult.Accepted)
            return;
        if (Copy_infoDefManager.GetDataByID(message.copy_id) is { } copy)
            Go(ChangeMapTypeEnum.Copy_Map, copy.m_mapID, message.x, message.y, copy.m_id);
        else
            Log.Error($"There is no copy {message.copy_id}");
    }

    [MessageHandler]
    static void Processergs2c_change_map(gs2c_change_map message)
    {
        SceneHelper.IsUnconfirmed = false;
        var data = GameGlobalData.instance.mapData;
        if (data.m_mapServerID != (int)message.map_id)
            MapVisits.instance.Lines = 0;
        data.m_mapServerID = (int)message.map_id;
        MapVisits.instance.Line = message.line_id;
    }

    [MessageHandler]
    static void Processergs2c_get_lines(gs2c_get_lines message)
    {
        MapVisits.instance.Lines = message.lines;
        MapVisits.instance.LineStates.Clear();
        foreach (var line in message.line_infos)
            MapVisits.instance.LineStates[line.line_id] = line.state;
    }

    /// <summary>Only kept: the client does not use the address in it.</summary>
    [MessageHandler]
    static void Processergs2c_map_cfg(gs2c_map_cfg message) => MapActionData.instance.S2C_GetCallBackMapData(message);

    /// <summary>The traps of a role are skipped while a script shows its whole fire wall.</summary>
    [MessageHandler]
    static void Processergs2c_look_info_trap(gs2c_look_info_trap message)
    {
        if (message.owner_id == 0 || message.owner_id != IHeroUnit.Current.releaseTrapRoleID)
            TrapManager.instance.Add(message);
    }

    /// <summary>On the wire the row of a cell is y. Before the role has entered, there is no map to leave.</summary>
    public static void Go(ChangeMapTypeEnum kind, int map, int x, int y, int copy = 0)
    {
        if (SceneHelper.bIsChangeScene || SceneHelper.Followed.Live() is not null)
            SceneHelper.Begin(kind,
                new(map, copy, new Cell((int)MathF.Round(Vector3SCChange.S2CF(x)), (int)MathF.Round(Vector3SCChange.S2CF(y)))));
    }
}
