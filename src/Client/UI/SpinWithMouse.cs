namespace Willowgate;

/// <summary>Rotates a figure about its vertical axis while it is dragged.</summary>
public sealed class SpinWithMouse : Component, IPointer
{
    public SceneObject? target;

    /// <summary>Degrees per unit dragged.</summary>
    public float speed = 0.5f;

    public bool TakesDrags => true;

    public void OnPointer(in PointerEvent e)
    {
        if (e.Kind == PointerKind.Drag)
            target.Live()?.Turn(new(0, -e.Delta.X * speed, 0));
    }
}
