using System.Runtime.ExceptionServices;

namespace Engine;

/// <summary>A thread for each further CPU core. They share a job with the main thread, without allocating.</summary>
static class WorkerPool
{
    /// <summary>More threads would take longer to wake than they work.</summary>
    const int MaxThreads = 15;

    static readonly SemaphoreSlim s_call = new(0);
    static readonly ManualResetEventSlim s_done = new(initialState: true);
    static readonly int s_hands = StartThreads();
    static Action<int>? s_work;
    static Exception? s_fault;
    static int s_untaken, s_unfinished;

    /// <summary>Starts the jobs 0 to `count` - 1, the last first. The caller may do something else meanwhile.</summary>
    public static void Begin(int count, Action<int> work)
    {
        Finish();
        if (count == 0)
            return;
        (s_work, s_unfinished) = (work, count);
        s_done.Reset();
        Volatile.Write(ref s_untaken, count);
        if (Math.Min(count - 1, s_hands) - s_call.CurrentCount is > 0 and var more)
            s_call.Release(more);
    }

    /// <summary>Helps with what is left, and returns when all is done.</summary>
    public static void Finish()
    {
        Work();
        s_done.Wait();
        if (Interlocked.Exchange(ref s_fault, null) is { } fault)
            ExceptionDispatchInfo.Throw(fault);
    }

    static void Work()
    {
        while (Interlocked.Decrement(ref s_untaken) is >= 0 and var job)
        {
            try
            {
                s_work!(job);
            }
            catch (Exception e)
            {
                // Rethrown on the thread that started the work.
                s_fault = e;
            }
            if (Interlocked.Decrement(ref s_unfinished) == 0)
                s_done.Set();
        }
    }

    static int StartThreads()
    {
        int hands = Math.Min(Environment.ProcessorCount - 1, MaxThreads);
        for (int i = 0; i < hands; i++)
            new Thread(Serve) { IsBackground = true, Name = "WorkerPool" }.Start();
        return hands;
    }

    static void Serve()
    {
        while (true)
        {
            s_call.Wait();
            Work();
        }
    }
}
