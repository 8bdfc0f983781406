using System.Globalization;

namespace Willowgate.PracticeServer;

/// Brings roles from map to map: each journey is announced, and begins when the client says that it has the map.
sealed class MapsFeature : IServerFeature
{
    const int Accepted = 1, Town = 1001;

    enum Way { Door, Copy, Npc, Shoes, Out }

    sealed record Journey(Way Way, int Map, Cell At, int Copy = 0);

    /// Where a role has been told to go, the earliest first; and from where it came into a copy.
    sealed class Journeys
    {
        public readonly List<Journey> Announced = [];
        public (int Map, Cell At)? Back;
    }

    Server _server = null!;

    public void Register(Server server)
    {
        _server = server;
        Ground.IsFree = static (map, cell) => MapGrids.Of(map)?.IsFree(cell.X, cell.Z) ?? true;
        server.On<c2gs_enter_map>((session, _) =>
        {
            session.Of<Journeys>().Announced.Clear();
            Arrive(session, Place(session));
        });
        server.On<c2gs_get_lines>(static (session, _) => session.Send(new gs2c_get_lines { lines = 1, line_infos = { new line_info { line_id = 1 } } }));

        server.On<c2gs_pre_changemap_at_transport>((session, _) => Announce(session, ThroughDoor(session)));
        server.On<c2gs_pre_enter_copy_map>((session, request) => Announce(session, IntoCopy(request.copy_id)));
        server.On<c2gs_pre_transport_by_npc>((session, request) => Announce(session, ToNpc(request)));
        server.On<c2gs_pre_transfer_shoes>((session, request) =>
            Announce(session, new(Way.Shoes, request.map_data_id, Near(request.map_data_id, new(request.x / 100000, request.y / 100000), 0))));
        server.On<c2gs_pre_leave_copy_map>((session, _) => Announce(session, Out(session)));

        server.On<c2gs_changemap_at_transport>((session, request) => Go(session, Way.Door, journey => journey.Map == request.map_data_id));
        server.On<c2gs_enter_copy_map>((session, request) => Go(session, Way.Copy, journey => journey.Copy == request.copy_id));
        server.On<c2gs_transport_by_npc>((session, _) => Go(session, Way.Npc, static _ => true));
        server.On<c2gs_transfer_shoes>((session, _) => Go(session, Way.Shoes, static _ => true));
        server.On<c2gs_leave_copy_map>((session, _) => Go(session, Way.Out, static _ => true));

        server.Command("map", "ID [X Z]: everybody goes through a door to that map", words =>
        {
            int map = Number(words[0]);
            var at = words.Length > 2 ? new Cell(Number(words[1]), Number(words[2])) : Born(map);
            All(_ => new(Way.Door, map, Near(map, at, 0)));
        });
        server.Command("copy", "ID: everybody goes into that copy", words => All(_ => IntoCopy(Number(words[0]))));
        server.Command("leave", ": everybody leaves the copy", _ => All(Out));
    }

    static int Number(string word) => int.Parse(word, CultureInfo.InvariantCulture);

    void All(Func<Session, Journey?> journey)
    {
        foreach (var session in _server.Sessions)
            if (session.IsGame && session.Role != 0)
                Announce(session, journey(session));
    }

    /// Where it was last, or where new roles begin.
    static (int Map, Cell At) Place(Session session)
    {
        var place = session.Of<Whereabouts>();
        return place.Map != 0 ? (place.Map, place.At) : (Town, Born(Town));
    }

    static void Arrive(Session session, (int Map, Cell At) to)
    {
        session.Of<Whereabouts>().Arrive(to.Map, to.At);
        session.Send(new gs2c_change_map { map_id = to.Map, line_id = 1 });
    }

