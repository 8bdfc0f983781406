using System.Numerics;

namespace Engine;

/// A shape that rays and the pointer meet. It follows the pose of its object.
public abstract class Collider : Component
{
    /// Tells of what comes into it and goes out.
    public bool IsTrigger { get; set; }
}
