using System.Diagnostics;
using ThreadState = System.Diagnostics.ThreadState;

namespace Willowgate.Driving;

/// <summary>A manual clock must stand still while other threads load, decode or download. Otherwise a busy machine would turn their
/// milliseconds into seconds of the game.</summary>
public static class BackgroundWork
{
    /// <summary>The time-out starts anew so often while other threads still compute.</summary>
    const int MostRounds = 8;

    static readonly TimeSpan s_timeout = TimeSpan.FromSeconds(5);

    /// <summary>Work that has outlasted the time-out, such as a test host's blocked threads or a request
    /// that a drill leaves unanswered.</summary>
    static int s_endless;

    public static void WaitUntilIdle(bool includesHttp = true)
    {
        for (int round = 1; !WaitFor(() => Count(includesHttp) <= s_endless); round++)
            if (round == MostRounds || !IsComputing())
                s_endless = int.MaxValue;
        if (s_endless > 0)
            s_endless = Math.Min(s_endless, Count(includesHttp));
    }

    /// <summary>False after the time-out.</summary>
    public static bool WaitFor(Func<bool> test)
    {
        long start = Stopwatch.GetTimestamp();
        for (int tries = 0; !test(); tries++)
        {
            if (Stopwatch.GetElapsedTime(start) > s_timeout)
                return false;
            if (tries < 40)
                Thread.SpinWait(100);
            else
                Thread.Sleep(1);
        }
        return true;
    }

    /// <summary>Tells work that a busy machine slows down from work that is blocked: its thread runs, or would if it had a processor. What
    /// the process has used says nothing, since others may leave it next to none.</summary>
    static bool IsComputing()
    {
        const int Samples = 20, SampleMs = 25;
        int busy = 0;
        for (int i = 0; i < Samples; i++, Thread.Sleep(SampleMs))
            // One of them asks.
            busy += CountRunning() > 1 ? 1 : 0;
        return busy > Samples / 2;
    }

    static int CountRunning()
    {
        using var process = Process.GetCurrentProcess();
        return process.Threads.Cast<ProcessThread>().Count(static thread => thread.ThreadState is ThreadState.Running or ThreadState.Ready);
    }

    static int Count(bool includesHttp)
    {
        long completed = ThreadPool.CompletedWorkItemCount;
        int queued = (int)ThreadPool.PendingWorkItemCount;
        ThreadPool.GetMaxThreads(out int most, out _);
        ThreadPool.GetAvailableThreads(out int available, out _);
        int running = most - available - (Thread.CurrentThread.IsThreadPoolThread ? 1 : 0);
        int count = queued + running + (includesHttp ? HttpCall.Running + GatewayConnection.Connecting : 0);
        // Work that has ended between these readings may have started more.
        return ThreadPool.CompletedWorkItemCount == completed ? count : count + 1;
    }
}
