namespace Willowgate;

/// <summary>A held weapon. It glows when strengthened enough, and has a second material when it has enough stars.</summary>
public sealed class Weapon : Attachment
{
    /// <summary>The glow shows above this strengthening level.</summary>
    public const int LEVEL = 7;

    /// <summary>The second material shows above so many stars.</summary>
    const int MaxPlainStars = 9;

    /// <summary>Appended to the name of the weapon's own material.</summary>
    const string PreciousSuffix = "01";

    bool _mayGlow = true;

    /// <summary>The strengthening level, and the stars (ten per quality grade).</summary>
    public int m_level, m_start;

    private protected override ResourceType Kind => ResourceType.DownWeaponRes;

    internal bool IsPrecious => IsPreciousWith(m_start);

    internal static bool IsPreciousWith(int stars) => stars > MaxPlainStars;

    /// <summary>The material is swapped only here, at load: later the mesh may wear that of a condition.</summary>
    internal override void Show()
    {
        ShowGlow(_mayGlow);
        if (IsPrecious && resObj?.Get<MeshRenderer>() is { Shared: [{ Name.Length: > 0 } own] } mesh
            && !own.Name.EndsWith(PreciousSuffix, StringComparison.Ordinal)
            && Assets.Load<Material>(own.Name + PreciousSuffix) is { } precious)
            mesh.Shared = [precious];
    }

    /// <summary>Takes the strengthening level of the hero's weapon.</summary>
    public void CheckStrong()
    {
        m_level = MainCharacter.instance?.controller?.m_info.m_weaponStrong ?? 0;
        ShowGlow(_mayGlow);
    }

    internal void ShowGlow(bool on)
    {
        _mayGlow = on;
        resObj?.Child("glow")?.Active = on && m_level > LEVEL;
    }
}

/// <summary>A weapon in a window: it may glow, but has no particles.</summary>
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
