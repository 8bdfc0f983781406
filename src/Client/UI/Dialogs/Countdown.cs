namespace Willowgate;

/// <summary>Counts whole seconds down, also while its owner is hidden. A new countdown cancels the previous one. `over` is called when the
/// last second has passed, not when it is cancelled.</summary>
sealed class Countdown(Component owner, Action<int> show, Action? over = null)
{
    DelayedCall? _ticks;

    public int Left { get; private set; }

    /// <summary>Shows the first number now and 0 at the end; 0 ends it at once.</summary>
    public void Begin(int seconds)
    {
        _ticks?.Cancel();
        _ticks = seconds > 0 ? owner.Every(1, 1, Next) : null;
        Left = Math.Max(seconds, 0);
        show(Left);
    }

    void Next()
    {
        if (--Left == 0)
            _ticks?.Cancel();
        show(Left);
        if (Left == 0)
            over?.Invoke();
    }
}
