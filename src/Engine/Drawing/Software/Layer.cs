using System.Numerics;
using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>A picture that the CPU rasterises, tile by tile, from sprites and from mesh passes over
/// them; its lowest row comes first.</summary>
sealed class Layer
{
    /// <summary>So many poses are painted in a frame; a larger crowd takes turns.</summary>
    const int MostPoses = 100;

    readonly List<MeshPass> _meshPasses = [];
    readonly Dictionary<SceneObject, FigureSprite> _sprites = [];
    readonly List<FigureSprite> _shown = [];
    bool[] _covered = [], _dirty = [];
    int _columns, _made;

    /// <summary>Whole tiles.</summary>
    public int Width { get; private set; }

    /// <summary>Whole tiles.</summary>
    public int Height { get; private set; }

    /// <summary>From the world to its pixels and depths.</summary>
    public Matrix4x4 ToPixels { get; private set; }

    /// <summary>Multiplied by their alpha.</summary>
    public uint[] Colours { get; private set; } = [];

    /// <summary>Depths from 1 on belong to pixels of which not all is covered.</summary>
    public float[] Depths { get; private set; } = [];

    public int Tiles => _covered.Length;
    public List<FigureSprite> Sprites => _shown;

    /// <summary>Makes it at least so large, with nothing to be painted yet.</summary>
    public void Begin(int width, int height, in Matrix4x4 toPixels)
    {
        ToPixels = toPixels;
        _meshPasses.Clear();
        foreach (var sprite in _shown)
            sprite.IsShown = false;
        _shown.Clear();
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

    /// <summary>The sprite of a figure, to which the figure's passes are to be added.</summary>
    public FigureSprite SpriteOf(SceneObject figure, in Light light)
    {
        if (!_sprites.TryGetValue(figure, out var sprite))
            _sprites[figure] = sprite = new(_made++);
        if (sprite.IsShown)
            return sprite;
        sprite.IsShown = true;
        sprite.Begin(figure, ToPixels, light);
        _shown.Add(sprite);
        return sprite;
    }

    /// <summary>After all sprites are added: fills a list with those that must be painted, and forgets
    /// those that are not seen any more.</summary>
    public void ListDue(List<FigureSprite> into)
    {
        int poses = 0;
        foreach (var sprite in _shown)
            poses += sprite.IsPosed ? 1 : 0;
        foreach (var sprite in _shown)
            if (sprite.IsDue((poses + MostPoses - 1) / MostPoses))
                into.Add(sprite);
        // Windows have pictures without sprites in the same frame.
        foreach (var (figure, sprite) in _sprites)
            if (sprite.SeenIn < Clock.Frame - 1)
                _sprites.Remove(figure);
    }

    /// <summary>Passes are painted in the order in which they are added.</summary>
    public void Add(MeshPass meshPass)
    {
        _meshPasses.Add(meshPass);
        Cover(meshPass.Box);
    }

    /// <summary>Marks the tiles of these pixels as not empty.</summary>
    public void Cover(PixelBox box)
    {
        box = box.Within(new(0, 0, Width - 1, Height - 1));
        if (box.IsEmpty)
            return;
        for (int row = box.Bottom / Tile.Side; row <= box.Top / Tile.Side; row++)
            _covered.AsSpan(row * _columns + box.Left / Tile.Side, box.Right / Tile.Side - box.Left / Tile.Side + 1).Fill(true);
    }

    /// <summary>Paints one tile, or wipes what an earlier frame has left there. Any thread may call.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public void Paint(int index, in Light light)
    {
        if (!_covered[index] && !_dirty[index])
            return;
        _dirty[index] = _covered[index];
        int left = index % _columns * Tile.Side, bottom = index / _columns * Tile.Side, at = bottom * Width + left;
        var box = new PixelBox(left, bottom, left + Tile.Side - 1, bottom + Tile.Side - 1);
        if (_shown.Count > 0)
        {
            CopySprites(box, at);
            if (!IsPainted(box))
                return;
        }
        var tile = Tile.At(left, bottom);
        if (_shown.Count > 0)
            tile.CopyFrom(Colours, Depths, at, Width);
        foreach (var meshPass in _meshPasses)
            tile.Paint(meshPass, light);
        tile.CopyTo(Colours, Depths, at, Width);
    }

    void CopySprites(PixelBox box, int at)
    {
        for (int row = 0; row < Tile.Side; row++, at += Width)
        {
            Colours.AsSpan(at, Tile.Side).Clear();
            Depths.AsSpan(at, Tile.Side).Fill(FigureSprite.Empty);
        }
        // The opaque ones came first, then the others from far to near.
        foreach (var sprite in _shown)
            sprite.CopyTo(Colours, Depths, Width, box);
    }

    bool IsPainted(PixelBox box)
    {
        foreach (var meshPass in _meshPasses)
            if (!meshPass.Box.Within(box).IsEmpty)
                return true;
        return false;
    }

    /// <summary>Fills a list with the stretches of covered tiles, row by row.</summary>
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
