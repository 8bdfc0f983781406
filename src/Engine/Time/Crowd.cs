namespace Engine;

/// Work that consists of many equal parts, each of which any thread may do.
interface ICrowdWork
{
    void Do(int part);
}

/// Lets idle threads help with a piece of work. The calling one does what nobody else has taken, so it never waits for a thread to wake up.
sealed class Crowd : IThreadPoolWorkItem
{
    static readonly int s_helpers = Math.Clamp(Environment.ProcessorCount - 1, 0, 7);

    readonly ICrowdWork _work;
    readonly int _parts;
    int _taken, _done;

    Crowd(ICrowdWork work, int parts) => (_work, _parts) = (work, parts);

    public static void Run(ICrowdWork work, int parts)
    {
        var crowd = new Crowd(work, parts);
        for (int i = Math.Min(s_helpers, parts - 1); i > 0; i--)
            ThreadPool.UnsafeQueueUserWorkItem(crowd, preferLocal: false);
        crowd.Execute();
        var wait = new SpinWait();
        while (Volatile.Read(ref crowd._done) < parts)
            wait.SpinOnce(sleep1Threshold: -1);
    }

    public void Execute()
    {
        while (Interlocked.Increment(ref _taken) - 1 is var part && part < _parts)
        {
            _work.Do(part);
            Interlocked.Increment(ref _done);
        }
    }
}
