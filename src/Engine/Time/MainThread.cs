using System.Collections.Concurrent;

namespace Engine;

/// <summary>Hands work from other threads to the main thread.</summary>
public static class MainThread
{
    const int MaxPerFrame = 4000;

    static readonly ConcurrentQueue<Action> s_queue = new();
    static readonly Context s_context = new();
    static int s_thread, s_held;

    public static bool IsCurrent => Environment.CurrentManagedThreadId == s_thread;

    /// <summary>Runs the action at the next frame's beginning. Any thread may call.</summary>
    public static void Post(Action action) => s_queue.Enqueue(action);

    /// <summary>Throws when called from a thread that must not touch the scene.</summary>
    internal static void Check()
    {
        if (!IsCurrent && s_thread != 0)
            throw new InvalidOperationException("Only the main thread may do this; hand it over with MainThread.Post.");
        Return();
    }

    /// <summary>Restores our synchronisation context. A test runner installs its own and would wait for ever for the game's open tasks;
    /// after a reset the thread has none.</summary>
    internal static void Return()
    {
        if (IsCurrent && SynchronizationContext.Current != s_context)
            SynchronizationContext.SetSynchronizationContext(s_context);
    }

    /// <summary>Removes our context, so that the test runner's awaits do not resume in the game loop.</summary>
    internal static void Leave()
    {
        if (Clock.ByHand && SynchronizationContext.Current == s_context)
            SynchronizationContext.SetSynchronizationContext(null);
    }

    /// <summary>Makes the calling thread the main one; what it awaits resumes on it.</summary>
    internal static void Claim()
    {
        s_thread = Environment.CurrentManagedThreadId;
        SynchronizationContext.SetSynchronizationContext(s_context);
    }

    /// <summary>How many actions the next frame will run.</summary>
    internal static int Waiting => Math.Min(s_queue.Count, MaxPerFrame);

    /// <summary>On the real clock, what is left when the frame has become long runs in the next one, but no action waits for two frames: or
    /// work that comes faster than it is done would pile up.</summary>
    internal static void Run(int count)
    {
        int held = s_held;
        for (s_held = 0; count > 0; count--, held--)
        {
            if (held <= 0 && !Clock.ByHand && Frame.IsLong)
            {
                s_held = count;
                return;
            }
            if (!s_queue.TryDequeue(out var action))
                return;
            try
            {
                action();
            }
            catch (Exception e)
            {
                Log.Exception(e);
            }
        }
    }

    internal static void Clear()
    {
        s_queue.Clear();
        s_held = 0;
    }

    sealed class Context : SynchronizationContext
    {
        public override void Post(SendOrPostCallback call, object? state) => MainThread.Post(() => call(state));

        public override void Send(SendOrPostCallback call, object? state)
        {
            if (!IsCurrent)
                throw new NotSupportedException("Blocking on the main thread is not supported.");
            call(state);
        }

        public override SynchronizationContext CreateCopy() => this;
    }
}
