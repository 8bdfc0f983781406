namespace Willowgate.PracticeServer;

/// <summary>What the server does with a request.</summary>
enum DrillAction { Answer, Refuse, Silence, Drop }

/// <summary>Injected faults. A drill applies to one request: a message by name or id, `config`, `node`,
/// `1` for the identity, `0` for any.</summary>
sealed class Drills
{
    readonly List<(DrillAction Action, string At, int Code)> _running = [];

    /// <summary>Milliseconds by message id.</summary>
    readonly Dictionary<int, int> _late = [];
    readonly Random _random = new(17);

    /// <summary>Everything is read and nothing answered.</summary>
    public bool IsSilent { get; private set; }

    /// <summary>Each message comes a second time, a moment later.</summary>
    public bool Repeats { get; set; }

    /// <summary>So many cells beside his goal a traveller lands.</summary>
    public int CellsBeside { get; set; }

    /// <summary>Messages with that id come so much later than the others. With id 0 all in both directions come up to so
    /// much later, and keep their order.</summary>
    public void Delay(int id, int milliseconds) => _late[id] = milliseconds;

    /// <summary>Seconds by which a message is late, and whether it lets later ones pass.</summary>
    public (double Seconds, bool IsOvertaken) DelayOf(int id) => _late.Count == 0 ? default
        : _late.TryGetValue(id, out int own) ? (own / 1000.0, true)
        : (_random.NextDouble() * _late.GetValueOrDefault(0) / 1000, false);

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
        _late.Clear();
        CellsBeside = 0;
        Repeats = false;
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

/// <summary>One direction of a connection under the `late` drill.</summary>
sealed class LateLine(Server server)
{
    readonly Queue<Action> _underWay = [];

    /// <summary>When the last delayed message arrives.</summary>
    double _lastDue;

    /// <summary>False when the message arrives at once; otherwise `arrive` runs later. Messages keep their order, but for those that
    /// are late by an id of their own.</summary>
    public bool Delays(int id, Action arrive)
    {
        var (late, isOvertaken) = server.Drills.DelayOf(id);
        if (late <= 0 && (isOvertaken || _underWay.Count == 0))
            return false;
        if (isOvertaken)
        {
            server.After(late, arrive);
            return true;
        }
        // Timers that are due together run in any order: whichever runs lets the first of the waiting arrive.
        _underWay.Enqueue(arrive);
        _lastDue = Math.Max(server.Uptime + late, _lastDue);
        server.After(_lastDue - server.Uptime, () => _underWay.Dequeue()());
        return true;
    }
}
