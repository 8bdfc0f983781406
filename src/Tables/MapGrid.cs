namespace Willowgate.Tables;

/// Which cells of a map are free, blocked, or hidden behind something tall.
public sealed class MapGrid
{
    public const byte Free = 0, SeeThrough = 1, Blocked = 2;

    readonly byte[] _codes;

    public MapGrid(int width, int height, byte[] codes)
    {
        Width = width;
        Height = height;
        _codes = codes;
    }

    /// A map for a test or a gallery scene: a line a row, "#" blocked, "~" see-through, all else free.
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

    public bool Has(int x, int z) => (uint)x < (uint)Width && (uint)z < (uint)Height;
    public bool IsFree(int x, int z) => Has(x, z) && _codes[z * Width + x] != Blocked;
    public bool IsSeeThrough(int x, int z) => Has(x, z) && _codes[z * Width + x] == SeeThrough;

    public void SetObstacle(int x, int z, bool blocked)
    {
        if (Has(x, z))
            _codes[z * Width + x] = blocked ? Blocked : Free;
    }
}
