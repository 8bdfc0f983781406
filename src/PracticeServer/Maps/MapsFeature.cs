namespace Willowgate.PracticeServer;

/// <summary>The requests and commands that change the map.</summary>
sealed class MapsFeature : IServerFeature
{
    public void Register(Server server)
    {
        Ground.IsFree = static (map, cell) => MapGrids.Of(map)?.IsFree(cell.X, cell.Z) ?? true;
        server.On<c2gs_enter_map>(static (session, _) => session.Of<Travel>().CompleteEntry());
        server.On<c2gs_get_lines>(static (session, _) =>
            session.Send(new gs2c_get_lines { lines = 1, line_infos = { new line_info { line_id = 1 } } }));

        OnTravelRequest<c2gs_pre_changemap_at_transport>(server, static (session, request) => TryDoor(session, request.map_data_id));
        OnTravelRequest<c2gs_pre_enter_copy_map>(server, static (session, request) =>
            request.enter_type == (int)CopyEntry.Activity ? session.Of<ActivityVisit>().TryJoinInCopy(request.copy_id)
                : TryCopy(session, request.copy_id));
        OnTravelRequest<c2gs_pre_transport_by_npc>(server, TryNpc);
        OnTravelRequest<c2gs_pre_transfer_shoes>(server, static (session, request) => session.Of<Flight>().TryAnnounce(request));
        OnTravelRequest<c2gs_pre_leave_copy_map>(server, static (session, _) => session.Of<Travel>().TryReturn());

        server.On<c2gs_changemap_at_transport>(static (session, request) =>
            session.Of<Travel>().Complete(TravelKind.Door, map: request.map_data_id));
        server.On<c2gs_enter_copy_map>(static (session, request) => session.Of<Travel>().Complete(TravelKind.Copy, copy: request.copy_id));
        server.On<c2gs_transport_by_npc>(static (session, _) => session.Of<Travel>().Complete(TravelKind.Npc));
        server.On<c2gs_transfer_shoes>(static (session, request) => session.Of<Travel>().Complete(TravelKind.Shoes, request.map_data_id));
        server.On<c2gs_leave_copy_map>(static (session, _) => session.Of<Travel>().Complete(TravelKind.LeaveCopy));
        // What was announced on a lost connection is over: the role comes back where it was.
        server.WentOffline += static session => session.Of<Travel>().Forget();

        server.Command("map", "the hero goes to that map", GoToMap);
        server.Command("copy", "the hero goes into that copy", static (Session session, int id) =>
        {
            if (!TryCopy(session, id))
                throw new CommandException($"there is no copy {id}; there are {string.Join(", ", Copy_infoDefManager.data.Keys)}");
        });
        server.Command("leave", "the hero leaves the copy", static (Session session) => session.Of<Travel>().AnnounceReturn());
    }

    /// <summary>A request that is refused, or leads nowhere, is answered with result 0.</summary>
    static void OnTravelRequest<T>(Server server, Func<Session, T, bool> tryAnnounce) where T : class, IMessage, new() =>
        server.On<T>((session, request) =>
        {
            if (session.Refusal != 0 || !tryAnnounce(session, request))
                session.Send(new gs2c_pre_changemap_at_transport());
        });

    static void GoToMap(Session session, int id, int? x = null, int? z = null)
    {
        if (MapDefManager.GetDataByID(id) is null)
            throw new CommandException($"there is no map {id}; there are {string.Join(", ", MapDefManager.data.Keys)}");
        if (x.HasValue != z.HasValue)
            throw new CommandException("a cell needs X and Z");
        Cell? at = x.HasValue ? new Cell(x.Value, z!.Value) : null;
        if (at is { } cell && !Ground.IsFree(id, MapGrids.FreeCellNear(id, cell)))
            throw new CommandException($"there is no free cell near {x} {z}");
        session.Of<Travel>().Announce(TravelKind.Door, id, at);
    }

    /// <summary>The door at which the role stands leads to another one; but not when he has left its map meanwhile.</summary>
    static bool TryDoor(Session session, int map)
    {
        var place = session.Of<RoleLocation>();
        if (place.Map != map || DoorAt(map, place.At) is not { } door)
            return false;
        session.Of<Travel>().Announce(TravelKind.Door, door.m_desMapId, ExitOf(door));
        return true;
    }

    /// <summary>The door that opens at this cell, or so many cells from there: the server may be one step behind the client.</summary>
    internal static TransdoorsDef? DoorAt(int map, Cell cell, int cellsBeside = 1)
    {
        foreach (var (id, at) in TransdoorsDefManager.GetTransdoorsInfo(map))
            if (TransdoorsDefManager.GetDataByID(id) is { } door && Ground.Steps(at, cell) <= door.m_range + cellsBeside)
                return door;
        return null;
    }

    /// <summary>The door at the other end; null where there is none.</summary>
    internal static Cell? ExitOf(TransdoorsDef door) =>
        TransdoorsDefManager.GetTransdoorsInfo(door.m_desMapId).TryGetValue(door.m_desId, out var exit) ? exit : null;

    public static bool TryCopy(Session session, int id, Action? arrived = null)
    {
        if (Copy_infoDefManager.GetDataByID(id) is not { } copy)
            return false;
        session.Of<Travel>().Announce(TravelKind.Copy, copy.m_mapID, copy: id, arrived: arrived);
        return true;
    }

    /// <summary>The request names a button: 0 is the NPC's only map, 1 and up index its list of maps.</summary>
    static bool TryNpc(Session session, c2gs_pre_transport_by_npc request)
    {
        if (NpcDefManager.GetDataByID(request.npc_data_id) is not { } npc)
            return false;
        int button = request.to_npc_data_id;
        int map = button == 0 && npc.Destination != 0 ? npc.Destination : npc.Destinations.ElementAtOrDefault(Math.Max(button - 1, 0));
        if (!session.Of<Travel>().MayEnter(map))
            return false;
        session.Of<Travel>().Announce(TravelKind.Npc, map);
        return true;
    }
}
