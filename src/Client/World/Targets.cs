namespace Willowgate;

/// <summary>What all searches for targets have in common.</summary>
static class Targets
{
    public static bool IsLive(MessageCharacterController unit) => unit.IsAlive && !unit.m_bDead && unit.m_info.m_HP >= 1;

    /// <summary>Within a square around a cell, its border included.</summary>
    public static bool IsInSquare(Vector3 cell, Vector3 centre, float range) =>
        Math.Abs(cell.X - centre.X) <= range && Math.Abs(cell.Z - centre.Z) <= range;

    public static bool IsInFront(SceneObject from, SceneObject unit) =>
        Vector3.Dot(unit.WorldPosition - from.WorldPosition, from.Forward) >= 0;

    /// <summary>The cell beside a unit on that cell with that yaw.</summary>
    public static Vector3 SideCell(Vector3 centre, float yaw) => centre + yaw switch
    {
        > 22.5f and < 67.5f => new(1, 0, -1),
        >= 67.5f and <= 112.5f => new(0, 0, -1),
        > 112.5f and <= 157.5f => new(-1, 0, -1),
        > 157.5f and <= 202.5f => new(-1, 0, 0),
        > 202.5f and <= 247.5f => new(-1, 0, 1),
        > 247.5f and <= 292.5f => new(0, 0, 1),
        > 292.5f and <= 337.5f => new(1, 0, 1),
        _ => new(1, 0, 0),
    };

    public static bool IsCell(Vector3 a, Vector3 b) => a.X == b.X && a.Z == b.Z;
}
