using System.Runtime.CompilerServices;

namespace Engine;

/// A picture that the CPU rasterises from mesh passes, tile by tile; its lowest row comes first.
sealed class Layer
{
    readonly List<MeshPass> _meshPasses = [];
    bool[] _covered = [], _dirty = [];
    int _columns;

    /// Whole tiles.
    public int Width { get; private set; }
    public int Height { get; private set; }

    /// Colours are multiplied by their alpha; depth 1 = nothing there, or not all of the pixel.
    public uint[] Colours { get; private set; } = [];
    public float[] Depths { get; private set; } = [];

    public int Tiles => _covered.Length;

    /// Makes it at least so large, with nothing to be painted yet.
    public void Begin(int width, int height)
    {
        _meshPasses.Clear();
        (width, height) = (Whole(width), Whole(height));
        if ((width, height) != (Width, Height))
        {
            (Width, Height, _columns) = (width, height, width / Tile.Side);
            (Colours, Depths) = (new uint[width * height], new float[width * height]);
            Array.Fill(Depths, 1);
            (_covered, _dirty) = (new bool[_columns * height / Tile.Side], new bool[_columns * height / Tile.Side]);
        }
        Array.Clear(_covered);
    }

    static int Whole(int pixels) => Math.Max((pixels + Tile.Side - 1) / Tile.Side, 1) * Tile.Side;

    /// Passes are painted in the order in which they are added.
    public void Add(MeshPass meshPass)
    {
        _meshPasses.Add(meshPass);
        Cover(meshPass.Box);
    }

    /// Marks the tiles of these pixels as not empty.
    public void Cover(PixelBox box)
    {
        box = box.Within(new(0, 0, Width - 1, Height - 1));
        if (box.IsEmpty)
            return;
        for (int row = box.Bottom / Tile.Side; row <= box.Top / Tile.Side; row++)
            _covered.AsSpan(row * _columns + box.Left / Tile.Side, box.Right / Tile.Side - box.Left / Tile.Side + 1).Fill(true);
    }

    /// Paints one tile, or wipes what an earlier frame has left there. Any thread may call.
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public void Paint(int index, in Light light)
    {
        if (!_covered[index] && !_dirty[index])
            return;
        _dirty[index] = _covered[index];
        var tile = Tile.At(index % _columns * Tile.Side, index / _columns * Tile.Side);
        foreach (var meshPass in _meshPasses)
            tile.Paint(meshPass, light);
        tile.CopyTo(Colours, Depths, Width);
    }

    /// Fills a list with the stretches of covered tiles, row by row.
    public void FindStretches(List<Rect> into)
    {
        into.Clear();
        for (int i = 0; i < _covered.Length; i++)
        {
            if (!_covered[i])
                continue;
            int first = i;
            while ((i + 1) % _columns != 0 && _covered[i + 1])
                i++;
            into.Add(new(first % _columns * Tile.Side, first / _columns * Tile.Side, (i - first + 1) * Tile.Side, Tile.Side));
        }
    }
}
