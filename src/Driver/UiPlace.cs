namespace Willowgate.Driving;

/// <summary>Where an object is found again when its window has been opened anew.</summary>
public sealed record UiPlace(string Name, int[] Path)
{
    public static List<UiPlace> All(SceneObject window, Func<SceneObject, bool> fits) =>
        [.. UiQuery.Visible(window).Where(fits).Select(o => Of(o, window))];

    public static UiPlace Of(SceneObject o, SceneObject window) => new(UiQuery.PathOf(o, window), PathTo(o, window));

    /// <summary>Null while nothing is shown there.</summary>
    public SceneObject? In(SceneObject window)
    {
        var at = window;
        foreach (int index in Path)
        {
            if (index >= at.ChildCount)
                return null;
            at = at.Child(index);
        }
        return at.ActiveInScene ? at : null;
    }

    static int[] PathTo(SceneObject o, SceneObject top) => o == top ? [] : [.. PathTo(o.Parent!, top), o.SiblingIndex];
}
