using System.Numerics;

namespace Engine;

/// <summary>The one light of all figures.</summary>
public record struct Light
{
    /// <summary>Toward the light, in view space (x right, y up, z away from the viewer): windows and world look alike.</summary>
    public Vector3 Direction { get; set; }

    public Vector4 Colour { get; set; }

    /// <summary>The colour multiplier on the shaded side.</summary>
    public Vector4 Ambient { get; set; }

    /// <summary>The rim light on the edges of the lit side.</summary>
    public Vector4 Rim { get; set; }

    /// <summary>A clear day: from the upper left front.</summary>
    public static Light Day => new()
    {
        Direction = Vector3.Normalize(new(-0.48f, 0.40f, -0.78f)),
        Colour = Vector4.One,
        Ambient = new(0.66f, 0.57f, 0.74f, 1),
        Rim = new(1, 0.92f, 0.72f, 1),
    };

    /// <summary>The light for figures in windows: daylight with a higher sun, since the camera does not look down on them.</summary>
    internal static Light Indoors { get; } = Day with { Direction = Vector3.Normalize(new(-0.50f, 0.73f, -0.54f)) };

    /// <summary>Daylight with other colours: sun, shade and rim, each as #rrggbb.</summary>
    public static Light Read(string colours)
    {
        string[] words = colours.Split(' ', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
        return words is [var sun, var shade, var rim]
            ? Day with { Colour = Maths.Color(sun), Ambient = Maths.Color(shade), Rim = Maths.Color(rim) }
            : Day;
    }
}
