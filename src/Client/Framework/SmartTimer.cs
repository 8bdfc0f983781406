namespace Willowgate;

/// Countdowns for labels, updated each frame.
public sealed class SmartTimer : MonoSingleInstanceDontDestroy<SmartTimer>
{
    readonly List<TimeEvent> _events = [];

    /// Seconds that the server's clock is ahead.
    public float serverTimeDiff { get; set; }

    /// The server's time in seconds, for countdowns to a moment.
    public static Func<long> ServerSeconds { get; set; } = static () => DateTimeOffset.UtcNow.ToUnixTimeSeconds();

    /// Counts down that many seconds; with `useTimestamp`, until that server timestamp.
    public TimeEvent Subscribe(double callTimeFromNow, bool useTimestamp, TimeEventType eventType)
    {
        double seconds = useTimestamp ? callTimeFromNow - ServerSeconds()
            : callTimeFromNow + (eventType == TimeEventType.RealServerTime ? serverTimeDiff : 0);
        var made = new TimeEvent(seconds, eventType);
        _events.Add(made);
        return made;
    }

    internal void SingleSet(TimeEvent kept)
    {
        foreach (var other in _events)
            if (other != kept && other.CallbackEqual(kept))
                other.Stop();
    }

    protected override void OnFrame()
    {
        // Callbacks may add others; these are appended.
        for (int i = 0; i < _events.Count; i++)
            try
            {
                _events[i].Execute();
            }
            catch (Exception e)
            {
                Log.Exception(e);
            }
        _events.RemoveAll(static one => one.IsOver);
    }
}
