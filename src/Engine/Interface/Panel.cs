using System.Numerics;

namespace Engine;

/// <summary>`Region` has a rectangle, for scrolling, but does not clip.</summary>
public enum Clip { None, Cut, Region }

/// <summary>Gathers the widgets below its object, down to the next panel, and draws them as one.</summary>
public sealed partial class Panel : Component
{
    /// <summary>All interface layers but the top one are drawn together.</summary>
    const int CommonLayer = 0;

    readonly List<Sheet> _sheets = [];
    int _depth;
    float _density, _densityBefore;

    /// <summary>Among the panels of its group the higher one is drawn later.</summary>
    public int Depth
    {
        get => _depth;
        set { if (_depth != value) { _depth = value; Panels.InvalidateOrder(); } }
    }

    /// <summary>Also applies to all descendants.</summary>
    public float Alpha { get; set; } = 1;

    public Clip Clip { get; set; }

    /// <summary>Centre x, y, width, height, before the offset is added.</summary>
    public Vector4 ClipRect { get; set; }

    /// <summary>Offsets the clip rectangle: together with the opposite move of the object, this scrolls the contents.</summary>
    public Vector2 ClipOffset { get; set; }

    /// <summary>The visible height.</summary>
    public float ViewHeight => View.Height;

    /// <summary>Its visible area, in its own units: its rectangle, or the whole screen.</summary>
    internal Rect View => Clip == Clip.None && Root is { } root
        ? root.ViewFrom(Owner)
        : new(ClipRect.X + ClipOffset.X - ClipRect.Z / 2, ClipRect.Y + ClipOffset.Y - ClipRect.W / 2, ClipRect.Z, ClipRect.W);

    /// <summary>The interface that it belongs to; null for a world-space panel.</summary>
    internal UiRoot? Root { get; set; }

    /// <summary>The order of the nearest group above.</summary>
    internal int GroupOrder { get; set; }

    /// <summary>Created implicitly for widgets without a panel. It is removed when they come below another.</summary>
    internal bool IsImplicit { get; set; }

    internal List<Sheet> Sheets => _sheets;

    protected override void OnCreated()
    {
        Owner.Panel = this;
        Panels.Invalidate(Panels.Around(Owner.Parent));
    }

    protected override void OnEnabled() => Panels.Add(this);

    protected override void OnDisabled() => Panels.Remove(this);

    protected override void OnDestroyed()
    {
        foreach (var sheet in _sheets)
            sheet.Free();
        _sheets.Clear();
    }

    internal override void OnMarkedDestroyed()
    {
        Panels.Remove(this);
        if (Owner.Panel == this)
            Owner.Panel = null;
        // Its widgets now belong to the panel above.
        Panels.Invalidate(Panels.Around(Owner));
    }

    /// <summary>Its widgets, or their order, have changed.</summary>
    internal bool IsDirty { get; set; } = true;

    /// <summary>Finds its widgets and their order, if these have changed.</summary>
    internal void Gather()
    {
        if (!IsDirty)
            return;
        IsDirty = false;
        _boxesScattered = true;
        foreach (var sheet in _sheets)
            sheet.Clear();
        if (Root is not null)
            SheetOf(CommonLayer);
        Gather(Owner);
        for (int i = _sheets.Count - 1; i >= 0; i--)
            if (_sheets[i].Widgets.Count > 0 || _sheets[i].Models.Count > 0 || (Root is not null && _sheets[i].Layer == CommonLayer))
                _sheets[i].Sort();
            else
            {
                _sheets[i].Free();
                _sheets.RemoveAt(i);
                Panels.InvalidateOrder();
            }
    }

    void Gather(SceneObject at)
    {
        if (at.Widget is { IsAlive: true } widget)
            SheetOf(at.Layer).Add(widget);
        if (Root is not null)
            foreach (var component in at.Components)
                if (component is Visual { Running: true, IsAlive: true } visual)
                    SheetOf(at.Layer).Models.Add(visual);
        foreach (var child in at.Children)
        {
            if (!child.ActiveInScene)
                continue;
            child.Seen = true;
            if (child.Panel is null)
                Gather(child);
        }
    }

    Sheet SheetOf(int layer)
    {
        if (Root is not null && layer != Panels.TopLayer)
            layer = CommonLayer;
        foreach (var sheet in _sheets)
            if (sheet.Layer == layer)
                return sheet;
        var made = new Sheet(this, layer);
        _sheets.Add(made);
        Panels.InvalidateOrder();
        return made;
    }

    /// <summary>Bounding radius of a world panel.</summary>
    internal float Reach
    {
        get
        {
            var matrix = Owner.Matrix;
            return 500 * new Vector3(matrix.M11, matrix.M12, matrix.M13).Length();
        }
    }

    /// <summary>Updates everything that it draws.</summary>
    internal void Settle()
    {
        Gather();
        bool denser = UpdateDensity();
        foreach (var sheet in _sheets)
        {
            sheet.Canvas.Density = _density;
            if (denser)
                sheet.Refill();
            sheet.Settle();
        }
    }

    /// <summary>All glyphs must be redrawn.</summary>
    internal void Refill()
    {
        foreach (var sheet in _sheets)
            sheet.Refill();
    }

    /// <summary>Glyphs are rasterised for the panel's size on the screen, but not while that is changing.</summary>
    bool UpdateDensity()
    {
        float density = Root is { } root ? root.PixelsPerUnit * Owner.Within(root.Owner).M11 : Signs.PixelsPerUnit(Owner);
        bool still = density == _densityBefore;
        _densityBefore = density;
        if (density == _density || !(still || _density == 0))
            return false;
        _density = density;
        return true;
    }

    /// <summary>A descendant's transform in the panel's units, and the alpha that it inherits from the widgets in between.</summary>
    internal Matrix4x4 PlaceOf(SceneObject at, out float alpha)
    {
        alpha = 1;
        if (at == Owner)
            return Matrix4x4.Identity;
        var matrix = at.LocalMatrix;
        for (var above = at.Parent!; ; above = above.Parent!)
        {
            if (above.Widget is { } widget)
                alpha *= widget.Alpha;
            if (above == Owner)
                return matrix;
            matrix *= above.LocalMatrix;
        }
    }

    /// <summary>Its own alpha times that of all its ancestors.</summary>
    internal float WholeAlpha
    {
        get
        {
            float alpha = Alpha;
            for (var above = Owner.Parent; above is not null; above = above.Parent)
            {
                if (above.Widget is { } widget)
                    alpha *= widget.Alpha;
                if (above.Panel is { } panel)
                    alpha *= panel.Alpha;
            }
            return alpha;
        }
    }

    /// <summary>The intersection of its clip rectangle with those of its ancestors, in pixels from the
    /// lower left. False = no clipping.</summary>
    internal bool CutRect(out Rect cut)
    {
        cut = default;
        bool any = false;
        for (var at = Owner; at is not null; at = at.Parent)
        {
            if (at.Panel is { Clip: Clip.Cut } panel)
            {
                var own = Root!.ToPixels(panel.Owner, panel.View);
                cut = any ? cut.Within(own) : own;
                any = true;
            }
            if (at.Group is not null)
                break;
        }
        return any;
    }
}
