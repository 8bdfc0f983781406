using Willowgate.ContentBuilder.Tables;

namespace Willowgate.ContentBuilder.Maps;

/// What tables say of maps: their measures, and what stands on them.
static class MapTables
{
    /// Reads the rows as a person wrote them.
    public static void Load(string source)
    {
        var tables = TablesStep.Merge(TablesStep.Files(Path.Combine(source, "tables")), new());
        GameTables.Load(tables.Values.ToDictionary(table => table.Schema.File + ".bytes", TableFile.Bytes).GetValueOrDefault);
    }

    /// The measures of the first map that uses these files.
    public static MapFactorDef Measures(int resource) =>
        MapsOf(resource).Select(map => MapFactorDefManager.GetDataByID(map.m_id)).FirstOrDefault(row => row is not null)
            ?? MapFactorDefManager.GetDataByID(1) ?? throw new FormatException("content/tables/MapFactorDef: row 1 is missing");

    /// Rows whose door, NPC, monster or newcomer would stand where nobody can walk.
    public static IEnumerable<string> Blocked(MapText text, Func<int, int, byte> code) =>
        from map in MapsOf(text.Resource)
        from place in Places(map)
        let cell = place.Cell
        where cell.X < 0 || cell.Z < 0 || cell.X >= text.Width || cell.Z >= text.Height || code(cell.X, cell.Z) == MapGrid.Blocked
        select $"{place.Table} row {place.Row}: cell {cell.X}, {cell.Z} of map {map.m_id} is blocked ({text.File})";

    static IEnumerable<(string Table, int Row, Cell Cell)> Places(MapDef map) =>
    [
        ("MapDef", map.m_id, new(map.m_bornX, map.m_bornY)),
        .. TransdoorsDefManager.GetTransdoorsInfo(map.m_id).Select(door => ("TransdoorsDef", door.Key, door.Value)),
        .. NpcDefManager.GetNpcInfo(map.m_id).Select(npc => ("NpcDef", npc.Key, npc.Value)),
        .. from spawn in MonsterrefreshDefManager.data.Values
           where spawn.m_map_id == map.m_id
           select ("MonsterrefreshDef", spawn.m_id, new Cell(spawn.m_bornx, spawn.m_borny)),
    ];

    static IEnumerable<MapDef> MapsOf(int resource) => MapDefManager.data.Values.Where(map => map.m_map_resources == resource);
}
