using System.Collections.ObjectModel;
using System.Numerics;

namespace Willowgate.Tables;

/// <summary>Positions by map: monster, NPC or portal → its cell. For a duplicate the first entry wins.</summary>
sealed class Places
{
    static readonly IReadOnlyDictionary<int, Cell> s_none = ReadOnlyDictionary<int, Cell>.Empty;
    readonly Dictionary<int, Dictionary<int, Cell>> _byMap = [];

    public Places(params IEnumerable<(int Map, int Id, Cell Cell)> places)
    {
        foreach (var (map, id, cell) in places)
        {
            if (!_byMap.TryGetValue(map, out var there))
                _byMap.Add(map, there = []);
            there.TryAdd(id, cell);
        }
    }

    public IReadOnlyDictionary<int, Cell> On(int map) => _byMap.TryGetValue(map, out var places) ? places : s_none;
}

public static partial class MonsterrefreshDefManager
{
    static Places s_places = new();

    /// <summary>Monster → cell of its spawn point on that map.</summary>
    public static IReadOnlyDictionary<int, Cell> GetMonsterInfo(int mapId) => s_places.On(mapId);

    static partial void Loaded() => s_places = new(
        from row in data.Values
        where row.m_random == 1
        select (row.m_map_id, row.m_monster_id, new Cell(row.m_bornx, row.m_borny)));
}

public static partial class NpcDefManager
{
    static Places s_places = new();

    /// <summary>NPC → its cell on that map. An NPC without a model has no position.</summary>
    public static IReadOnlyDictionary<int, Cell> GetNpcInfo(int mapId) => s_places.On(mapId);

    static partial void Loaded() => s_places = new(
        from row in data.Values
        where row.m_body_id.Length > 0
        where row.Place is not null
        let place = row.Place.GetValueOrDefault()
        select (place.Map, row.m_id, place.Cell));
}

public static partial class TransdoorsDefManager
{
    static Places s_places = new();

    /// <summary>Map → the portals that stand on it.</summary>
    public static IReadOnlyDictionary<int, IReadOnlyList<TransdoorsDef>> mapDoors { get; private set; } =
        ReadOnlyDictionary<int, IReadOnlyList<TransdoorsDef>>.Empty;

    /// <summary>Portal → its cell on that map.</summary>
    public static IReadOnlyDictionary<int, Cell> GetTransdoorsInfo(int mapId) => s_places.On(mapId);

    static partial void Loaded()
    {
        mapDoors = data.Group(row => row.m_srcMapId, row => row);
        s_places = new(
            from row in data.Values
            from place in Cells.Numbers(row.m_pos, least: 2).Take(1)
            select (row.m_srcMapId, row.m_id, new Cell(place[0], place[1])));
    }
}

/// <summary>A safe area: a part of a map without fighting.</summary>
public sealed class SafeAreaInfo(IReadOnlyList<Vector2> corners)
{
    /// <summary>Column and row of each corner.</summary>
    public IReadOnlyList<Vector2> safeArea { get; } = corners;

    /// <summary>Point-in-polygon test by ray casting. Left and upper edges are inside; right and lower edges are outside.</summary>
    public bool Contains(float x, float z)
    {
        bool isInside = false;
        for (int i = 0; i < safeArea.Count; i++)
        {
            Vector2 a = safeArea[i], b = safeArea[(i + 1) % safeArea.Count];
            if (z >= a.Y != z >= b.Y && x < a.X + (b.X - a.X) * (z - a.Y) / (b.Y - a.Y))
                isInside = !isInside;
        }
        return isInside;
    }
}

public static partial class MapDefManager
{
    static Dictionary<int, List<SafeAreaInfo>> s_safeAreas = [];

    /// <summary>The safe areas of a map, or null when it has none.</summary>
    public static IReadOnlyList<SafeAreaInfo>? GetSafeAreaInfoByID(int id) => s_safeAreas.GetValueOrDefault(id);

    static partial void Loaded()
    {
        s_safeAreas = [];
        foreach (var row in data.Values)
            if (row.m_safearea2 is not ("" or "0"))
                s_safeAreas.Add(row.m_id, [.. Cells.Numbers(row.m_safearea2).Where(area => area.Length % 2 == 0).Select(Area)]);
    }

    static SafeAreaInfo Area(int[] numbers) =>
        new([.. numbers.Chunk(2).Select(corner => new Vector2(corner[0], corner[1])).Distinct()]);
}
