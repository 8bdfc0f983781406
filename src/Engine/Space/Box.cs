using System.Numerics;

namespace Engine;

/// <summary>A hit box. In the interface only its x/y plane counts.</summary>
public sealed class Box : Collider
{
    Vector3 _size;
    bool? _fit;

    public Vector3 Centre { get; set; }

    public Vector3 Size
    {
        get => _size;
        set
        {
            _size = value;
            if (value != default)
                _fit = false;
        }
    }

    /// <summary>Tracks the area of its object's widget, or the visible area of its panel. So does a box without a given size.</summary>
    public bool FitWidget { get => _fit ?? _size == default; set => _fit = value; }

    /// <summary>Tracks the bounds of all widgets on its object and below instead, such as those of a tick box and its words.</summary>
    public bool FitBelow { get; set; }

    /// <summary>In the interface its corners take no presses.</summary>
    public bool Round { get; set; }

    /// <summary>The higher one is on top; used when there is no widget on or below its object.</summary>
    public int Depth { get; set; }

    /// <summary>Its hit-test order within its panel: that of a widget, then its own in the tree.</summary>
    internal (int Depth, int Widget, int Own) Rank;

    /// <summary>Where it lies in its object's x/y plane.</summary>
    public Rect Area =>
        FitBelow ? Ui.Bounds(Owner, Owner)
        : FitWidget && Owner.Get<Widget>() is { } widget ? widget.Area
        : FitWidget && Owner.Panel is { Clip: not Clip.None } panel ? panel.View
        : new(Centre.X - _size.X / 2, Centre.Y - _size.Y / 2, _size.X, _size.Y);

    /// <summary>Whether a point of the screen lies in it, whatever covers it.</summary>
    public bool Contains(Vector2 screenPoint) => Holds(Ui.ToWorld(screenPoint), 0);

    /// <summary>`margin` enlarges the box by that many units.</summary>
    internal bool Holds(Vector3 world, float margin)
    {
        // From the screen into the object's plane, however that is rotated.
        Matrix4x4 m = Owner.Matrix;
        float size = m.M11 * m.M22 - m.M12 * m.M21, x = world.X - m.M41, y = world.Y - m.M42;
        if (size == 0)
            return false;
        var point = new Vector2(x * m.M22 - y * m.M21, y * m.M11 - x * m.M12) / size;
        Rect area = Area;
        if (Round)
            return ((point - area.Centre) / (new Vector2(area.Width, area.Height) / 2 + new Vector2(margin))).LengthSquared() < 1;
        return point.X >= area.X - margin && point.X < area.Right + margin && point.Y >= area.Y - margin && point.Y < area.Top + margin;
    }

    internal override Bounds Local
    {
        get
        {
            if (!FitWidget && !FitBelow)
                return new(Centre - _size / 2, Centre + _size / 2);
            var area = Area;
            return new(new(area.X, area.Y, 0), new(area.Right, area.Top, 0));
        }
    }

    internal override bool Intersects(Vector3 origin, Vector3 way, out float distance)
    {
        var (from, to) = (0f, float.PositiveInfinity);
        var bounds = Local;
        for (int i = 0; i < 3; i++)
        {
            if (Math.Abs(way[i]) < 1e-12f)
            {
                if (origin[i] < bounds.Min[i] || origin[i] > bounds.Max[i])
                    to = -1;
                continue;
            }
            float a = (bounds.Min[i] - origin[i]) / way[i], b = (bounds.Max[i] - origin[i]) / way[i];
            from = Math.Max(from, Math.Min(a, b));
            to = Math.Min(to, Math.Max(a, b));
        }
        distance = from;
        return from <= to;
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Owner.Box = this;
        Panel.InvalidateBoxes(Owner);
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        Leave();
        Pointer.Lost(Owner);
    }

    internal override void OnMarkedDestroyed() => Leave();

    void Leave()
    {
        if (Owner.Box != this)
            return;
        Owner.Box = null;
        Panel.InvalidateBoxes(Owner);
    }
}
