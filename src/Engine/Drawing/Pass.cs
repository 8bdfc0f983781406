using System.Numerics;

namespace Engine;

/// How a camera clears the background.
public enum Clear { Sky = 1, Colour = 2, Depth = 3, Nothing = 4 }

/// What one camera draws in a frame.
struct Pass
{
    /// The texture that is drawn into; 0 = the window.
    public int Target;

    /// The part of the target, 0..1 from its lower left corner.
    public Rect Viewport;

    public Clear Clear;
    public Vector4 Colour;

    /// World to view (x right, y up, z forward), view to picture (depth 0 to 1).
    public Matrix4x4 View, Projection;

    /// 1 = as it is; 0 = a grey picture.
    public float Saturation;

    /// Brightness; 1 = unchanged.
    public float Gain;

    public Light Light;

    /// The number of leading calls that draw the ground, which receives the shadows of the others.
    public int Ground;
}
