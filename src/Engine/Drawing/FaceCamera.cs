namespace Engine;

/// Turns its object as the main camera is turned: signs read upright.
public sealed class FaceCamera : Component
{
    protected override void OnLate()
    {
        if (Camera.Main is { } camera)
            Owner.WorldRotation = camera.Owner.WorldRotation;
    }
}
