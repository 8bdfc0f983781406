using System.Numerics;
using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>A lit mesh in CPU memory.</summary>
sealed record KeptMesh(Vertex[] Vertices, Surface[] Surfaces, int[] Indexes);

/// <summary>A palette in CPU memory.</summary>
sealed record KeptPalette(uint[] Cells, int Width, int Height);

/// <summary>The material of a palette cell.</summary>
enum SurfaceKind { Cloth, Metal, Glow, Mark, Skin }

/// <summary>The passes in which a mesh is drawn.</summary>
enum MeshPassKind { Shadow, Depth, Body, Ink }

/// <summary>What is painted in one pass over a mesh.</summary>
struct MeshDraw
{
    public MeshPassKind Kind;
    public DrawCall Call;
    public KeptMesh Mesh;
    public KeptPalette Palette;

    /// <summary>Whether it differs from an earlier one at most by its place and its pose.</summary>
    public readonly bool LooksLike(in MeshDraw other) => Kind == other.Kind && Mesh == other.Mesh && Palette == other.Palette
        && (Call.First, Call.Count, Call.Grow) == (other.Call.First, other.Call.Count, other.Call.Grow)
        && Call.Color == other.Call.Color && Call.Tiling == other.Call.Tiling;
}

/// <summary>One pass over a figure: its mesh skinned, projected to the screen and back-face culled.</summary>
sealed class MeshPass
{
    /// <summary>So many consecutive triangles share a bounding box, so that most are rejected by one test.</summary>
    public const int Bundle = 16;

    /// <summary>Marks and glows have no outline: theirs is pulled in by this.</summary>
    const float Shrink = -0.009f;

    /// <summary>Its vertices, and its colour with the `SurfaceKind` in the highest byte.</summary>
    public readonly record struct Triangle(PixelBox Box, int A, int B, int C, uint Colour)
    {
        public SurfaceKind SurfaceKind => (SurfaceKind)(Colour >> 24);
    }

    public MeshDraw Draw;

    /// <summary>From the world to pixels and depth, and to the axes in which the light is given.</summary>
    public Matrix4x4 ToPixels, ToView;

    /// <summary>Each vertex's pixel, depth and height in its model; of a body also its normal and its brightness at that height.</summary>
    public Vector4[] Places = [], Normals = [];

    Triangle[] _triangles = [];
    PixelBox[] _bundles = [];
    int _count;

    public ReadOnlySpan<Triangle> Triangles => _triangles.AsSpan(0, _count);
    public ReadOnlySpan<PixelBox> Bundles => _bundles.AsSpan(0, (_count + Bundle - 1) / Bundle);
    public PixelBox Box { get; private set; }

    public MeshPassKind Kind => Draw.Kind;
    public ref readonly DrawCall Call => ref Draw.Call;
    KeptMesh Mesh => Draw.Mesh;
    KeptPalette Palette => Draw.Palette;

    /// <summary>Any thread may call.</summary>
    public void Prepare(in Light light)
    {
        Grow(ref Places, Mesh.Vertices.Length);
        Grow(ref _triangles, Call.Count / 3);
        Grow(ref _bundles, Call.Count / 3 / Bundle + 1);
        Span<Matrix4x4> joints = stackalloc Matrix4x4[Call.Joints is { } rows ? rows.Length / 3 : 1];
        var toPixels = Call.Matrix * ToPixels;
        toPixels.M14 = 0;
        toPixels.M24 = 1;
        toPixels.M34 = 0;
        toPixels.M44 = 0;
        Place(Posed(joints, toPixels));
        if (Kind == MeshPassKind.Body)
            Face(Posed(joints, Call.Matrix * ToView));
        Choose(Kind == MeshPassKind.Ink ? Toon.Ink(Call.Color, light) : Call.Color);
    }

    /// <summary>Passes are reused for other figures each frame: with spare capacity they soon stop growing.</summary>
    static void Grow<T>(ref T[] array, int length)
    {
        if (array.Length < length)
            array = new T[BitOperations.RoundUpToPowerOf2((uint)length)];
    }

