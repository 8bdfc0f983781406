using System.Numerics;
using System.Runtime.CompilerServices;

namespace Engine;

/// A lit mesh, kept where the processor can read it.
sealed record KeptMesh(Vertex[] Vertices, Surface[] Surfaces, int[] Indexes);

/// The same of a palette.
sealed record KeptPalette(uint[] Cells, int Width, int Height);

/// What a cell of a palette is made of.
enum Stuff { Cloth, Metal, Glow, Mark, Skin }

/// The ways in which one mesh is gone over.
enum CoatOf { Shadow, Depth, Body, Ink }

/// One going over a figure: its mesh is bent to the pose and put on the screen; what is left are the triangles that look the right way.
sealed class Coat
{
    /// So many triangles that follow each other share a box: most of them are passed over at one look.
    public const int Bundle = 16;

    /// Marks and glows have no outline: theirs is pulled in by this.
    const float Shrink = -0.009f;

    /// Its corners, and its colour with the `Stuff` in the highest byte.
    public readonly record struct Triangle(PixelBox Box, int A, int B, int C, uint Colour)
    {
        public Stuff Stuff => (Stuff)(Colour >> 24);
    }

    public CoatOf Kind;
    public DrawCall Call;
    public KeptMesh Mesh = null!;
    public KeptPalette Palette = null!;

    /// From the world to pixels and depth, and to the axes in which the light is given.
    public Matrix4x4 ToPixels, ToView;

    /// Each corner's pixel, depth, and height in its model; of a body also where it faces, and how bright it is at that height.
    public Vector4[] Places = [], Normals = [];

    Triangle[] _triangles = [];
    PixelBox[] _bundles = [];
    int _count;

    public ReadOnlySpan<Triangle> Triangles => _triangles.AsSpan(0, _count);
    public ReadOnlySpan<PixelBox> Bundles => _bundles.AsSpan(0, (_count + Bundle - 1) / Bundle);
    public PixelBox Box { get; private set; }

    /// Any thread may call.
    public void Prepare(in Light light)
    {
        Grow(ref Places, Mesh.Vertices.Length);
        Grow(ref _triangles, Call.Count / 3);
        Grow(ref _bundles, Call.Count / 3 / Bundle + 1);
        Span<Matrix4x4> joints = stackalloc Matrix4x4[Call.Joints is { } rows ? rows.Length / 3 : 1];
        var toPixels = Call.Matrix * ToPixels;
        (toPixels.M14, toPixels.M24, toPixels.M34, toPixels.M44) = (0, 1, 0, 0);
        Place(Posed(joints, toPixels));
        if (Kind == CoatOf.Body)
            Face(Posed(joints, Call.Matrix * ToView));
        Choose(Kind == CoatOf.Ink ? Toon.Ink(Call.Color, light) : Call.Color);
    }

    /// Coats serve other figures in each frame: with room to spare they soon fit all.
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
        float grow = Kind == CoatOf.Shadow ? 0 : Call.Grow + (Kind == CoatOf.Ink ? Toon.OutlineWidth : 0);
        for (int i = 0; i < vertices.Length; i++)
        {
            var place = vertices[i].Position;
            if (grow > 0)
                place += surfaces[i].Edge * (StuffOf(Cell(vertices[i])) is Stuff.Glow or Stuff.Mark ? Shrink : grow);
            places[i] = Bend(new(place, 1), surfaces[i], joints);
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    void Face(ReadOnlySpan<Matrix4x4> joints)
    {
        Grow(ref Normals, Mesh.Surfaces.Length);
        var (surfaces, places, normals) = (Mesh.Surfaces, Places, Normals);
        bool stands = Call.Joints is not null;
        for (int i = 0; i < surfaces.Length; i++)
            normals[i] = Bend(new(surfaces[i].Normal, 0), surfaces[i], joints).WithElement(3, stands ? Toon.Foot(places[i].W) : 1);
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static Vector4 Bend(Vector4 point, in Surface surface, ReadOnlySpan<Matrix4x4> joints)
    {
        var sum = Vector4.Zero;
        for (uint which = surface.Joints, shares = surface.Weights == 0 ? 255 : surface.Weights; shares != 0; which >>= 8, shares >>= 8)
            sum += Vector4.Transform(point, joints[Math.Min((byte)which, joints.Length - 1)]) * ((byte)shares * (1 / 255f));
        return sum;
    }

    /// Bodies and shadows show their front faces; the outline is made of the back faces of a slightly larger body.
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    void Choose(Vector4 tint)
    {
        var (places, triangles, bundles) = (Places, _triangles, _bundles);
        var indexes = Mesh.Indexes.AsSpan(Call.First, Call.Count);
        float side = Call.Matrix.GetDeterminant() < 0 == (Kind == CoatOf.Ink) ? 1 : -1;
        bool coloured = Kind is CoatOf.Body or CoatOf.Ink;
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

    static Stuff StuffOf(uint cell) => (Stuff)((255 + 8 - (cell >> 24)) / 16);

    static uint Tinted(uint cell, Vector4 tint) => Vertex.Pack(Vertex.Unpack(cell) * tint) & 0xFFFFFF | (uint)StuffOf(cell) << 24;
}
