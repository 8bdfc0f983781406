using System.Collections.Concurrent;
using System.Diagnostics;

namespace Willowgate.PracticeServer;

/// <summary>The thread on which all features run, and the clock that they see.</summary>
sealed class ServerLoop(bool clockByHand, Action<Exception> failed)
{
    /// <summary>The interval of a timer that does not repeat.</summary>
    const double Once = -1;

    readonly ConcurrentQueue<Action> _work = [];
    readonly SemaphoreSlim _wake = new(0);

    /// <summary>Held by whichever thread runs the features.</summary>
    readonly Lock _running = new();
    readonly PriorityQueue<(Action Run, double Interval), double> _timers = new();
    readonly Stopwatch _watch = Stopwatch.StartNew();
    Thread? _thread;
    double _moved;
    volatile bool _isStopped;

    /// <summary>Seconds since the start.</summary>
    public double Time => clockByHand ? _moved : _watch.Elapsed.TotalSeconds;

    public void Start()
    {
        _thread = new Thread(Run) { IsBackground = true, Name = "practice server" };
        _thread.Start();
    }

    public void Stop()
    {
        _isStopped = true;
        _wake.Release();
        _thread?.Join();
    }

    /// <summary>False once the server has stopped.</summary>
    public bool Post(Action action)
    {
        if (_isStopped)
            return false;
        _work.Enqueue(action);
        _wake.Release();
        return true;
    }

    /// <summary>Runs the action after all that was posted before, on the caller's thread, while the server's own waits.</summary>
    public void Invoke(Action action)
    {
        if (_running.IsHeldByCurrentThread)
        {
            action();
            return;
        }
        ObjectDisposedException.ThrowIf(_isStopped, this);
        lock (_running)
        {
            RunPosted();
            action();
        }

        // The action may have set a timer that is due before the next wake-up.
        if (!clockByHand)
            _wake.Release();
    }

    public void Every(double seconds, Action action) => _timers.Enqueue((action, seconds), Time + seconds);

    public void After(double seconds, Action action) => _timers.Enqueue((action, Once), Time + seconds);

    /// <summary>Advances the manual clock; timers that fall due meanwhile run at their own times.</summary>
    public void Advance(double seconds) => Invoke(() =>
    {
        var end = _moved + seconds;
        while (_timers.TryPeek(out _, out var due) && due <= end)
        {
            _moved = due;
            RunNext(due);
        }
        _moved = end;
    });

    void Run()
    {
        for (int wait = 0; !_isStopped || !_work.IsEmpty;)
        {
            _wake.Wait(wait);
            lock (_running)
            {
                RunPosted();
                // Missed ticks are skipped, and each timer runs once a round, so that requests are served on a slow machine too.
                for (int turns = clockByHand ? 0 : _timers.Count; turns > 0 && _timers.TryPeek(out _, out var due) && due <= Time; turns--)
                    RunNext(Time);
                wait = Wait();
            }
        }
    }

    void RunPosted()
    {
        for (int left = _work.Count; left > 0 && _work.TryDequeue(out var action); left--)
            Guard(action);
    }

    int Wait() => clockByHand || !_timers.TryPeek(out _, out var due)
        ? Timeout.Infinite
        : (int)Math.Clamp(Math.Ceiling((due - Time) * 1000), 0, 60_000);

    void RunNext(double now)
    {
        var timer = _timers.Dequeue();
        if (timer.Interval != Once)
            _timers.Enqueue(timer, now + timer.Interval);
        Guard(timer.Run);
    }

    void Guard(Action action)
    {
        try
        {
            action();
        }
        catch (Exception e)
        {
            failed(e);
        }
    }
}
