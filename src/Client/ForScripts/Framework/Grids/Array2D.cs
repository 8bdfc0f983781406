/*
 * Keeps a grid in one flat array or list, row after row, and answers questions about its cells:
 * values, neighbours, lines, borders and distances. Derived grids supply the geometry and say
 * which cells can be walked on. Overloads that take an index turn it into row and column through
 * `At`, and `CoordToIndex` turns a position back into an index, with -1 off the grid. Test for -1
 * before reading a value; `GetValues` skips it by itself. The path search takes its neighbours
 * from `GettIndex_Around`.
 */
namespace Willowgate;

/// <summary>0 to 8 are a keypad: three times the row offset plus the column offset, both counted from -1.</summary>
public enum DirectionType { LeftUp, Up, RightUp, Left, Center, Right, LeftDown, Down, RightDown, Other }

/// <summary>A grid of values, addressed by row and column or by the index that counts them row by
/// row. An index of -1 means no cell.</summary>
public abstract partial class Array2D<T>
{
    readonly IList<T> _values;
    /// <summary>
    /// Filled cell by cell in `GettIndex_Around`; null until a cell is first asked for. It holds
    /// indices, not values, so `SetValue` need not clear it.
    /// </summary>
    readonly IReadOnlyList<int>?[] _around;

    /// <summary>
    /// The new array has no other holder, so it becomes the storage without a second copy.
    /// </summary>
    protected Array2D(int rowNum, int colNum) : this(new T[rowNum * colNum], rowNum, colNum, reference: true) { }

    /// <summary>With `reference` the given array or list itself is the storage; otherwise a copy.</summary>
    protected Array2D(IList<T> values, int rowNum, int colNum, bool reference)
    {
        RowNum = rowNum;
        ColNum = colNum;
        _values = reference ? values : values.ToArray();
        // `Count` is the product of the two sizes, so both must be set before this.
        _around = new IReadOnlyList<int>?[Count];
    }

    public int RowNum { get; }
    public int ColNum { get; }
    public int Count => RowNum * ColNum;

    /// <summary>Neighbour lists are cached.</summary>
    public bool IsCached { get; set; } = true;

    /// <summary>
    /// The path search asks this for neighbours not yet reached, the goal included, but not for the
    /// start.
    /// </summary>
    public abstract bool Walkable(int index);
    public abstract int GetIndex_Direction(int row, int col, DirectionType direction);
    /// <summary>
    /// Square grids tell where B lies from A, hexagon grids where A lies from B. `IsLine` works
    /// with either, as it only needs all steps to agree.
    /// </summary>
    public abstract DirectionType WhatDirectionAinB(int rowA, int colA, int rowB, int colB);
    public abstract int Distance(int row1, int col1, int row2, int col2);

    /// <summary>The centre, then all cells within the range.</summary>
    public abstract List<int> GettIndex_XRange(int row, int col, int range);

    /// <summary>
    /// Over an array this is the live storage, so writes to it change the grid; over a list it is a
    /// copy. `GetList` is the reverse.
    /// </summary>
    public T[] GetArray() => _values as T[] ?? [.. _values];
    public List<T> GetList() => _values as List<T> ?? [.. _values];

    public int CoordToIndex(int row, int col) => OffsetCoord.CoordToIndex(row, col, RowNum, ColNum);
    public OffsetCoord IndexToCoord(int index) => OffsetCoord.IndexToCoord(index, RowNum, ColNum);

    public T GetValue(int index) => _values[index];
    public T GetValue(int row, int col) => _values[CoordToIndex(row, col)];
    public void SetValue(int index, T value) => _values[index] = value;
    public void SetValue(int row, int col, T value) => _values[CoordToIndex(row, col)] = value;
    /// <summary>
    /// Dropped indices leave no gap, so the results need not line up with `indices`.
    /// </summary>
    public List<T> GetValues(IEnumerable<int> indices) => [.. indices.Where(index => index >= 0).Select(index => GetValue(index))];

    /// <summary>
    /// With a reference type, all cells then share one object.
    /// </summary>
    public void FillDefaultValue(T value)
    {
        for (int index = 0; index < Count; index++)
            _values[index] = value;
    }

    /// <summary>
    /// Needs at least `RowNum` values; a shorter list throws after the upper cells are already
    /// written.
    /// </summary>
    public void SetValue_VLine(int col, IReadOnlyList<T> values)
    {
        for (int row = 0; row < RowNum; row++)
            SetValue(row, col, values[row]);
    }

    public void SetValue_HLine(int row, IReadOnlyList<T> values)
    {
        for (int col = 0; col < ColNum; col++)
            SetValue(row, col, values[col]);
    }

    public List<int> SearchData(T value) => SearchData(other => EqualityComparer<T>.Default.Equals(other, value));
    public List<int> SearchData(Predicate<T> matches) => [.. Enumerable.Range(0, Count).Where(index => matches(_values[index]))];

