namespace Willowgate;

/// <summary>The rows of one history. It is rebuilt at most once a frame, and a row is filled only once for its message. It follows the
/// newest message until the player scrolls away from it.</summary>
public sealed class ChatList : Component
{
    /// <summary>So near to the end counts as the end.</summary>
    const float EndTolerance = 1;

    /// <summary>The gap between rows, and the room below the last.</summary>
    public float m_margin = 8, m_correctionOfLock = 7;

    /// <summary>The row from which the others are copied; it shows nothing itself.</summary>
    [Field] SMS row = null!;
    [Field] ScrollView m_view = null!;
    [Field] SceneObject empty = null!;

    readonly List<SMS> _shown = [];
    readonly Stack<SMS> _free = [];
    readonly Dictionary<SMSData, SMS> _previous = [];

    ChannelData? _history, _drawn;
    bool _isDragged;
    float _end, _placedAt;

    /// <summary>How often the list was rebuilt, and how often a row was filled.</summary>
    [Own] public (int Rebuilds, int RowsFilled) Work { get; private set; }

    /// <summary>Null shows nothing.</summary>
    public void Show(ChannelData? history)
    {
        if (history != _history)
        {
            m_view.ToStart();
            _placedAt = 0;
        }
        _history = history;
        Refresh();
    }

    public void Refresh() => RedrawLate(Draw);

    /// <summary>Scrolls the row with that index to the top, as far as the list reaches.</summary>
    public void ScrollTo(int index)
    {
        if (_shown.Count == 0)
            return;
        m_view.Offset = new(0, Math.Min(-_shown[Math.Clamp(index, 0, _shown.Count - 1)].Owner.Position.Y, _end));
        NotePlace();
    }

    protected override void OnCreated()
    {
        m_view.DragStarted.Add(OnDragStarted);
        m_view.DragFinished.Add(() => _isDragged = false);
        m_view.Stopped.Add(NotePlace);
        m_view.Moved.Add(OnMoved);
    }

    void Draw()
    {
        Work = Work with { Rebuilds = Work.Rebuilds + 1 };
        _drawn = _history;
        AssignRows(_history?.data ?? []);
        StackRows();
        RestorePlace();
        empty.Active = _shown.Count == 0;
    }

    void AssignRows(IReadOnlyList<SMSData> messages)
    {
        foreach (var shown in _shown)
            if (!messages.Contains(shown.CurData) || !_previous.TryAdd(shown.CurData!, shown))
            {
                shown.Owner.Active = false;
                _free.Push(shown);
            }
        _shown.Clear();
        foreach (var message in messages)
            _shown.Add(_previous.Remove(message, out var kept) ? kept : FillRow(message));
    }

    SMS FillRow(SMSData message)
    {
        if (!_free.TryPop(out var free))
        {
            free = row.Owner.Clone(row.Owner.Parent).Get<SMS>()!;
            free.Owner.Name = row.Owner.Name;
        }
        free.Init(message);
        Work = Work with { RowsFilled = Work.RowsFilled + 1 };
        return free;
    }

    void StackRows()
    {
        float y = 0;
        foreach (var shown in _shown)
        {
            shown.Owner.Position = new(0, -y, 0);
            y += shown.Height + m_margin;
        }
        var clip = m_view.Owner.Get<Panel>()!.ClipRect;
        float top = clip.Y + clip.W / 2, bottom = row.Owner.Parent!.Position.Y - y - m_correctionOfLock;
        m_view.Bounds = new(clip.X - clip.Z / 2, bottom, clip.Z, top - bottom);
        _end = Math.Max(top - bottom - clip.W, 0);
    }

    /// <summary>What the player reads stays where it is, also when older messages go.</summary>
    void RestorePlace()
    {
        var place = _history?.sv_data;
        float offset = place is not { lockScreen: false } ? _end
            : _shown.Find(shown => shown.CurData == place.anchor) is { } anchor ? place.offset - anchor.Owner.Position.Y
            : 0;
        if (!_isDragged)
            offset = Math.Clamp(offset, 0, _end);
        if (Math.Abs(offset - m_view.Offset.Y) > 0.01f)
            m_view.Offset = new(0, offset);
        _placedAt = m_view.Offset.Y;
    }

    void OnDragStarted()
    {
        _isDragged = true;
        NotePlace();
    }

    void OnMoved()
    {
        if (m_view.Offset.Y != _placedAt)
            NotePlace();
    }

    /// <summary>Nothing while the rows are still those of another history, whose glide has just been cut short.</summary>
    void NotePlace()
    {
        if (_drawn != _history || _history?.sv_data is not { } place)
            return;
        _placedAt = m_view.Offset.Y;
        place.lockScreen = !_isDragged && _placedAt >= _end - EndTolerance;
        var anchor = _shown.FindLast(shown => -shown.Owner.Position.Y <= _placedAt) ?? _shown.FirstOrDefault();
        place.anchor = anchor?.CurData;
        place.offset = _placedAt + (anchor?.Owner.Position.Y ?? 0);
    }
}
