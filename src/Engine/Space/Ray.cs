using System.Numerics;

namespace Engine;

/// An origin and a unit direction.
public readonly record struct Ray(Vector3 Origin, Vector3 Direction)
{
    public Vector3 At(float distance) => Origin + Direction * distance;
}
