namespace Willowgate;

/// <summary>Countdowns for labels, updated each frame.</summary>
public sealed class SmartTimer : MonoSingleInstanceDontDestroy<SmartTimer>
{
    readonly List<TimeEvent> _events = [];

    /// <summary>Seconds that the server's clock is ahead.</summary>
    public float serverTimeDiff { get; set; }

    /// <summary>The server's time in seconds, for countdowns to a moment.</summary>
    public static Func<long> ServerSeconds { get; set; } = static () => DateTimeOffset.UtcNow.ToUnixTimeSeconds();

    /// <summary>Counts down that many seconds; with `useTimestamp`, until that server timestamp.</summary>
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
