namespace Willowgate;

/// The movements of a calling.
public sealed class OccupationAnim : Component
{
    static readonly string[] s_files = ["people/blade", "people/pole", "people/whisk"];

    /// 1 warrior, 2 mage, 3 taoist; others keep what they have.
    public void SetAnim(int career)
    {
        if (career > 0 && career <= s_files.Length && Owner.Get<Animator>() is { } animator && Assets.Load<AnimatorFile>(s_files[career - 1]) is { } file)
            animator.File = file;
    }
}
