namespace Willowgate;

/// <summary>A camera for cutscenes that keeps an offset from its target and looks at it.</summary>
public abstract class SideCamera : Component
{
    public SceneObject? target;

    /// <summary>How fast it follows; 0 = no smoothing.</summary>
    public float dampSpeed;

    Vector3? _smooth;

    /// <summary>From the target to the camera, and to the point that it looks at.</summary>
    protected abstract (Vector3 Away, Vector3 Look) Place { get; }

    public virtual void SetTag(SceneObject followed) => (target, _smooth) = (followed, null);

    protected override void OnLate()
    {
        if (target.Live() is not { } followed)
            return;
        var at = followed.WorldPosition;
        _smooth = _smooth is { } last && dampSpeed > 0 ? Maths.Lerp(last, at, Clock.Delta * dampSpeed) : at;
        var (away, look) = Place;
        Owner.WorldPosition = _smooth.Value + away;
        Owner.LookAt(_smooth.Value + look);
    }
}

public enum cameraState { angle_of_view, angle_of_view_two }

/// <summary>Looks from beside and above, nearer or farther. The keys A and B choose the view, C zooms in.</summary>
public sealed class CameraFollow : SideCamera
{
    const float Nearest = 2, Farthest = 8, StartLength = 4, HighViewRise = 4;
    const float ResetSeconds = 2;
    const int InterfaceLayer = 5;

    /// <summary>The second view looks from higher up, and does not zoom.</summary>
    public cameraState cur_cameraState;

    float _length, _down;
    double _resetStart = double.NaN;
    CameraShake _shake;

    protected override (Vector3, Vector3) Place => (GameDefaultSet.s_cameraDir * _length - new Vector3(0, _down, 0), new(0, 1, 0));

    protected override void OnEnabled() => SetView(cur_cameraState);

    protected override void OnStart()
    {
        ListenAlways(SceneEventManager.instance, SceneEventEnum.Camera_Zoom, Zoom);
        ListenAlways(SceneEventManager.instance, SceneEventEnum.Camera_Gray, Gray);
    }

    protected override void OnLate()
    {
        base.OnLate();
        if (target.Live() is not null)
            Owner.WorldPosition += _shake.Offset();
    }

    /// <summary>Also adds a camera that draws the names above all models.</summary>
    public override void SetTag(SceneObject followed)
    {
        base.SetTag(followed);
        var names = Owner.GetChildSafe("nameCamera").GetOrAdd<Camera>();
        names.FieldOfView = Owner.GetOrAdd<Camera>().FieldOfView;
        names.Clear = Clear.Depth;
        names.Mask = 1 << InterfaceLayer;
        names.Order = -0.5f;
    }

    public void Gray(bool on) => Owner.Get<Camera>()?.Saturation = on ? 0 : 1;

    /// <summary>Shakes for `ms` milliseconds, with `range` per cent of the usual strength.</summary>
    public void ShakeStart(int ms, int range) => _shake = new(ms, range);

    void SetView(cameraState view)
    {
        cur_cameraState = view;
        (_length, _down) = (StartLength, view == cameraState.angle_of_view ? 0 : -HighViewRise);
    }

    /// <summary>Moves closer by `length`; close up it also looks less steeply.</summary>
    public void Zoom(float length)
    {
        if (cur_cameraState != cameraState.angle_of_view)
            return;
        _resetStart = double.NaN;
        _length = Math.Clamp(_length - length, Nearest, Farthest);
        _down = float.Lerp(3, 0, Math.Clamp((_length - 6) / 10, 0, 1));
    }

    /// <summary>Moves back to the greatest distance.</summary>
    public void ResetCamera()
    {
        if (_length != Farthest && double.IsNaN(_resetStart))
            _resetStart = Clock.Time;
    }

