namespace Willowgate;

/// The view of the map. It goes with the hero and stops at the map's rim, so he is not always in the middle of it.
public sealed class CameraAngleFollowMgr : Component
{
    /// The camera stands so far back from the one it follows.
    internal const float Behind = 3;

    const int SignLayer = 5;
    const float ShakeInterval = 0.03f;

    Camera _camera = null!;
    Camera? _signs;
    SceneObject? _target;
    int _seen;
    double _shakeEnd, _nextShake;
    float _shakeRange;
    Vector3 _shake;

    protected override void OnCreated()
    {
        _camera = Owner.GetOrAdd<Camera>();
        ListenAlways(SceneEventManager.instance, SceneEventEnum.Camera_Shake, ShakeStart);
        ListenAlways(SceneEventManager.instance, SceneEventEnum.Camera_Gray, Gray);
        ListenAlways(() => ref EventDeleManager.instance.uiEventEnum, ChangeSystemSetting);
    }

    /// Follows this object from now on.
    public void SetTag(SceneObject target)
    {
        _target = target;
        if (_seen != 0)
            (_camera.Mask, _seen) = (_seen, 0);
        (_camera.Orthographic, _camera.Near, _camera.Far) = (true, -100, 100);
        Owner.Angles = new(-GroundView.Tilt, 180, 180);
        ShowSigns();
        Zoom();
        Follow();
    }

    /// Until somebody else is followed only the ground is seen: whoever comes to the next map does not yet stand on this one.
    internal void LeaveMap()
    {
        if (_seen != 0)
            return;
        (_seen, _camera.Mask) = (_camera.Mask, 1 << MapGround.GroundLayer);
        if (_signs.Live() is { } signs)
            signs.Enabled = false;
    }

    /// Trembles for so long, by `range` hundredths of the usual strength.
    public void ShakeStart(int ms, int range)
    {
        (_shakeEnd, _nextShake) = (Clock.Time + ms / 1000.0, Clock.Time + ShakeInterval);
        (_shakeRange, _shake) = (range * 0.01f, default);
    }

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
        Owner.WorldPosition = new Vector3(middle.X, Define.cameraSkewingY, middle.Y - GroundView.Ahead) + Shake();
    }

    Vector3 Shake()
    {
        if (Clock.Time >= _shakeEnd)
            return default;
        if (Clock.Time >= _nextShake)
        {
            _nextShake += ShakeInterval;
            _shake = new Vector3(Maths.Random(0f, 0.02f), Maths.Random(0f, 0.02f), Maths.Random(0f, 0.02f)) * _shakeRange;
        }
        return _shake;
    }

    /// Names and bars stand above all figures: a second camera draws them last.
    void ShowSigns()
    {
        if (_signs.Live() is { } known)
        {
            known.Enabled = true;
            return;
        }
        _camera.Mask &= ~(1 << SignLayer);
        _signs = new SceneObject("HUD", Owner).Add<Camera>();
        _signs.CopyFrom(_camera);
        (_signs.Clear, _signs.Mask, _signs.Order) = (Clear.Depth, 1 << SignLayer, _camera.Order + 0.5f);
    }

    void Zoom()
    {
        _camera.Size = float.Lerp(Define.minSize, Define.maxSize, LocallySaveFile.instance.MapScale);
        if (_signs.Live() is { } signs)
            signs.Size = _camera.Size;
    }

    void Gray(bool on) => _camera.Saturation = on ? 0 : 1;

    void ChangeSystemSetting(int setting)
    {
        if (setting == UIEventEnum.MapScale)
            Zoom();
    }
}
