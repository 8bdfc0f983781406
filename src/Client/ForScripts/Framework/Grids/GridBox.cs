namespace Willowgate;

/// <summary>Entries on a board of equal cells, one of them selected. Here the column comes before the row.</summary>
public sealed partial class GridBox<T>(int colNum, int rowNum, float gridWidth, float gridHeight)
{
    List<T> _entries = [];

    /// <summary>The box, the entry's index, the index selected before, and the number of clicks.</summary>
    public Action<GridBox<T>, int, int, int>? GridClick { get; set; }

    /// <summary>The box, the entry's index, the index selected before, and the number of clicks.</summary>
    public Action<GridBox<T>, int, int, int>? GridRightClick { get; set; }

    public int ColNum => colNum;
    public int RowNum => rowNum;
    public int GridNum => colNum * rowNum;
    public float GridWidth { get; set; } = gridWidth;
    public float GridHeight => gridHeight;
    public int EntryNum => _entries.Count;
    public int CountEntry => _entries.Count;
    public bool IsEmpty => _entries.Count == 0;
    public int SelectedIndex { get; set; }

    /// <summary>Setting an entry that is not there selects -1.</summary>
    public T SelectedEntry { get => _entries[SelectedIndex]; set => SelectedIndex = _entries.IndexOf(value); }

    public void IncGridWidth() => GridWidth++;
    public void DecGridWidth() => GridWidth = GridWidth > 1 ? GridWidth - 1 : 1;

    public void SelectEntry(T entry) => SelectedEntry = entry;
    public int IndexOfEntry(T entry) => _entries.IndexOf(entry);
    public bool HasEntry(T entry) => _entries.Contains(entry);
    public bool ContainsEntry(T entry) => HasEntry(entry);
    public T GetEntry(int index) => _entries[index];
    public List<T> GetEntryList() => _entries;
    public void Sort() => _entries.Sort();
    public void ClearEntryList() => _entries.Clear();

    /// <summary>The list itself is used, not a copy.</summary>
    public void SetEntryList(List<T>? entries)
    {
        _entries = entries ?? [];
        if (SelectedIndex >= _entries.Count)
            SelectedIndex = 0;
    }

    public void SetEntryList(T[]? entries) => SetEntryList(entries?.ToList());

    public void ResetEntryList(List<T>? entries)
    {
        SelectedIndex = 0;
        SetEntryList(entries);
    }

    public void SetEntry(int index, T entry)
    {
        if (IsEntry(index))
            _entries[index] = entry;
    }

    public int AddEntry(T entry)
    {
        _entries.Add(entry);
        return SelectedIndex = _entries.IndexOf(entry);
    }

    /// <summary>False for a bad index, and for an entry that is there already.</summary>
    public bool ReplaceEntry(int index, T entry)
    {
        if (!IsEntry(index) || HasEntry(entry))
            return false;
        _entries[index] = entry;
        return true;
    }

    public bool ReplaceSelectedEntry(T entry) => ReplaceEntry(SelectedIndex, entry);
    public bool RemoveEntry(T entry) => RemoveEntryByIndex(_entries.IndexOf(entry));
    public bool RemoveSelectedEntry() => RemoveEntryByIndex(SelectedIndex);

    public bool RemoveEntryByIndex(int index)
    {
        if (!IsEntry(index))
            return false;
        _entries.RemoveAt(index);
        SelectedIndex = 0;
        return true;
    }

    /// <summary>An entry that is not there selects -1, without a callback.</summary>
    public void ClickEntry(T entry)
    {
        if (HasEntry(entry))
            ClickIndex(IndexOfEntry(entry));
        else
            SelectedIndex = -1;
    }

    public void ClickIndex(int index) => Click(index, GridClick);

    public bool CheckIndex(int index) => index >= 0 && index < GridNum;
    public bool CheckOffsetCoord(int col, int row) => OffsetCoordToIndex(col, row) >= 0;
    public int OffsetCoordToIndex(int col, int row) => OffsetCoord.CoordToIndex(row, col, rowNum, colNum);
    public OffsetCoord IndexToOffsetCoord(int index) => OffsetCoord.IndexToCoord(index, rowNum, colNum);

    /// <summary>From the box's upper left corner, with y growing downwards.</summary>
    public Rect GetGridRect(int col, int row) => new(GridWidth * col, gridHeight * row, GridWidth, gridHeight);
    public Rect GetGridRect(int index) => GetGridRect(IndexToOffsetCoord(index).col, IndexToOffsetCoord(index).row);

    /// <summary>The middle of a cell on a board around the origin, with y growing upwards.</summary>
    public Vector3 CoordToPivot(int col, int row) =>
        CheckOffsetCoord(col, row) ? new((col + 0.5f - colNum / 2f) * GridWidth, (rowNum / 2f - row - 0.5f) * gridHeight, 0) : Vector3.Zero;

    public Vector3 IndexToPivot(int index) => CoordToPivot(IndexToOffsetCoord(index).col, IndexToOffsetCoord(index).row);

    public bool CheckPosition(float x, float y) => Math.Abs(x) <= GridWidth * colNum / 2 && Math.Abs(y) <= gridHeight * rowNum / 2;

    public OffsetCoord PositionToOffsetCoord(float x, float y) => CheckPosition(x, y)
        ? new(Math.Min((int)(rowNum / 2f - y / gridHeight), rowNum - 1), Math.Min((int)(x / GridWidth + colNum / 2f), colNum - 1))
        : OffsetCoord.Invalid;

    public int PositionToIndex(float x, float y) => OffsetCoordToIndex(PositionToOffsetCoord(x, y).col, PositionToOffsetCoord(x, y).row);

    bool IsEntry(int index) => index >= 0 && index < _entries.Count;

    void Click(int index, Action<GridBox<T>, int, int, int>? callback)
    {
        if (!IsEntry(index))
            return;
        int before = SelectedIndex;
        SelectedIndex = index;
        callback?.Invoke(this, index, before, 1);
    }
}
