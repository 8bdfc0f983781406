namespace Willowgate;

/// A camera that keeps its place beside somebody and looks at them: for staged scenes, where up is up.
public class CameraFollow : Component
{
    public SceneObject? target;

    /// From the target to the camera, and to the point that it looks at.
    public Vector3 away = new(4, 4, -4), look = new(0, 1, 0);

    /// How fast it comes after; 0 = it is always there.
    public float dampSpeed;

    Vector3? _smooth;

    public void SetTag(SceneObject followed) => (target, _smooth) = (followed, null);

    protected override void OnLate()
    {
        if (target.Live() is not { } followed)
            return;
        var at = followed.WorldPosition;
        _smooth = _smooth is { } last && dampSpeed > 0 ? Maths.Lerp(last, at, Clock.Delta * dampSpeed) : at;
        Owner.WorldPosition = _smooth.Value + away;
        Owner.LookAt(_smooth.Value + look);
    }
}

/// The same from behind and above, softly.
public sealed class Tool_CameraFlow : CameraFollow
{
    public float distance = 12.6f, heightOffset = 1.2f, fov = 39, viewAngle = 36, yAngle;

    protected override void OnStart()
    {
        var camera = Owner.GetOrAdd<Camera>();
        (camera.Orthographic, camera.FieldOfView) = (false, fov);
        var (sin, cos) = MathF.SinCos(viewAngle * MathF.PI / 180);
        var (side, back) = MathF.SinCos(yAngle * MathF.PI / 180);
        look = new(0, heightOffset, 0);
        away = look + new Vector3(-cos * side, sin, -cos * back) * distance;
        dampSpeed = 5;
    }
}

/// Keeps a picture of 16:9, with bars where the window has another shape.
public sealed class ControllingCameraAspectScript : Component
{
    const float Shape = 16f / 9;

    protected override void OnStart()
    {
        float share = Screen.Width / (float)Screen.Height / Shape;
        Owner.Get<Camera>()!.Viewport = share < 1 ? new(0, (1 - share) / 2, 1, share) : new((1 - 1 / share) / 2, 0, 1 / share, 1);
    }
}

/// Shakes the picture of the main camera within its window.
public sealed class SC_shakeCamera : Component
{
    const float Lasts = 0.1f, Strength = 0.005f;

    static double s_end;
    static float s_intensity;

    public static void shakeCamera(float intensity) => (s_intensity, s_end) = (intensity, Clock.Time + Lasts);

    protected override void OnFrame()
    {
        if (s_end == 0 || Camera.Main is not { } camera)
            return;
        bool isOver = Clock.Time >= s_end;
        camera.Viewport = isOver ? new(0, 0, 1, 1) : new(Shift(), Shift(), 1, 1);
        if (isOver)
            s_end = 0;

        static float Shift() => Strength * (s_intensity * Maths.Random(0f, 1f) - 1);
    }
}

public static class CameraHelper
{
    /// What a camera sees, in the size of the window.
    public static Texture Screenshot(Camera camera) => camera.Picture(Screen.Width, Screen.Height);
}
