using System.Numerics;

namespace Engine;

/// The point of a widget that stands on its object's place.
public enum Pivot { TopLeft, Top, TopRight, Left, Centre, Right, BottomLeft, Bottom, BottomRight }

/// What is drawn in the interface or on a sign: a rectangle of the object's own x/y plane. One widget an object.
public abstract class Widget : Component
{
    int _width = 100, _height = 100, _depth;
    Pivot _pivot = Pivot.Centre;
    Vector4 _color = Vector4.One;

    /// In units, as the height is.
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

    /// Among the widgets of its panel the higher one is drawn later, so on top.
    public int Depth
    {
        get => _depth;
        set { if (_depth != value) { _depth = value; Reordered(); } }
    }

    /// Multiplies what the widget shows. Its fourth part is `Alpha`.
    public Vector4 Color
    {
        get => _color;
        set { if (_color != value) { _color = value; Redraw(); } }
    }

    /// Works on all widgets below as well.
    public float Alpha
    {
        get => _color.W;
        set => Color = _color with { W = value };
    }

    /// Where it lies around its object, in units.
    internal Rect Area
    {
        get
        {
            int width = Width, height = Height, pivot = (int)_pivot;
            return new(-width * (pivot % 3) * 0.5f, -height * (2 - pivot / 3) * 0.5f, width, height);
        }
    }

    /// Its contents have changed, its place in the order has not.
    private protected void Redraw() { }

    private protected void Resized() => Redraw();

    void Reordered() { }

    // Stretching: the edges that are given keep their distance from the same edge of the target.

    /// Another widget's or panel's object, or `Ui.Screen`.
    public SceneObject? StretchTo { get; set; }

    public int? Left { get; set; }
    public int? Right { get; set; }
    public int? Top { get; set; }
    public int? Bottom { get; set; }
}
