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
        return (cell == own || HidesMiddle(monster.m_info, cell.Z - own.Z, Math.Abs(cell.X - own.X)))
            && monster.Owner.Get<Capsule>() is { Enabled: true };
    }

    /// Whether the body of a tall monster that stands so many cells before him, and beside him, covers his middle.
    static bool HidesMiddle(GamePlayerInfo monster, int before, int beside) => before > 0 && before + beside <= TallReach
        && monster.m_hight > TallHeight && beside * Define.MapGridX < monster.m_radius;
}
