using System.Numerics;
using System.Text.Json;

namespace Engine;

/// <summary>Reads the meshes of a model file.</summary>
static class MeshReader
{
    public static Mesh Read(GlbFile file, JsonElement mesh)
    {
        var vertices = new List<Vertex>();
        var surfaces = new List<Surface>();
        var indexes = new List<int>();
        var parts = new List<(int, int)>();
        bool skinned = false;
        foreach (var part in mesh.GetProperty("primitives").EnumerateArray())
        {
            var attributes = part.GetProperty("attributes");
            int first = vertices.Count, begin = indexes.Count;
            var positions = file.Vectors<Vector3>(attributes.GetProperty("POSITION").GetInt32());
            var normals = Optional<Vector3>(file, attributes, "NORMAL");
            var coordinates = Optional<Vector2>(file, attributes, "TEXCOORD_0");
            var joints = Optional<Vector4>(file, attributes, "JOINTS_0");
            var weights = Optional<Vector4>(file, attributes, "WEIGHTS_0");
            skinned |= joints is not null;
            for (int i = 0; i < positions.Length; i++)
            {
                var at = coordinates?[i] ?? default;
                vertices.Add(new(GlbFile.Mirror(positions[i]), at with { Y = 1 - at.Y }, uint.MaxValue));
                surfaces.Add(new()
                {
                    Normal = GlbFile.Mirror(normals?[i] ?? Vector3.UnitY),
                    Joints = joints is null ? 0 : Bytes(joints[i]),
                    Weights = weights is null ? 255 : Shares(weights[i]),
                });
            }
            int[] order = part.TryGetProperty("indices", out var accessor)
                ? file.Ints(accessor.GetInt32())
                : [.. Enumerable.Range(0, positions.Length)];
            foreach (int index in order)
                indexes.Add(first + index);
            parts.Add((begin, order.Length));
        }
        var allSurfaces = surfaces.ToArray();
        Mesh.AverageNormals([.. vertices.Select(vertex => vertex.Position)], allSurfaces);
        return new([.. vertices], [.. indexes], allSurfaces, [.. parts])
        {
            Name = mesh.TryGetProperty("name", out var name) ? name.GetString()! : "",
            IsSkinned = skinned,
        };
    }

    static T[]? Optional<T>(GlbFile file, JsonElement attributes, string name) where T : unmanaged =>
        attributes.TryGetProperty(name, out var accessor) ? file.Vectors<T>(accessor.GetInt32()) : null;

    static uint Bytes(Vector4 v) => (uint)v.X | (uint)v.Y << 8 | (uint)v.Z << 16 | (uint)v.W << 24;

    /// <summary>Byte weights that add up to 255; the first joint takes the rounding error.</summary>
    static uint Shares(Vector4 weights)
    {
        weights /= Math.Max(weights.X + weights.Y + weights.Z + weights.W, 1e-6f);
        uint second = (uint)MathF.Round(weights.Y * 255), third = (uint)MathF.Round(weights.Z * 255),
            fourth = (uint)MathF.Round(weights.W * 255);
        return 255 - second - third - fourth | second << 8 | third << 16 | fourth << 24;
    }
}
