namespace Willowgate;

/// <summary>A door. Its positions are in cells; the height is Y.</summary>
public sealed record PortalInfo(int id, Vector3 position, Vector3 bornPosition, float radius);

/// <summary>The doors of the current map. Stepping onto one requests the map behind it.</summary>
public sealed class MapClick : MonoSingleInstance<MapClick>
{
    const int LevelTooLowText = 940601;

    readonly List<PortalInfo> m_info = [];
    readonly List<SceneObject> _lights = [];

    /// <summary>The door on which the hero stands. It triggers again only after he has left it.</summary>
    PortalInfo? m_in;

    /// <summary>The door that he has asked for the map behind it. A request that is lost with the connection is made once more.</summary>
    PortalInfo? _asked;

    protected override void OnCreated()
    {
        base.OnCreated();
        ListenAlways(UIEventEnum.RequestsRefused, () => _asked = null);
        ListenAlways(UIEventEnum.Reconnected, () => m_in = _asked is null ? m_in : null);
    }

    /// <summary>Creates the doors of a map. A door on which the hero arrives does not trigger.</summary>
    public void CreatePorClickPos(int map)
    {
        m_info.Clear();
        foreach (var light in _lights)
            light.Destroy();
        _lights.Clear();
        var places = TransdoorsDefManager.GetTransdoorsInfo(map);
        foreach (var row in TransdoorsDefManager.mapDoors.GetValueOrDefault(map) ?? [])
        {
            if (!places.TryGetValue(row.m_id, out var cell))
                continue;
            m_info.Add(new(row.m_id, new(cell.X, 0, cell.Z), default, row.m_range));
            if (IUnitEffects.Current.On(Owner, row.m_texiao, new(Define.CellToWorld(cell), default), once: false) is { } light)
                _lights.Add(light);
        }
        (m_in, _asked) = (DoorUnder(IHeroUnit.Current.Unit), null);
    }

    protected override void OnFrame()
    {
        if (SceneHelper.bIsChangeScene || IHeroUnit.Current.Unit is not { } hero)
            return;
        var door = DoorUnder(hero);
        if (ReferenceEquals(door, m_in))
            return;
        m_in = door;
        // The dead do not leave the map, nor does auto-fight or a way to another place of it, even if the route crosses a door.
        if (door is not null && hero.m_info.m_HP > 0 && !IHeroUnit.Current.IsAutoFighting
            && (IHeroUnit.Current.RouteGoal is not { } goal || IsUnder(door, new(goal.X, 0, goal.Z))))
            OnStepOn(hero, door);
        else
            _asked = null;
    }

    PortalInfo? DoorUnder(CharacterBase? hero)
    {
        if (hero is null)
            return null;
        var at = hero.m_info.m_pos;
        foreach (var door in m_info)
            if (IsUnder(door, at))
                return door;
        return null;
    }

    static bool IsUnder(PortalInfo door, Vector3 cell) =>
        Math.Max(Math.Abs(door.position.X - cell.X), Math.Abs(door.position.Z - cell.Z)) <= door.radius;

    void OnStepOn(CharacterBase hero, PortalInfo door)
    {
        if (TransdoorsDefManager.GetDataByID(door.id) is not { } row || MapDefManager.GetDataByID(row.m_desMapId) is not { } map)
            return;
        if (hero.m_info.m_level < map.m_minLevel)
            UIEventManager.instance.OnEvent(UIEventEnum.NewMessage, string.Format(null, Helpers.Language(LevelTooLowText), map.m_minLevel));
        else
        {
            // Twice at most: a server may hang up because of it.
            _asked = ReferenceEquals(door, _asked) ? null : door;
            RequestTransport(map.m_id);
        }
    }

    /// <summary>The server identifies the door by the hero's cell.</summary>
    static async void RequestTransport(int map)
    {
        UIRootInstrance.instance.ShieldAllUI(true);
        UIRootInstrance.instance.bIsBottomFlag = false;
        UIManager.instance.CloseAllUI();
        await Task.Yield();
        var data = GameGlobalData.instance.mapData;
        data.m_nextMapID = map;
        GatewayClient.Inst.Send(new c2gs_pre_changemap_at_transport { map_data_id = data.m_mapID });
    }
}
