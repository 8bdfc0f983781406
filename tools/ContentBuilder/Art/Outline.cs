namespace Willowgate.ContentBuilder.Art;

/// <summary>The outline is drawn from extruded back faces. Vertices at one position must extrude in the same direction, or the outline tears.</summary>
static class Outline
{
    /// <summary>For each vertex the mean of the different normals at its position. The game computes the same when it reads a mesh.</summary>
    public static Vector3[] AveragedNormals(IReadOnlyList<Vertex> vertices)
    {
        var seen = new HashSet<((int, int, int) Place, (int, int, int) Normal)>(vertices.Count);
        var sums = new Dictionary<(int, int, int), Vector3>(vertices.Count / 3);
        foreach (var vertex in vertices)
            if (seen.Add((Near(vertex.Place, 2000), Near(vertex.Normal, 50))))
                sums[Near(vertex.Place, 2000)] = sums.GetValueOrDefault(Near(vertex.Place, 2000)) + vertex.Normal;
        var softened = new Vector3[vertices.Count];
        for (int i = 0; i < softened.Length; i++)
        {
            var sum = sums[Near(vertices[i].Place, 2000)];
            softened[i] = sum.LengthSquared() < 1e-8f ? vertices[i].Normal : Vector3.Normalize(sum);
        }
        return softened;
    }

    static (int, int, int) Near(Vector3 v, float steps) =>
        ((int)MathF.Round(v.X * steps), (int)MathF.Round(v.Y * steps), (int)MathF.Round(v.Z * steps));
}
