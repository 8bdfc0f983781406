namespace Willowgate.ContentBuilder.Art.Props;

/// <summary>The ground that a prop blocks and hides, computed from its mesh. Positions are scene units on the ground, from the prop's foot.</summary>
sealed class Footprint
{
    // Anything lower can be stepped on, anything that starts higher can be walked under. Several heights catch the rails of fences.
    static readonly float[] s_legHeights = [.22f, .3f, .44f];
    const float Resolution = .1f;

    // Seen by the camera, a point one unit high covers the ground this far behind it.
    const float DepthPerHeight = PropLibrary.HeightShortening / PropLibrary.Foreshortening;

    // For each square of the ground, the height of the prop's nearest surface that covers it.
    readonly float[,] _heights;

    public Footprint(MeshBuilder mesh, Matrix4x4 transform)
    {
        var points = mesh.Vertices.ConvertAll(vertex => Vector3.Transform(vertex.Place, transform));
        (From, To) = (new(float.MaxValue), new(float.MinValue));
        foreach (var point in points)
            (From, To) = (Vector2.Min(From, Covered(point)), Vector2.Max(To, Covered(point)));
        _heights = new float[(int)((To.X - From.X) / Resolution) + 2, (int)((To.Y - From.Y) / Resolution) + 2];
        for (int i = 0; i < points.Count; i += 3)
        {
            foreach (float height in s_legHeights)
                Slice(points[i], points[i + 1], points[i + 2], height);
            Rasterise(points[i], points[i + 1], points[i + 2]);
        }
    }

    /// <summary>The lower bounds of the ground that the prop covers in the picture.</summary>
    public Vector2 From { get; }

    /// <summary>The upper bounds of the ground that the prop covers in the picture.</summary>
    public Vector2 To { get; }

    /// <summary>The prop's outlines at the heights of a person's legs.</summary>
    public List<(Vector2 From, Vector2 To)> Outline { get; } = [];

    /// <summary>Whether a person here would be drawn on top of something that should cover the feet or much of the body.</summary>
    public bool Hides(Vector2 foot)
    {
        const float TallerThanBush = .7f;
        int body = 0, feet = 0;
        foreach (float x in (ReadOnlySpan<float>)[-.24f, 0, .24f])
        {
            if (HeightBefore(new(foot.X + x, 0, foot.Y)) > TallerThanBush)
                feet++;
            foreach (float y in (ReadOnlySpan<float>)[.15f, .5f, .9f])
                if (HeightBefore(new(foot.X + x, y, foot.Y)) > y + .1f)
                    body++;
        }
        return feet == 3 || body >= 5;
    }

    static Vector2 Covered(Vector3 point) => new(point.X, point.Z - point.Y * DepthPerHeight);

    float HeightBefore(Vector3 point)
    {
        var square = (Covered(point) - From) / Resolution;
        bool isInside = square is { X: >= 0, Y: >= 0 } && square.X < _heights.GetLength(0) && square.Y < _heights.GetLength(1);
        return isInside ? _heights[(int)square.X, (int)square.Y] : 0;
    }

    void Slice(Vector3 a, Vector3 b, Vector3 c, float height)
    {
        Vector2? first = null;
        foreach (var (from, to) in (ReadOnlySpan<(Vector3, Vector3)>)[(a, b), (b, c), (c, a)])
        {
            if (from.Y < height == to.Y < height)
                continue;
            var crossing = Vector3.Lerp(from, to, (height - from.Y) / (to.Y - from.Y));
            if (first is { } start)
                Outline.Add((start, new(crossing.X, crossing.Z)));
            first = new(crossing.X, crossing.Z);
        }
    }

    void Rasterise(Vector3 a, Vector3 b, Vector3 c)
    {
        int stepsToB = Steps(b), stepsToC = Steps(c);
        for (int i = 0; i <= stepsToB; i++)
            for (int j = 0; j * stepsToB <= (stepsToB - i) * stepsToC; j++)
            {
                var point = a + (b - a) * i / stepsToB + (c - a) * j / stepsToC;
                var square = (Covered(point) - From) / Resolution;
                ref float height = ref _heights[(int)square.X, (int)square.Y];
                height = MathF.Max(height, point.Y);
            }

        int Steps(Vector3 to) => (int)(Vector2.Distance(Covered(a), Covered(to)) * 1.5f / Resolution) + 1;
    }
}
