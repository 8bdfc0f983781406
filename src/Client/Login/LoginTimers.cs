namespace Willowgate;

/// <summary>Runs the login's timers on the engine's clock.</summary>
sealed class LoginTimers : MonoSingleInstanceDontDestroy<LoginTimers>
{
    /// <summary>Completes on the main thread, at once when the attempt is cancelled.</summary>
    public static async Task Delay(float seconds, CancellationToken attempt = default)
    {
        var over = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        var timer = instance.After(seconds, () => over.TrySetResult(), real: true);
        using var ended = attempt.Register(() => over.TrySetResult());
        await over.Task;
        timer.Cancel();
    }
}
