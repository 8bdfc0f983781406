using System.Numerics;

namespace Engine;

/// The one light of all figures.
public record struct Light
{
    /// Toward the light, as the camera sees it (x right, y up, z away from the viewer): windows and world look alike.
    public Vector3 Direction { get; set; }

    public Vector4 Colour { get; set; }

    /// What colours are multiplied by on the side in shade.
    public Vector4 Ambient { get; set; }

    /// Falls on the edges of the lit side.
    public Vector4 Rim { get; set; }

    /// A clear day: from the upper left front.
    public static Light Day => new()
    {
        Direction = Vector3.Normalize(new(-0.48f, 0.40f, -0.78f)),
        Colour = Vector4.One,
        Ambient = new(0.66f, 0.57f, 0.74f, 1),
        Rim = new(1, 0.92f, 0.72f, 1),
    };

    /// In windows it is always day. The same sun stands higher there, since nobody looks down on the figures.
    internal static Light Indoors { get; } = Day with { Direction = Vector3.Normalize(new(-0.50f, 0.73f, -0.54f)) };

    /// The day's light in the colours of another time or place: of the sun, the shade, the rim, each as #rrggbb.
    public static Light Read(string colours)
    {
        string[] words = colours.Split(' ', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
        return words is [var sun, var shade, var rim]
            ? Day with { Colour = Maths.Color(sun), Ambient = Maths.Color(shade), Rim = Maths.Color(rim) }
            : Day;
    }
}
