namespace Engine;

/// <summary>A scheduled call, one-shot or repeating.</summary>
public sealed class DelayedCall
{
    readonly Component? _owner;
    readonly Action _action;
    readonly int _round;
    bool _ended;

    internal DelayedCall(Component? owner, Action action, double due, double interval, bool real)
    {
        _owner = owner;
        _action = action;
        Due = due;
        Interval = interval;
        IsReal = real;
        _round = owner?.CallRound ?? 0;
    }

    internal double Due { get; set; }
    internal double Interval { get; }
    internal bool IsReal { get; }
    internal bool Ended => _ended || (_owner is not null && (_owner.CallRound != _round || !_owner.IsAlive));

    /// <summary>Seconds until it is due; 0 when it has run or was cancelled.</summary>
    public float Left => Ended ? 0 : (float)Math.Max(Due - DelayedCalls.Now(IsReal), 0);

    public void Cancel() => _ended = true;

    internal void Run()
    {
        if (Interval == 0)
            _ended = true;
        try
        {
            _action();
        }
        catch (Exception e)
        {
            Log.Exception(e);
        }
    }
}

static class DelayedCalls
{
    const double SweepSeconds = 2;

    static readonly PriorityQueue<DelayedCall, (double, long)> s_game = new(), s_real = new();
    static readonly List<DelayedCall> s_again = [];
    static readonly List<(DelayedCall, (double, long))> s_kept = [];
    static long s_order;
    static double s_nextSweep;

    public static double Now(bool real) => real ? Clock.Real : Clock.Time;

    public static DelayedCall Begin(Component? owner, float seconds, float interval, Action action, bool real)
    {
        MainThread.Check();
        var call = new DelayedCall(owner, action, Now(real) + seconds, interval, real);
        (real ? s_real : s_game).Enqueue(call, (call.Due, s_order++));
        return call;
    }

    public static void Run()
    {
        Run(s_game, Clock.Time);
        Run(s_real, Clock.Real);
        if (Clock.Real < s_nextSweep)
            return;
        s_nextSweep = Clock.Real + SweepSeconds;
        RemoveEnded(s_game);
        RemoveEnded(s_real);
    }

    /// <summary>An ended call would otherwise keep its owner in memory until it is due, and with it a whole destroyed window.</summary>
    static void RemoveEnded(PriorityQueue<DelayedCall, (double, long)> queue)
    {
        foreach (var entry in queue.UnorderedItems)
            if (!entry.Element.Ended)
                s_kept.Add(entry);
        if (s_kept.Count < queue.Count)
        {
            queue.Clear();
            foreach (var (call, place) in s_kept)
                queue.Enqueue(call, place);
        }
        s_kept.Clear();
    }

    static void Run(PriorityQueue<DelayedCall, (double Due, long Order)> queue, double now)
    {
        // Calls scheduled by these calls wait for the next frame.
        long last = s_order;
        while (queue.TryPeek(out var call, out var place) && place.Due <= now + 1e-6 && place.Order < last)
        {
            queue.Dequeue();
            if (call.Ended)
                continue;
            call.Run();
            if (call.Interval > 0 && !call.Ended)
                s_again.Add(call);
        }
        foreach (var call in s_again)
        {
            // Missed intervals are skipped.
            call.Due += call.Interval * Math.Max(1, Math.Ceiling((now - call.Due) / call.Interval));
            queue.Enqueue(call, (call.Due, s_order++));
        }
        s_again.Clear();
    }

    public static void Clear()
    {
        s_game.Clear();
        s_real.Clear();
        s_nextSweep = 0;
    }
}
