using System.Numerics;

namespace Engine;

/// <summary>How a camera clears the background.</summary>
public enum Clear { Sky = 1, Colour = 2, Depth = 3, Nothing = 4 }

/// <summary>What one camera draws in a frame.</summary>
struct Pass
{
    /// <summary>The texture that is drawn into; 0 = the window.</summary>
    public int Target;

    /// <summary>The part of the target, 0..1 from its lower left corner.</summary>
    public Rect Viewport;

    public Clear Clear;
    public Vector4 Colour;

    /// <summary>World to view (x right, y up, z forward), view to picture (depth 0 to 1).</summary>
    public Matrix4x4 View, Projection;

    /// <summary>1 = as it is; 0 = a grey picture.</summary>
    public float Saturation;

    /// <summary>Brightness; 1 = unchanged.</summary>
    public float Gain;

    public Light Light;

    /// <summary>The number of leading calls that draw the ground, which receives the shadows of the others.</summary>
    public int Ground;
}
