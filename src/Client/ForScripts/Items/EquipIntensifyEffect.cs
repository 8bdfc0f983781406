namespace Willowgate;

/// <summary>The glow on the cell of strengthened equipment: one for each cell, and one for each item.</summary>
public sealed class EquipIntensifyEffect : RoleStore<EquipIntensifyEffect>
{
    const int FirstGlowLevel = 3, LevelsPerGlow = 2, Glows = 3;

    readonly Dictionary<long, (EffectHolder Holder, SceneObject Glow)> _glows = [];

    /// <summary>Replaces the glow of that object by the one for this level, or by none.</summary>
    public static SceneObject? Show(int level, SceneObject parent)
    {
        if (level >= FirstGlowLevel)
            return parent.GetOrAdd<EffectHolder>().Place($"ui_qianghua_{Math.Min((level - FirstGlowLevel) / LevelsPerGlow + 1, Glows)}");
        parent.Get<EffectHolder>()?.Remove();
        return null;
    }

    /// <summary>Null when nothing was added: the level has no glow, or the item has one already.</summary>
    public SceneObject? CheakAndAddEffect(int level, SceneObject? parent, long itemId)
    {
        if (parent is null || HolderOf(itemId) is not null || Show(level, parent) is not { } glow)
            return null;
        _glows[itemId] = (parent.Get<EffectHolder>()!, glow);
        return glow;
    }

    public void RemoveEffect(long itemId)
    {
        HolderOf(itemId)?.Remove();
        _glows.Remove(itemId);
    }

    /// <summary>Forgets which item has a glow; the glows stay.</summary>
    public void Clear() => _glows.Clear();

    /// <summary>Null also when the holder has gone on to another item's glow.</summary>
    EffectHolder? HolderOf(long itemId) =>
        _glows.TryGetValue(itemId, out var known) && known.Holder.Effect == known.Glow ? known.Holder : null;
}

public partial class Helpers
{
    public static void StrengLevelShowParticle(int level, SceneObject parent, long itemId = 0) => EquipIntensifyEffect.Show(level, parent);
}
