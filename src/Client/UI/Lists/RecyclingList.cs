namespace Willowgate;

/// <summary>A virtualised list: only the visible cells exist, and those that scroll out of view are reused.</summary>
public abstract class RecyclingList : Component
{
    /// <summary>Lines beyond those that fill the view.</summary>
    const int Spare = 5;

    readonly List<SceneObject> _cells = [];
    int[] _shows = [];
    int _count;
    bool _unmeasured;
    ScrollView? _view;
    Action<SceneObject, int>? _fill;

    protected abstract int PerLine { get; }

    /// <summary>The distance from one line to the next.</summary>
    protected abstract float Pitch { get; }
    protected virtual bool Across => false;
    protected abstract Vector3 PlaceOf(int index);

    /// <summary>The visible length of the list along its scroll direction.</summary>
    float ViewLength => _view?.Owner.Get<Panel>() is { } panel ? (Across ? panel.ClipRect.Z : panel.ClipRect.W) : 0;

    protected IReadOnlyList<SceneObject> Cells => _cells;

    /// <summary>Other cells are copied from the first, as soon as they are needed.</summary>
    protected void Begin(SceneObject first, int count, Action<SceneObject, int> fill, bool toStart = true)
    {
        if (_cells is not [var known, ..] || known != first)
            Adopt(first);
        (_count, _fill) = (count, fill);
        if (toStart)
            _view?.ToStart();
        int cells = Math.Min(((int)(ViewLength / Pitch) + Spare) * PerLine, count);
        while (_cells.Count < cells)
            _cells.Add(Copy(first));
        for (int i = 0; i < _cells.Count; i++)
            _cells[i].Active = i < cells;
        _shows = new int[cells];
        Array.Fill(_shows, -1);
        Measure();
        Follow();
    }

    void Adopt(SceneObject first)
    {
        _cells.Clear();
        _cells.Add(first);
        if (first.Parent?.Get<Grid>() is { } grid)
            grid.Enabled = false;
        _view?.Moved.Remove(Follow);
        _view = first.Above<ScrollView>();
        _view?.Moved.Add(Follow);
    }

    static SceneObject Copy(SceneObject first)
    {
        var cell = first.Clone(first.Parent);
        cell.Name = first.Name;
        return cell;
    }

    /// <summary>Sets the scroll extent, since the view cannot measure entries that have no cell.</summary>
    void Measure()
    {
        // A hidden list has no size yet.
        _unmeasured = !Owner.ActiveInScene;
        if (_unmeasured || _view is not { } view)
            return;
        var first = _cells[0];
        var place = first.Position;
        first.Position = PlaceOf(0);
        var cell = Ui.Bounds(first, view.Owner);
        float length = (_count + PerLine - 1) / PerLine * Pitch;
        float right = cell.Right, low = cell.Y;
        // A whole first line, whatever the last one holds.
        for (int i = 1; i < Math.Min(PerLine, _count); i++)
        {
            right = Math.Max(right, cell.Right + PlaceOf(i).X - PlaceOf(0).X);
            low = Math.Min(low, cell.Y + PlaceOf(i).Y - PlaceOf(0).Y);
        }
        view.Bounds = Across
            ? new Rect(cell.X, low, length, cell.Top - low)
            : new Rect(cell.X, cell.Top - length, right - cell.X, length);
        first.Position = place;
        view.Restrict(atOnce: true);
    }

    /// <summary>Gives each visible entry a cell, however far the list has scrolled.</summary>
    void Follow()
    {
        if (_shows.Length == 0)
            return;
        float gone = _view is not { } view ? 0 : Across ? -view.Offset.X : view.Offset.Y;
        int last = Math.Max((_count + PerLine - 1) / PerLine * PerLine - _shows.Length, 0);
        int from = Math.Clamp(((int)(gone / Pitch) - 1) * PerLine, 0, last);
        for (int index = from; index < Math.Min(from + _shows.Length, _count); index++)
        {
            int cell = index % _shows.Length;
            if (_shows[cell] == index)
                continue;
            _shows[cell] = index;
            _cells[cell].Position = PlaceOf(index);
            _fill?.Invoke(_cells[cell], index);
        }
    }

    /// <summary>Fills all cells again: the entries have changed, not their number.</summary>
    public void Refresh()
    {
        Array.Fill(_shows, -1);
        Follow();
    }

    protected override void OnLate()
    {
        if (_unmeasured)
            Measure();
    }

    protected override void OnDestroyed() => _view?.Moved.Remove(Follow);
}
