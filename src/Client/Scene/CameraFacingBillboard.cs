namespace Willowgate;

/// <summary>Hides its children while the camera is far away.</summary>
public sealed class CameraFacingBillboard : Component
{
    public float distanceThreshold = 20;

    /// <summary>Only these are shown again: others were hidden by other code.</summary>
    readonly List<SceneObject> _hidden = [];
    bool _isFar;

    protected override void OnFrame() => SetFar(Camera.Main is { } camera && (camera.Mask & 1 << Owner.Layer) != 0
        && Vector3.Distance(Owner.WorldPosition, camera.Owner.WorldPosition) > distanceThreshold);

    void SetFar(bool isFar)
    {
        if (isFar == _isFar)
            return;
        _isFar = isFar;
        for (int i = 0; isFar && i < Owner.ChildCount; i++)
            if (Owner.Child(i).Active)
                _hidden.Add(Owner.Child(i));
        foreach (var child in _hidden)
            child.Live()?.Active = !isFar;
        if (!isFar)
            _hidden.Clear();
    }
}
