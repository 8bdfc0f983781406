using Willowgate.ContentBuilder.Tables;

namespace Willowgate.ContentBuilder.Maps;

/// <summary>The table rows that the map step needs.</summary>
static class MapTables
{
    /// <summary>Loads the game's tables from their source files.</summary>
    public static void Load(string source)
    {
        var tables = TablesStep.Merge(TablesStep.Files(Path.Combine(source, "tables")), new());
        GameTables.Load(tables.Values.ToDictionary(table => table.Schema.File + ".bytes", TableFile.Bytes).GetValueOrDefault);
    }

    /// <summary>The measures of the first map that uses these files.</summary>
    public static MapFactorDef Measures(int resource) =>
        MapsOf(resource).Select(map => MapFactorDefManager.GetDataByID(map.m_id)).FirstOrDefault(row => row is not null)
            ?? MapFactorDefManager.GetDataByID(1) ?? throw new FormatException("content/tables/MapFactorDef: row 1 is missing");

    public static IEnumerable<MapDef> MapsOf(int resource) => MapDefManager.data.Values.Where(map => map.m_map_resources == resource);
}
