namespace Willowgate;

/// On the hero's sign: moves it and the sign of his target sideways while they would cover each other. No other signs are compared.
public sealed class SignSpacing : Component
{
    /// In interface units, and interface units per second.
    const float Gap = 8, Speed = 500;

    /// A target this little to the left still counts as right, so that the signs do not swap sides while the hero stands below or above it.
    const float SideBias = 10;

    /// The hero's head, below his sign.
    const float HeadHalfWidth = 36, HeadHeight = 150;

    HUDHead _own = null!;
    HUDHead? _other;

    protected override void OnCreated() => _own = Owner.Get<HUDHead>()!;

    protected override void OnDisabled() => Follow(null);

    protected override void OnFrame()
    {
        Follow((GameGlobalData.instance.seleteCharacter?.mBind as UIBind)?.Head);
        float shift = 0, aside = 0;
        if (_other is { Owner.ActiveInScene: true } other && Camera.Main is { } camera)
            (shift, aside) = (Shift(other, camera.Owner), Aside(other, camera.Owner));
        float others = Math.Abs(aside) > Math.Abs(shift) ? aside : shift;
        if (shift == -Owner.Position.X && (_other is null || _other.Owner.Position.X == others))
            return;
        Slide(Owner, -shift);
        if (_other is not null)
            Slide(_other.Owner, others);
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

    /// How far to the right the sign of a target below the hero has to go, so that it does not cover his face.
    float Aside(HUDHead other, SceneObject view)
    {
        var offset = (other.Owner.Parent!.WorldPosition - Owner.Parent!.WorldPosition) / UIBind.Scale;
        float right = Vector3.Dot(offset, view.Right), up = Vector3.Dot(offset, view.Up), room = HeadHalfWidth + other.Extent.X + Gap;
        return up >= 0 || up + other.Extent.Y <= -HeadHeight || Math.Abs(right) >= room
            ? 0
            : MathF.Round((right < -SideBias ? -room : room) - right);
    }

    static void Slide(SceneObject sign, float to) => sign.Position = new(Maths.Towards(sign.Position.X, to, Speed * Clock.Delta), 0, 0);
}
