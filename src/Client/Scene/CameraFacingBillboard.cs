namespace Willowgate;

/// Hides its children while the camera is far away.
public sealed class CameraFacingBillboard : Component
{
    public float distanceThreshold = 20;

    protected override void OnFrame()
    {
        if (Camera.Main is not { } camera)
            return;
        bool isNear = Vector3.Distance(Owner.WorldPosition, camera.Owner.WorldPosition) <= distanceThreshold;
        for (int i = 0; i < Owner.ChildCount; i++)
            Owner.Child(i).Active = isNear;
    }
}
