using System.Collections.Concurrent;
using System.Globalization;

namespace Willowgate.PracticeServer;

/// <summary>The cells of the maps, as the client reads them too.</summary>
static class MapGrids
{
    const int SearchRadius = 20;

    static readonly ConcurrentDictionary<int, MapGrid?> s_grids = [];

    /// <summary>Null where the map has not been built.</summary>
    public static MapGrid? Of(int map) => s_grids.GetOrAdd(map, static map =>
    {
        Ground.EnsureTables();
        string name = (MapDefManager.GetDataByID(map)?.m_map_resources ?? 0).ToString(CultureInfo.InvariantCulture);
        string file = Path.Combine(FileHost.Content, "Maps2D", "MapObstruct", name + ".bytes");
        return File.Exists(file) ? MapGridFile.Read(File.ReadAllBytes(file)) : null;
    });

    /// <summary>Where a role arrives when no cell is named.</summary>
    public static Cell StartCell(int map) =>
        MapDefManager.GetDataByID(map) is { } row ? FreeCellNear(map, new(row.m_bornX, row.m_bornY)) : new(50, 50);

    /// <summary>Whether a path leads there from the map's start, so not into a closed area.</summary>
    public static bool IsReachable(int map, Cell cell) => Of(map)?.AreJoined(StartCell(map), cell) != false;

    /// <summary>The nearest free cell that is at least so many steps away and suits; of equally near ones, the
    /// one closest to the map's start.</summary>
    public static Cell FreeCellNear(int map, Cell cell, int minSteps = 0, Func<Cell, bool>? suits = null)
    {
        var start = MapDefManager.GetDataByID(map) is { } row ? new Cell(row.m_bornX, row.m_bornY) : cell;
        for (int steps = minSteps; steps < minSteps + SearchRadius; steps++)
        {
            var free = Ring(cell, steps).Where(next => Ground.IsFree(map, next) && suits?.Invoke(next) != false).ToList();
            if (free.Count > 0)
                return free.MinBy(next => Math.Pow(next.X - start.X, 2) + Math.Pow(next.Z - start.Z, 2));
        }
        return cell;
    }

    /// <summary>No cell within so many steps is hidden behind something tall.</summary>
    public static bool IsInPlainView(int map, Cell cell, int steps) =>
        Of(map) is not { } grid
            || !Enumerable.Range(0, steps + 1).SelectMany(ring => Ring(cell, ring)).Any(near => grid.IsSeeThrough(near.X, near.Z));

    static IEnumerable<Cell> Ring(Cell middle, int steps)
    {
        for (int z = -steps; z <= steps; z++)
            for (int x = -steps; x <= steps; x++)
                if (Math.Max(Math.Abs(x), Math.Abs(z)) == steps)
                    yield return new(middle.X + x, middle.Z + z);
    }
}
