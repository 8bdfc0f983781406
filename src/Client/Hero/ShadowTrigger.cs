namespace Willowgate;

/// Notices when a monster hides the hero: one on his cell, or a tall one just before him, as the camera sees them.
public sealed class ShadowTrigger : Component
{
    const float TallHeight = 1.6f;

    /// So many steps sideways or towards the camera a tall monster still hides him.
    const int TallReach = 2;

    [Own] public bool IsCovered { get; private set; }

    protected override void OnFrame()
    {
        var own = Define.WorldToCell(Owner.Position);
        bool isCovered = false;
        foreach (var monster in MonsterManager.instance.All)
            isCovered |= Hides(monster, own);
        if (isCovered == IsCovered)
            return;
        IsCovered = isCovered;
        Owner.Get<MainCharacterController>()?.CheckTransparencyState();
    }

    /// A corpse or an unseen monster has no collider.
    static bool Hides(MonsterBase monster, Cell own)
    {
        var cell = Define.WorldToCell(monster.Owner.Position);
        int before = cell.Z - own.Z;
        bool isInFront = before > 0 && before + Math.Abs(cell.X - own.X) <= TallReach && monster.m_info.m_hight > TallHeight;
        return (cell == own || isInFront) && monster.Owner.Get<Capsule>() is { Enabled: true };
    }
}
