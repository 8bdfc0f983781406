using System.Collections.Concurrent;

namespace Engine;

/// The way from other threads to the game.
public static class MainThread
{
    const int MostInFrame = 4000;

    static readonly ConcurrentQueue<Action> s_queue = new();
    static readonly Context s_context = new();
    static int s_thread;

    public static bool IsCurrent => Environment.CurrentManagedThreadId == s_thread;

    /// Runs the action at the next frame's beginning. Any thread may call.
    public static void Post(Action action) => s_queue.Enqueue(action);

    /// Throws when called from a thread that must not touch the scene.
    internal static void Check()
    {
        if (!IsCurrent && s_thread != 0)
            throw new InvalidOperationException("Only the main thread may do this; hand it over with MainThread.Post.");
        Return();
    }

    /// A test runner puts a context of its own on our thread, and waits for ever for whatever the game has left open. Nor has
    /// the thread any after a reset, when the next scene begins.
    internal static void Return()
    {
        if (IsCurrent && SynchronizationContext.Current != s_context)
            SynchronizationContext.SetSynchronizationContext(s_context);
    }

    /// What a test runner awaits on this thread from now on is no longer ours.
    internal static void Leave()
    {
        if (Clock.ByHand && SynchronizationContext.Current == s_context)
            SynchronizationContext.SetSynchronizationContext(null);
    }

    /// Makes the calling thread the main one; what it awaits resumes on it.
    internal static void Claim()
    {
        s_thread = Environment.CurrentManagedThreadId;
        SynchronizationContext.SetSynchronizationContext(s_context);
    }

    internal static void Run()
    {
        // What is posted from here on waits for the next frame.
        int count = Math.Min(s_queue.Count, MostInFrame);
        while (count-- > 0 && s_queue.TryDequeue(out var action))
            try
            {
                action();
            }
            catch (Exception e)
            {
                Log.Exception(e);
            }
    }

    internal static void Clear() => s_queue.Clear();

    sealed class Context : SynchronizationContext
    {
        public override void Post(SendOrPostCallback call, object? state) => MainThread.Post(() => call(state));

        public override void Send(SendOrPostCallback call, object? state)
        {
            if (!IsCurrent)
                throw new NotSupportedException("Nobody may wait for the main thread.");
            call(state);
        }

        public override SynchronizationContext CreateCopy() => this;
    }
}
