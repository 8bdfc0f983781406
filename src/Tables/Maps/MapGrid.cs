namespace Willowgate.Tables;

/// <summary>Which cells of a map are free, blocked, or hidden behind something tall.</summary>
public sealed class MapGrid
{
    public const byte Free = 0, SeeThrough = 1, Blocked = 2;
    public const int MaxCells = 4_000_000;

    readonly byte[] _codes;
    readonly int[] _regions;
    bool _regionsAreOld = true;

    /// <summary>See-through cells that are blocked for now.</summary>
    readonly HashSet<int> _closed = [];

    /// <summary>One code per cell, row by row.</summary>
    public MapGrid(int width, int height, byte[] codes)
    {
        Width = width;
        Height = height;
        _codes = codes;
        _regions = new int[codes.Length];
        Rows = new BlockedLines(height, width);
        Columns = new BlockedLines(width, height);
        for (int z = 0, at = 0; z < height; z++)
            for (int x = 0; x < width; x++, at++)
                if (codes[at] != Blocked)
                    Mark(x, z, blocked: false);
        NumberRegions();
    }

    /// <summary>A small map as text: one line per row, "#" blocked, "~" see-through, all else free.</summary>
    public static MapGrid Of(params string[] rows)
    {
        var codes = new byte[rows.Length * rows[0].Length];
        for (int z = 0; z < rows.Length; z++)
            for (int x = 0; x < rows[z].Length; x++)
                codes[z * rows[0].Length + x] = rows[z][x] switch { '#' => Blocked, '~' => SeeThrough, _ => Free };
        return new MapGrid(rows[0].Length, rows.Length, codes);
    }

    public int Width { get; }
    public int Height { get; }

    public BlockedLines Rows { get; }
    public BlockedLines Columns { get; }

    public bool Has(int x, int z) => (uint)x < (uint)Width && (uint)z < (uint)Height;
    public bool IsFree(int x, int z) => Has(x, z) && _codes[z * Width + x] != Blocked;
    public bool IsSeeThrough(int x, int z) => Has(x, z) && _codes[z * Width + x] == SeeThrough;
    public byte Code(int x, int z) => _codes[z * Width + x];

    /// <summary>Closes and opens gates.</summary>
    public void SetObstacle(int x, int z, bool blocked)
    {
        if (!Has(x, z) || blocked != IsFree(x, z))
            return;
        int at = z * Width + x;
        if (blocked && _codes[at] == SeeThrough)
            _closed.Add(at);
        _codes[at] = blocked ? Blocked : _closed.Remove(at) ? SeeThrough : Free;
        Mark(x, z, blocked);
        _regionsAreOld = true;
    }

    /// <summary>Whether a path leads from one cell to the other. It may begin on a blocked cell, but not end on one.</summary>
    public bool AreJoined(Cell from, Cell to)
    {
        if (!Has(from.X, from.Z) || !IsFree(to.X, to.Z))
            return false;
        if (_regionsAreOld)
            NumberRegions();
        int region = _regions[to.Z * Width + to.X];
        if (IsFree(from.X, from.Z))
            return _regions[from.Z * Width + from.X] == region;
        for (int z = from.Z - 1; z <= from.Z + 1; z++)
            for (int x = from.X - 1; x <= from.X + 1; x++)
                if (IsFree(x, z) && _regions[z * Width + x] == region)
                    return true;
        return false;
    }

    void Mark(int x, int z, bool blocked)
    {
        Rows.Set(z, x, blocked);
        Columns.Set(x, z, blocked);
    }

    /// <summary>Each cell gets the number of the first cell of its region. Steps between two blocked corners are allowed, so regions join
    /// over corners. Until the last pass a number leads to an earlier cell of the region.</summary>
    void NumberRegions()
    {
        for (int z = 0, at = 0; z < Height; z++)
            for (int x = 0; x < Width; x++, at++)
            {
                if (_codes[at] == Blocked)
                    continue;
                bool goesOn = x > 0 && _codes[at - 1] != Blocked;
                _regions[at] = goesOn ? _regions[at - 1] : at;
                if (z == 0)
                    continue;
                int above = at - Width;
                bool isAbove = _codes[above] != Blocked;
                // Beside a free neighbour the cell above was joined with the last one.
                if (isAbove && !(goesOn && x > 0 && _codes[above - 1] != Blocked))
                    Join(at, above);
                if (!isAbove && !goesOn && x > 0 && _codes[above - 1] != Blocked)
                    Join(at, above - 1);
                if (!isAbove && x + 1 < Width && _codes[above + 1] != Blocked)
                    Join(at, above + 1);
            }
        for (int at = 0; at < _regions.Length; at++)
            _regions[at] = _regions[_regions[at]];
        _regionsAreOld = false;
    }

    void Join(int one, int other)
    {
        one = First(one);
        other = First(other);
        if (one < other)
            _regions[other] = one;
        else
            _regions[one] = other;
    }

    int First(int at)
    {
        while (_regions[at] != at)
            at = _regions[at] = _regions[_regions[at]];
        return at;
    }
}
