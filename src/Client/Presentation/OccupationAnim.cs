namespace Willowgate;

/// <summary>The weapon style that a figure's animations are made for.</summary>
public enum OccupationModel { NONE, AXE, BERSERKER, FAN, FIRE_MAGE, RANGER, RUNE_MAGE, SPEAR, SWORD }

/// <summary>Chooses a figure's animation set by career.</summary>
public sealed class OccupationAnim : Component
{
    static readonly string[] s_files = ["people/blade", "people/pole", "people/whisk"];

    public OccupationModel cur_occupation_mode;

    /// <summary>1 warrior, 2 mage, 3 taoist; other careers keep the current set.</summary>
    public void SetAnim(int career)
    {
        if (career > 0 && career <= s_files.Length && Owner.Get<Animator>() is { } animator
            && Assets.Load<AnimatorFile>(s_files[career - 1]) is { } file)
            animator.File = file;
    }
}
