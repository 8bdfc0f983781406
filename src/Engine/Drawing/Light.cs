using System.Numerics;

namespace Engine;

/// The one light that all figures stand in.
public record struct Light
{
    /// Toward the light, as the camera sees it (x right, y up, z away from the viewer): windows and world look alike.
    public Vector3 Direction { get; set; }

    public Vector4 Colour { get; set; }

    /// What colours are multiplied by on the side in shade.
    public Vector4 Ambient { get; set; }

    /// A clear day: from the upper left front.
    public static Light Day => new()
    {
        Direction = Vector3.Normalize(new(-0.48f, 0.40f, -0.78f)),
        Colour = Vector4.One,
        Ambient = new(0.66f, 0.57f, 0.74f, 1),
    };
}
