namespace Willowgate;

/// <summary>Hexagons in rows (R) or columns (Q); the odd or the even ones are shifted by half a cell.</summary>
public enum HexLayout { OddRHorizontal, EvenRHorizontal, OddQVertical, EvenQVertical }

/// <summary>A cell by row and column.</summary>
[Scripted]
public readonly record struct OffsetCoord(int row, int col)
{
    public static OffsetCoord Invalid => new(-1, -1);

    public bool IsInvalid => row == -1 || col == -1;

    public static OffsetCoord Gen(int row, int col) => new(row, col);

    /// <summary>-1 outside the grid.</summary>
    public static int CoordToIndex(int row, int col, int rowNum, int colNum) =>
        row >= 0 && row < rowNum && col >= 0 && col < colNum ? row * colNum + col : -1;

    public static OffsetCoord IndexToCoord(int index, int rowNum, int colNum) =>
        index >= 0 && index < rowNum * colNum ? new(index / colNum, index % colNum) : Invalid;

    /// <summary>Steps along rows and columns, not between hexagons.</summary>
    public static int Distance(OffsetCoord a, OffsetCoord b) => Math.Abs(a.row - b.row) + Math.Abs(a.col - b.col);

    public CubeCoord ToCube(HexLayout layout) => layout <= HexLayout.EvenRHorizontal
        ? new AxialCoord(col - Shift(row, layout), row).ToCube()
        : new AxialCoord(col, row - Shift(col, layout)).ToCube();

    public override string ToString() => $"{row}:{col}";

    /// <summary>By how many cells a row or column of that number is displaced.</summary>
    internal static int Shift(int line, HexLayout layout) => layout switch
    {
        HexLayout.OddRHorizontal or HexLayout.OddQVertical => (line - (line & 1)) / 2,
        HexLayout.EvenRHorizontal or HexLayout.EvenQVertical => (line + (line & 1)) / 2,
        _ => throw new ArgumentOutOfRangeException(nameof(layout), layout, "There are four layouts."),
    };
}

/// <summary>A hexagon by three numbers whose sum is 0.</summary>
[Scripted]
public readonly record struct CubeCoord(int X, int y, int Z)
{
    public static CubeCoord invalid => new(-1, -1, -1);

    public static CubeCoord Gen(int x, int y, int z) => new(x, y, z);

    public static int Distance(CubeCoord a, CubeCoord b) => (Math.Abs(a.X - b.X) + Math.Abs(a.y - b.y) + Math.Abs(a.Z - b.Z)) / 2;

    public OffsetCoord ToOffset(HexLayout layout) =>
        layout <= HexLayout.EvenRHorizontal ? new(Z, X + OffsetCoord.Shift(Z, layout)) : new(Z + OffsetCoord.Shift(X, layout), X);

    public AxialCoord ToAxial() => new(X, Z);

    public override string ToString() => $"{X}:{y}:{Z}";
}

[Scripted]
public readonly record struct AxialCoord(int q, int r)
{
    public static AxialCoord Invalid => new(-1, -1);

    /// <summary>Also true for real cells with a coordinate of -1: do not filter by it.</summary>
    public bool IsInvalid => q == -1 || r == -1;

    public static AxialCoord Gen(int q, int r) => new(q, r);

    public CubeCoord ToCube() => new(q, -q - r, r);

    public override string ToString() => $"{q}:{r}";
}
