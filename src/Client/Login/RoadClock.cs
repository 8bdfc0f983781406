namespace Willowgate;

/// Keeps the waits of the login on the engine's clock.
sealed class RoadClock : MonoSingleInstanceDontDestroy<RoadClock>
{
    /// Comes back on the main thread after so many seconds.
    public static System.Threading.Tasks.Task Pause(float seconds)
    {
        var over = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        instance.After(seconds, over.SetResult, real: true);
        return over.Task;
    }
}
