using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;
using Eight = System.Runtime.Intrinsics.Vector256<float>;

namespace Engine;

/// <summary>A square of the picture while one thread paints it: small enough to stay in the CPU cache. Each pixel has four samples for
/// anti-aliasing and is shaded once.</summary>
sealed unsafe class Tile
{
    public const int Side = 64;

    /// <summary>Pixels are painted four across and two high at a time.</summary>
    const int Across = 4, High = 2, Samples = 4, Blocks = Side / Across * Side / High;

    struct Sample
    {
        public Eight Depth;
        public Vector256<uint> Colour;
    }

    /// <summary>A block that a triangle covers: the samples that it misses, and the barycentric weights
    /// of its second and third vertex.</summary>
    struct Hit
    {
        public Vector256<uint> Missed0, Missed1, Missed2, Missed3;
        public Eight B, C;
        public Sample* Block;
    }

    /// <summary>Three barycentric weights and a depth, broadcast to eight pixels.</summary>
    readonly struct Shares(Vector4 of)
    {
        public readonly Eight A = Vector256.Create(of.X), B = Vector256.Create(of.Y), C = Vector256.Create(of.Z),
            Depth = Vector256.Create(of.W);
    }

    [ThreadStatic] static Tile? t_own;

    // A thread keeps its tile as long as the program runs.
    readonly Sample* _samples = (Sample*)NativeMemory.AlignedAlloc((nuint)(Blocks * Samples * sizeof(Sample)), 64);
    readonly Hit* _hits = (Hit*)NativeMemory.AlignedAlloc((nuint)(Blocks * sizeof(Hit)), 64);
    PixelBox _box;

