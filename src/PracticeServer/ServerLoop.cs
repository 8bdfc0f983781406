using System.Collections.Concurrent;
using System.Diagnostics;

namespace Willowgate.PracticeServer;

/// The thread on which all features run, and the clock that they see.
sealed class ServerLoop(bool clockByHand, Action<Exception> failed)
{
    /// The interval of a timer that does not repeat.
    const double Once = -1;

    readonly BlockingCollection<Action> _work = [];
    readonly PriorityQueue<(Action Run, double Interval), double> _timers = new();
    readonly Stopwatch _watch = Stopwatch.StartNew();
    Thread? _thread;
    double _moved;

    /// Seconds since the start.
    public double Time => clockByHand ? _moved : _watch.Elapsed.TotalSeconds;

    public void Start()
    {
        _thread = new Thread(Run) { IsBackground = true, Name = "practice server" };
        _thread.Start();
    }

    public void Stop()
    {
        _work.CompleteAdding();
        _thread?.Join();
    }

    /// False once the server has stopped.
    public bool Post(Action action)
    {
        try
        {
            _work.Add(action);
            return true;
        }
        catch (InvalidOperationException)
        {
            return false;
        }
    }

    /// Runs the action on the server's thread and waits for it.
    public void Invoke(Action action)
    {
        if (Thread.CurrentThread == _thread)
        {
            action();
            return;
        }
        var done = new TaskCompletionSource();
        var isPosted = Post(() =>
        {
            try
            {
                action();
                done.SetResult();
            }
            catch (Exception e)
            {
                done.SetException(e);
            }
        });
        ObjectDisposedException.ThrowIf(!isPosted, this);
        done.Task.GetAwaiter().GetResult();
    }

    public void Every(double seconds, Action action) => _timers.Enqueue((action, seconds), Time + seconds);

    public void After(double seconds, Action action) => _timers.Enqueue((action, Once), Time + seconds);

    /// Moves a clock that is moved by hand; what is due meanwhile runs at its own time.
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
        while (!_work.IsCompleted)
        {
            if (_work.TryTake(out var action, Wait()))
                Guard(action);
            // Missed ticks are skipped, and each timer runs once a round, so that requests are served on a slow machine too.
            for (int turns = clockByHand ? 0 : _timers.Count; turns > 0 && _timers.TryPeek(out _, out var due) && due <= Time; turns--)
                RunNext(Time);
        }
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