    static void Announce(Session session, Journey? journey)
    {
        if (journey is not null && session.Refusal == 0)
        {
            session.Of<Journeys>().Announced.Add(journey);
            // From now on its client has no use for what happens here.
            session.Of<Whereabouts>().Leave();
        }
        else
            journey = null;
        int ret = journey is null ? 0 : Accepted, map = journey?.Map ?? 0, x = Ground.Wire(journey?.At.X ?? 0), y = Ground.Wire(journey?.At.Z ?? 0);
        switch (journey?.Way)
        {
            case null or Way.Door: session.Send(new gs2c_pre_changemap_at_transport { ret = ret, map_data_id = map, x = x, y = y }); break;
            case Way.Copy: session.Send(new gs2c_pre_enter_copy_map { ret = ret, copy_id = journey.Copy, x = x, y = y }); break;
            case Way.Npc: session.Send(new gs2c_pre_transport_by_npc { ret = ret, map_data_id = map, x = x, y = y }); break;
            case Way.Shoes: session.Send(new gs2c_pre_transfer_shoes { map_data_id = map, x = x, y = y }); break;
            case Way.Out: session.Send(new gs2c_pre_leave_copy_map { copy_id = map, x = x, y = y }); break;
        }
    }

    /// The client has the map. One that it was not told to go to is an error.
    static void Go(Session session, Way way, Func<Journey, bool> fits)
    {
        var journeys = session.Of<Journeys>();
        var journey = journeys.Announced.Find(journey => journey.Way == way && fits(journey))
            ?? throw new InvalidOperationException($"nobody told the role to go there ({way})");
        // What was announced before and never begun is void.
        journeys.Announced.RemoveRange(0, journeys.Announced.IndexOf(journey) + 1);
        if (way == Way.Copy)
            journeys.Back ??= Place(session);
        if (way == Way.Out)
            journeys.Back = null;
        Arrive(session, (journey.Map, journey.At));
    }

    /// The door beside which the role stands leads to another one.
    static Journey? ThroughDoor(Session session)
    {
        var (map, at) = Place(session);
        foreach (var (id, cell) in TransdoorsDefManager.GetTransdoorsInfo(map))
            if (TransdoorsDefManager.GetDataByID(id) is { } door && Ground.Steps(cell, at) <= door.m_range + 1)
            {
                var exit = TransdoorsDefManager.GetDataByID(door.m_desId);
                return new(Way.Door, door.m_desMapId, TransdoorsDefManager.GetTransdoorsInfo(door.m_desMapId).TryGetValue(door.m_desId, out var other)
                    ? Near(door.m_desMapId, other, (exit?.m_range ?? 0) + 2) : Born(door.m_desMapId));
            }
        return null;
    }

    static Journey? IntoCopy(int id) =>
        Copy_infoDefManager.GetDataByID(id) is { } copy ? new(Way.Copy, copy.m_mapID, Born(copy.m_mapID), id) : null;

    /// To another NPC, or to the first map that this one serves.
    static Journey? ToNpc(c2gs_pre_transport_by_npc request)
    {
        if (NpcDefManager.GetDataByID(request.to_npc_data_id) is { } goal && Cells.Numbers(goal.m_des, least: 3) is [[var map, var x, var z, ..], ..])
            return new(Way.Npc, map, Near(map, new(x, z), 1));
        return NpcDefManager.GetDataByID(request.npc_data_id) is { } npc && Cells.Numbers(npc.m_transmission_map) is [[var first, ..], ..]
            ? new(Way.Npc, first, Born(first)) : null;
    }

    static Journey Out(Session session)
    {
        var (map, at) = session.Of<Journeys>().Back ?? (Town, Born(Town));
        return new(Way.Out, map, at);
    }

    static Cell Born(int map) => MapDefManager.GetDataByID(map) is { } row ? Near(map, new(row.m_bornX, row.m_bornY), 0) : new(50, 50);

    /// A free cell at least so many steps away, the nearest first; among those the one that lies toward the middle of life.
    static Cell Near(int map, Cell cell, int least)
    {
        var heart = MapDefManager.GetDataByID(map) is { } row ? new Cell(row.m_bornX, row.m_bornY) : cell;
        for (int steps = least; steps < least + 20; steps++)
        {
            Cell? found = null;
            for (int z = cell.Z - steps; z <= cell.Z + steps; z++)
                for (int x = cell.X - steps; x <= cell.X + steps; x++)
                    if (new Cell(x, z) is var next && Ground.Steps(next, cell) == steps && Ground.IsFree(map, next)
                        && (found is not { } best || Far(next) < Far(best)))
                        found = next;
            if (found is { } free)
                return free;
        }
        return cell;

        int Far(Cell from) => (from.X - heart.X) * (from.X - heart.X) + (from.Z - heart.Z) * (from.Z - heart.Z);
    }
}
