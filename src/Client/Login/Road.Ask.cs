namespace Willowgate;

/// What came back. Without an answer in time `Came` is false.
public readonly record struct Answer<R>(bool Came, R? Value);

public static partial class Road
{
    const float Patience = 10;

    /// Ends the waits for a connection that is gone.
    static event Action? Gone;

    /// Sends a request and waits for its reply under the overlay. `read` takes from it what is needed before a later message is handled.
    public static async Task<Answer<R>> Ask<T, R>(IMessage request, Func<T, R> read) where T : class, IMessage
    {
        if (!GatewayClient.Inst.IsAccepted)
            return default;
        var answer = new TaskCompletionSource<Answer<R>>(TaskCreationOptions.RunContinuationsAsynchronously);
        var end = RoadClock.instance.After(Patience, GiveUp, real: true);
        UIEventManager.instance.AddEvent<HandledMessage>(UIEventEnum.MessageHandled, Hear);
        Gone += GiveUp;
        bool isQuiet = s_climb is { IsQuiet: true };
        if (!isQuiet)
            Overlay.Hold();
        try
        {
            GatewayClient.Inst.Send(request);
            return await answer.Task;
        }
        finally
        {
            end.Cancel();
            UIEventManager.instance.RemoveEvent<HandledMessage>(UIEventEnum.MessageHandled, Hear);
            Gone -= GiveUp;
            if (!isQuiet)
                Overlay.Release();
        }

        void GiveUp() => answer.TrySetResult(default);

        void Hear(HandledMessage message)
        {
            if (message.mProtoObj is T reply && !answer.Task.IsCompleted)
                answer.SetResult(new(true, read(reply)));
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
