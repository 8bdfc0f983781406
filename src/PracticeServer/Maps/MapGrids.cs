using System.Collections.Concurrent;
using System.Globalization;

namespace Willowgate.PracticeServer;

/// The cells of the maps, as the client reads them too.
static class MapGrids
{
    static readonly ConcurrentDictionary<int, MapGrid?> s_grids = [];

    /// Null where the map has not been built.
    public static MapGrid? Of(int map) => s_grids.GetOrAdd(map, static map =>
    {
        Ground.NeedTables();
        string name = (MapDefManager.GetDataByID(map)?.m_map_resources ?? 0).ToString(CultureInfo.InvariantCulture);
        string file = Path.Combine(FileShelf.Content, "Maps2D", "MapObstruct", name + ".bytes");
        return File.Exists(file) ? MapGridFile.Read(File.ReadAllBytes(file)) : null;
    });
}
