namespace Willowgate;

public enum Arrangement { Horizontal, Vertical }

/// <summary>A long grid for windows that scripts fill: they set the count and fill each cell in a callback.</summary>
public sealed class UIMultiScroller : RecyclingList
{
    public Arrangement _movement;
    public int maxPerLine = 5, spacingX = 5, spacingY = 5, cellWidth = 500, cellHeight = 100;

    /// <summary>The cell from which the others are copied.</summary>
    public SceneObject? item;

    int _dataCount;

    /// <summary>Setting it fills the cells, so it may be set before or after `DataCount`.</summary>
    [Own]
    public Action<int, SceneObject>? OnItemCreate
    {
        get;
        set
        {
            field = value;
            Refresh();
        }
    }

    [Own]
    public int DataCount
    {
        get => _dataCount;
        set
        {
            _dataCount = value;
            Fill(toStart: false);
        }
    }

    protected override int PerLine => Math.Max(maxPerLine, 1);
    protected override bool Across => _movement == Arrangement.Horizontal;
    protected override float Pitch => Across ? cellWidth : cellHeight + spacingY;

    /// <summary>In a vertical list every second cell is shifted a little to the right, which suits two cells per line.</summary>
    protected override Vector3 PlaceOf(int index) => Across
        ? new(index / PerLine * cellWidth, -(index % PerLine) * (cellHeight + spacingY), 0)
        : new(cellWidth * (index % PerLine) + (index % 2 == 1 ? spacingX : 0), -(index / PerLine) * (cellHeight + spacingY), 0);

    /// <summary>Fills the cells again, from the first entry on.</summary>
    public void ResetScroller() => Fill(toStart: true);

    void Fill(bool toStart)
    {
        if (item is { } first)
            Begin(first, _dataCount, Create, toStart);
    }

    void Create(SceneObject cell, int index)
    {
        cell.GetOrAdd<UIMultiScrollIndex>().Index = index;
        OnItemCreate?.Invoke(index, cell);
    }
}

/// <summary>Tells a cell's script which entry it shows.</summary>
public sealed class UIMultiScrollIndex : Component
{
    int _index;

    [Own]
    public int Index
    {
        get => _index;
        set
        {
            _index = value;
            Owner.Name = $"Scroll{value:00}";
        }
    }
}
