namespace Engine;

/// <summary>All panels that are shown, and in which order.</summary>
static class Panels
{
    /// <summary>This layer is drawn last, and pointer input can be restricted to it.</summary>
    public const int TopLayer = 11;

    static readonly List<Panel> s_interface = [], s_signs = [];
    static readonly List<Sheet> s_sheets = [], s_top = [];
    static bool s_unsorted, s_scattered, s_postponed;

    /// <summary>Incremented whenever a widget is added, removed, moved or resized.</summary>
    public static long Stamp { get; private set; }

    /// <summary>The world-space panels, unordered.</summary>
    public static List<Panel> Signs => s_signs;

    /// <summary>All sheets of the interface, in drawing order.</summary>
    public static List<Sheet> Sheets
    {
        get
        {
            Sort();
            return s_sheets;
        }
    }

    public static void Add(Panel panel)
    {
        panel.Root = panel.Owner.Above<UiRoot>();
        (panel.Root is null ? s_signs : s_interface).Add(panel);
        s_unsorted = s_scattered = true;
    }

    public static void Remove(Panel panel)
    {
        if (!s_signs.Remove(panel))
            s_interface.Remove(panel);
        s_unsorted = true;
    }

    /// <summary>The order of panels may have changed.</summary>
    public static void InvalidateOrder() => s_unsorted = true;

    /// <summary>A panel's widgets, or their order, may have changed.</summary>
    public static void Invalidate(Panel? panel)
    {
        if (panel is null)
            return;
        panel.IsDirty = true;
        s_scattered = true;
    }

    /// <summary>A widget's size or position has changed.</summary>
    public static void Resized() => Stamp++;

    /// <summary>The panel of an object: its own or the nearest above.</summary>
    public static Panel? Around(SceneObject? at)
    {
        for (; at is not null; at = at.Parent)
            if (at.Panel is { } panel)
                return panel;
        return null;
    }

    /// <summary>A widget was added or removed: its panel must collect them again. Without a panel,
    /// the top of the tree becomes one.</summary>
    public static void InvalidateAround(Widget widget)
    {
        Stamp++;
        if (Around(widget.Owner) is { } panel)
        {
            Invalidate(panel);
            return;
        }
        var top = widget.Owner;
        while (top.Parent is not null)
            top = top.Parent;
        if (top.ActiveInScene)
            top.Add<Panel>().IsImplicit = true;
    }

    /// <summary>Draws the widgets on an object and below again, down to the next panels.</summary>
    public static void Redraw(SceneObject at)
    {
        at.Widget?.Redraw();
        foreach (var child in at.Children)
            if (child.Panel is null)
                Redraw(child);
    }

    /// <summary>An object's parent or sibling index has changed.</summary>
    public static void Reordered(SceneObject at)
    {
        Stamp++;
        Visuals.Reorder();
        if (at.Panel is { IsImplicit: true } own && Around(at.Parent) is not null)
            own.DestroyNow();
        Invalidate(Around(at));
        Reclassify(at);
    }

    /// <summary>Panels below may have come into the interface, or left it.</summary>
    static void Reclassify(SceneObject at)
    {
        if (at.Panel is { Running: true } panel)
        {
            Remove(panel);
            Add(panel);
            Invalidate(panel);
        }
        foreach (var child in at.Children)
            Reclassify(child);
    }

    static void Sort()
    {
        if (s_scattered)
        {
            s_scattered = false;
            foreach (var panel in s_interface)
                panel.Gather();
        }
        if (!s_unsorted)
            return;
        s_unsorted = false;
        foreach (var panel in s_interface)
            panel.GroupOrder = GroupOrder(panel.Owner);
        s_interface.Sort(static (a, b) => a.GroupOrder != b.GroupOrder ? a.GroupOrder.CompareTo(b.GroupOrder) : ByDepth(a, b));
        s_sheets.Clear();
        s_top.Clear();
        foreach (var panel in s_interface)
            foreach (var sheet in panel.Sheets)
                (sheet.Layer == TopLayer ? s_top : s_sheets).Add(sheet);
        s_top.Sort(static (a, b) => ByDepth(a.Panel, b.Panel));
        s_sheets.AddRange(s_top);
        for (int i = 0; i < s_sheets.Count; i++)
            s_sheets[i].Place = i;
    }

    static int ByDepth(Panel a, Panel b) => a.Depth != b.Depth ? a.Depth.CompareTo(b.Depth) : SceneObject.InTree(a.Owner, b.Owner);

    static int GroupOrder(SceneObject? at)
    {
        for (; at is not null; at = at.Parent)
            if (at.Group is { } group)
                return group.Order;
        return 0;
    }

    /// <summary>A new window gets its first vertices only in the next frame.</summary>
    public static bool HasPostponed => s_postponed;

    /// <summary>The layout phase: applies all changes and updates the vertices.</summary>
    public static void Settle()
    {
        GlyphPages.ClearIfNeeded(all: false);
        Arrangement.LayOutRequested();
        ScreenAnchor.Run();
        Stretching.Run();
        Moves.Settle();
        // A window that was built in a long frame gets its first vertices in the next one.
        bool postpones = !Clock.ByHand && !s_postponed && Frame.IsLong;
        s_postponed = false;
        foreach (var sheet in Sheets)
        {
            if (postpones && sheet.Changes == 0)
                s_postponed = true;
            else if (sheet.Layer != TopLayer)
                sheet.Panel.Settle();
        }
        foreach (var panel in s_signs)
            panel.Settle();
    }

    /// <summary>The glyph cache was cleared: everything must be redrawn.</summary>
    public static void Refill()
    {
        foreach (var panel in s_interface)
            panel.Refill();
        foreach (var panel in s_signs)
            panel.Refill();
    }

    public static void Reset()
    {
        s_interface.Clear();
        s_signs.Clear();
        s_sheets.Clear();
        s_top.Clear();
        s_unsorted = s_scattered = false;
        Stretching.Reset();
        ScreenAnchor.Reset();
        Moves.Reset();
        GlyphPages.ClearIfNeeded(all: true);
    }
}
