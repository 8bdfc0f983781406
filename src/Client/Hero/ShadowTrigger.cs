namespace Willowgate;

/// Notices when a monster hides the hero: one on his cell, or a tall one on the three cells before him, as the camera sees them.
public sealed class ShadowTrigger : Component
{
    const float TallHeight = 1.6f;

    [Own] public bool IsCovered { get; private set; }

    protected override void OnFrame()
    {
        bool isCovered = false;
        foreach (var monster in MonsterManager.instance.All)
            isCovered |= Hides(monster);
        if (isCovered == IsCovered)
            return;
        IsCovered = isCovered;
        Owner.Get<MainCharacterController>()?.CheckTransparencyState();
    }

    /// A corpse or an unseen monster has no collider.
    bool Hides(MonsterBase monster)
    {
        var (own, other) = (Define.WorldToCell(Owner.Position), Define.WorldToCell(monster.Owner.Position));
        return (other == own || (other.Z == own.Z + 1 && Math.Abs(other.X - own.X) <= 1 && monster.m_info.m_hight > TallHeight))
            && monster.Owner.Get<Capsule>() is { Enabled: true };
    }
}
