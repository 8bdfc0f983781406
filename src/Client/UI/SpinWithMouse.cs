namespace Willowgate;

/// Rotates a figure about its vertical axis while it is dragged.
public sealed class SpinWithMouse : Component, IPointer
{
    public SceneObject? target;

    /// Degrees per unit dragged.
    public float speed = 0.5f;

    public bool TakesDrags => true;

    public void OnPointer(in PointerEvent e)
    {
        if (e.Kind == PointerKind.Drag)
            target.Live()?.Turn(new(0, -e.Delta.X * speed, 0));
    }
}
