namespace Willowgate;

/// What a figure holds. A strong one glows, a precious one is painted in other colours.
public sealed class Weapon : Attachment
{
    /// Beyond these it shows.
    public const int LEVEL = 7;
    const int MaxPlainStars = 9;

    /// The other colours of a weapon are called like its own, and this.
    const string PreciousSuffix = "01";

    bool _mayGlow = true;

    /// How often it was strengthened, and its stars with ten for each step of quality.
    public int m_level, m_start;

    private protected override ResourceType Kind => ResourceType.DownWeaponRes;

    internal bool IsPrecious => IsPreciousWith(m_start);

    internal static bool IsPreciousWith(int stars) => stars > MaxPlainStars;

    /// The material is swapped only here, at load: later the mesh may wear that of a condition.
    internal override void Show()
    {
        ShowGlow(_mayGlow);
        if (IsPrecious && resObj?.Get<MeshRenderer>() is { Shared: [{ Name.Length: > 0 } own] } mesh
            && !own.Name.EndsWith(PreciousSuffix, StringComparison.Ordinal)
            && Assets.Load<Material>(own.Name + PreciousSuffix) is { } precious)
            mesh.Shared = [precious];
    }

    internal void ShowGlow(bool on)
    {
        _mayGlow = on;
        resObj?.Child("glow")?.Active = on && m_level > LEVEL;
    }
}

/// What a figure in a window holds: it may glow, but without sparks.
public sealed class PlayerWeapon : Attachment
{
    public int m_strongLevel;

    private protected override ResourceType Kind => ResourceType.DownWeaponRes;

    internal override void Show()
    {
        if (resObj is not { } model)
            return;
        model.Child("glow")?.Active = m_strongLevel > Weapon.LEVEL;
        PlayerModel.HideGameObjRenderQueue(model);
    }
}