    Span<Matrix4x4> Posed(Span<Matrix4x4> joints, in Matrix4x4 then)
    {
        if (Call.Joints is not { } rows)
            joints[0] = then;
        else
            for (int i = 0; i < joints.Length; i++)
                joints[i] = Matrix4x4.Transpose(Matrix4x4.Create(rows[i * 3], rows[i * 3 + 1], rows[i * 3 + 2], Vector4.UnitW)) * then;
        return joints;
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    void Place(ReadOnlySpan<Matrix4x4> joints)
    {
        var (vertices, surfaces, places) = (Mesh.Vertices, Mesh.Surfaces, Places);
        float grow = Kind == MeshPassKind.Shadow ? 0 : Call.Grow + (Kind == MeshPassKind.Ink ? Toon.OutlineWidth : 0);
        for (int i = 0; i < vertices.Length; i++)
        {
            var place = vertices[i].Position;
            if (grow > 0)
                place += surfaces[i].Edge * (SurfaceKindOf(Cell(vertices[i])) is SurfaceKind.Glow or SurfaceKind.Mark ? Shrink : grow);
            places[i] = Skin(new(place, 1), surfaces[i], joints);
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    void Face(ReadOnlySpan<Matrix4x4> joints)
    {
        Grow(ref Normals, Mesh.Surfaces.Length);
        var (surfaces, places, normals) = (Mesh.Surfaces, Places, Normals);
        bool stands = Call.Joints is not null;
        for (int i = 0; i < surfaces.Length; i++)
            normals[i] = Skin(new(surfaces[i].Normal, 0), surfaces[i], joints).WithElement(3, stands ? Toon.Foot(places[i].W) : 1);
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static Vector4 Skin(Vector4 point, in Surface surface, ReadOnlySpan<Matrix4x4> joints)
    {
        var sum = Vector4.Zero;
        for (uint which = surface.Joints, shares = surface.Weights == 0 ? 255 : surface.Weights; shares != 0; which >>= 8, shares >>= 8)
            sum += Vector4.Transform(point, joints[Math.Min((byte)which, joints.Length - 1)]) * ((byte)shares * (1 / 255f));
        return sum;
    }

    /// <summary>Bodies and shadows show their front faces; the outline is made of the back faces of a slightly larger body.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    void Choose(Vector4 tint)
    {
        var (places, triangles, bundles) = (Places, _triangles, _bundles);
        var indexes = Mesh.Indexes.AsSpan(Call.First, Call.Count);
        float side = Call.Matrix.GetDeterminant() < 0 == (Kind == MeshPassKind.Ink) ? 1 : -1;
        bool coloured = Kind is MeshPassKind.Body or MeshPassKind.Ink;
        var (count, whole, cell, colour) = (0, PixelBox.None, 0u, Tinted(0, tint));
        for (int i = 0; i + 2 < indexes.Length; i += 3)
        {
            Vector4 a = places[indexes[i]], b = places[indexes[i + 1]], c = places[indexes[i + 2]];
            if (!(((b.X - a.X) * (c.Y - a.Y) - (b.Y - a.Y) * (c.X - a.X)) * side > 1e-4f))
                continue;
            if (coloured && Cell(Mesh.Vertices[indexes[i + 2]]) is var next && next != cell)
                (cell, colour) = (next, Tinted(next, tint));
            var box = PixelBox.Around(a, b, c);
            bundles[count / Bundle] = count % Bundle == 0 ? box : box.With(bundles[count / Bundle]);
            triangles[count++] = new(box, indexes[i], indexes[i + 1], indexes[i + 2], colour);
            whole = whole.With(box);
        }
        (_count, Box) = (count, whole);
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    uint Cell(in Vertex vertex)
    {
        var (cells, width, height) = (Palette.Cells, Palette.Width, Palette.Height);
        int x = float.ConvertToIntegerNative<int>((vertex.At.X * Call.Tiling.X + Call.Tiling.Z) * width);
        int y = float.ConvertToIntegerNative<int>((1 - vertex.At.Y * Call.Tiling.Y - Call.Tiling.W) * height);
        return cells[Math.Min((uint)y, (uint)height - 1) * (uint)width + Math.Min((uint)x, (uint)width - 1)];
    }

    static SurfaceKind SurfaceKindOf(uint cell) => (SurfaceKind)((255 + 8 - (cell >> 24)) / 16);

    static uint Tinted(uint cell, Vector4 tint) => Vertex.Pack(Vertex.Unpack(cell) * tint) & 0xFFFFFF | (uint)SurfaceKindOf(cell) << 24;
}
