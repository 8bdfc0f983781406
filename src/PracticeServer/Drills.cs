namespace Willowgate.PracticeServer;

/// What a drill makes of a request.
enum Fate { Answer, Refuse, Silence, Drop }

/// Bad days on demand. A drill happens at a request: a message id, `config`, `node`, `1` for the identity, `0` for any.
sealed class Drills
{
    readonly List<(Fate Fate, string At, int Code)> _running = [];

    /// Everything is read and nothing answered.
    public bool IsSilent { get; private set; }

    public void Begin(Fate fate, string at, int code = 0)
    {
        _running.RemoveAll(drill => drill.At == at);
        _running.Add((fate, at, code));
        IsSilent |= fate == Fate.Silence && at == "0";
    }

    public void Clear()
    {
        _running.Clear();
        IsSilent = false;
    }

    public (Fate Fate, int Code) Meet(string request)
    {
        var (fate, _, code) = _running.Find(drill => drill.At == request || drill.At == "0");
        // Silence lasts: after the request at which it began nothing is answered any more.
        IsSilent |= fate == Fate.Silence;
        return IsSilent ? (Fate.Silence, 0) : (fate, code);
    }
}
