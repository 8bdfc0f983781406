using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;

namespace Engine;

/// <summary>A figure of a crowd, or its shadow, painted by itself. Until it is painted again, its picture moves by whole pixels.</summary>
sealed class FigureSprite(int number)
{
    /// <summary>Pixels that are read at a time. So many empty ones lie between two rows, since reading may
    /// begin before a row and end after it.</summary>
    const int Step = 8;

    /// <summary>By how many pixels a point one unit from its middle may turn before it is painted again: a thing, and
    /// a figure whose turn comes soon.</summary>
    const float MostTurn = 0.1f, MostPosedTurn = 6;

    /// <summary>The depth of an empty pixel.</summary>
    public const float Empty = 2;

    // The arrays of a figure's passes serve all figures that the thread paints.
    [ThreadStatic] static List<MeshPass>? t_passes;

    readonly List<MeshDraw> _draws = [];
    uint[] _colours = [];
    float[] _depths = [];
    int _width;
    PixelBox _box = PixelBox.None;
    Vector3 _place, _paintedPlace;
    Matrix4x4 _matrix, _turn, _paintedTurn;
    Light _light;
    int _count;
    bool _isStale;

    /// <summary>It is part of the present picture.</summary>
    public bool IsShown;

    /// <summary>The frame in which it was seen last.</summary>
    public long SeenIn { get; private set; }

    /// <summary>Some of it follows joints, or moves by itself as a weapon in a hand, so its pose may change in each frame.</summary>
    public bool IsPosed { get; private set; }

    /// <summary>The pixels that it covers now.</summary>
    public PixelBox Box => _box.Moved(Away.X, Away.Y);

    (int X, int Y) Away => ((int)MathF.Round(_place.X - _paintedPlace.X), (int)MathF.Round(_place.Y - _paintedPlace.Y));

    /// <summary>Begins a picture in which it is seen.</summary>
    public void Begin(SceneObject figure, in Matrix4x4 toPixels, in Light light)
    {
        _matrix = figure.Matrix;
        _turn = _matrix * toPixels;
        _place = _turn.Translation;
        _turn.Translation = default;
        _isStale |= light != _light;
        (_light, _count, IsPosed, SeenIn) = (light, 0, false, Clock.Frame);
    }

    public void Add(in MeshDraw draw)
    {
        _isStale |= _count == _draws.Count || !draw.LooksLike(_draws[_count]);
        if (_count == _draws.Count)
            _draws.Add(draw);
        else
            _draws[_count] = draw;
        _count++;
        IsPosed |= draw.Call.Joints is not null || draw.Call.Matrix != _matrix;
    }

    /// <summary>After all is added: whether it must be painted again. A pose is up to date in every so
    /// many frames, anything else at once.</summary>
    public bool IsDue(int frames)
    {
        var change = _turn - _paintedTurn;
        float turned = MathF.Max(change.X.Length(), MathF.Max(change.Y.Length(), change.Z.Length()));
        _isStale |= _count < _draws.Count || turned > (IsPosed ? MostPosedTurn : MostTurn)
            || (IsPosed && (Clock.Frame + number) % frames == 0);
        _draws.RemoveRange(_count, _draws.Count - _count);
        return _isStale;
    }

    /// <summary>Any thread may call.</summary>
    public void Paint(in Matrix4x4 toPixels, in Matrix4x4 toView)
    {
        var passes = t_passes ??= [];
        _box = PixelBox.None;
        for (int i = 0; i < _draws.Count; i++)
        {
            if (i == passes.Count)
                passes.Add(new());
            var pass = passes[i];
            (pass.Draw, pass.ToPixels, pass.ToView) = (_draws[i], toPixels, toView);
            pass.Prepare(_light);
            _box = _box.With(pass.Box);
        }
        (_paintedPlace, _paintedTurn, _isStale) = (_place, _turn, false);
        if (_box.IsEmpty)
            return;
        int width = Whole(_box.Right - _box.Left + 1), height = Whole(_box.Top - _box.Bottom + 1);
        _width = width + Step;
        Clear(Step + _width * height);
        for (int bottom = 0; bottom < height; bottom += Tile.Side)
            for (int left = 0; left < width; left += Tile.Side)
            {
                var tile = Tile.At(_box.Left + left, _box.Bottom + bottom, Math.Min(width - left, Tile.Side),
                    Math.Min(height - bottom, Tile.Side));
                for (int i = 0; i < _draws.Count; i++)
                    tile.Paint(passes[i], _light);
                tile.CopyTo(_colours, _depths, Step + bottom * _width + left, _width);
            }
    }

    /// <summary>A tile is painted four pixels across and two high at a time.</summary>
    static int Whole(int pixels) => pixels + 3 & -4;

    void Clear(int pixels)
    {
        if (_colours.Length < pixels)
            // A pose often needs a little more than the one before.
            (_colours, _depths) = (new uint[pixels * 5 / 4], new float[pixels * 5 / 4]);
        _colours.AsSpan(0, pixels).Clear();
        _depths.AsSpan(0, pixels).Fill(Empty);
    }

    /// <summary>Adds it to a part of a picture. Its pixels go before or behind what is there; a pixel that is covered
    /// in part lets the other through.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public void CopyTo(uint[] colours, float[] depths, int width, PixelBox part)
    {
        var (awayX, awayY) = Away;
        var box = Box.Within(part);
        if (box.IsEmpty)
            return;
        var farther = Vector256.Create(_place.Z - _paintedPlace.Z);
        int first = box.Left & -Step;
        for (int row = box.Bottom; row <= box.Top; row++)
        {
            int from = Step + (row - awayY - _box.Bottom) * _width + first - awayX - _box.Left, to = row * width + first;
            for (int end = row * width + box.Right; to <= end; from += Step, to += Step)
            {
                var colour = Vector256.LoadUnsafe(ref _colours[from]);
                if (colour == Vector256<uint>.Zero)
                    continue;
                Vector256<uint> old = Vector256.LoadUnsafe(ref colours[to]);
                Vector256<float> depth = Vector256.LoadUnsafe(ref _depths[from]) + farther, oldDepth = Vector256.LoadUnsafe(ref depths[to]);
                var isNearer = Vector256.LessThanOrEqual(Nearest(depth), Nearest(oldDepth)).AsUInt32();
                var front = Vector256.ConditionalSelect(isNearer, colour, old);
                var back = Vector256.ConditionalSelect(isNearer, old, colour);
                var rest = Vector256.Create(256u) - (front >> 24) - (front >> 31);
                var shares = (rest | rest << 16).AsUInt16();
                (front + Tile.Bytes(Tile.Even(back) * shares >> 8, Tile.Odd(back) * shares >> 8)).StoreUnsafe(ref colours[to]);
                Vector256.MinNative(depth, oldDepth).StoreUnsafe(ref depths[to]);
            }
        }
    }

    /// <summary>The depth of what covers a pixel, wholly or in part.</summary>
    static Vector256<float> Nearest(Vector256<float> depth) =>
        depth - (Vector256.GreaterThanOrEqual(depth, Vector256<float>.One).AsInt32() & Vector256<float>.One.AsInt32()).AsSingle();
}
