using System.Net.Sockets;

namespace Willowgate.PracticeServer;

/// How visitors are checked and answered.
public sealed partial class Server
{
    Task Welcome(Socket socket, bool isGame)
    {
        var session = new Session(this, socket, isGame);
        Post(() => _sessions.Add(session));
        return session.Serve();
    }

    internal void Leave(Session session, Exception? reason)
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
        switch (Drills.Meet("1").Fate)
        {
            case Fate.Answer: session.Accept(identity); break;
            case Fate.Refuse: session.Close(); break;
            case Fate.Drop: session.Drop(); break;
        }
    }

    internal void Answer(Session session, int id, IMessage? request, int unknownFields)
    {
        Note(Kind.Request, id);
        if (request == null)
            Fail("is no message that anybody knows", id);
        else if (session.Identity == null)
            Fail("came before the identity", id);
        // The choice of roles asks the game server itself for the way to another one.
        else if (!request.GetType().Name.StartsWith(session.IsGame ? "c2gs_" : "c2ls_", StringComparison.Ordinal) && request is not c2ls_request_sel_gameserver)
            Fail($"came to the {(session.IsGame ? "game" : "login")} gateway", id);
        else if (unknownFields > 0)
            Fail($"has {unknownFields} fields that nobody knows", id);
        else
            Answer(session, id, request);
    }

    void Answer(Session session, int id, IMessage request)
    {
        var (fate, code) = Drills.Meet($"{id}");
        if (fate == Fate.Drop)
            session.Drop();
        if (fate is Fate.Drop or Fate.Silence)
            return;
        if (!_answers.TryGetValue(id, out var answer))
        {
            if (_unanswered.Add(id))
                _options.Print($"nobody answers {id} {request.GetType().Name}");
            return;
        }
        session.Refusal = code;
        answer(session, request);
        session.Refusal = 0;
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
            var path = _paths.LastOrDefault(path => request.Path == path.Key || request.Path.StartsWith(path.Key + "/", StringComparison.Ordinal));
            return path.Value?.Invoke(request) ?? HttpReply.NotFound;
        }
        catch (Exception e)
        {
            Fail($"{request.Path}: {e}");
            return new HttpReply(500, []);
        }
    }

    /// Whoever was met with silence learns that there will be no answer.
    void Release()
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
