namespace Willowgate.PracticeServer;

/// <summary>The kinds of map change. Each has its own announcement and its own request with which the client confirms.</summary>
public enum TravelKind { Door, Copy, Npc, Shoes, LeaveCopy, Scroll, Activity, Arena, Guild }

/// <summary>A role's changes of map. A change is announced, and takes place when the client says that it has loaded the map.</summary>
public sealed class Travel : RoleState
{
    public const int Town = 1001;

    /// <summary>Whoever has not arrived by then has missed the announcement. The client waits for an answer
    /// no longer than `PatienceSeconds`.</summary>
    const double LongestSeconds = 20, PatienceSeconds = 5;

    sealed record Trip(TravelKind Kind, int Map, Cell At, int Copy, Action? Arrived);

    /// <summary>The earliest first.</summary>
    readonly List<Trip> _announced = [];

    /// <summary>Where the role was before it entered a copy, an activity or the arena.</summary>
    (int Map, Cell At)? _returnTo;

    /// <summary>The request that has begun the journey under way; null when the server sends the role.</summary>
    string? _asked;

    /// <summary>Answers what the role has asked for on its way, at this uptime.</summary>
    (Action Answer, double AskedAt)? _postponed;

    /// <summary>The uptime of the last announcement.</summary>
    double _begunAt = double.NegativeInfinity;

    (int Map, Cell At) Here =>
        Session.Of<RoleLocation>() is { Map: not 0 } place ? (place.Map, place.At) : (Town, MapGrids.StartCell(Town));

    /// <summary>True for a request that leads to another map while the role is still on its way to one. It is answered at the arrival, and
    /// of several the last: each journey begins where the one before it has ended, and none is paid that does not take place. The same
    /// request once more is refused: the role is on that way already.</summary>
    internal bool Postpones(IMessage request, Action answer)
    {
        if (!LeadsElsewhere(request))
            return false;
        _postponed = null;
        bool isOnWay = !Session.Of<RoleLocation>().IsOnMap && Session.Server.Uptime < _begunAt + LongestSeconds;
        if (!isOnWay)
            _asked = $"{request}";
        else if (_asked == $"{request}")
            Send(new gs2c_pre_changemap_at_transport());
        else
            _postponed = (answer, Session.Server.Uptime);
        return isOnWay;
    }

    /// <summary>A request has been answered, and the role may have arrived.</summary>
    internal void AnswerPostponed()
    {
        if (!Session.Of<RoleLocation>().IsOnMap)
            return;
        var postponed = _postponed;
        (_asked, _postponed) = (null, null);
        if (postponed is var (answer, askedAt) && Session.Server.Uptime < askedAt + PatienceSeconds)
            answer();
    }

    bool LeadsElsewhere(IMessage request) => request switch
    {
        c2gs_pre_changemap_at_transport or c2gs_pre_enter_copy_map or c2gs_pre_transport_by_npc or c2gs_pre_transfer_shoes
            or c2gs_pre_leave_copy_map or c2gs_pre_enter_map_activity or c2gs_cross_req or c2gs_begin_start_arena or c2gs_pre_enter_league
            or c2gs_npc_operator { operator_type: (int)NpcOperation.GoToMap } => true,
        c2gs_use_item use => ItemUseFeature.LeavesMap(Session, use),
        _ => false,
    };

    /// <summary>Sends the role to a map: to the free cell nearest to `at`, else to the map's start. He arrives beside a door, not on it:
    /// there he would be sent straight back, or could not go through before he has stepped off. Doors, copies, NPCs, shoes and leaving need
    /// nothing more. For the other kinds the feature calls `Complete` at the client's confirmation and, except for a scroll, makes the
    /// `announcement` from the cell. `arrived` takes the price and begins what awaits the role there: a journey that does not take place
    /// costs nothing and ends nothing.</summary>
    public void Announce(TravelKind kind, int map, Cell? at = null, int copy = 0, Func<Cell, IMessage>? announcement = null,
        Action? arrived = null)
    {
        var goal = at is { } cell
            ? MapGrids.FreeCellNear(map, cell, Session.Server.Drills.CellsBeside, free => MapsFeature.DoorAt(map, free) is null)
            : MapGrids.StartCell(map);
        var trip = new Trip(kind, map, goal, copy, arrived);
        var message = announcement?.Invoke(trip.At) ?? AnnouncementOf(trip);
        _announced.Add(trip);
        _begunAt = Session.Server.Uptime;
        // From now on the client gets no updates from the old map.
        Session.Of<RoleLocation>().Leave();
        Send(message);
    }

