using System.Runtime.CompilerServices;

namespace Willowgate;

/// <summary>How a figure is rendered.</summary>
public enum Surface { Own, SeeThrough, Outline }

/// <summary>What determines a figure's materials: the surface, a condition's material (empty without one) and a tint.</summary>
readonly record struct Skin(Surface Surface, string Status, Vector4? Tint)
{
    const float SeeThroughAlpha = 0.5f;

    /// <summary>How much of a tint is left on top of the figure's own colours.</summary>
    const float TintStrength = 0.45f;

    /// <summary>The colour of an outline.</summary>
    static readonly Vector4 s_edge = Maths.Color("#FFE9B0");

    /// <summary>Equal skins share their materials, which live as long as the original material.</summary>
    static readonly ConditionalWeakTable<Material, Dictionary<Skin, Material>> s_cache = [];

    public List<Material> On(List<Material> own)
    {
        if (this == default(Skin) with { Status = "" })
            return own;
        var worn = new List<Material>(own.Count);
        foreach (var material in own)
            worn.Add(On(material));
        return worn;
    }

    /// <summary>Glows stay as they are.</summary>
    Material On(Material own)
    {
        if (own.Kind is not (MaterialKind.Lit or MaterialKind.Plain))
            return own;
        var made = s_cache.GetOrCreateValue(own);
        if (!made.TryGetValue(this, out var worn))
            made[this] = worn = Make(own);
        return worn;
    }

    Material Make(Material own)
    {
        // A 2D figure needs its texture: it takes only colours, and is see-through instead of an outline.
        bool isFlat = own.Kind == MaterialKind.Plain;
        var status = (Status.Length > 0 ? Assets.Load<Material>(Status) : null) ?? own;
        var made = (isFlat ? own : status).Copy();
        made.Color = status.Color * Vector4.Lerp(Vector4.One, Tint ?? Vector4.One, TintStrength);
        if (isFlat)
            made.Alpha = Surface == Surface.Own ? 1 : SeeThroughAlpha;
        else if (Surface == Surface.SeeThrough)
            (made.Kind, made.Alpha) = (MaterialKind.SeeThrough, SeeThroughAlpha);
        else if (Surface == Surface.Outline)
            (made.Kind, made.Color) = (MaterialKind.Outline, made.Color * s_edge);
        return made;
    }
}
