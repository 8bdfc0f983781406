using System.Numerics;

namespace Engine;

/// <summary>Makes the outline of a glyph from its pixels. They are padded, so rows may run into each other without harm.</summary>
static class GlyphEdge
{
    /// <summary>The drop shadow's offset below the outline, as a fraction of the outline's width, and its opacity.</summary>
    public const float DropDepth = 0.9f, DropCover = 0.35f;

    static byte[] s_wide = [];

    public static void Draw(Span<byte> pixels, int width, float radius)
    {
        if (s_wide.Length < pixels.Length)
            s_wide = new byte[pixels.Length * 2];
        var wide = s_wide.AsSpan(0, pixels.Length);
        Widen(pixels, wide, width, radius);
        Drop(wide, pixels, width, radius * DropDepth);
    }

    /// <summary>Dilation with a round kernel.</summary>
    static void Widen(ReadOnlySpan<byte> from, Span<byte> to, int width, float radius)
    {
        to.Clear();
        int reach = (int)MathF.Ceiling(radius);
        for (int y = -reach; y <= reach; y++)
            for (int x = -reach; x <= reach; x++)
            {
                float weight = Math.Min(radius + 0.5f - MathF.Sqrt(x * x + y * y), 1);
                if (weight <= 0)
                    continue;
                int way = y * width + x, begin = Math.Max(-way, 0), end = Math.Min(from.Length - way, from.Length);
                Raise(to[begin..end], from[(begin + way)..(end + way)], (ushort)(weight * 256));
            }
    }

    /// <summary>Per-pixel maximum of the existing value and `by` times a weight in 256ths.</summary>
    static void Raise(Span<byte> what, ReadOnlySpan<byte> by, ushort weight)
    {
        int i = 0;
        for (; i <= what.Length - Vector<byte>.Count; i += Vector<byte>.Count)
        {
            var found = new Vector<byte>(by[i..]);
            if (weight < 256)
            {
                Vector.Widen(found, out var low, out var high);
                found = Vector.Narrow(Vector.ShiftRightLogical(low * weight, 8), Vector.ShiftRightLogical(high * weight, 8));
            }
            Vector.Max(new Vector<byte>(what[i..]), found).CopyTo(what[i..]);
        }
        for (; i < what.Length; i++)
            what[i] = Math.Max(what[i], (byte)(by[i] * weight >> 8));
    }

    /// <summary>Adds the drop shadow to the outline, at a subpixel offset.</summary>
    static void Drop(ReadOnlySpan<byte> edge, Span<byte> to, int width, float depth)
    {
        int whole = (int)depth;
        float rest = depth - whole;
        for (int i = 0; i < to.Length; i++)
        {
            int above = i - whole * width;
            float copy = above < 0 ? 0 : edge[above] * (1 - rest) + (above < width ? 0 : edge[above - width] * rest);
            to[i] = (byte)(edge[i] + copy * DropCover * (255 - edge[i]) / 255);
        }
    }
}
