using System.Globalization;
using SkiaSharp;

namespace Willowgate.ContentBuilder.Art.Ground;

/// A piece of ground that is laid out by hand, in a text below content/art/places: nothing but its grass is left to chance.
sealed class Place
{
    // Paths are cut into straight stretches of this length.
    const float Stretch = .25f;

    readonly List<(Vector2 From, Vector2 To)> _stretches = [];

    public Place(string file)
    {
        foreach (string line in File.ReadLines(file))
            try
            {
                Read(line.Split(' ', StringSplitOptions.RemoveEmptyEntries));
            }
            catch (FormatException e)
            {
                throw new FormatException($"{file}: {e.Message}, in '{line}'");
            }
    }

    public List<Standing> Things { get; } = [];

    /// A kind is a number among the petals of a land, from 0.
    public List<(Vector2 At, int Kind)> Flowers { get; } = [];
    public List<(Vector2 At, float Size)> Pebbles { get; } = [];

    /// How far a point is from the middle of the nearest path.
    public float FromPath(Vector2 point)
    {
        float nearest = float.MaxValue;
        foreach (var (from, to) in _stretches)
        {
            float along = Math.Clamp(Vector2.Dot(point - from, to - from) / Vector2.DistanceSquared(from, to), 0, 1);
            nearest = MathF.Min(nearest, Vector2.Distance(point, Vector2.Lerp(from, to, along)));
        }
        return nearest;
    }

    void Read(string[] words)
    {
        switch (words)
        {
            case [] or [['#', ..], ..]:
                break;
            case ["path", .. var line]:
                AddPath(string.Join(' ', line));
                break;
            case ["stands", var name, var at, .. var turn] when turn.Length < 2:
                float[] foot = Numbers(at, 2);
                Things.Add(new(name, foot[0], foot[1], Yaw: turn is [var degrees] ? Numbers(degrees, 1)[0] : 0));
                break;
            case ["flowers", [>= '1' and <= '9' and var kind], .. var places]:
                Flowers.AddRange(places.Select(at => (new Vector2(Numbers(at, 2)), kind - '1')));
                break;
            case ["pebbles", .. var places]:
                Pebbles.AddRange(places.Select(at => Numbers(at, 3)).Select(pebble => (new Vector2(pebble), pebble[2])));
                break;
            default:
                throw new FormatException("this means nothing");
        }
    }

    void AddPath(string line)
    {
        using var path = Brush.Trace(line);
        using var measure = new SKPathMeasure(path);
        for (float along = 0; along < measure.Length - Stretch / 2; along += Stretch)
            _stretches.Add((measure.GetPosition(along), measure.GetPosition(along + Stretch)));
    }

    static float[] Numbers(string word, int count) => word.Split(',') is var parts && parts.Length == count
        ? Array.ConvertAll(parts, part => float.Parse(part, CultureInfo.InvariantCulture))
        : throw new FormatException($"'{word}' should be {count} numbers");
}
