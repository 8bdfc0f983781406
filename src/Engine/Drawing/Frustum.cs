using System.Numerics;

namespace Engine;

/// <summary>The view frustum of a camera in the frame that is being drawn.</summary>
readonly struct Frustum
{
    readonly Vector4 _left, _right, _low, _high;

    public readonly Camera Camera;
    public readonly Matrix4x4 View, Projection;

    public Frustum(Camera camera, float aspect)
    {
        Camera = camera;
        View = camera.View;
        Projection = camera.Projection(aspect);
        var m = View * Projection;
        Vector4 x = new(m.M11, m.M21, m.M31, m.M41), y = new(m.M12, m.M22, m.M32, m.M42), w = new(m.M14, m.M24, m.M34, m.M44);
        _left = Plane(w + x);
        _right = Plane(w - x);
        _low = Plane(w + y);
        _high = Plane(w - y);
    }

    static Vector4 Plane(Vector4 plane) => plane / new Vector3(plane.X, plane.Y, plane.Z).Length();

    /// <summary>Whether anything within `radius` of a point can be seen; depth is ignored.</summary>
    public bool Intersects(Vector3 centre, float radius)
    {
        var point = new Vector4(centre, 1);
        return Vector4.Dot(_left, point) > -radius && Vector4.Dot(_right, point) > -radius
            && Vector4.Dot(_low, point) > -radius && Vector4.Dot(_high, point) > -radius;
    }

    /// <summary>A point's depth along the view direction.</summary>
    public float Distance(Vector3 point) => Vector3.Transform(point, View).Z;
}
