using System.Text.RegularExpressions;

namespace Willowgate.Driving;

/// <summary>What can be seen of the interface, for comparing two moments: every visible object (so also buttons and dots) with its text,
/// its scrolling, and whether a button can be pressed. Clocks are left out.</summary>
public static partial class Sight
{
    /// <summary>Floating lines come and go by themselves.</summary>
    static readonly string[] s_passing = [nameof(UIMessageNew), nameof(UIMessage), nameof(UIHoldOn)];

    public static HashSet<(string Path, string Text)> Read(SceneObject top, bool withTyped = true) =>
    [
        .. from o in UiQuery.Visible(top)
           let path = UiQuery.PathOf(o, top)
           where !s_passing.Any(path.StartsWith) && (withTyped || o.Above<TextField>() is null)
           let scrolled = o.Get<ScrollView>() is { } list ? $"{list.Offset.X:F0} {list.Offset.Y:F0}" : ""
           let state = o.Get<Button>() switch
           {
               null => "",
               { Enabled: false } => " (off)",
               { LooksUsable: false } => " (dim)",
               _ => " (on)",
           }
           select (path, Time().Replace(UiQuery.TextOf(o), "#") + scrolled + state),
    ];

    /// <summary>What `after` lacks and adds, except where something had changed by itself from `first` to `before`.</summary>
    public static List<string> Differences(
        HashSet<(string Path, string Text)> first, HashSet<(string Path, string Text)> before, HashSet<(string Path, string Text)> after) =>
        Differences(Moving(first, before), before, after);

    public static List<string> Differences(
        HashSet<string> moving, HashSet<(string Path, string Text)> before, HashSet<(string Path, string Text)> after) =>
    [
        .. before.Except(after).Where(line => !moving.Contains(line.Path)).Select(static line => $"lacks {line}"),
        .. after.Except(before).Where(line => !moving.Contains(line.Path)).Select(static line => $"adds {line}"),
    ];

    /// <summary>Where two moments differ.</summary>
    public static HashSet<string> Moving(HashSet<(string Path, string Text)> one, HashSet<(string Path, string Text)> other) =>
        [.. one.Except(other).Concat(other.Except(one)).Select(static line => line.Path)];

    [GeneratedRegex(@"\d+([:：时分秒天]\d*)+|\d+小时内|约\d+天")]
    private static partial Regex Time();
}
