namespace Willowgate;

public static partial class LoginFlow
{
    /// Sends a request and waits for its reply under the overlay.
    public static async Task<Answer<R>> Ask<T, R>(IMessage request, Func<T, R> read) where T : class, IMessage
    {
        bool showsOverlay = s_climb is not { IsQuiet: true };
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

    /// The road itself waits for an answer and says so when none comes: nobody else need heal the connection.
    static int s_waits;

    /// The same where the reply itself is wanted; null when none came.
    static async Task<T?> Ask<T>(IMessage request) where T : class, IMessage
    {
        s_waits++;
        var answer = await Ask<T, T>(request, static reply => reply);
        s_waits--;
        return answer.Value;
    }
}