    /// <summary>False for an unknown map, and with a tip for one above the role's level.</summary>
    public bool MayEnter(int map)
    {
        if (MapDefManager.GetDataByID(map) is not { } row)
            return false;
        if (Session.Of<Progress>().Level >= row.m_minLevel)
            return true;
        Session.Tip($"达到{row.m_minLevel}级才能进入{row.m_name}");
        return false;
    }

    /// <summary>Sends the role back to where it was before a copy, an activity or the arena; else to the town.</summary>
    public void AnnounceReturn() => Announce(TravelKind.LeaveCopy, _returnTo?.Map ?? Town, _returnTo?.At);

    /// <summary>The same while no client follows.</summary>
    internal void ReturnOffline()
    {
        var (map, at) = _returnTo ?? (Town, MapGrids.StartCell(Town));
        _returnTo = null;
        Session.Of<RoleLocation>().Arrive(map, at);
    }

    /// <summary>The player wants to go home. False in the open world, where there is nothing to
    /// leave: he has pressed the exit twice.</summary>
    internal bool TryReturn()
    {
        if (_returnTo is null && MapDefManager.GetDataByID(Here.Map)?.Kind == Map_Type.World_Map)
            return false;
        AnnounceReturn();
        return true;
    }

    /// <summary>The client has loaded the map. It is an error if no such change was announced.</summary>
    public void Complete(TravelKind kind, int? map = null, int? copy = null)
    {
        int index = _announced.FindIndex(trip => trip.Kind == kind && trip.Map == (map ?? trip.Map) && trip.Copy == (copy ?? trip.Copy));
        if (index < 0)
            throw new InvalidOperationException($"The client confirmed a change of map ({kind}) that was not announced.");
        var trip = _announced[index];
        // Earlier announcements that the client has skipped are dropped.
        _announced.RemoveRange(0, index + 1);
        bool isBack = kind == TravelKind.LeaveCopy || MapDefManager.GetDataByID(trip.Map)?.Kind == Map_Type.World_Map;
        _returnTo = isBack ? null : kind is TravelKind.Copy or TravelKind.Activity or TravelKind.Arena ? _returnTo ?? Here : _returnTo;
        Arrive(trip.Map, trip.At);
        trip.Arrived?.Invoke();
    }

    internal void Forget()
    {
        _announced.Clear();
        _postponed = null;
    }

    /// <summary>The client has loaded the map on which the role entered the world.</summary>
    internal void CompleteEntry()
    {
        _announced.Clear();
        Arrive(Here.Map, Here.At);
        // Only now does the client have its hero: before, it would have missed the end of a condition.
        Of<Progress>().SendProperty(Property_Type.StateFlag);
    }

    void Arrive(int map, Cell at)
    {
        Session.Of<RoleLocation>().Arrive(map, at);
        Send(new gs2c_change_map { map_id = map, line_id = 1 });
        Session.Server.RaiseArrived(Session);
    }

    static IMessage AnnouncementOf(Trip trip)
    {
        const int Accepted = (int)JourneyResult.Accepted;
        int x = Ground.Wire(trip.At.X), y = Ground.Wire(trip.At.Z);
        return trip.Kind switch
        {
            TravelKind.Door => new gs2c_pre_changemap_at_transport { ret = Accepted, map_data_id = trip.Map, x = x, y = y },
            TravelKind.Copy => new gs2c_pre_enter_copy_map { ret = Accepted, copy_id = trip.Copy, x = x, y = y },
            TravelKind.Npc => new gs2c_pre_transport_by_npc { ret = Accepted, map_data_id = trip.Map, x = x, y = y },
            TravelKind.Shoes => new gs2c_pre_transfer_shoes { map_data_id = trip.Map, x = x, y = y },
            TravelKind.LeaveCopy => new gs2c_pre_leave_copy_map { copy_id = trip.Map, x = x, y = y },
            TravelKind.Scroll => new gs2c_pre_transfer_item { map_data_id = trip.Map, x = x, y = y },
            _ => throw new ArgumentException($"A change of map by {trip.Kind} needs its announcement."),
        };
    }
}
