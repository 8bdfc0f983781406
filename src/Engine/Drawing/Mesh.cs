using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Triangles in space, in one or more parts; each part has its material.</summary>
public sealed class Mesh : Asset
{
    readonly Vertex[] _vertices;
    readonly int[] _indexes;
    readonly Surface[]? _surfaces;
    int _gpu;

    /// <summary>Where a part begins among the indexes, and how many it has.</summary>
    internal readonly (int First, int Count)[] Parts;

    /// <summary>Made by code. Normals and texture coordinates may be left out.</summary>
    public Mesh(Vector3[] positions, Vector3[]? normals, Vector2[]? coordinates, int[] indexes)
        : this(Corners(positions, coordinates), indexes, normals is null ? null : Surfaces(positions, normals), [(0, indexes.Length)]) { }

    internal Mesh(Vertex[] vertices, int[] indexes, Surface[]? surfaces, (int, int)[] parts)
    {
        _vertices = vertices;
        _indexes = indexes;
        _surfaces = surfaces;
        Parts = parts;
        var bounds = Bounds.None;
        foreach (ref var vertex in vertices.AsSpan())
            bounds = bounds.With(vertex.Position);
        Bounds = bounds;
    }

    ~Mesh() => Free();

    public Bounds Bounds { get; }
    internal int VertexCount => _vertices.Length;
    internal Vertex Corner(int index) => _vertices[index];
    public int Triangles => _indexes.Length / 3;

    /// <summary>Whether joints deform it.</summary>
    internal bool IsSkinned { get; init; }

    /// <summary>The same shape with fewer triangles, drawn while many figures are seen: the mesh called "crowd" of its file.</summary>
    internal Mesh? Crowd { get; set; }

    /// <summary>The same shape with more triangles, drawn in windows: the mesh called "portrait".</summary>
    internal Mesh? Portrait { get; set; }

    /// <summary>1 x 1 around the middle of the x/y plane; its picture reads right when seen from -z.</summary>
    public static Mesh Quad { get; } = new([new(-0.5f, -0.5f, 0), new(0.5f, -0.5f, 0), new(0.5f, 0.5f, 0), new(-0.5f, 0.5f, 0)],
        null, [new(0, 0), new(1, 0), new(1, 1), new(0, 1)], [0, 1, 2, 0, 2, 3])
    { Name = "Quad" };

    /// <summary>A flat circle, 1 across, like `Quad`.</summary>
    public static Mesh Disc { get; } = MakeDisc(32);

    /// <summary>One mesh of several, without normals or joints. Each is moved by its matrix, and its texture
    /// coordinates are fitted into its area.</summary>
    public static Mesh Combine(IEnumerable<(Mesh Mesh, Matrix4x4 Matrix, Rect Area)> pieces)
    {
        List<Vector3> positions = [];
        List<Vector2> coordinates = [];
        List<int> indexes = [];
        foreach (var (mesh, matrix, area) in pieces)
        {
            int first = positions.Count;
            indexes.AddRange(mesh._indexes.Select(index => first + index));
            positions.AddRange(mesh._vertices.Select(vertex => Vector3.Transform(vertex.Position, matrix)));
            coordinates.AddRange(mesh._vertices.Select(vertex =>
                new Vector2(area.X + vertex.At.X * area.Width, area.Y + vertex.At.Y * area.Height)));
        }
        return new([.. positions], null, [.. coordinates], [.. indexes]);
    }

    static Mesh MakeDisc(int sides)
    {
        var positions = new Vector3[sides];
        var coordinates = new Vector2[sides];
        int[] indexes = new int[(sides - 2) * 3];
        for (int i = 0; i < sides; i++)
        {
            var (sine, cosine) = MathF.SinCos(MathF.Tau * i / sides);
            positions[i] = new Vector3(cosine, sine, 0) / 2;
            coordinates[i] = new Vector2(cosine + 1, sine + 1) / 2;
        }
        for (int i = 0; i < sides - 2; i++)
            (indexes[i * 3], indexes[i * 3 + 1], indexes[i * 3 + 2]) = (0, i + 1, i + 2);
        return new(positions, null, coordinates, indexes) { Name = "Disc" };
    }

    static Vertex[] Corners(Vector3[] positions, Vector2[]? coordinates)
    {
        var vertices = new Vertex[positions.Length];
        for (int i = 0; i < vertices.Length; i++)
            vertices[i] = new(positions[i], coordinates?[i] ?? default, uint.MaxValue);
        return vertices;
    }

    static Surface[] Surfaces(Vector3[] positions, Vector3[] normals)
    {
        var surfaces = new Surface[normals.Length];
        for (int i = 0; i < surfaces.Length; i++)
            surfaces[i].Normal = normals[i];
        AverageNormals(positions, surfaces);
        return surfaces;
    }

    /// <summary>Vertices at one position share the mean of their different normals, else the outline tears there.</summary>
    internal static void AverageNormals(ReadOnlySpan<Vector3> positions, Surface[] surfaces)
    {
        // Vertices at one position form a linked list of those with different normals.
        var last = new Dictionary<(int, int, int), int>(positions.Length);
        int[] places = new int[surfaces.Length], before = new int[surfaces.Length];
        var sums = new Vector3[surfaces.Length];
        for (int i = 0; i < surfaces.Length; i++)
        {
            ref int end = ref CollectionsMarshal.GetValueRefOrAddDefault(last, Place(positions[i]), out bool isKnown);
            var normal = surfaces[i].Normal;
            int alike = isKnown ? end : -1;
            while (alike >= 0 && Vector3.DistanceSquared(surfaces[alike].Normal, normal) >= 1e-4f)
                alike = before[alike];
            // The first vertex at a position keeps the sum for all.
            places[i] = isKnown ? places[end] : i;
            if (alike >= 0)
                continue;
            before[i] = isKnown ? end : -1;
            end = i;
            sums[places[i]] += normal;
        }
        for (int i = 0; i < surfaces.Length; i++)
        {
            var sum = sums[places[i]];
            surfaces[i].Edge = sum.LengthSquared() < 1e-8f ? surfaces[i].Normal : Vector3.Normalize(sum);
        }
    }

    static (int, int, int) Place(Vector3 at) =>
        ((int)MathF.Round(at.X * 1000), (int)MathF.Round(at.Y * 1000), (int)MathF.Round(at.Z * 1000));

    /// <summary>The renderer's id for it.</summary>
    internal int Gpu => _gpu != 0 ? _gpu : _gpu = Platform.Renderer.Mesh(_vertices, _indexes, _surfaces);

    private protected override void Free()
    {
        if (_gpu != 0)
            Textures.Free(_gpu);
        _gpu = 0;
    }
}
