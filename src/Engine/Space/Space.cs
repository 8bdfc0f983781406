using System.Numerics;

namespace Engine;

/// Which way is up in the world. The follow camera looks at the ground so that heights go toward -y.
public static class Space
{
    public static readonly Vector3 Up = new(0, -1, 0);

    /// The point that lies higher by `height`.
    public static Vector3 Raise(Vector3 point, float height) => point + Up * height;
}
