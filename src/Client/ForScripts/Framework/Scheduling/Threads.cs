namespace Willowgate;

/// <summary>A work step that a thread repeats with a sleep between.</summary>
public abstract class IThreadWorkerBase
{
    volatile bool _shouldStop;

    /// <summary>In milliseconds.</summary>
    protected int m_sleepTime = 90;

    public abstract void Init();
    public abstract void Work();
    public abstract void UnInit();

    public void Stop() => _shouldStop = true;

    public void Run()
    {
        while (!_shouldStop)
        {
            WorkerCall.Guarded(Work);
            Thread.Sleep(m_sleepTime);
        }
    }
}

/// <summary>A worker on a background thread of its own. It runs once.</summary>
public class ThreadBase<T> where T : IThreadWorkerBase, new()
{
    Thread? _thread;

    public T m_worker { get; } = new();

    public void Start()
    {
        if (_thread is not null)
            return;
        m_worker.Init();
        _thread = new(m_worker.Run) { IsBackground = true, Name = typeof(T).Name };
        _thread.Start();
    }

    /// <summary>Waits for the step in progress, so that `UnInit` never runs beside `Work`.</summary>
    public void Stop()
    {
        if (_thread is null)
            return;
        m_worker.Stop();
        _thread.Join();
        _thread = null;
        m_worker.UnInit();
    }

    public void Over() => Stop();
}

/// <summary>A countdown in steps of a second. Its callbacks run on a worker thread: the tip callback near the end, the bomb
/// callback at each step after the end.</summary>
public sealed class TimeBomb(string name, long countdownMS, long tipMS, Action? cbBomb, Action? cbTip) : IDisposable
{
    const int StepMs = 1000;

    long _leftMs = countdownMS;
    Action? _bomb = cbBomb, _tip = cbTip;
    System.Threading.Timer? _timer;

    public string Name => name;

    public void SetCallback(Action? cbBomb, Action? cbTip) => (_bomb, _tip) = (cbBomb, cbTip);
    public void AddTime(long ms) => Interlocked.Add(ref _leftMs, ms);
    public void SetCountdown(long ms) => Interlocked.Exchange(ref _leftMs, ms);
    public void Bomb() => _bomb?.Invoke();

    /// <summary>The first step comes at once.</summary>
    public void Start() => _timer ??= new(_ => WorkerCall.Guarded(Step), null, 0, StepMs);
    public void Stop() => Interlocked.Exchange(ref _timer, null)?.Dispose();

    void IDisposable.Dispose() => Stop();

    internal void Step()
    {
        long left = Interlocked.Add(ref _leftMs, -StepMs);
        if (left < 1)
            Bomb();
        else if (left <= tipMS)
            _tip?.Invoke();
    }
}

public static partial class Viviri
{
    /// <summary>The callback runs on a worker thread.</summary>
    public static void DelayTime(int seconds, Action? callback)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(seconds);
        Task.Delay(TimeSpan.FromSeconds(seconds)).ContinueWith(_ => WorkerCall.Guarded(callback), TaskScheduler.Default);
    }
}

static class WorkerCall
{
    /// <summary>An exception that leaves a worker thread would end the process.</summary>
    public static void Guarded(Action? action)
    {
        try
        {
            action?.Invoke();
        }
        catch (Exception e)
        {
            Log.Exception(e);
        }
    }
}
