namespace Engine;

/// <summary>A billboard: gives its object the main camera's rotation.</summary>
public sealed class FaceCamera : Component
{
    protected override void OnLate()
    {
        if (Camera.Main is { } camera)
            Owner.WorldRotation = camera.Owner.WorldRotation;
    }
}
