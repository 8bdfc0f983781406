namespace Willowgate;

/// <summary>Rows cloned from a first one, as its siblings with the same name. Surplus rows are hidden and reused.</summary>
public static class Rows
{
    /// <summary>Shows one row for each entry, which becomes the row's subject. The grid positions them.</summary>
    public static void Fill<T, D>(T first, IReadOnlyList<D> entries, Action<T, D> fill) where T : Component
    {
        for (int i = 0; i < entries.Count; i++)
        {
            var row = Take(first.Owner, i);
            row.Subject = entries[i];
            fill(row.Get<T>()!, entries[i]);
        }
        HideFrom(first, entries.Count);
    }

    /// <summary>Shows and returns the row at an index, creating it if needed.</summary>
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

    /// <summary>The row at an index, shown or hidden; null past the end.</summary>
    public static SceneObject? At(SceneObject first, int index)
    {
        int place = first.SiblingIndex + index;
        return first.Parent is { } list && place < list.ChildCount && list.Child(place) is { IsAlive: true } row && row.Name == first.Name
            ? row
            : null;
    }
}
