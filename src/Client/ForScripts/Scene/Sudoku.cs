namespace Willowgate;

/// <summary>A grid over a rectangle, with the cells around each cell. `rect.Y` is the top edge, and rows count downward from it.</summary>
public sealed class Sudoku
{
    readonly List<int>[] ranges;
    readonly Vector2 _cellSize;

    public Sudoku(Rect rect, float gridWidth, float gridHeight)
    {
        (Area, GridWidth, GridHeight) = (rect, (int)gridWidth, (int)gridHeight);
        (_cellSize, ColNum, RowNum) =
            (new(gridWidth, gridHeight), (int)MathF.Ceiling(rect.Width / gridWidth), (int)MathF.Ceiling(rect.Height / gridHeight));
        ranges = [.. Enumerable.Range(0, ColNum * RowNum).Select(BuildAroundGrids)];
    }

    public Rect Area { get; }
    public int ColNum { get; }
    public int RowNum { get; }
    public int GridWidth { get; }
    public int GridHeight { get; }
    public int Width => (int)Area.Width;
    public int Height => (int)Area.Height;

    public int coord_to_index(int col, int row) => col + row * ColNum;
    public (int Row, int Col) index_to_coord(int index) => Math.DivRem(index, ColNum);

    public int GetIndexByPos(float x, float z) =>
        coord_to_index((int)(((int)x - (int)Area.X) / _cellSize.X), (int)(((int)Area.Y - (int)z) / _cellSize.Y));

    /// <summary>Null for an index outside the grid.</summary>
    public List<int>? GetAroundGrids(int index) => ranges.ElementAtOrDefault(index);

    /// <summary>The cell, then its own row, the one below and the one above. The edges are not cut:
    /// only negative indexes are left out.</summary>
    public List<int> BuildAroundGrids(int index) =>
        [.. new[] { index, index + ColNum, index - ColNum }.SelectMany(static middle => new[] { middle - 1, middle, middle + 1 })
            .Prepend(index).Where(static cell => cell >= 0)];

    /// <summary>The cells around the new one that are not around the old one; null when either lies beyond the grid.</summary>
    public List<int>? GetNewGrids(int oldIndex, int newIndex) =>
        oldIndex < 0 || newIndex < 0 || oldIndex == newIndex ? []
        : GetAroundGrids(oldIndex) is { } before ? GetAroundGrids(newIndex)?.FindAll(cell => !before.Contains(cell))
        : null;

    public static void printZhouWei(int index, List<int> cells) =>
        Logging.Text($"index:{index} 9G:{cells.Count} ||{string.Concat(cells.Select(static cell => $"{cell}, "))}");
}

/// <summary>Collects the scene's objects that are tagged "path"; their children are the waypoints.</summary>
public sealed class PathfindingCrossed : Component
{
    [Own] public List<SceneObject> Paths { get; } = [];
    [Own] public Dictionary<SceneObject, List<SceneObject>> PathNodes { get; } = [];

    protected override void OnCreated()
    {
        SceneObject.FindAll(Paths, "path", null);
        foreach (var path in Paths)
        {
            var nodes = PathNodes[path] = [.. Enumerable.Range(0, path.ChildCount).Select(path.Child)];
            foreach (var (index, node) in nodes.Index())
                node.Name = $"{path.Name}_Node{index}";
        }
    }
}
