namespace Willowgate;

/// Position and career queries.
public sealed partial class MainCharacterController
{
    /// The model's position in fractional cells.
    public Vector3 GetRoleGridPos() => new(Owner.Position.X / Define.MapGridX, 0, Owner.Position.Z / Define.MapGridZ);

    /// The world position of the hero's cell, or of another one.
    public Vector3 GetRoleWorldPos() => Define.CellToWorld(At);
    public static Vector3 GetRoleWorldPos(Cell cell) => Define.CellToWorld(cell);

    /// World units left of the current step.
    public float MeRealTimeDifference() => Next is { } next ? Vector3.Distance(Owner.Position, Define.CellToWorld(next)) : 0;

    /// A random walkable cell of the map.
    public static Cell GetNextDirectionPos() => MapControl.Instance.GetRangeNum();

    /// Cells that scripts have marked as visited.
    [Own] public List<Cell> _listRepetitionPos { get; } = [];

    public bool RepetitionPos(Cell cell) => _listRepetitionPos.Contains(cell);
    public bool IsRoleMove() => MeshController?.Animator?.State is "walk" or "run";

    public bool IsCareer(CommonEnum.Career_Type career) => m_info.m_career == career;
    public bool IsCareerWarrior => IsCareer(CommonEnum.Career_Type.Warrior);
    public bool IsCareerMaster => IsCareer(CommonEnum.Career_Type.Master);
    public bool IsCareerTaoist => IsCareer(CommonEnum.Career_Type.Taoist);
}
