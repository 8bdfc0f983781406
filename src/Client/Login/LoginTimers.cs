namespace Willowgate;

/// Runs the login's timers on the engine's clock.
sealed class LoginTimers : MonoSingleInstanceDontDestroy<LoginTimers>
{
    /// Completes on the main thread, at once when the attempt is cancelled.
    public static async Task Delay(float seconds, CancellationToken attempt = default)
    {
        var over = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        var timer = instance.After(seconds, () => over.TrySetResult(), real: true);
        using var ended = attempt.Register(() => over.TrySetResult());
        await over.Task;
        timer.Cancel();
    }
}
