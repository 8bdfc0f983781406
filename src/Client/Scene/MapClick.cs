namespace Willowgate;

/// The doors of the present map: who steps onto one goes to the map behind it.
public sealed class MapClick : MonoSingleInstance<MapClick>
{
    const int LevelTooLow = 940601;

    readonly List<PortalInfo> m_info = [];
    readonly List<SceneObject> _lights = [];

    /// The door on which the hero stands. It is asked only once, until he has left it.
    PortalInfo? m_in;

    /// Sets up the doors of a map. One on which the hero arrives lets him stand there.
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
        m_in = Below(IHeroUnit.Current.Unit);
    }

    protected override void OnFrame()
    {
        if (SceneHelper.bIsChangeScene || IHeroUnit.Current.Unit is not { } hero)
            return;
        var door = Below(hero);
        if (ReferenceEquals(door, m_in))
            return;
        m_in = door;
        if (door is not null)
            Step(hero, door);
    }

    PortalInfo? Below(CharacterBase? hero)
    {
        if (hero is null)
            return null;
        var at = hero.m_info.m_pos;
        foreach (var door in m_info)
            if (Math.Max(Math.Abs(door.position.X - at.X), Math.Abs(door.position.Z - at.Z)) <= door.radius)
                return door;
        return null;
    }

    static void Step(CharacterBase hero, PortalInfo door)
    {
        if (TransdoorsDefManager.GetDataByID(door.id) is not { } row || MapDefManager.GetDataByID(row.m_desMapId) is not { } map)
            return;
        if (hero.m_info.m_level < map.m_minLevel)
            UIEventManager.instance.OnEvent(UIEventEnum.NewMessage, string.Format(null, Helpers.Language(LevelTooLow), map.m_minLevel));
        else
            Ask(map.m_id);
    }

    /// The server knows the door by the cell on which he stands.
    static async void Ask(int map)
    {
        UIRootInstrance.instance.ShieldAllUI(true);
        UIRootInstrance.instance.bIsBottomFlag = false;
        UIManager.instance.CloseAllUI();
        await System.Threading.Tasks.Task.Yield();
        var data = GameGlobalData.instance.mapData;
        data.m_nextMapID = map;
        GatewayClient.Inst.Send(new c2gs_pre_changemap_at_transport { map_data_id = data.m_mapID });
    }
}
