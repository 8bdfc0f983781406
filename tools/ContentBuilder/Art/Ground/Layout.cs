using System.Globalization;
using SkiaSharp;
using Willowgate.ContentBuilder.Art.Props;

namespace Willowgate.ContentBuilder.Art.Ground;

/// <summary>A prop and the position of its foot.</summary>
readonly record struct Placement(PropPose Prop, Vector2 At);

/// <summary>A straight piece of a path.</summary>
readonly record struct PathSegment(Vector2 From, Vector2 To, float HalfWidth);

readonly record struct Disc(Vector2 Centre, float Radius);

/// <summary>Everything that is placed freely on the ground, in scene units. content/maps/README.md describes the lines it is read from.</summary>
sealed class Layout(PropLibrary props, string placesFolder)
{
    const float SegmentLength = .4f;

    public List<Placement> Props { get; } = [];
    public List<PathSegment> Paths { get; } = [];
    public List<Disc> Courts { get; } = [];
    public List<SKRect> Yards { get; } = [];

    /// <summary>Adds a file of content/art/places, with its point (0, 0) at `origin`.</summary>
    public void Include(string name, Vector2 origin)
    {
        string file = Path.Combine(placesFolder, name + ".txt");
        if (!File.Exists(file))
            throw new FormatException($"no place is called '{name}'");
        Read(file, File.ReadLines(file).Select((line, index) => (index + 1, line)), point => origin + point);
    }

    /// <summary>`toScene` converts the positions that the lines give to scene units.</summary>
    public void Read(string file, IEnumerable<(int Number, string Text)> lines, Func<Vector2, Vector2> toScene)
    {
        foreach (var (number, text) in lines)
            try
            {
                Read(text.Split(' ', StringSplitOptions.RemoveEmptyEntries), word => toScene(Point(word)));
            }
            catch (FormatException error)
            {
                throw new FormatException($"{file}({number}): {error.Message}");
            }
    }

    void Read(string[] words, Converter<string, Vector2> position)
    {
        switch (words)
        {
            case [] or [['#', ..], ..]:
                break;
            case ["prop", var name, var at, .. { Length: <= 2 } options]:
                var pose = new PropPose(name, Yaw: options is [var yaw, ..] ? Number(yaw) : 0, Size: options is [_, var size] ? Number(size) : 1);
                Add(pose, position(at));
                break;
            case ["line", var name, .. { Length: >= 2 } points]:
                AddLine(name, Array.ConvertAll(points, position));
                break;
            case ["arc", var name, var centre, var radius, var from, var to]:
                AddArc(name, new(position(centre), Number(radius)), Number(from), Number(to));
                break;
            case ["path", var width, .. { Length: >= 2 } points]:
                AddPath(Array.ConvertAll(points, position), Number(width) / 2);
                break;
            case ["court", var centre, var radius]:
                Courts.Add(new(position(centre), Number(radius)));
                break;
            case ["yard", var from, var to]:
                Yards.Add(new(position(from).X, position(from).Y, position(to).X, position(to).Y));
                break;
            case ["include", var name, var at]:
                Include(name, position(at));
                break;
            default:
                throw new FormatException($"'{string.Join(' ', words)}' is no layout line");
        }
    }

    void Add(PropPose pose, Vector2 at)
    {
        if (!props.Has(pose.Name))
            throw new FormatException($"no prop is called '{pose.Name}'");
        Props.Add(new(pose, at));
    }

    // Each leg is filled with whole pieces, stretched to fit. Rounded measures let similar pieces share one picture.
    void AddLine(string name, Vector2[] points)
    {
        foreach (var (from, to) in points.Zip(points.Skip(1)))
        {
            float pieces = Vector2.Distance(from, to) / props.Length(name);
            int count = Math.Max(1, (int)MathF.Round(pieces));
            float yaw = MathF.Round(-float.RadiansToDegrees(MathF.Atan2(to.Y - from.Y, to.X - from.X)));
            for (int i = 0; i < count; i++)
                Add(new(name, Yaw: yaw, Stretch: MathF.Round(pieces / count, 2)), Vector2.Lerp(from, to, (i + .5f) / count));
        }
    }

    // Degrees run clockwise from the right of the picture; the pieces face the centre.
    void AddArc(string name, Disc circle, float from, float to)
    {
        int count = Math.Max(1, (int)MathF.Round(float.DegreesToRadians(to - from) * circle.Radius / props.Length(name)));
        var points = new Vector2[count + 1];
        for (int i = 0; i <= count; i++)
        {
            var (sin, cos) = MathF.SinCos(float.DegreesToRadians(float.Lerp(from, to, (float)i / count)));
            points[i] = circle.Centre + new Vector2(cos, sin) * circle.Radius;
        }
        AddLine(name, points);
    }

    // A Catmull-Rom spline through the points.
    void AddPath(Vector2[] points, float halfWidth)
    {
        var curve = Array.ConvertAll(points, point => new Vector3(point, 0));
        int count = (int)(points.Zip(points.Skip(1), Vector2.Distance).Sum() / SegmentLength) + 1;
        for (int i = 0; i < count; i++)
            Paths.Add(new(At(i), At(i + 1), halfWidth));

        Vector2 At(int step) => MeshBuilder.Along(curve, (float)step / count).AsVector4().AsVector2();
    }

    static float Number(string word) =>
        float.TryParse(word, NumberStyles.Float, CultureInfo.InvariantCulture, out float number) ? number : throw new FormatException($"'{word}' is no number");

    static Vector2 Point(string word) => word.Split(',') is [var x, var z] ? new(Number(x), Number(z)) : throw new FormatException($"'{word}' is no position");
}
