namespace Willowgate;

/// Rows grown from a first one, which stand beside it in the tree under its name. Surplus ones are hidden and used again.
public static class Rows
{
    /// Shows one row for each entry. Where and how far apart they stand is the grid's business.
    public static void Fill<T, D>(T first, IReadOnlyList<D> entries, Action<T, D> fill) where T : Component
    {
        for (int i = 0; i < entries.Count; i++)
            fill(Take(first, i), entries[i]);
        HideFrom(first, entries.Count);
    }

    /// The row at a place, shown; it is made if there is none yet.
    public static T Take<T>(T first, int index) where T : Component => Take(first.Owner, index).Get<T>()!;

    public static SceneObject Take(SceneObject first, int index)
    {
        var row = At(first, index);
        if (row is null)
        {
            row = first.Clone(first.Parent);
            row.Name = first.Name;
            row.SiblingIndex = first.SiblingIndex + index;
        }
        row.Active = true;
        return row;
    }

    public static void HideFrom<T>(T first, int index) where T : Component => HideFrom(first.Owner, index);

    public static void HideFrom(SceneObject first, int index)
    {
        while (At(first, index++) is { } row)
            row.Active = false;
        first.Parent?.Get<Grid>()?.Request();
    }

    /// Shown or hidden; null where there are no more.
    static SceneObject? At(SceneObject first, int index)
    {
        int place = first.SiblingIndex + index;
        return first.Parent is { } list && place < list.ChildCount && list.Child(place) is { IsAlive: true } row && row.Name == first.Name ? row : null;
    }
}