    /// <summary>The calling thread's tile, empty, with that pixel in its lower left corner.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public static Tile At(int left, int bottom, int width = Side, int height = Side)
    {
        var tile = t_own ??= new();
        tile._box = new(left, bottom, left + width - 1, bottom + height - 1);
        new Span<Sample>(tile._samples, height / High * (Side / Across) * Samples).Fill(new() { Depth = Eight.One });
        return tile;
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public void Paint(MeshPass meshPass, in Light light)
    {
        if (meshPass.Box.Within(_box).IsEmpty)
            return;
        float alpha = meshPass.Kind switch
        {
            MeshPassKind.Shadow => 1,
            MeshPassKind.Depth => 0,
            _ => meshPass.Call.Material == MaterialKind.Lit ? 1 : Math.Clamp(meshPass.Call.Color.W, 0, 1),
        };
        var toon = new Toon(light, alpha);
        var bundles = meshPass.Bundles;
        var triangles = meshPass.Triangles;
        for (int i = 0; i < bundles.Length; i++)
        {
            if (bundles[i].Within(_box).IsEmpty)
                continue;
            foreach (ref readonly var triangle in triangles[(i * MeshPass.Bundle)..Math.Min((i + 1) * MeshPass.Bundle, triangles.Length)])
            {
                if (triangle.Box.Within(_box).IsEmpty)
                    continue;
                var hits = Claim(meshPass.Places, triangle);
                if (meshPass.Kind == MeshPassKind.Body && triangle.SurfaceKind != SurfaceKind.Glow)
                    Shade(hits, meshPass.Normals, triangle, toon);
                else
                    foreach (ref readonly var hit in hits)
                        Cover(hit, toon.Through, Vector256.Create(toon.Unlit(triangle.Colour)));
            }
        }
    }

    /// <summary>Gives the triangle's depth to all samples in which it is the nearest, and returns
    /// the blocks that hold such samples.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    ReadOnlySpan<Hit> Claim(Vector4[] places, in MeshPass.Triangle triangle)
    {
        // The barycentric weights and the depth: how they change to the right and upward,
        // and from the middle of a pixel to two of its samples. The other two lie opposite.
        Vector4 a = places[triangle.A], toB = places[triangle.B] - a, toC = places[triangle.C] - a;
        float area = 1 / (toB.X * toC.Y - toB.Y * toC.X);
        Vector4 ofB = new Vector4(-1, 1, 0, toB.Z) * area, ofC = new Vector4(-1, 0, 1, toC.Z) * area;
        Vector4 toRight = ofB * toC.Y - ofC * toB.Y, toUp = ofC * toB.X - ofB * toC.X;
        Shares right = new(toRight), up = new(toUp), first = new(toRight * 0.125f + toUp * 0.375f),
            second = new(toRight * 0.375f - toUp * 0.125f);
        var columns = Vector256.Create(0.5f, 1.5f, 2.5f, 3.5f, 0.5f, 1.5f, 2.5f, 3.5f) + Vector256.Create(_box.Left - a.X);
        var rows = Vector256.Create(0.5f, 0.5f, 0.5f, 0.5f, 1.5f, 1.5f, 1.5f, 1.5f) + Vector256.Create(_box.Bottom - a.Y);
        var near = Vector256.Create(a.Z);

        // Triangles are small and all different, so a branch-free loop is fastest.
        var box = triangle.Box.Within(_box);
        int left = box.Left - _box.Left & -Across, across = (box.Right - _box.Left & -Across) + Across - left, top = box.Top - _box.Bottom;
        var hit = _hits;
        for (int column = left, row = box.Bottom - _box.Bottom & -High; row <= top;)
        {
            var x = Vector256.ConvertToSingle(Vector256.Create(column)) + columns;
            var y = Vector256.ConvertToSingle(Vector256.Create(row)) + rows;
            Eight u = x * right.B + y * up.B, v = x * right.C + y * up.C, rest = Eight.One - u - v, depth = x * right.Depth + y * up.Depth
                + near;
            var block = _samples + (uint)(row * Side / High + column) * Samples / Across;
            var missed0 = Test(block, rest - first.A, u - first.B, v - first.C, depth - first.Depth);
            var missed1 = Test(block + 1, rest + second.A, u + second.B, v + second.C, depth + second.Depth);
            var missed2 = Test(block + 2, rest - second.A, u - second.B, v - second.C, depth - second.Depth);
            var missed3 = Test(block + 3, rest + first.A, u + first.B, v + first.C, depth + first.Depth);
            hit->Missed0 = missed0;
            hit->Missed1 = missed1;
            hit->Missed2 = missed2;
            hit->Missed3 = missed3;
            hit->B = u;
            hit->C = v;
            hit->Block = block;
            hit += ((missed0 & missed1 & missed2 & missed3).ExtractMostSignificantBits() - 255) >> 31;
            column += Across;
            int ends = (left + across - 1 - column) >> 31;
            (column, row) = (column - (across & ends), row + (High & ends));
        }
        return new(_hits, (int)(hit - _hits));
    }

    /// <summary>Which of eight samples lie beside the triangle or before it; the others take its depth.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static Vector256<uint> Test(Sample* sample, Eight a, Eight b, Eight c, Eight depth)
    {
        var missed = (a | b | c | (sample->Depth - depth)).AsInt32() >> 31;
        sample->Depth = Vector256.ConditionalSelect(missed.AsSingle(), sample->Depth, depth);
        return missed.AsUInt32();
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    static void Shade(ReadOnlySpan<Hit> hits, Vector4[] normals, in MeshPass.Triangle triangle, in Toon toon)
    {
        Vector4 a = normals[triangle.A], b = normals[triangle.B] - a, c = normals[triangle.C] - a;
        var colour = Vertex.Unpack(triangle.Colour);
        foreach (ref readonly var hit in hits)
        {
            // The middle of a pixel may lie beside a thin triangle.
            Eight u = Vector256.ClampNative(hit.B, Eight.Zero, Eight.One), v = Vector256.ClampNative(hit.C, Eight.Zero, Eight.One);
            Cover(hit, toon.Through, toon.Lit(colour, triangle.SurfaceKind,
                Vector256.Create(a.X) + u * b.X + v * c.X, Vector256.Create(a.Y) + u * b.Y + v * c.Y,
                Vector256.Create(a.Z) + u * b.Z + v * c.Z, Vector256.Create(a.W) + u * b.W + v * c.W));
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static void Cover(in Hit hit, ushort through, Vector256<uint> colours)
    {
        var block = hit.Block;
        Cover(block, hit.Missed0, through, colours);
        Cover(block + 1, hit.Missed1, through, colours);
        Cover(block + 2, hit.Missed2, through, colours);
        Cover(block + 3, hit.Missed3, through, colours);
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static void Cover(Sample* sample, Vector256<uint> missed, ushort through, Vector256<uint> colours)
    {
        var old = sample->Colour;
        if (through > 0)
            colours += Bytes(Even(old) * through >> 8, Odd(old) * through >> 8);
        sample->Colour = Vector256.ConditionalSelect(missed, old, colours);
    }

    /// <summary>Writes each pixel's mean colour and its depth to a picture of that row length, in which the tile begins at `at`. The depth
    /// is the farthest of a pixel's samples; of one that is covered in part, it is 1 + the nearest.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public void CopyTo(Span<uint> colours, Span<float> depths, int at, int width)
    {
        for (int row = 0; row <= _box.Top - _box.Bottom; row += High, at += width * High)
        {
            var block = _samples + row / High * (Side / Across) * Samples;
            for (int column = 0; column <= _box.Right - _box.Left; column += Across, block += Samples)
            {
                var (a, b, c, d) = (block[0].Colour, block[1].Colour, block[2].Colour, block[3].Colour);
                var mean = Bytes(Even(a) + Even(b) + Even(c) + Even(d) >> 2, Odd(a) + Odd(b) + Odd(c) + Odd(d) >> 2);
                var farthest = Vector256.MaxNative(Vector256.MaxNative(block[0].Depth, block[1].Depth),
                    Vector256.MaxNative(block[2].Depth, block[3].Depth));
                var nearest = Vector256.MinNative(Vector256.MinNative(block[0].Depth, block[1].Depth),
                    Vector256.MinNative(block[2].Depth, block[3].Depth));
                var depth = Vector256.ConditionalSelect(Vector256.LessThan(farthest, Eight.One), farthest, nearest + Eight.One);
                int first = at + column, second = first + width;
                mean.GetLower().CopyTo(colours[first..]);
                mean.GetUpper().CopyTo(colours[second..]);
                depth.GetLower().CopyTo(depths[first..]);
                depth.GetUpper().CopyTo(depths[second..]);
            }
        }
    }

    /// <summary>Continues such a picture: all samples of a pixel get its colour and depth.</summary>
    public void CopyFrom(ReadOnlySpan<uint> colours, ReadOnlySpan<float> depths, int at, int width)
    {
        for (int row = 0; row <= _box.Top - _box.Bottom; row += High, at += width * High)
        {
            var block = _samples + row / High * (Side / Across) * Samples;
            for (int column = 0; column <= _box.Right - _box.Left; column += Across, block += Samples)
            {
                int first = at + column, second = first + width;
                var colour = Vector256.Create(Vector128.Create(colours[first..]), Vector128.Create(colours[second..]));
                var depth = Vector256.Create(Vector128.Create(depths[first..]), Vector128.Create(depths[second..]));
                new Span<Sample>(block, Samples).Fill(new() { Colour = colour, Depth = Vector256.MinNative(depth, Eight.One) });
            }
        }
    }

    // Red and blue, or green and alpha, widened for arithmetic; and both packed again.
    public static Vector256<ushort> Even(Vector256<uint> colours) => colours.AsUInt16() & Vector256.Create((ushort)255);
    public static Vector256<ushort> Odd(Vector256<uint> colours) => colours.AsUInt16() >> 8;
    public static Vector256<uint> Bytes(Vector256<ushort> even, Vector256<ushort> odd) => (even | odd << 8).AsUInt32();
}
