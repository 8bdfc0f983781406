using System.Numerics;

namespace Engine;

/// <summary>The point of a widget that is at its object's position.</summary>
public enum Pivot { TopLeft, Top, TopRight, Left, Centre, Right, BottomLeft, Bottom, BottomRight }

/// <summary>What is drawn in the interface or on a world panel: a rectangle in the object's own x/y
/// plane. At most one widget per object.</summary>
public abstract class Widget : Component
{
    int _width = 100, _height = 100, _depth;
    Pivot _pivot = Pivot.Centre;
    Vector4 _color = Vector4.One;
    SceneObject? _stretchTo;

    /// <summary>In units, as the height is.</summary>
    public virtual int Width
    {
        get => _width;
        set { if (_width != value) { _width = value; Resized(); } }
    }

    public virtual int Height
    {
        get => _height;
        set { if (_height != value) { _height = value; Resized(); } }
    }

    public Pivot Pivot
    {
        get => _pivot;
        set { if (_pivot != value) { _pivot = value; Resized(); } }
    }

    /// <summary>Among the widgets of its panel the higher one is drawn later, so on top.</summary>
    public int Depth
    {
        get => _depth;
        set
        {
            if (_depth == value)
                return;
            _depth = value;
            if (Running)
                Panels.InvalidateAround(this);
        }
    }

    /// <summary>Multiplies what the widget shows. Its fourth part is `Alpha`.</summary>
    public Vector4 Color
    {
        get => _color;
        set
        {
            if (_color == value)
                return;
            bool fades = _color.W != value.W;
            _color = value;
            Redraw();
            if (fades && Running && Owner.ChildCount > 0)
                Panels.Redraw(Owner);
        }
    }

    /// <summary>Also applies to all descendant widgets.</summary>
    public float Alpha
    {
        get => _color.W;
        set => Color = _color with { W = value };
    }

    // Stretching: the edges that are given keep their distance from the same edge of the target.

    /// <summary>Another widget's or panel's object, or `Ui.Screen`.</summary>
    public SceneObject? StretchTo
    {
        get => _stretchTo;
        set
        {
            _stretchTo = value;
            if (Running)
                Stretching.Add(this);
        }
    }

    public int? Left { get; set; }
    public int? Right { get; set; }
    public int? Top { get; set; }
    public int? Bottom { get; set; }

    /// <summary>Its rectangle relative to its object, in units.</summary>
    public Rect Area => AreaOf(Width, Height);

    private protected Rect AreaOf(int width, int height) => _pivot == Pivot.Centre
        ? new(-width * 0.5f, -height * 0.5f, width, height)
        : new(-width * ((int)_pivot % 3) * 0.5f, -height * (2 - (int)_pivot / 3) * 0.5f, width, height);

    // Its panel's bookkeeping

    internal Sheet? Sheet { get; set; }

    /// <summary>Index among the widgets of its sheet.</summary>
    internal int Place { get; set; }

    /// <summary>The first of its quads in the sheet's canvas.</summary>
    internal int First { get; set; }

    /// <summary>The number of its quads.</summary>
    internal int Quads { get; set; }

    /// <summary>The batch of the sheet's canvas that holds its quads.</summary>
    internal int Batch { get; set; }

    /// <summary>Waits to be redrawn.</summary>
    internal bool Stale { get; set; }

    /// <summary>Whether its quads can be moved without a redraw. False for text, whose glyphs snap to whole pixels.</summary>
    internal virtual bool MovesWithoutRedraw => false;

    /// <summary>Hands its quads to the canvas, in its own units.</summary>
    internal abstract void Draw(Canvas canvas);

    /// <summary>Marks it for a redraw that leaves its draw order unchanged.</summary>
    internal void Redraw()
    {
        if (Stale || Sheet is not { } sheet)
            return;
        Stale = true;
        sheet.Changed(this);
    }

    private protected void Resized()
    {
        Redraw();
        Panels.Resized();
    }

    protected override void OnEnabled()
    {
        Owner.Widget = this;
        Panels.InvalidateAround(this);
        if (_stretchTo is not null)
            Stretching.Add(this);
    }

    protected override void OnDisabled() => Leave();

    internal override void OnMarkedDestroyed() => Leave();

    void Leave()
    {
        if (Owner.Widget != this)
            return;
        Owner.Widget = null;
        Panels.InvalidateAround(this);
    }
}
