namespace Willowgate.ContentBuilder.Maps;

/// <summary>A cell on which something must be able to stand. A door may be hidden; NPCs and monsters may not.</summary>
readonly record struct MapPosition(string Source, Cell Cell, bool MayBeHidden = false);

/// <summary>Checks positions against the cells of a map.</summary>
static class MapCheck
{
    /// <summary>What the tables put on the maps that use this resource.</summary>
    public static IEnumerable<MapPosition> TablePositions(int resource) => MapTables.MapsOf(resource).SelectMany(map => (MapPosition[])
    [
        new($"MapDef row {map.m_id}", new(map.m_bornX, map.m_bornY)),
        .. TransdoorsDefManager.GetTransdoorsInfo(map.m_id).Select(door => new MapPosition($"TransdoorsDef row {door.Key}", door.Value, MayBeHidden: true)),
        .. NpcDefManager.GetNpcInfo(map.m_id).Select(npc => new MapPosition($"NpcDef row {npc.Key}", npc.Value)),
        .. from spawn in MonsterrefreshDefManager.data.Values
           where spawn.m_map_id == map.m_id
           select new MapPosition($"MonsterrefreshDef row {spawn.m_id}", new(spawn.m_bornx, spawn.m_borny)),
    ]);

    /// <summary>The positions that are blocked, hidden, or cut off from the map's first `walkable` cell. A further `walkable` cell is cut off on
    /// purpose, like the inside of a pen.</summary>
    public static IEnumerable<string> Faults(MapGrid grid, IReadOnlyList<Cell> walkableFrom, IEnumerable<MapPosition> positions)
    {
        foreach (var (source, cell, mayBeHidden) in positions)
        {
            string? fault = !grid.IsFree(cell.X, cell.Z) ? "is blocked"
                : grid.IsSeeThrough(cell.X, cell.Z) && !mayBeHidden ? "is hidden behind something tall"
                : !grid.AreJoined(walkableFrom[0], cell) && !walkableFrom.Contains(cell) ? $"cannot be reached from {walkableFrom[0].X},{walkableFrom[0].Z}"
                : null;
            if (fault is not null)
                yield return $"{source}: cell {cell.X},{cell.Z} {fault}";
        }
    }
}
