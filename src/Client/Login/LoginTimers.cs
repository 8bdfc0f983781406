namespace Willowgate;

/// Keeps the waits of the login on the engine's clock.
sealed class LoginTimers : MonoSingleInstanceDontDestroy<LoginTimers>
{
    /// Comes back on the main thread after so many seconds.
    public static System.Threading.Tasks.Task Delay(float seconds)
    {
        var over = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        instance.After(seconds, over.SetResult, real: true);
        return over.Task;
    }
}
