using System.Collections;

namespace Willowgate;

/// <summary>Faces a camera; with `z` it keeps its own depth in the point that it looks at. `x` and `y` have no effect.</summary>
public sealed class Tool_Billboard : Component
{
    public Camera? cameraToLookAt;
    public bool x, y = true, z;

    protected override void OnStart() => cameraToLookAt ??= Camera.Main;

    protected override void OnFrame()
    {
        if (cameraToLookAt.Live()?.Owner.WorldPosition is { } point)
            Owner.LookAt(z ? point with { Z = Owner.WorldPosition.Z } : point);
    }
}

/// <summary>A tool that takes a step every `frequency` seconds until it is finished.</summary>
public abstract class SteppingTool : Component
{
    public float frequency = 0.05f;

    Routine? _steps;

    /// <summary>Starts or restarts it.</summary>
    public void start_animation()
    {
        _steps?.Stop();
        _steps = Run(Steps());
    }

    protected abstract bool TryStep();

    IEnumerator Steps()
    {
        var wait = Wait.Seconds(frequency);
        while (TryStep())
            yield return wait;
    }
}

/// <summary>Looks at an object, once started; with `y` it turns only about the vertical axis. `x`,
/// `z` and `sound` have no effect.</summary>
public sealed class Tool_LookAt : SteppingTool
{
    public SceneObject? lookAtObject;
    public Sound? sound;
    public bool x, y = true, z;

    protected override bool TryStep()
    {
        if (lookAtObject.Live()?.WorldPosition is not { } point)
            return false;
        Owner.LookAt(y ? point with { Y = Owner.WorldPosition.Y } : point);
        return true;
    }
}

/// <summary>Turns by `angle` at each step.</summary>
public sealed class Tool_Rotate : SteppingTool
{
    public Vector3 angle;
    public bool isEnabled = true;

    protected override void OnStart()
    {
        if (angle != Vector3.Zero)
            start_animation();
    }

    protected override bool TryStep()
    {
        if (isEnabled)
            Owner.Turn(angle);
        return isEnabled;
    }
}

/// <summary>Circles an object and looks at it.</summary>
public sealed class Tool_RotateAround : SteppingTool
{
    public SceneObject? lookAtObject;
    public Vector3 axis = Vector3.UnitY;
    public float angle = 1;
    public bool isEnabled = true;

    protected override void OnStart() => start_animation();

    protected override bool TryStep()
    {
        if (!isEnabled || lookAtObject.Live()?.WorldPosition is not { } centre)
            return false;
        Owner.LookAt(centre);
        Owner.TurnAround(centre, axis, angle * Clock.Delta);
        return true;
    }
}

/// <summary>Spins about the vertical axis.</summary>
public sealed class Rotate : Component
{
    const float DegreesPerSecond = 100;

    protected override void OnFrame() => Owner.Angles += new Vector3(0, DegreesPerSecond * Clock.Delta, 0);
}

/// <summary>A drag on its object spins the target, or the object itself, about the parent's vertical axis.</summary>
public sealed class SpinWith3DWorld : Component, IPointer
{
    const float DegreesPerUnit = -0.5f;

    public SceneObject? target;
    public float speed = 1;

    bool IPointer.TakesDrags => true;

    void IPointer.OnPointer(in PointerEvent e)
    {
        var spun = target.Live() ?? Owner;
        if (e.Kind == PointerKind.Drag)
            spun.Rotation = Maths.Rotation(new(0, e.Delta.X * DegreesPerUnit * speed, 0)) * spun.Rotation;
    }
}
