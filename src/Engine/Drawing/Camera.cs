using System.Numerics;

namespace Engine;

/// <summary>Renders the world, or the interface if it is under an interface root. Screen points are pixels from the lower left corner, view
/// points 0..1; their z is the distance along the view.</summary>
public sealed class Camera : Component
{
    internal static readonly List<Camera> All = [];

    public bool Orthographic { get; set; }

    /// <summary>Half the height of what an orthographic camera sees.</summary>
    public float Size { get; set; } = 5;

    /// <summary>Vertical field of view in degrees, of a perspective camera.</summary>
    public float FieldOfView { get; set; } = 60;

    public float Near { get; set; } = 0.3f;
    public float Far { get; set; } = 1000;

    /// <summary>Bit n = it sees layer n.</summary>
    public int Mask { get; set; } = -1;

    /// <summary>Lower ones draw first.</summary>
    public float Order { get; set; }

    public Clear Clear { get; set; } = Clear.Sky;
    public Vector4 Colour { get; set; } = new(0.15f, 0.17f, 0.26f, 1);

    /// <summary>The part of the window that it fills, 0..1 from the lower left.</summary>
    public Rect Viewport { get; set; } = new(0, 0, 1, 1);

    /// <summary>0 = a grey picture.</summary>
    public float Saturation { get; set; } = 1;

    /// <summary>Brightness; 1 = unchanged.</summary>
    public float Gain { get; set; } = 1;

    /// <summary>The first enabled one with the tag "MainCamera".</summary>
    public static Camera? Main
    {
        get
        {
            foreach (var camera in All)
                if (camera.Owner.Tag == "MainCamera")
                    return camera;
            return null;
        }
    }

    /// <summary>The one that draws an object.</summary>
    public static Camera? For(SceneObject shown)
    {
        var root = shown.Above<UiRoot>();
        foreach (var camera in All)
            if (camera.Root == root && (root is not null || camera.Sees(shown.Layer)))
                return camera;
        return null;
    }

    /// <summary>The interface that it shows, if it is not a camera of the world.</summary>
    internal UiRoot? Root { get; private set; }

    internal bool Sees(int layer) => (Mask >> layer & 1) != 0;

    public void CopyFrom(Camera other)
    {
        Orthographic = other.Orthographic;
        Size = other.Size;
        FieldOfView = other.FieldOfView;
        Near = other.Near;
        Far = other.Far;
        Mask = other.Mask;
        Order = other.Order;
        Clear = other.Clear;
        Colour = other.Colour;
        Viewport = other.Viewport;
        (Saturation, Gain) = (other.Saturation, other.Gain);
        Owner.WorldPosition = other.Owner.WorldPosition;
        Owner.WorldRotation = other.Owner.WorldRotation;
    }

    /// <summary>Renders its current view into a texture of that size.</summary>
    public Texture Picture(int width, int height) => Painter.Picture(this, width, height);

    protected override void OnEnabled()
    {
        Root = Owner.Above<UiRoot>();
        // Equal orders keep the sequence in which they were enabled.
        All.Add(this);
    }

    protected override void OnDisabled() => All.Remove(this);

    // Coordinate conversions

    /// <summary>World to view: x right, y up, z forward.</summary>
    internal Matrix4x4 View
    {
        get
        {
            var back = Matrix4x4.CreateFromQuaternion(Quaternion.Conjugate(Owner.WorldRotation));
            back.Translation = Vector3.Transform(-Owner.WorldPosition, back);
            return back;
        }
    }

    internal Matrix4x4 Projection(float aspect) => Orthographic
        ? Matrix4x4.CreateOrthographicLeftHanded(Size * 2 * aspect, Size * 2, Near, Far)
        : Matrix4x4.CreatePerspectiveFieldOfViewLeftHanded(float.DegreesToRadians(FieldOfView), aspect, Math.Max(Near, 0.01f), Far);

    float Aspect => Screen.Width * Viewport.Width / Math.Max(Screen.Height * Viewport.Height, 1);

    /// <summary>Half the view's extent at a distance.</summary>
    Vector2 Reach(float distance)
    {
        float high = Orthographic ? Size : MathF.Tan(float.DegreesToRadians(FieldOfView) / 2) * distance;
        return new(high * Aspect, high);
    }

    /// <summary>How many pixels a unit of the world takes at a distance.</summary>
    internal float PixelsPerUnit(float distance) => Screen.Height * Viewport.Height / 2 / Math.Max(Reach(distance).Y, 1e-3f);

    public Vector3 WorldToView(Vector3 point)
    {
        var seen = Vector3.Transform(point, View);
        var reach = Reach(seen.Z);
        return new(seen.X / reach.X / 2 + 0.5f, seen.Y / reach.Y / 2 + 0.5f, seen.Z);
    }

    public Vector3 ViewToWorld(Vector3 point)
    {
        var reach = Reach(point.Z);
        var seen = new Vector3((point.X * 2 - 1) * reach.X, (point.Y * 2 - 1) * reach.Y, point.Z);
        return Owner.WorldPosition + Vector3.Transform(seen, Owner.WorldRotation);
    }

    public Vector3 ViewToScreen(Vector3 point) => new((Viewport.X + point.X * Viewport.Width) * Screen.Width,
        (Viewport.Y + point.Y * Viewport.Height) * Screen.Height, point.Z);

    public Vector3 ScreenToView(Vector3 point) => new((point.X / Screen.Width - Viewport.X) / Viewport.Width,
        (point.Y / Screen.Height - Viewport.Y) / Viewport.Height, point.Z);

    public Vector3 WorldToScreen(Vector3 point) => ViewToScreen(WorldToView(point));
    public Vector3 ScreenToWorld(Vector3 point) => ViewToWorld(ScreenToView(point));

    /// <summary>A ray from the near plane through a screen point.</summary>
    public Ray Ray(Vector2 screen)
    {
        var near = ScreenToWorld(new(screen, Near));
        return new(near, Orthographic ? Owner.Forward : Maths.Normal(near - Owner.WorldPosition));
    }
}
