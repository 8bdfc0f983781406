namespace Willowgate;

/// What other features ask of the hero.
public sealed partial class MainCharacterController
{
    /// Where his figure is, in cells and parts of them.
    public Vector3 GetRoleGridPos() => new(Owner.Position.X / Define.MapGridX, 0, Owner.Position.Z / Define.MapGridZ);

    /// Where his cell lies, or another one.
    public Vector3 GetRoleWorldPos() => Define.CellToWorld(At);
    public static Vector3 GetRoleWorldPos(Cell cell) => Define.CellToWorld(cell);

    /// World units that his figure has still to go in this step.
    public float MeRealTimeDifference() => Next is { } next ? Vector3.Distance(Owner.Position, Define.CellToWorld(next)) : 0;

    /// Some free cell of the map.
    public static Cell GetNextDirectionPos() => MapControl.Instance.GetRangeNum();

    public bool IsCareer(CommonEnum.Career_Type career) => m_info.m_career == career;
    public bool IsCareerWarrior => IsCareer(CommonEnum.Career_Type.Warrior);
    public bool IsCareerMaster => IsCareer(CommonEnum.Career_Type.Master);
    public bool IsCareerTaoist => IsCareer(CommonEnum.Career_Type.Taoist);
}
