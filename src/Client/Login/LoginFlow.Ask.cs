namespace Willowgate;

public static partial class LoginFlow
{
    /// <summary>While a request is pending, its sender reports a lost connection and `OnLost` does not reconnect.</summary>
    static int s_pendingRequests;

    /// <summary>Sends a request and waits for its reply under the overlay.</summary>
    public static async Task<Answer<R>> Ask<T, R>(IMessage request, Func<T, R> read) where T : class, IMessage
    {
        bool showsOverlay = s_attempt is not { IsQuiet: true };
        if (showsOverlay)
            WaitOverlay.Hold();
        try
        {
            return await Requests.Ask(request, read);
        }
        finally
        {
            if (showsOverlay)
                WaitOverlay.Release();
        }
    }

    /// <summary>The reply; null when none came.</summary>
    static async Task<T?> Ask<T>(IMessage request) where T : class, IMessage => (await AskAlone<T>(request)).Value;

    static async Task<Answer<T>> AskAlone<T>(IMessage request) where T : class, IMessage
    {
        s_pendingRequests++;
        try
        {
            return await Ask<T, T>(request, static reply => reply);
        }
        finally
        {
            s_pendingRequests--;
        }
    }

    /// <summary>For a request outside an attempt. Null after a time-out, which the player is shown, while the same request is under way,
    /// and when a kick-out or a hand-over has cancelled the wait, which has its own dialog or screen.</summary>
    static async Task<T?> AskOrShowTimeout<T>(IMessage request) where T : class, IMessage
    {
        var attempt = ClientSession.Attempt;
        var (outcome, reply) = await AskAlone<T>(request);
        if (attempt.IsCancellationRequested)
            return null;
        if (outcome == RequestOutcome.Unanswered)
        {
            var failure = LoginFailures.TimedOut(request.MessageId);
            RaiseFailed(failure);
            await ShowFailure(failure);
        }
        return reply;
    }
}