    public bool Walkable(int row, int col) => Walkable(CoordToIndex(row, col));

    public int GetIndex_Left(int row, int col) => CoordToIndex(row, col - 1);
    public int GetIndex_Right(int row, int col) => CoordToIndex(row, col + 1);
    public int GetIndex_Up(int row, int col) => CoordToIndex(row - 1, col);
    public int GetIndex_Down(int row, int col) => CoordToIndex(row + 1, col);
    public int GetIndex_Left(int index) => At(index, GetIndex_Left);
    public int GetIndex_Right(int index) => At(index, GetIndex_Right);
    public int GetIndex_Up(int index) => At(index, GetIndex_Up);
    public int GetIndex_Down(int index) => At(index, GetIndex_Down);
    public int GetIndex_Direction(int index, DirectionType direction) => At(index, (row, col) => GetIndex_Direction(row, col, direction));

    /// <summary>
    /// At the left border the index is -1 and the read throws, so check `IsLeft` first; the other
    /// three sides work alike.
    /// </summary>
    public T GetValue_Left(int index) => GetValue(GetIndex_Left(index));
    public T GetValue_Right(int index) => GetValue(GetIndex_Right(index));
    public T GetValue_Up(int index) => GetValue(GetIndex_Up(index));
    public T GetValue_Down(int index) => GetValue(GetIndex_Down(index));

    /// <summary>The cell and its neighbours; nothing for a cell outside the grid.</summary>
    public IReadOnlyList<int> GettIndex_Around(int index)
    {
        // Must come before the cache is read, where an index of -1 would throw.
        if (IndexToCoord(index).IsInvalid)
            return [];
        // Callers share the cached list, hence the read-only wrapper. The centre is in it too; the
        // path search passes over it as already reached.
        return IsCached ? _around[index] ??= GettIndex_XRange(index, 1).AsReadOnly() : GettIndex_XRange(index, 1);
    }

    public IReadOnlyList<int> GettIndex_Around(int row, int col) => GettIndex_Around(CoordToIndex(row, col));
    public List<T> GetValue_Around(int row, int col) => GetValues(GettIndex_Around(row, col));
    public List<int> GettIndex_XRange(int index, int range) => At(index, (row, col) => GettIndex_XRange(row, col, range));

    /// <summary>The cell and up to `count` further ones in that direction.</summary>
    public List<int> GetIndex_Line(int index, DirectionType direction, int count)
    {
        List<int> line = [];
        // The start is not counted, hence `<=`: with 3 columns, index 0 going right with a count
        // of 1 gives 0, 1, and with a count of 5 gives 0, 1, 2, as the border ends it. A negative
        // count gives an empty list.
        for (; index >= 0 && line.Count <= count; index = GetIndex_Direction(index, direction))
            line.Add(index);
        return line;
    }

    public List<int> GetIndex_Line(int row, int col, DirectionType direction, int count) =>
        GetIndex_Line(CoordToIndex(row, col), direction, count);
    public List<T> GetValue_Line(int index, DirectionType direction, int count) => GetValues(GetIndex_Line(index, direction, count));
    public List<T> GetValue_Line(int row, int col, DirectionType direction, int count) =>
        GetValue_Line(CoordToIndex(row, col), direction, count);

    public bool IsLeft(int row, int col) => col == 0;
    public bool IsRight(int row, int col) => col == ColNum - 1;
    public bool IsTop(int row, int col) => row == 0;
    public bool IsBootom(int row, int col) => row == RowNum - 1;

    /// <summary>Whether it is on the border.</summary>
    public bool IsOutside(int row, int col) => IsLeft(row, col) || IsRight(row, col) || IsTop(row, col) || IsBootom(row, col);
    public bool IsLeft(int index) => At(index, IsLeft);
    public bool IsRight(int index) => At(index, IsRight);
    public bool IsTop(int index) => At(index, IsTop);
    public bool IsBootom(int index) => At(index, IsBootom);
    public bool IsOutside(int index) => At(index, IsOutside);

    public DirectionType WhatDirectionAinB(int indexA, int indexB) =>
        At(indexA, (row, col) => At(indexB, (r, c) => WhatDirectionAinB(row, col, r, c)));
    public int Distance(int index1, int index2) => At(index1, (row, col) => At(index2, (r, c) => Distance(row, col, r, c)));

    /// <summary>At least two cells, each a neighbour of the one before, all in one direction.</summary>
    public bool IsLine(IReadOnlyList<int> indices) =>
        indices.Skip(1).Zip(indices, WhatDirectionAinB).Distinct().ToArray() is [not (DirectionType.Other or DirectionType.Center)];

    /// <summary>
    /// An index off the grid arrives as row -1, column -1. A step left, right, up or down from
    /// there leaves one of the two negative, so it still gives -1.
    /// </summary>
    TResult At<TResult>(int index, Func<int, int, TResult> use)
    {
        var (row, col) = IndexToCoord(index);
        return use(row, col);
    }
}
