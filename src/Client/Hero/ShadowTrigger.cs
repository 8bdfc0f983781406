namespace Willowgate;

/// <summary>Notices when a monster hides the hero: one on his cell, or a tall one just before him, as the camera sees them.</summary>
public sealed class ShadowTrigger : Component
{
    const float TallHeight = 1.6f;

    /// <summary>So many steps sideways or towards the camera a tall monster still hides him.</summary>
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

    /// <summary>A corpse or an unseen monster has no collider.</summary>
    static bool Hides(MonsterBase monster, Cell own)
    {
        var cell = Define.WorldToCell(monster.Owner.Position);
        return (cell == own || HidesMiddle(monster, cell.Z - own.Z, cell.X - own.X))
            && monster.Owner.Get<Capsule>() is { Enabled: true };
    }

    /// <summary>Whether the body of a tall monster that stands so many cells before him, and to his right, covers his middle. A wolf is
    /// long: it also does so from his own row when it looks sideways, and from the row behind him when its head is over him.</summary>
    static bool HidesMiddle(MonsterBase monster, int before, int right)
    {
        var forward = monster.Owner.Forward;
        int beside = Math.Abs(right);
        bool reachesHim = before switch
        {
            > 0 => before + beside <= TallReach,
            0 => beside <= TallReach && Math.Abs(forward.X) > 0.5f,
            _ => before == -1 && beside <= 1 && forward.Z > 0.5f && forward.X * right <= -0.5f * beside,
        };
        return reachesHim && monster.m_info.m_hight > TallHeight && Math.Max(beside, -before) * Define.MapGridX < monster.m_info.m_radius;
    }
}
