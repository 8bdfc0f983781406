namespace Willowgate;

public enum RequestOutcome
{
    /// <summary>After a time-out, or without a connection.</summary>
    Unanswered,
    Answered,

    /// <summary>It was not sent, because the same one waits for its answer.</summary>
    UnderWay,
}

/// <summary>The result of a request. Only that of an answered one has a value.</summary>
public readonly record struct Answer<R>(RequestOutcome Outcome, R? Value = default);

/// <summary>Requests whose sender waits for the reply. Most requests are only sent, and their handler does the rest.</summary>
public sealed class Requests : MonoSingleInstanceDontDestroy<Requests>
{
    const float TimeoutSeconds = 10;

    Action? _cancel;

    /// <summary>The reply, after its handler has run; null when none came.</summary>
    public static async Task<TReply?> Ask<TReply>(IMessage request) where TReply : class, IMessage =>
        (await Ask<TReply, TReply>(request, static reply => reply)).Value;

    /// <summary>`read` takes what is needed from the reply before any later message is handled.</summary>
    public static Task<Answer<R>> Ask<TReply, R>(IMessage request, Func<TReply, R> read) where TReply : class, IMessage =>
        Wait(request, read);

    /// <summary>The next message of this kind, without a request for it; null after a time-out or a lost connection.</summary>
    public static async Task<TMessage?> Expect<TMessage>() where TMessage : class, IMessage =>
        (await Wait<TMessage, TMessage>(null, static message => message)).Value;

    static async Task<Answer<R>> Wait<TReply, R>(IMessage? request, Func<TReply, R> read) where TReply : class, IMessage
    {
        if (!GatewayClient.Inst.IsAccepted)
            return default;
        var waits = instance;
        var answer = new TaskCompletionSource<Answer<R>>(TaskCreationOptions.RunContinuationsAsynchronously);
        var timeout = waits.After(TimeoutSeconds, Cancel, real: true);
        var unsubscribe = UIEventEnum.MessageHandled.Subscribe(OnMessage);
        waits._cancel += Cancel;
        using var ended = ClientSession.Attempt.Register(Cancel);
        try
        {
            return request is null || GatewayClient.Inst.Send(request) ? await answer.Task : new(RequestOutcome.UnderWay);
        }
        finally
        {
            timeout.Cancel();
            unsubscribe();
            waits._cancel -= Cancel;
        }

        void Cancel() => answer.TrySetResult(default);

        void OnMessage(HandledMessage message)
        {
            if (message.mProtoObj is TReply reply && !answer.Task.IsCompleted)
                answer.SetResult(new(RequestOutcome.Answered, read(reply)));
        }
    }

    /// <summary>Cancels all pending requests after the connection is lost.</summary>
    public static void CancelAll() => instance._cancel?.Invoke();
}
