namespace Willowgate;

/// Runs the login's timers on the engine's clock.
sealed class LoginTimers : MonoSingleInstanceDontDestroy<LoginTimers>
{
    /// Completes on the main thread.
    public static System.Threading.Tasks.Task Delay(float seconds)
    {
        var over = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        instance.After(seconds, over.SetResult, real: true);
        return over.Task;
    }
}
