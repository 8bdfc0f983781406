/*
 * Supplies the geometry of two kinds of grid, squares and shifted rows of hexagons: steps,
 * directions, distances, step costs and ranges. Concrete grids still have to define `Walkable`.
 * Positions are computed freely, even past the border, and `CoordToIndex` then turns those off the
 * grid into -1. A range of 1 provides the neighbours for the path search, which adds up `CalcG`
 * along the way.
 */
namespace Willowgate;

/// <summary>Square cells with eight neighbours.</summary>
public abstract class Array2DX4<T>(int rowNum, int colNum) : Array2D<T>(rowNum, colNum)
{
    /// <summary>
    /// The keypad number is taken apart: `RightUp` is 2, so the row changes by 2 / 3 - 1 = -1 and
    /// the column by 2 % 3 - 1 = 1. `Other` would decode to a real offset, so the range test keeps
    /// it out.
    /// </summary>
    public override int GetIndex_Direction(int row, int col, DirectionType direction) =>
        direction is >= DirectionType.LeftUp and <= DirectionType.RightDown
            ? CoordToIndex(row + (int)direction / 3 - 1, col + (int)direction % 3 - 1)
            : -1;

    /// <summary>Where B lies as seen from A.</summary>
    public override DirectionType WhatDirectionAinB(int rowA, int colA, int rowB, int colB) =>
        CoordToIndex(rowB, colB) >= 0 && Math.Abs(rowB - rowA) <= 1 && Math.Abs(colB - colA) <= 1
            ? (DirectionType)(3 * (rowB - rowA + 1) + colB - colA + 1)
            : DirectionType.Other;

    /// <summary>
    /// Rows plus columns: a diagonal neighbour is 2 away, yet within a range of 1.
    /// </summary>
    public override int Distance(int row1, int col1, int row2, int col2) => OffsetCoord.Distance(new(row1, col1), new(row2, col2));

    public override int CalcG(PathNode from, PathNode to) => from.row == to.row || from.col == to.col ? StraightCost : DiagonalCost;

    public override List<int> GettIndex_XRange(int row, int col, int range)
    {
        List<int> cells = [CoordToIndex(row, col)];
        for (int r = row - range; r <= row + range; r++)
            for (int c = col - range; c <= col + range; c++)
                if ((r, c) != (row, col) && CoordToIndex(r, c) is >= 0 and var index)
                    cells.Add(index);
        return cells;
    }
}

/// <summary>Hexagons in rows; the odd rows are shifted half a cell to the right.</summary>
public abstract class Array2DX6<T>(int rowNum, int colNum) : Array2D<T>(rowNum, colNum)
{
    public override int GetIndex_Direction(int row, int col, DirectionType direction)
    {
        // The columns of the two touching cells in the row above or below. For column 3 they are 2
        // and 3 from an even row, 3 and 4 from an odd one.
        int right = col + (row & 1), left = right - 1;
        return direction switch
        {
            DirectionType.LeftUp => CoordToIndex(row - 1, left),
            DirectionType.RightUp => CoordToIndex(row - 1, right),
            DirectionType.Left => CoordToIndex(row, col - 1),
            DirectionType.Center => CoordToIndex(row, col),
            DirectionType.Right => CoordToIndex(row, col + 1),
            DirectionType.LeftDown => CoordToIndex(row + 1, left),
            DirectionType.RightDown => CoordToIndex(row + 1, right),
            _ => -1,
        };
    }

    /// <summary>Where A lies as seen from B: the other way round than on squares.</summary>
    public override DirectionType WhatDirectionAinB(int rowA, int colA, int rowB, int colB) =>
        CoordToIndex(rowA, colA) is >= 0 and var a && CoordToIndex(rowB, colB) >= 0
            ? Enum.GetValues<DirectionType>()
            .FirstOrDefault(direction => GetIndex_Direction(rowB, colB, direction) == a, DirectionType.Other)
            : DirectionType.Other;

    /// <summary>
    /// Column numbers shift between rows, so steps are counted in cube coordinates; the layout must
    /// match the shift in `GetIndex_Direction`. From 0:0 to 2:1 is 2 steps.
    /// </summary>
    public override int Distance(int row1, int col1, int row2, int col2) =>
        CubeCoord.Distance(new OffsetCoord(row1, col1).ToCube(HexLayout.OddRHorizontal),
            new OffsetCoord(row2, col2).ToCube(HexLayout.OddRHorizontal));

    public override int CalcG(PathNode from, PathNode to) => from.row == to.row ? StraightCost : DiagonalCost;

    public override List<int> GettIndex_XRange(int row, int col, int range)
    {
        List<int> cells = [CoordToIndex(row, col)];
        for (int step = 1, low = col - range, high = col + range; step <= range; step++)
        {
            Add(row, col + step);
            Add(row, col - step);
            // Each row further out has one cell fewer, cut on the side that its shift decides.
            // Rows `step` above and below have the same parity, so one cut serves both. From row
            // 0, column 2 with a range of 1, columns 1 to 2 remain.
            if ((row + step & 1) == 0)
                low++;
            else
                high--;
            for (int c = low; c <= high; c++)
            {
                Add(row + step, c);
                Add(row - step, c);
            }
        }
        return cells;

        void Add(int r, int c)
        {
            if (CoordToIndex(r, c) is >= 0 and var index)
                cells.Add(index);
        }
    }
}
