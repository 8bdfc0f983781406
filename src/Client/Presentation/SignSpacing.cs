namespace Willowgate;

/// On the hero's sign: moves it and the sign of his target sideways while they would cover each other. No other signs are compared.
public sealed class SignSpacing : Component
{
    /// In interface units, and interface units per second.
    const float Gap = 8, Speed = 500;

    /// A target this little to the left still counts as right, so that the signs do not swap sides while the hero stands below or above it.
    const float SideBias = 10;

    HUDHead _own = null!;
    HUDHead? _other;

    protected override void OnCreated() => _own = Owner.Get<HUDHead>()!;

    protected override void OnDisabled() => Follow(null);

    protected override void OnFrame()
    {
        Follow((GameGlobalData.instance.seleteCharacter?.mBind as UIBind)?.Head);
        float shift = _other is { Owner.ActiveInScene: true } other && Camera.Main is { } camera ? Shift(other, camera.Owner) : 0;
        if (shift == -Owner.Position.X && (_other is null || _other.Owner.Position.X == shift))
            return;
        Slide(Owner, -shift);
        if (_other is not null)
            Slide(_other.Owner, shift);
    }

    void Follow(HUDHead? other)
    {
        if (other == _other)
            return;
        _other.Live()?.Owner.Position = default;
        _other = other;
    }

    /// How far to the right the other sign has to go: half of the overlap.
    float Shift(HUDHead other, SceneObject view)
    {
        var offset = (other.Owner.Parent!.WorldPosition - Owner.Parent!.WorldPosition) / UIBind.Scale;
        float right = Vector3.Dot(offset, view.Right), up = Vector3.Dot(offset, view.Up), room = _own.Extent.X + other.Extent.X + Gap;
        if (up >= _own.Extent.Y || -up >= other.Extent.Y || Math.Abs(right) >= room)
            return 0;
        return MathF.Round(((right < -SideBias ? -room : room) - right) / 2);
    }

    static void Slide(SceneObject sign, float to) => sign.Position = new(Maths.Towards(sign.Position.X, to, Speed * Clock.Delta), 0, 0);
}
