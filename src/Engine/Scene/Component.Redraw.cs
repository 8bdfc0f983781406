namespace Engine;

// Many changes in one frame cause one redraw. A component costs nothing in a frame in which no redraw is due.
public abstract partial class Component
{
    Action? _dueRedraws;

    internal bool IsRedrawDue => _dueRedraws is not null;

    /// <summary>Calls `draw` once, however often it is asked for, just before the next `OnLate` pass. A hidden component is
    /// not drawn until it is shown again.</summary>
    public void RedrawLate(Action draw)
    {
        _dueRedraws = _dueRedraws - draw + draw;
        Lifecycle.QueueRedraw(this);
    }

    /// <summary>`Listen` with a handler that calls `RedrawLate`.</summary>
    public void ListenLate(IEvent source, Action draw) => Listen(source, () => RedrawLate(draw));

    void RunRedraws()
    {
        var due = _dueRedraws;
        _dueRedraws = null;
        Lifecycle.UnqueueRedraw(this);
        due?.Invoke();
    }
}
