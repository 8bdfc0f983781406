using System.Numerics;

namespace Engine;

/// What a camera sees in the frame that is being drawn.
readonly struct Sight
{
    readonly Vector4 _left, _right, _low, _high;

    public readonly Camera Camera;
    public readonly Matrix4x4 View, Projection;

    public Sight(Camera camera, float aspect)
    {
        Camera = camera;
        View = camera.View;
        Projection = camera.Projection(aspect);
        var m = View * Projection;
        Vector4 x = new(m.M11, m.M21, m.M31, m.M41), y = new(m.M12, m.M22, m.M32, m.M42), w = new(m.M14, m.M24, m.M34, m.M44);
        (_left, _right, _low, _high) = (Plane(w + x), Plane(w - x), Plane(w + y), Plane(w - y));
    }

    static Vector4 Plane(Vector4 plane) => plane / new Vector3(plane.X, plane.Y, plane.Z).Length();

    /// Whether anything within `radius` of a point can be seen; how far along the view does not matter.
    public bool Meets(Vector3 centre, float radius)
    {
        var point = new Vector4(centre, 1);
        return Vector4.Dot(_left, point) > -radius && Vector4.Dot(_right, point) > -radius
            && Vector4.Dot(_low, point) > -radius && Vector4.Dot(_high, point) > -radius;
    }

    /// How far along the view a point lies.
    public float Distance(Vector3 point) => Vector3.Transform(point, View).Z;
}
