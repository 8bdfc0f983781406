namespace Willowgate.Driving;

/// <summary>Finds visible objects of the interface by a path such as "UISocial/row#2/take". A segment is a window's class, an object's name
/// at any depth below the segment before, or a label's text (whole, else a part). "#2" takes the second of its matches. After a text the
/// search goes on in the nearest object around it: "UIShop/金创药/buy".</summary>
public static class UiQuery
{
    public static List<SceneObject> Find(string path)
    {
        List<SceneObject> found = Ui.Root is { } root ? [root.Owner] : [];
        bool isAfterText = false;
        foreach (string segment in path.Split('/', StringSplitOptions.RemoveEmptyEntries))
        {
            var (name, number) = Parse(segment);
            bool widens = isAfterText;
            List<SceneObject> matches = [];
            foreach (var scope in found)
                for (var around = scope; around is not null; around = widens && around.Get<IUIPanel>() is null ? around.Parent : null)
                    if (Matches(around, name) is { Count: > 0 } inside)
                    {
                        matches.AddRange(inside);
                        break;
                    }
            isAfterText = matches.Count > 0 && !IsNamed(matches[0], name);
            found = number == 0 ? [.. matches.Distinct()] : [.. matches.Distinct().Skip(number - 1).Take(1)];
        }
        return found;
    }

    /// <summary>The object and all that is active below it, in tree order.</summary>
    public static IEnumerable<SceneObject> Visible(SceneObject o)
    {
        if (!o.ActiveInScene)
            yield break;
        yield return o;
        for (int i = 0; i < o.ChildCount; i++)
            foreach (var below in Visible(o.Child(i)))
                yield return below;
    }

    /// <summary>What its label shows, without markup; "" where it has none.</summary>
    public static string TextOf(SceneObject o) =>
        o.Get<Label>() is not { Running: true } label ? "" : label.Markup ? Markup.Strip(label.Text) : label.Text;

    /// <summary>Where the pointer reaches the object, or the button that it is part of; null when that is
    /// covered, clipped or off the screen.</summary>
    public static Vector2? PointOn(SceneObject o)
    {
        if ((o.Get<Box>() ?? o.Below<Box>(inactive: false) ?? o.Above<Box>())?.Owner is not { } receiver)
            return null;
        Vector2 centre = CentreOf(o);
        if (IsOnScreen(centre) && Ui.Top(centre) is { } top && (top == receiver || o.Get<Box>() is null && Visible(o).Contains(top)))
            return centre;
        return Fake.PointOn(receiver) is { } point && IsOnScreen(point) ? point : null;
    }

    public static Vector2 CentreOf(SceneObject o)
    {
        Rect area = o.Get<Box>()?.Area ?? Ui.Bounds(o, o);
        return Ui.ToScreen(o.ToWorld(new(area.X + area.Width / 2, area.Y + area.Height / 2, 0)));
    }

    /// <summary>A line for each object that shows a text or can be pressed.</summary>
    public static IEnumerable<string> Describe(SceneObject top) =>
        from o in Visible(top)
        let text = TextOf(o)
        let canBePressed = o.Get<Box>() is { Running: true }
        where text.Length > 0 || canBePressed
        select $"{PathOf(o, top)}{(canBePressed ? " *" : "")}{(text.Length > 0 ? $" \"{text}\"" : "")}";

    public static string PathOf(SceneObject o, SceneObject top) =>
        o.Get<IUIPanel>() is { } window ? window.GetType().Name
        : o == top || o.Parent is null ? NameOf(o)
        : $"{PathOf(o.Parent, top)}/{NameOf(o)}";

    public static bool IsOnScreen(Vector2 point) => point.X >= 0 && point.Y >= 0 && point.X < Screen.Width && point.Y < Screen.Height;

    static (string Name, int Number) Parse(string segment) =>
        segment.LastIndexOf('#') is > 0 and var at && int.TryParse(segment.AsSpan(at + 1), out int number)
            ? (segment[..at], number)
            : (segment, 0);

    static List<SceneObject> Matches(SceneObject scope, string name)
    {
        SceneObject[] all = [.. Visible(scope)];
        Func<SceneObject, bool>[] tests =
        [
            o => o != scope && o.Get<IUIPanel>()?.GetType().Name == name,
            o => o != scope && IsNamed(o, name),
            o => TextOf(o) == name,
            o => TextOf(o).Contains(name, StringComparison.Ordinal),
        ];
        return tests.Select(test => all.Where(test).ToList()).FirstOrDefault(matches => matches.Count > 0) ?? [];
    }

    static bool IsNamed(SceneObject o, string name) => NameOf(o) == name || o.Get<IUIPanel>()?.GetType().Name == name;

    static string NameOf(SceneObject o) => o.Name.Replace("(Clone)", "", StringComparison.Ordinal);
}
