namespace Willowgate;

/// <summary>On the hero's sign: moves it and the sign of his target sideways while they would cover each other, and that of his target also
/// while it would cover his face. Without a target the nearest boss counts as one. No other signs are compared.</summary>
public sealed class SignSpacing : Component
{
    /// <summary>In interface units, and interface units per second.</summary>
    const float Gap = 8, Speed = 500;

    /// <summary>So far below the face a target's sign begins to go aside.</summary>
    const float Approach = 40;

    /// <summary>The signs swap sides only when the target is so far on the other side, not while
    /// the hero stands below or above it.</summary>
    const float SideBias = 10;

    HUDHead _own = null!;
    HUDHead? _other;

    /// <summary>Beside a new target both signs are in their places at once.</summary>
    bool _isNew;

    /// <summary>1 while the target's sign goes to the right, else -1.</summary>
    int _side = 1;

    protected override void OnCreated() => _own = Owner.Get<HUDHead>()!;

    protected override void OnDisabled() => Follow(null);

    protected override void OnFrame()
    {
        Follow(((GameGlobalData.instance.seleteCharacter ?? NearestBoss())?.mBind as UIBind)?.Head);
        float own = 0;
        if (_other is { Owner.ActiveInScene: true } other && Camera.Main is { } camera)
            own = MakeRoom(other, UIBind.OnScreen(other.Owner.Parent!.WorldPosition - Owner.Parent!.WorldPosition, camera.Owner));
        else
            Slide(_other?.Owner, 0);
        Slide(Owner, own);
        _isNew = false;
    }

    MonsterBase? NearestBoss()
    {
        MonsterBase? nearest = null;
        float least = float.PositiveInfinity;
        foreach (var monster in MonsterManager.instance.All)
            if (!monster.m_bDead && MonsterBase.IsBoss(monster.m_info)
                && Vector3.DistanceSquared(monster.Owner.Position, _own.Owner.WorldPosition) is var distance && distance < least)
                (nearest, least) = (monster, distance);
        return nearest;
    }

    void Follow(HUDHead? other)
    {
        if (other == _other)
            return;
        _other.Live()?.Owner.Position = default;
        (_other, _side, _isNew) = (other, 1, other is not null);
    }

    /// <summary>Moves the target's sign, whose place is so far away, and returns where the hero's has to go.</summary>
    float MakeRoom(HUDHead other, Vector2 away)
    {
        if (Math.Abs(away.X) > SideBias)
            _side = Math.Sign(away.X);
        float top = away.Y + other.Extent.Y, outwards = away.X * _side;
        float overlap = away.Y < _own.Extent.Y && top > 0 ? Math.Max(_own.Extent.X + other.Extent.X + Gap - outwards, 0) : 0;
        bool isNearFace = FaceArea.IsCovered(away, other.Extent + new Vector2(0, Approach));
        float aside = isNearFace ? FaceArea.Room(other.Extent.X) - outwards : 0;
        float others = MathF.Ceiling(Math.Max(overlap / 2, aside)) * _side;
        // It never slides across the face.
        if (FaceArea.IsCovered(away with { X = away.X + other.Owner.Position.X }, other.Extent))
            other.Owner.Position = new(others, 0, 0);
        Slide(other.Owner, others);
        return -MathF.Round(Math.Max(overlap - Math.Abs(others), 0)) * _side;
    }

    void Slide(SceneObject? sign, float to)
    {
        if (sign is not null && sign.Position.X != to)
            sign.Position = new(_isNew ? to : Maths.Towards(sign.Position.X, to, Speed * Clock.Delta), 0, 0);
    }
}
