namespace Willowgate;

/// <summary>Turns a cell into a point of a map's picture, and back. The picture's origin is its middle, y
/// is up, and row 0 is at the top.</summary>
public readonly record struct MapPicture(int Columns, int Rows, Vector2 Size)
{
    /// <summary>A cell is seen foreshortened: its height in the picture is this share of its width.</summary>
    const float CellAspect = 2 / 3f;

    /// <summary>The present map with cells of that width.</summary>
    public static MapPicture WithCellWidth(float width)
    {
        var (columns, rows) = (Math.Max(MapControl.Instance.GetWidth, 1), Math.Max(MapControl.Instance.GetHeight, 1));
        return new(columns, rows, new(columns * width, rows * width * CellAspect));
    }

    /// <summary>The present map, as large as fits into that room.</summary>
    public static MapPicture Fitted(Vector2 room)
    {
        var share = room / WithCellWidth(1).Size;
        return WithCellWidth(Math.Min(share.X, share.Y));
    }

    /// <summary>The turn of an arrow that points up, so that it points where the object faces.</summary>
    public static Vector3 ArrowAngles(SceneObject unit) => new(0, 0, float.RadiansToDegrees(MathF.Atan2(-unit.Forward.X, -unit.Forward.Z)));

    public Vector3 PointOf(Cell cell) => PointOf(cell.X, cell.Z);

    /// <summary>For a position in the world.</summary>
    public Vector3 PointOf(Vector3 position) => PointOf(position.X / Define.MapGridX, position.Z / Define.MapGridZ);

    /// <summary>Null beside the picture.</summary>
    public Cell? CellAt(Vector3 point)
    {
        var cell = new Cell((int)MathF.Floor((point.X / Size.X + 0.5f) * Columns), (int)MathF.Floor((0.5f - point.Y / Size.Y) * Rows));
        return (uint)cell.X < (uint)Columns && (uint)cell.Z < (uint)Rows ? cell : null;
    }

    Vector3 PointOf(float x, float z) => new(((x + 0.5f) / Columns - 0.5f) * Size.X, (0.5f - (z + 0.5f) / Rows) * Size.Y, 0);
}