    protected override void OnFrame()
    {
        if (Input.WentDown(Key.A))
            SetView(cameraState.angle_of_view);
        if (Input.WentDown(Key.B))
            SetView(cameraState.angle_of_view_two);
        if (Input.WentDown(Key.C))
            Zoom(Farthest);
        if (double.IsNaN(_resetStart))
            return;
        float share = (float)(Clock.Time - _resetStart) / ResetSeconds;
        _length = share < 1 ? float.Lerp(_length, Farthest, share) : Farthest;
        if (share >= 1)
            _resetStart = double.NaN;
    }
}

/// <summary>Moves a camera, the main one unless another is set, behind and above an object, its own unless another is set.</summary>
public sealed class Tool_CameraFlow : Component
{
    public float distance = 12.6f, heightOffset = 1.2f, fov = 39, viewAngle = 36, yAngle, dampSpeed = 5;
    public Camera? targetCamera;
    public SceneObject? target;

    Vector3? lastTargetPosition;

    protected override void OnStart()
    {
        targetCamera ??= Camera.Main;
        target ??= Owner;
    }

    protected override void OnLate()
    {
        if (targetCamera.Live() is not { } camera || target.Live() is not { } followed)
            return;
        var at = followed.WorldPosition;
        at = lastTargetPosition is { } last ? Maths.Lerp(last, at, Math.Clamp(Clock.Delta * dampSpeed, 0, 1)) : at;
        lastTargetPosition = at;
        var (sin, cos) = MathF.SinCos(viewAngle * MathF.PI / 180);
        var (side, back) = MathF.SinCos(yAngle * MathF.PI / 180);
        camera.Owner.WorldPosition = at + new Vector3(-cos * side * distance, heightOffset + sin * distance, -cos * back * distance);
        camera.Owner.LookAt(at + new Vector3(0, heightOffset, 0));
        (camera.Orthographic, camera.FieldOfView) = (false, fov);
    }
}

/// <summary>A second camera at the same position as the main one: it draws its layers over the finished picture.</summary>
public sealed class OtherCamera : Component
{
    public SceneObject? target;

    public void OnInit(SceneObject followed)
    {
        target = followed;
        var camera = Owner.GetOrAdd<Camera>();
        camera.Orthographic = true;
        camera.Clear = Clear.Depth;
        (camera.Near, camera.Far) = (-10, 10);
        camera.Order = -0.7f;
        camera.Size = Camera.Main?.Size ?? camera.Size;
        Owner.ResetPose();
    }
}

/// <summary>Letterboxes the picture to 16:9.</summary>
public sealed class ControllingCameraAspectScript : Component
{
    const float AspectRatio = 16f / 9;

    protected override void OnStart()
    {
        float share = Screen.Width / (float)Screen.Height / AspectRatio;
        Owner.Get<Camera>()!.Viewport = share < 1 ? new(0, (1 - share) / 2, 1, share) : new((1 - 1 / share) / 2, 0, 1 / share, 1);
    }
}

/// <summary>Shakes the picture of the main camera within its window.</summary>
public sealed class SC_shakeCamera : Component
{
    const float DurationSeconds = 0.1f, Strength = 0.005f;

    static double s_end;
    static float s_intensity;

    public static void shakeCamera(float intensity) => (s_intensity, s_end) = (intensity, Clock.Time + DurationSeconds);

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

/// <summary>Shakes the view some time after its scene has started.</summary>
public sealed class shakecameraControl : Component
{
    public float StartTime = 2, shaketime = 2, shakeInt = 5;

    float _time;

    protected override void OnFrame()
    {
        _time += Clock.Delta;
        if (_time >= StartTime + shaketime)
            Enabled = false;
        else if (_time >= StartTime)
            SC_shakeCamera.shakeCamera(shakeInt);
    }
}

public static class CameraHelper
{
    /// <summary>What a camera sees, in the size of the window.</summary>
    public static Texture Screenshot(Camera camera) => camera.Picture(Screen.Width, Screen.Height);
}
