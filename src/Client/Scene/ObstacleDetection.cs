namespace Willowgate;

/// <summary>Looks a short way ahead of its object and to its sides, for blocked cells and for other characters.</summary>
public sealed class ObstacleDetection : Component
{
    /// <summary>World units between two points that are tested.</summary>
    const float Step = Define.MapGridX / 2;

    /// <summary>How far it looks, in world units. The forward checks overwrite it.</summary>
    public float ColliderDistance = Define.MapGridX;

    public static bool CompareRoleTags(string name) => name.Contains("NTYPE_PLAYER") || name.Contains("NTYPE_NPC");
    public static bool CompareTags(string name) => name.Contains("obsta") || name.Contains("Obsta");

    /// <summary>The nearest player or NPC straight ahead.</summary>
    public MessageCharacterController? DirectionRoleForward(float distance)
    {
        ColliderDistance = distance;
        for (int step = 1; CellAt(Owner.Forward, step) is { } cell; step++)
            if ((UnitOn(PlayerManager.instance, cell) ?? UnitOn(NpcManager.instance, cell)) is { } unit)
                return unit;
        return null;
    }

    public bool DirectionForward(float distance)
    {
        ColliderDistance = distance;
        return IsBlocked(Owner.Forward);
    }

    public bool DirectionRight() => IsBlocked(Owner.Right);
    public bool DirectionLeft() => IsBlocked(-Owner.Right);

    bool IsBlocked(Vector3 direction)
    {
        if (MapControl.Instance.Finder?.Grid is not { } grid)
            return false;
        for (int step = 1; CellAt(direction, step) is { } cell; step++)
            if (!grid.IsFree(cell.X, cell.Z))
                return true;
        return false;
    }

    /// <summary>The cell under that test point; null beyond the distance.</summary>
    Cell? CellAt(Vector3 direction, int step) =>
        (step - 1) * Step < ColliderDistance
            ? Define.WorldToCell(Owner.WorldPosition + direction * Math.Min(step * Step, ColliderDistance))
            : null;

    MessageCharacterController? UnitOn<T>(UnitRegistry<T> units, Cell cell) where T : MessageCharacterController, new()
    {
        foreach (var unit in units.All)
            if (unit.Owner != Owner && Define.WorldToCell(unit.Owner.Position) == cell)
                return unit;
        return null;
    }
}
