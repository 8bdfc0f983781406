namespace Engine;

/// A billboard: gives its object the main camera's rotation.
public sealed class FaceCamera : Component
{
    protected override void OnLate()
    {
        if (Camera.Main is { } camera)
            Owner.WorldRotation = camera.Owner.WorldRotation;
    }
}
