namespace Willowgate.PracticeServer;

/// <summary>How requests are checked and routed to the features.</summary>
public sealed partial class Server
{
    readonly Dictionary<NpcOperation, Action<Session, string>> _npcOperations = [];
    readonly Queue<Action> _heldRequests = [];

    /// <summary>These need no role that plays.</summary>
    readonly HashSet<int> _outsideWorld = [];

    /// <summary>Raised for each well-formed request, before drills and features see it.</summary>
    public event Action<IMessage>? RequestReceived;

    /// <summary>While set, requests are queued, as on a slow connection; they are answered in their order when it is cleared.</summary>
    internal bool HoldsRequests
    {
        get;
        set
        {
            field = value;
            while (!value && _heldRequests.TryDequeue(out var answer))
                Post(answer);
        }
    }

    /// <summary>While set, these requests change nothing and are answered with a floating tip alone.</summary>
    internal Predicate<IMessage>? Denied { get; set; }

    /// <summary>The ids of the requests that a feature handles.</summary>
    public IReadOnlyCollection<int> HandledRequests => _answers.Keys;

    /// <summary>Handles a request. Only one feature may handle each message.</summary>
    public void On<T>(Action<Session, T> answer) where T : class, IMessage, new() =>
        _answers.Add(new T().MessageId, (session, request) => answer(session, (T)request));

    /// <summary>Handles a deed that no message of its own answers. A `refuse` drill refuses it in words.</summary>
    public void OnDeed<T>(Action<Session, T> answer) where T : class, IMessage, new() =>
        On<T>((session, request) => session.UnlessRefused(() =>
        {
            answer(session, request);
            return null;
        }));

    /// <summary>Handles a request of the role selection, which needs no role that plays.</summary>
    public void OnOutside<T>(Action<Session, T> answer) where T : class, IMessage, new()
    {
        On(answer);
        _outsideWorld.Add(new T().MessageId);
    }

    /// <summary>Accepts a request that has no reply and no effect here.</summary>
    public void Ignore<T>() where T : class, IMessage, new() => On<T>(static (_, _) => { });

    /// <summary>Handles a request by sending what `answer` returns; null sends nothing, as after a `Tip`. Under a `refuse` drill `answer`
    /// is not called: the reply carries the drill's code, or is what `refuse` makes of request and code.</summary>
    public void Reply<TRequest, TReply>(Func<Session, TRequest, TReply?> answer, Func<TRequest, int, TReply>? refuse = null)
        where TRequest : class, IMessage, new()
        where TReply : class, IMessage, new() => On<TRequest>((session, request) =>
    {
        IMessage? reply = session.Refusal == 0 ? answer(session, request)
            : refuse?.Invoke(request, session.Refusal) ?? Refusals.For<TReply>(request, session.Refusal);
        if (reply is not null)
            session.Send(reply);
    });

    /// <summary>Handles one kind of `c2gs_npc_operator`; `answer` gets its content, and usually ends with `Session.AnswerNpc`. A `refuse`
    /// drill answers with its code instead.</summary>
    public void OnNpcOperation(NpcOperation operation, Action<Session, string> answer)
    {
        if (_npcOperations.Count == 0)
            On<c2gs_npc_operator>(AnswerNpcOperation);
        _npcOperations.Add(operation, answer);
    }

    void AnswerNpcOperation(Session session, c2gs_npc_operator request)
    {
        if (session.Refusal != 0)
            session.AnswerNpc((NpcResult)session.Refusal);
        else if (_npcOperations.TryGetValue((NpcOperation)request.operator_type, out var answer))
            answer(session, request.content ?? "");
        else
            Fail($"no handler for operation {request.operator_type}", request.MessageId);
    }

    Task OpenSession(IFrameLink link, bool isGame)
    {
        var session = new Session(this, link, isGame);
        Post(() => _sessions.Add(session));
        return session.Serve();
    }

    internal void EndSession(Session session, Exception? reason)
    {
        _sessions.Remove(session);
        SessionEnded?.Invoke(session);
        if (reason != null)
            Fail($"the connection broke the rules: {reason.Message}");
    }

