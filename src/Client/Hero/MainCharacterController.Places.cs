namespace Willowgate;

/// <summary>Position and career queries.</summary>
public sealed partial class MainCharacterController
{
    /// <summary>The model's position in fractional cells.</summary>
    public Vector3 GetRoleGridPos() => new(Owner.Position.X / Define.MapGridX, 0, Owner.Position.Z / Define.MapGridZ);

    /// <summary>The world position of the hero's cell.</summary>
    public Vector3 GetRoleWorldPos() => Define.CellToWorld(At);

    /// <summary>The world position of a cell.</summary>
    public static Vector3 GetRoleWorldPos(Cell cell) => Define.CellToWorld(cell);

    /// <summary>World units left of the current step.</summary>
    public float MeRealTimeDifference() => Next is { } next ? Vector3.Distance(Owner.Position, Define.CellToWorld(next)) : 0;

    /// <summary>A random walkable cell of the map.</summary>
    public static Cell GetNextDirectionPos() => MapControl.Instance.GetRangeNum();

    /// <summary>Cells that scripts have marked as visited.</summary>
    [Own] public List<Cell> _listRepetitionPos { get; } = [];

    public bool RepetitionPos(Cell cell) => _listRepetitionPos.Contains(cell);
    public bool IsRoleMove() => MeshController?.Animator?.State is "walk" or "run";

    public bool IsCareer(CommonEnum.Career_Type career) => m_info.m_career == career;
    public bool IsCareerWarrior => IsCareer(CommonEnum.Career_Type.Warrior);
    public bool IsCareerMaster => IsCareer(CommonEnum.Career_Type.Master);
    public bool IsCareerTaoist => IsCareer(CommonEnum.Career_Type.Taoist);
}
