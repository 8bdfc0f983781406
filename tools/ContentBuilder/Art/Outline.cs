namespace Willowgate.ContentBuilder.Art;

/// The ink line around shapes is their back faces, grown. Corners that meet must grow the same way, or the line tears.
static class Outline
{
    /// For each corner the mean of the different normals at its place. The game works it out likewise when it reads a mesh.
    public static Vector3[] Softened(IReadOnlyList<Corner> corners)
    {
        var seen = new HashSet<((int, int, int) Place, (int, int, int) Normal)>(corners.Count);
        var sums = new Dictionary<(int, int, int), Vector3>(corners.Count / 3);
        foreach (var corner in corners)
            if (seen.Add((Near(corner.Place, 2000), Near(corner.Normal, 50))))
                sums[Near(corner.Place, 2000)] = sums.GetValueOrDefault(Near(corner.Place, 2000)) + corner.Normal;
        var softened = new Vector3[corners.Count];
        for (int i = 0; i < softened.Length; i++)
        {
            var sum = sums[Near(corners[i].Place, 2000)];
            softened[i] = sum.LengthSquared() < 1e-8f ? corners[i].Normal : Vector3.Normalize(sum);
        }
        return softened;
    }

    static (int, int, int) Near(Vector3 v, float steps) =>
        ((int)MathF.Round(v.X * steps), (int)MathF.Round(v.Y * steps), (int)MathF.Round(v.Z * steps));
}
