using System.Numerics;

namespace Engine;

/// <summary>An upright capsule: the collider of a unit.</summary>
public sealed class Capsule : Collider
{
    public Vector3 Centre { get; set; }
    public float Radius { get; set; } = 0.5f;

    /// <summary>Including the caps.</summary>
    public float Height { get; set; } = 2;

    /// <summary>From the middle to the centre of either end.</summary>
    float Reach => Math.Max(Height / 2 - Radius, 0);

    internal override Bounds Local
    {
        get
        {
            var half = new Vector3(Radius, Reach + Radius, Radius);
            return new(Centre - half, Centre + half);
        }
    }

    internal override bool Intersects(Vector3 origin, Vector3 way, out float distance)
    {
        origin -= Centre;
        distance = float.PositiveInfinity;
        // The cylinder between the ends.
        if (Solve(new(origin.X, 0, origin.Z), new(way.X, 0, way.Z), out float side) && Math.Abs(origin.Y + way.Y * side) <= Reach)
            distance = side;
        foreach (float end in (ReadOnlySpan<float>)[Reach, -Reach])
            if (Solve(origin with { Y = origin.Y - end }, way, out float round))
                distance = Math.Min(distance, round);
        return distance < float.PositiveInfinity;
    }

    /// <summary>Where a ray enters the circle or sphere around the origin; 0 from inside.</summary>
    bool Solve(Vector3 origin, Vector3 way, out float distance)
    {
        float a = way.LengthSquared(), b = Vector3.Dot(origin, way), c = origin.LengthSquared() - Radius * Radius;
        distance = 0;
        if (c <= 0)
            return true;
        float root = b * b - a * c;
        if (a < 1e-12f || root < 0 || b > 0)
            return false;
        distance = (-b - MathF.Sqrt(root)) / a;
        return true;
    }
}
