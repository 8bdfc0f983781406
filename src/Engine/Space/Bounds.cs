using System.Numerics;

namespace Engine;

/// <summary>An axis-aligned bounding box.</summary>
public readonly record struct Bounds(Vector3 Min, Vector3 Max)
{
    /// <summary>Empty bounds; they grow from the first point.</summary>
    public static readonly Bounds None = new(new(float.PositiveInfinity), new(float.NegativeInfinity));

    public Vector3 Centre => (Min + Max) / 2;
    public Vector3 Size => Max - Min;

    public Bounds With(Vector3 point) => new(Vector3.Min(Min, point), Vector3.Max(Max, point));
    public Bounds With(Bounds other) => new(Vector3.Min(Min, other.Min), Vector3.Max(Max, other.Max));

    /// <summary>The axis-aligned bounds of this box after a transform.</summary>
    public Bounds Moved(in Matrix4x4 by)
    {
        if (Min.X > Max.X)
            return this;
        var centre = Vector3.Transform(Centre, by);
        var half = Size / 2;
        var reach = Vector3.Abs(new(by.M11, by.M12, by.M13)) * half.X + Vector3.Abs(new(by.M21, by.M22, by.M23)) * half.Y
            + Vector3.Abs(new(by.M31, by.M32, by.M33)) * half.Z;
        return new(centre - reach, centre + reach);
    }
}
