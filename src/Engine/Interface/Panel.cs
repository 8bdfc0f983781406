using System.Numerics;

namespace Engine;

/// `Region` has a rectangle, for scrolling, but does not cut.
public enum Clip { None, Cut, Region }

/// Gathers the widgets below its object, down to the next panel, and draws them as one.
public sealed class Panel : Component
{
    /// Among the panels of its group the higher one is drawn later.
    public int Depth { get; set; }

    /// Works on all that lies below.
    public float Alpha { get; set; } = 1;

    public Clip Clip { get; set; }

    /// Centre x, y, width, height, before the offset is added.
    public Vector4 ClipRect { get; set; }

    /// Moves the rectangle against the panel: with the opposite move of the object the contents scroll.
    public Vector2 ClipOffset { get; set; }

    /// Height of what can be seen of it.
    public float ViewHeight => ClipRect.W;
}

/// Makes all panels below one whole, such as a window: in front of all groups of a lower order.
public sealed class PanelGroup : Component
{
    public int Order { get; set; }
}
