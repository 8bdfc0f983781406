namespace Willowgate;

/// <summary>Where a person's face is on the screen: below the foot of his sign. What floats over others leaves that of the hero in sight.
/// Distances are interface units, to the right and up.</summary>
static class FaceArea
{
    const float HalfWidth = 36, Height = 110, Gap = 8;

    static HUDHead? HeroHead => (MainCharacter.instance?.controller.mBind as UIBind)?.Head;
    static SceneObject? HeroSign => HeroHead?.Owner.Parent;

    /// <summary>How far from the middle of the face the middle of something so wide must stay.</summary>
    internal static float Room(float halfWidth) => HalfWidth + halfWidth + Gap;

    /// <summary>Whether a sign covers the face. `away` is its foot, seen from that of his own sign; `extent` is
    /// half its width, and its height.</summary>
    internal static bool IsCovered(Vector2 away, Vector2 extent) =>
        away.Y < 0 && away.Y + extent.Y > -Height && Math.Abs(away.X) < Room(extent.X);

    /// <summary>Whether a sign with this foot covers the hero's face.</summary>
    internal static bool IsHeroCovered(Vector3 foot, Vector2 extent, SceneObject view) => HeroSign is { } own
        && IsCovered(UIBind.OnScreen(foot - own.WorldPosition, view), extent);

    /// <summary>Whether something with this foot lies on a person's face or, if that counts, on his sign. `extent`:
    /// half its width, and its height.</summary>
    internal static bool IsOn(HUDHead person, Vector3 foot, Vector2 extent, SceneObject view, bool withSign)
    {
        var (own, size) = (person.Owner, person.Extent);
        var away = UIBind.OnScreen(foot - own.WorldPosition, view);
        bool isOnSign = Math.Abs(away.X) < extent.X + size.X && away.Y < size.Y && away.Y + extent.Y > 0;
        return (withSign && isOnSign) || IsCovered(away with { X = away.X + own.Position.X }, extent);
    }

    internal static bool IsOnHero(Vector3 foot, Vector2 extent, SceneObject view) =>
        HeroHead is { } hero && IsOn(hero, foot, extent, view, withSign: true);

    /// <summary>How far to the right a number must start, so that it rises beside the hero's face and sign. `way` is all that
    /// it crosses, seen from its place.</summary>
    internal static float Detour(Vector3 place, Rect way)
    {
        if (HeroHead is not { Owner.Parent: { } sign, Extent: var extent } || Camera.Main is not { } camera)
            return 0;
        var away = UIBind.OnScreen(place - sign.WorldPosition, camera.Owner);
        if (away.Y + way.Y >= extent.Y || away.Y + way.Top <= -Height)
            return 0;
        float room = extent.X + Gap, toRight = room - away.X - way.X, toLeft = room + away.X + way.Right;
        return toRight <= 0 || toLeft <= 0 ? 0 : toRight <= toLeft ? toRight : -toLeft;
    }

    /// <summary>How visible a number is when the hero walks into it: from 0, on his face, to 1, beside it.
    /// `middle` is seen from the place.</summary>
    internal static float Sight(Vector3 place, Vector2 middle, Vector2 halfSize)
    {
        if (HeroSign is not { } sign || Camera.Main is not { } camera)
            return 1;
        var away = UIBind.OnScreen(place - sign.WorldPosition, camera.Owner) + middle + new Vector2(0, Height / 2);
        var gap = Vector2.Abs(away) - halfSize - new Vector2(HalfWidth, Height / 2);
        return Math.Clamp(Math.Max(gap.X, gap.Y) / Gap, 0, 1);
    }
}
