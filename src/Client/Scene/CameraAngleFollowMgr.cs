namespace Willowgate;

/// <summary>The map camera. It follows the hero and stops at the map's edge, so he is not always centred.</summary>
public sealed class CameraAngleFollowMgr : Component
{
    /// <summary>The camera's distance behind its target.</summary>
    internal const float Behind = 3;

    const int HudLayer = 5;

    Camera _camera = null!;
    Camera? _hudCamera;
    SceneObject? _target;
    int _savedMask;
    CameraShake _shake;

    protected override void OnCreated()
    {
        _camera = Owner.GetOrAdd<Camera>();
        ListenAlways(SceneEventManager.instance, SceneEventEnum.Camera_Shake, ShakeStart);
        ListenAlways(SceneEventManager.instance, SceneEventEnum.Camera_Gray, Gray);
        ListenAlways(() => ref EventDeleManager.instance.uiEventEnum, ChangeSystemSetting);
    }

    /// <summary>Follows this object from now on.</summary>
    public void SetTag(SceneObject target)
    {
        _target = target;
        if (_savedMask != 0)
            (_camera.Mask, _savedMask) = (_savedMask, 0);
        _camera.Orthographic = true;
        (_camera.Near, _camera.Far) = (-100, 100);
        Owner.Angles = new(-GroundView.Tilt, 180, 180);
        ShowHudCamera();
        Zoom();
        Follow();
    }

    /// <summary>Shows only the ground until the next `SetTag`, so that the new map's units do not appear on the old ground.</summary>
    internal void LeaveMap()
    {
        if (_savedMask != 0)
            return;
        (_savedMask, _camera.Mask) = (_camera.Mask, 1 << MapGround.GroundLayer);
        if (_hudCamera.Live() is { } hudCamera)
            hudCamera.Enabled = false;
    }

    /// <summary>Shakes for `ms` milliseconds, with `range` per cent of the usual strength.</summary>
    public void ShakeStart(int ms, int range) => _shake = new(ms, range);

    protected override void OnLate() => Follow();

    void Follow()
    {
        if (_target.Live() is not { } target)
            return;
        var map = MapControl.Instance;
        var half = GroundView.Half(_camera);
        var middle = GroundView.Middle(target.WorldPosition, half, map.GetWidth, map.GetHeight);
        if (MapGround.Current is { } ground && !ground.CanShow(GroundView.Seen(Owner), middle, half))
            return;
        Owner.WorldPosition = new Vector3(middle.X, Define.cameraSkewingY, middle.Y - GroundView.Ahead) + _shake.Offset();
    }

    /// <summary>A second camera draws names and bars last, above all models.</summary>
    void ShowHudCamera()
    {
        if (_hudCamera.Live() is { } known)
        {
            known.Enabled = true;
            return;
        }
        _camera.Mask &= ~(1 << HudLayer);
        _hudCamera = new SceneObject("HUD", Owner).Add<Camera>();
        _hudCamera.CopyFrom(_camera);
        (_hudCamera.Clear, _hudCamera.Mask, _hudCamera.Order) = (Clear.Depth, 1 << HudLayer, _camera.Order + 0.5f);
    }

    void Zoom()
    {
        _camera.Size = float.Lerp(Define.minSize, Define.maxSize, LocallySaveFile.instance.MapScale);
        if (_hudCamera.Live() is { } hudCamera)
            hudCamera.Size = _camera.Size;
    }

    void Gray(bool on) => _camera.Saturation = on ? 0 : 1;

    void ChangeSystemSetting(int setting)
    {
        if (setting == UIEventEnum.MapScale)
            Zoom();
    }
}