    internal void Identify(Session session, Identity identity)
    {
        Note(Kind.Request, (int)GameCode.CMD_C2W_WHO_AM_I);
        if (identity.ServerType != (session.IsGame ? 1 : 0))
            Fail($"an identity for server type {identity.ServerType} at the {(session.IsGame ? "game" : "login")} gateway");
        switch (Drills.Match("1").Action)
        {
            case DrillAction.Answer: session.Accept(identity); break;
            case DrillAction.Refuse: session.Close(); break;
            case DrillAction.Drop: session.Drop(); break;
        }
    }

    internal void Answer(Session session, int id, IMessage? request, int unknownFields)
    {
        Note(Kind.Request, id);
        if (request == null)
            Fail("is no message that anybody knows", id);
        else if (session.Identity == null)
            Fail("came before the identity", id);
        // The role selection screen asks the game server itself for the address of another server.
        else if (!request.GetType().Name.StartsWith(session.IsGame ? "c2gs_" : "c2ls_", StringComparison.Ordinal)
            && request is not c2ls_request_sel_gameserver)
            Fail($"came to the {(session.IsGame ? "game" : "login")} gateway", id);
        else if (unknownFields > 0)
            Fail($"has {unknownFields} unknown fields", id);
        else
            Answer(session, id, request);
    }

    void Answer(Session session, int id, IMessage request)
    {
        if (HoldsRequests)
        {
            _heldRequests.Enqueue(() => Answer(session, id, request));
            return;
        }
        RequestReceived?.Invoke(request);
        session.Hear(id, () => Handle(session, id, request));
    }

    void Handle(Session session, int id, IMessage request)
    {
        // It was under way when the role left the world.
        if (session.HasLeft && !_outsideWorld.Contains(id))
            return;
        if (session.Role != 0 && session.Of<Travel>().Postpones(request, () => Handle(session, id, request)))
            return;
        if (Denied?.Invoke(request) == true)
        {
            session.Tip("请求被拒绝");
            return;
        }
        var (action, code) = Drills.Match($"{id}");
        if (action == DrillAction.Drop)
            session.Drop();
        if (action is DrillAction.Drop or DrillAction.Silence)
            return;
        if (!_answers.TryGetValue(id, out var answer))
        {
            // A server with only some features is not expected to answer everything.
            if (_options.Features is null)
                Fail("is a request without a handler", id);
            return;
        }
        session.Refusal = code;
        try
        {
            answer(session, request);
        }
        finally
        {
            session.Refusal = 0;
        }
        if (session.Role != 0)
            session.Of<Travel>().AnswerPostponed();
    }

    Task<HttpReply> Answer(HttpRequest request)
    {
        var waiting = new TaskCompletionSource<HttpReply>(TaskCreationOptions.RunContinuationsAsynchronously);
        Post(() =>
        {
            Note(Kind.Http, 0, request.Path);
            var reply = IsSilent ? HttpReply.Silence : Find(request);
            if (reply == HttpReply.Silence)
                _held.Add(waiting);
            else
                waiting.SetResult(reply);
        });
        return waiting.Task;
    }

    HttpReply Find(HttpRequest request)
    {
        try
        {
            var path =
                _paths.LastOrDefault(path => request.Path == path.Key || request.Path.StartsWith(path.Key + "/", StringComparison.Ordinal));
            return path.Value?.Invoke(request) ?? HttpReply.NotFound;
        }
        catch (Exception e)
        {
            Fail($"{request.Path}: {e}");
            return new HttpReply(500, []);
        }
    }

    /// <summary>Closes the HTTP requests that a drill has left unanswered.</summary>
    void DropHeldRequests()
    {
        _held.ForEach(waiting => waiting.SetResult(HttpReply.Drop));
        _held.Clear();
    }

    void Fail(string text, int id = 0)
    {
        Note(Kind.Error, id, text);
        _options.Print($"error: {Record.Errors[^1]}");
    }
}
