using System.Numerics;
using System.Xml.Linq;

namespace Engine;

/// <summary>A hand-written animation of objects: tracks of keyframes.</summary>
public sealed class ClipFile : Asset
{
    /// <summary>Seconds.</summary>
    public float Length { get; private init; }

    internal ClipTrack[] Tracks { get; private init; } = [];

    internal static ClipFile Read(AssetFile file)
    {
        var root = XElement.Parse(file.Text);
        return new() { Length = (float?)root.Attribute("length") ?? 1, Tracks = [.. root.Elements("track").Select(ClipTrack.Read)] };
    }
}

enum TrackOf { Position, Angles, Scale, Alpha, Active }

/// <summary>The keyframes of one property of one object.</summary>
sealed record ClipTrack(string Path, TrackOf Of, (float Time, Vector3 Value)[] Keys)
{
    public static ClipTrack Read(XElement element) => new(
        (string?)element.Attribute("path") ?? "",
        Enum.Parse<TrackOf>((string?)element.Attribute("of") ?? "Position"),
        [.. element.Elements("key").Select(key => ((float?)key.Attribute("t") ?? 0, Value((string?)key.Attribute("v") ?? "0")))]);

    static Vector3 Value(string text) => bool.TryParse(text, out bool flag) ? new(flag ? 1 : 0, 0, 0) : TemplateValues.Vector(text);

    /// <summary>Linear between keys; the active flag is not interpolated.</summary>
    public Vector3 At(float time)
    {
        int next = 0;
        while (next < Keys.Length && Keys[next].Time <= time)
            next++;
        if (next == 0 || next == Keys.Length)
            return Keys.Length == 0 ? default : Keys[Math.Max(next - 1, 0)].Value;
        var (from, to) = (Keys[next - 1], Keys[next]);
        return Of == TrackOf.Active ? from.Value : Vector3.Lerp(from.Value, to.Value, (time - from.Time) / (to.Time - from.Time));
    }
}
