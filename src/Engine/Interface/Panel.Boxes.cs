namespace Engine;

/// <summary>The hit boxes of a panel, collected at the first hit test after a change.</summary>
public sealed partial class Panel
{
    readonly List<Box> _boxes = [];
    bool _boxesScattered = true;

    /// <summary>The topmost one first.</summary>
    internal List<Box> Boxes
    {
        get
        {
            Gather();
            if (!_boxesScattered)
                return _boxes;
            _boxesScattered = false;
            _boxes.Clear();
            int order = 0;
            GatherBoxes(Owner, ref order);
            _boxes.Sort(static (a, b) => b.Rank.CompareTo(a.Rank));
            return _boxes;
        }
    }

    /// <summary>A box was added or removed: its panel must collect them again.</summary>
    internal static void InvalidateBoxes(SceneObject at)
    {
        if (Panels.Around(at) is { } panel)
            panel._boxesScattered = true;
        else if (at.ActiveInScene && at.Above<UiRoot>() is { } root)
            root.Owner.Add<Panel>();
    }

    /// <summary>Adds the boxes on an object and below. Returns the rearmost widget there.</summary>
    Widget? GatherBoxes(SceneObject at, ref int order)
    {
        int own = order++;
        var hindmost = at.Widget;
        foreach (var child in at.Children)
            if (child.ActiveInScene && child.Panel is null && GatherBoxes(child, ref order) is { } below
                && (hindmost is null || below.Place < hindmost.Place))
                hindmost = below;
        if (at.Box is not { } box)
            return hindmost;
        // Without a widget of its own it takes the rank of the rearmost one below, so that widgets in front of that can still be hit.
        box.Rank = (at.Widget ?? hindmost) is { } widget ? (widget.Depth, widget.Place, own) : (box.Depth, -1, own);
        _boxes.Add(box);
        return hindmost;
    }
}
