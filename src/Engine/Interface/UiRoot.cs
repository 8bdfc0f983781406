namespace Engine;

/// What hangs below is interface: design pixels, origin in the middle of the window, x right, y up, -z toward the viewer.
public sealed class UiRoot : Component
{
    /// Units from the lower to the upper edge of the window at camera size 1.
    public int DesignHeight { get; set; } = 1080;

    /// Interface units that one pixel of the window covers.
    public float UnitsPerPixel => 1;
}

public enum Side { TopLeft, Top, TopRight, Left, Centre, Right, BottomLeft, Bottom, BottomRight }

/// Keeps its object on a point of the screen's edge.
public sealed class ScreenAnchor : Component
{
    public Side Side { get; set; } = Side.Centre;
}
