/*
 * Compares the game's path finder with a plain A* search on four generated maps, by nodes, time
 * and memory, and then times frames while a large map loads. Paths passes each map with its limits
 * to Measure, which runs both searches on the same grid and the same pairs of cells. All random
 * generators have fixed seeds, so each run meets the same maps and pairs.
 */
using Willowgate.Tables;

namespace Willowgate.Gallery;

/// <summary>Path searches on maps of a million cells, compared with a plain A* search.</summary>
static class PathBenchmarks
{
    const int Side = 1000, Pairs = 100;

    [Benchmark("paths")]
    static void Paths(Bench bench)
    {
        Measure(bench, "open ground", Open(), nodes: null, 0.1);
        Measure(bench, "town", Town(), 0.02, 0.1);
        Measure(bench, "rooms", Rooms(), 0.02, 0.1);
        Measure(bench, "scattered", Scattered(), 0.5, 1.5);
        Load(bench, Scattered());
    }

    /// <summary>Loading a large map must not block frames.</summary>
    static void Load(Bench bench, byte[] codes)
    {
        // The folder of this number is written here and deleted with all its contents at the end,
        // so no map in use may have it.
        const int Map = 9;
        string folder = Path.Combine(Files.Data, $"{Map}");
        Files.Write(Path.Combine(folder, $"{Map}.bytes"), MapGridFile.Write(Side, Side, (x, z) => codes[z * Side + x]));
        App.Step();
        var loading = MapControl.Instance.Enter(Map);
        double longest = 0;
        while (!loading.IsCompleted)
        {
            longest = Math.Max(longest, Bench.Once(() => App.Step()));
            // Leaves the processor to the loader between frames.
            Thread.Sleep(1);
        }
        bench.Limit("the longest frame while a million cells are loaded", longest, 33);
        bench.Count("cells that came", Side - MapControl.Instance.GetWidth, 0);
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>`nodes` and `time` are the limits, as fractions of the plain search.</summary>
    static void Measure(Bench bench, string name, byte[] codes, double? nodes, double time)
    {
        MapGrid grid = null!;
        PathFinder finder = null!;
        // The copy of the codes is counted too, and takes one of the 16 bytes allowed for a cell.
        long held = Bench.Allocated(() => finder = new(grid = new(Side, Side, (byte[])codes.Clone())));
        var plain = new PlainSearch(grid);
        var random = new Random(5);
        // Has room for every cell, so that the list need not grow during a search and be counted
        // as an allocation.
        List<Cell> route = new(Side * Side);
        // One search across the whole map comes before the counting, so that what the finder sets
        // up on first use is left out.
        finder.Find(new(0, 0), new(Side - 1, Side - 1), route);
        long allocated = 0, taken = 0, plainTaken = 0;
        double quick = 0, slow = 0;
        for (int pair = 0; pair < Pairs; pair++)
        {
            Cell from = Free(), to = Free();
            // Both ends are drawn again until a way exists; without one, the plain search would go
            // through all it can reach.
            while (!grid.AreJoined(from, to))
                (from, to) = (Free(), Free());
            quick += Least(() => finder.Find(from, to, route));
            allocated += Bench.Allocated(() => finder.Find(from, to, route));
            taken += finder.Taken;
            slow += Least(() => plain.Find(from, to));
            plainTaken += plain.Taken;
        }
        Bench.Tell($"{name}: a plain search takes", slow / Pairs, "ms");
        Bench.Tell($"{name}: nodes of a plain search", (double)plainTaken / Pairs, "");
        // With a share of 0.02 and a plain search of 50,000 nodes, 1,000 are allowed. Without a
        // share the limit is 4 nodes, whatever the plain search takes.
        if (nodes is { } share)
            bench.Count($"{name}: nodes a search", (double)taken / Pairs, share * plainTaken / Pairs);
        else
            bench.Count($"{name}: nodes a search", (double)taken / Pairs, 4);
        bench.Count($"{name}: time a search", quick / Pairs, time * slow / Pairs, "ms");
        bench.Count($"{name}: bytes that searches allocate", allocated, 0);
        bench.Count($"{name}: bytes a cell", (double)held / Side / Side, 16);
        // Comes last, since it changes the grid. The limit of 0 demands that the finder knows the
        // place to be closed without searching.
        Enclose(grid, new(500, 500));
        finder.Find(new(3, 3), new(500, 500), route);
        bench.Count($"{name}: nodes for a place that is walled in", finder.Taken, 0);

        Cell Free()
        {
            while (true)
                if (new Cell(random.Next(Side), random.Next(Side)) is var cell && grid.IsFree(cell.X, cell.Z))
                    return cell;
        }
    }

    /// <summary>The machine may be loaded, so the fastest of five runs counts.</summary>
    static double Least(Action search) => Enumerable.Range(0, 5).Min(_ => Bench.Once(search));

    /// <summary>
    /// Blocks the eight neighbours and frees the cell itself, so the goal is a free cell that
    /// cannot be reached.
    /// </summary>
    static void Enclose(MapGrid grid, Cell cell)
    {
        for (int z = -1; z <= 1; z++)
            for (int x = -1; x <= 1; x++)
                grid.SetObstacle(cell.X + x, cell.Z + z, x != 0 || z != 0);
    }

    static byte[] Open() => new byte[Side * Side];

    /// <summary>Houses of 3 to 12 cells a side on an eighth of the ground.</summary>
    static byte[] Town()
    {
        byte[] codes = new byte[Side * Side];
        var random = new Random(1);
        for (int built = 0; built < Side * Side / 8;)
        {
            int width = random.Next(3, 13), height = random.Next(3, 13), left = random.Next(Side - width), top = random.Next(Side - height);
            for (int z = top; z < top + height; z++)
                for (int x = left; x < left + width; x++)
                {
                    // Houses may overlap, so only newly covered cells count towards the eighth.
                    built += codes[z * Side + x] == 0 ? 1 : 0;
                    codes[z * Side + x] = MapGrid.Blocked;
                }
        }
        return codes;
    }

    /// <summary>Rooms of 25 × 25 cells; three walls in four have a door.</summary>
    static byte[] Rooms()
    {
        const int Room = 25;
        byte[] codes = new byte[Side * Side];
        var random = new Random(2);
        for (int at = 0; at < codes.Length; at++)
            if (at % Side % Room == 0 || at / Side % Room == 0)
                codes[at] = MapGrid.Blocked;
        for (int top = 0; top < Side; top += Room)
            for (int left = 0; left < Side; left += Room)
            {
                // The offset runs from 1 to 24, so a door never falls on a corner where walls
                // cross. The walls at row 0 and column 0 get none.
                if (random.Next(4) > 0 && top > 0)
                    codes[top * Side + left + random.Next(1, Room)] = 0;
                if (random.Next(4) > 0 && left > 0)
                    codes[(top + random.Next(1, Room)) * Side + left] = 0;
            }
        return codes;
    }

    /// <summary>
    /// Blocks about 35 cells in 100, each by itself, which leaves many small obstacles and dead
    /// ends.
    /// </summary>
    static byte[] Scattered()
    {
        var random = new Random(3);
        byte[] codes = new byte[Side * Side];
        for (int at = 0; at < codes.Length; at++)
            codes[at] = random.Next(100) < 35 ? MapGrid.Blocked : MapGrid.Free;
        return codes;
    }

    /// <summary>Eight neighbours, steps of 1 and √2, octile estimate, binary heap.</summary>
    sealed class PlainSearch(MapGrid grid)
    {
        readonly float[] _costs = new float[Side * Side];
        /// <summary>
        /// Holds the search number for a cell that is reached, and that number plus one for a
        /// finished one. As each search adds two, older marks count as unseen and the array needs
        /// no clearing: the third search writes 6 and 7.
        /// </summary>
        readonly int[] _seen = new int[Side * Side];
        readonly PriorityQueue<int, float> _open = new();
        int _search;

        public int Taken { get; private set; }

        /// <summary>
        /// Tells whether the goal was reached, and leaves the number of finished cells in Taken. No
        /// route is put together.
        /// </summary>
        public bool Find(Cell from, Cell to)
        {
            _search += 2;
            _open.Clear();
            Taken = 0;
            int start = from.Z * Side + from.X, goal = to.Z * Side + to.X;
            (_costs[start], _seen[start]) = (0, _search);
            _open.Enqueue(start, 0);
            while (_open.TryDequeue(out int at, out _))
            {
                // The queue cannot lower a priority, so a cell that is reached more cheaply is
                // queued again; its older entries are dropped here.
                if (_seen[at] == _search + 1)
                    continue;
                _seen[at] = _search + 1;
                Taken++;
                if (at == goal)
                    return true;
                int column = at % Side, row = at / Side;
                for (int z = -1; z <= 1; z++)
                    for (int x = -1; x <= 1; x++)
                    {
                        int next = at + z * Side + x;
                        // IsFree must come before the look at the marks: beyond the map's edge,
                        // the index lies outside the array or in a neighbouring row.
                        if ((x | z) == 0 || !grid.IsFree(column + x, row + z) || _seen[next] == _search + 1)
                            continue;
                        float cost = _costs[at] + (x != 0 && z != 0 ? 1.41421356f : 1);
                        if (_seen[next] == _search && _costs[next] <= cost)
                            continue;
                        (_costs[next], _seen[next]) = (cost, _search);
                        // For distances of 5 and 3 the estimate is 5 + 0.414 × 3 = 6.24, which is
                        // three diagonal steps and two straight ones. It does not exceed the true
                        // cost, so a finished cell need not be opened again.
                        float wide = Math.Abs(column + x - to.X), high = Math.Abs(row + z - to.Z);
                        _open.Enqueue(next, cost + Math.Max(wide, high) + 0.41421356f * Math.Min(wide, high));
                    }
            }
            return false;
        }
    }
}
