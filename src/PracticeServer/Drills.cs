namespace Willowgate.PracticeServer;

/// What the server does with a request.
enum DrillAction { Answer, Refuse, Silence, Drop }

/// Injected faults. A drill applies to one request: a message by name or id, `config`, `node`, `1` for the identity, `0` for any.
sealed class Drills
{
    readonly List<(DrillAction Action, string At, int Code)> _running = [];

    /// Everything is read and nothing answered.
    public bool IsSilent { get; private set; }

    public void Begin(DrillAction action, string at, int code = 0)
    {
        if (typeof(IMessage).Assembly.GetType($"{typeof(IMessage).Namespace}.{at}")?.GetField("Id") is { } id)
            at = $"{id.GetRawConstantValue()}";
        if (at is not ("config" or "node") && !at.All(char.IsAsciiDigit))
            throw new CommandException($"\"{at}\" is no request: name a message, config or node");
        _running.RemoveAll(drill => drill.At == at);
        _running.Add((action, at, code));
        IsSilent |= action == DrillAction.Silence && at == "0";
    }

    public void Clear()
    {
        _running.Clear();
        IsSilent = false;
    }

    public (DrillAction Action, int Code) Match(string request)
    {
        var (action, _, code) = _running.Find(drill => drill.At == request || drill.At == "0");
        // Silence persists: no later request is answered either.
        IsSilent |= action == DrillAction.Silence;
        return IsSilent ? (DrillAction.Silence, 0) : (action, code);
    }
}
