using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;

namespace Engine;

/// <summary>Pixels from a first to a last column and row, both included.</summary>
readonly struct PixelBox
{
    /// <summary>Beyond every screen, and far from where numbers overflow.</summary>
    const int Far = 1 << 20;

    // The last ones are negated, so that joining and cutting take one step each.
    readonly Vector128<int> _edges;

    PixelBox(Vector128<int> edges) => _edges = edges;
    public PixelBox(int left, int bottom, int right, int top) => _edges = Vector128.Create(left, bottom, -right, -top);

    public static PixelBox None => new(Vector128.Create(Far));

    public int Left => _edges[0];
    public int Bottom => _edges[1];
    public int Right => -_edges[2];
    public int Top => -_edges[3];

    public bool IsEmpty => Vector128.GreaterThanAny(_edges + Vector128.Shuffle(_edges, Vector128.Create(2, 3, 0, 1)), Vector128<int>.Zero);

    public PixelBox With(PixelBox other) => new(Vector128.Min(_edges, other._edges));
    public PixelBox Moved(int x, int y) => new(_edges + Vector128.Create(x, y, -x, -y));
    public PixelBox Within(PixelBox other) => new(Vector128.Max(_edges, other._edges));

    /// <summary>The pixels of which a triangle may cover a sample; those lie an eighth or more from their pixel's edge.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static PixelBox Around(Vector4 a, Vector4 b, Vector4 c)
    {
        Vector4 low = Vector4.MinNative(a, Vector4.MinNative(b, c)), high = -Vector4.MaxNative(a, Vector4.MaxNative(b, c));
        var edges = new Vector4(low.X, low.Y, high.X, high.Y) + new Vector4(-0.875f, -0.875f, 0.125f, 0.125f);
        return new(Vector128.ConvertToInt32Native(Vector128.Ceiling(Vector4.ClampNative(edges, new(-Far), new(Far)).AsVector128())));
    }
}
