using System.Numerics;

namespace Engine;

/// <summary>The direction in which a line of cells runs.</summary>
public enum Flow { Right, Down }

/// <summary>Lays out the active children of its object: once automatically, then on request.</summary>
public abstract class Arrangement : Component
{
    static readonly List<Arrangement> s_asked = [];
    bool _asked;

    /// <summary>Lays out immediately.</summary>
    public void Layout()
    {
        if (Enabled && IsAlive)
            Place();
    }

    /// <summary>Schedules a layout before this frame is drawn; any number of requests costs one layout.</summary>
    public void Request()
    {
        if (_asked)
            return;
        _asked = true;
        s_asked.Add(this);
    }

    protected override void OnStart() => Request();

    private protected abstract void Place();

    /// <summary>Inactive and destroyed children take no space.</summary>
    private protected static bool TakesSpace(SceneObject child) => child.Active && child.IsAlive;

    internal static void LayOutRequested()
    {
        // Inner layouts go first, since they decide the size of the outer one's cells.
        if (s_asked.Count > 1)
            s_asked.Sort(static (a, b) => SceneObject.Depth(b.Owner).CompareTo(SceneObject.Depth(a.Owner)));
        for (int i = 0; i < s_asked.Count; i++)
        {
            s_asked[i]._asked = false;
            s_asked[i].Layout();
        }
        s_asked.Clear();
    }

    internal static void Reset() => s_asked.Clear();
}

/// <summary>Cells of one size, from the object's own position to the right and down.</summary>
public sealed class Grid : Arrangement
{
    public float CellWidth { get; set; } = 100;
    public float CellHeight { get; set; } = 100;
    public Flow Flow { get; set; }

    /// <summary>Cells per line; 0 = a single line.</summary>
    public int Limit { get; set; }

    /// <summary>Lines are longer than the limit where there would be more lines than this. 0 = any number.</summary>
    public int Lines { get; set; }

    /// <summary>The length for a line: all cells are drawn smaller where one would be longer. 0 = any length.</summary>
    public float Room { get; set; }

    /// <summary>Lines have their middle at the object's own position.</summary>
    public bool IsCentred { get; set; }

    private protected override void Place()
    {
        int count = 0, along = 0, across = 0;
        foreach (var child in Owner.Children)
            count += TakesSpace(child) ? 1 : 0;
        int perLine = Limit == 0 ? count : Lines == 0 ? Limit : Math.Max(Limit, (count + Lines - 1) / Lines);
        float start = FitIn(Math.Min(count, perLine));
        foreach (var child in Owner.Children)
        {
            if (!TakesSpace(child))
                continue;
            if (along == perLine)
                (along, across) = (0, across + 1);
            var (x, y) = Flow == Flow.Right
                ? (along * CellWidth + start, -across * CellHeight)
                : (across * CellWidth, -along * CellHeight - start);
            child.Position = new(x, y, child.Position.Z);
            along++;
        }
    }

    /// <summary>Where the first cell's middle has to be, so that the line begins where it does at
    /// full size, or stays in the middle.</summary>
    float FitIn(int cells)
    {
        float size = Flow == Flow.Right ? CellWidth : CellHeight, scale = 1;
        if (Room > 0)
        {
            scale = Math.Min(Room / (cells * size), 1);
            Owner.Scale = new(scale, scale, 1);
        }
        return IsCentred ? (1 - cells) * size / 2 : size / 2 * (1 - 1 / scale);
    }
}

/// <summary>Like a grid, but rows and columns are as large as their content.</summary>
public sealed class Table : Arrangement
{
    readonly List<(SceneObject Child, Rect Bounds)> _cells = [];
    readonly List<float> _widths = [], _heights = [];

    /// <summary>0 = a single row.</summary>
    public int Columns { get; set; } = 1;

    /// <summary>Free space on each side of a cell.</summary>
    public Vector2 Padding { get; set; }

    private protected override void Place()
    {
        Measure();
        int columns = _widths.Count;
        float x = 0, y = 0;
        for (int i = 0; i < _cells.Count; i++)
        {
            var (child, bounds) = _cells[i];
            var corner = new Vector2(bounds.X, bounds.Top);
            child.Position += new Vector3(new Vector2(x + Padding.X, y - Padding.Y) - corner, 0);
            x += _widths[i % columns];
            if (i % columns == columns - 1)
                (x, y) = (0, y - _heights[i / columns]);
        }
    }

    void Measure()
    {
        _cells.Clear();
        _widths.Clear();
        _heights.Clear();
        foreach (var child in Owner.Children)
        {
            if (!TakesSpace(child))
                continue;
            int column = Columns > 0 ? _cells.Count % Columns : _cells.Count;
            var bounds = Ui.Bounds(child, Owner);
            // A child without widgets is placed at its cell's corner.
            if (bounds == default)
                bounds = new(child.Position.X, child.Position.Y, 0, 0);
            _cells.Add((child, bounds));
            if (column == _widths.Count)
                _widths.Add(0);
            if (column == 0)
                _heights.Add(0);
            _widths[column] = Math.Max(_widths[column], bounds.Width + 2 * Padding.X);
            _heights[^1] = Math.Max(_heights[^1], bounds.Height + 2 * Padding.Y);
        }
    }
}
