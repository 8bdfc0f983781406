using System.Numerics;

namespace Engine;

/// <summary>Global world settings: light, quality and the up direction. The follow camera looks at the
/// ground so that heights go toward -y.</summary>
public static class Space
{
    public static readonly Vector3 Up = new(0, -1, 0);

    /// <summary>The one light of all figures.</summary>
    public static Light Light { get; set; } = Light.Day;

    /// <summary>0 = no shadows, half the particles; 2 = everything.</summary>
    public static int Quality { get; set; } = 2;

    internal static void Reset() => (Light, Quality) = (Light.Day, 2);

    /// <summary>The point that lies higher by `height`.</summary>
    public static Vector3 Raise(Vector3 point, float height) => point + Up * height;
}
