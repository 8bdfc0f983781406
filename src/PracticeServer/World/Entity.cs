namespace Willowgate.PracticeServer;

/// <summary>A unit that the server controls. `Behave` is a coroutine: it yields how many seconds each action lasts.</summary>
abstract class Entity(Population world, int map, Cell at)
{
    static long s_ids = 5_000_000_000;

    IEnumerator<double>? _actions;
    double _nextActionTime;

    protected Population World { get; } = world;

    public long Id { get; protected set; } = Interlocked.Increment(ref s_ids);
    public int Map { get; } = map;
    public Cell Home { get; } = at;

    /// <summary>The cell on which it stands or which it is leaving.</summary>
    public Cell At { get; set; } = at;

    /// <summary>The cell to which its present step leads.</summary>
    public Cell? Next { get; private set; }

    public int Health { get; set; } = 100;
    public int MaxHealth { get; init; } = 100;
    public bool IsVisible { get; set; } = true;

    /// <summary>World units a second, times 100. A slowed unit has half of it.</summary>
    public int Speed { get => Has(ConditionBit.Slowed) ? field / 2 : field; set; } = 200;

    /// <summary>Bits as the client knows them.</summary>
    public long Conditions { get; set; }

    /// <summary>The uptime at which each condition ends.</summary>
    public Dictionary<int, double> ConditionEnds { get; } = [];

    /// <summary>Whether roles may attack it now.</summary>
    public virtual bool CanBeFought => false;

    /// <summary>Its damage reduction per hit.</summary>
    public virtual int Defence => 0;

    public virtual bool CanBePushed => true;

    /// <summary>A role has hurt it, and its health is lower already. True when it flinches, which poison
    /// and flames allow only in death.</summary>
    public virtual bool OnStruck(Session by, bool mayFlinch) => mayFlinch || Health <= 0;

    /// <summary>Puts it on a cell at once, where it stays for so many seconds.</summary>
    public void PlaceAt(Cell cell, double seconds)
    {
        (At, Next) = (cell, null);
        Interrupt(World.Now, seconds);
    }

    protected bool Has(int condition) => (Conditions >> condition & 1) != 0;

    /// <summary>The message that spawns it on a client.</summary>
    public abstract IMessage Appearance();

    protected virtual IMessage? Step(Cell from, Cell to, double begins, double ends) => null;

    protected abstract IEnumerable<double> Behave();

    /// <summary>A unit respawns under another id.</summary>
    protected void TakeNewId() => Id = Interlocked.Increment(ref s_ids);

    /// <summary>Runs the actions that are due. Each begins when the last one ended, however late this is called.</summary>
    public void Advance(double now)
    {
        if (_actions is null)
            (_actions, _nextActionTime) = (Behave().GetEnumerator(), now);
        while (_nextActionTime <= now)
        {
            if (!_actions.MoveNext())
            {
                _actions = null;
                return;
            }
            _nextActionTime += _actions.Current;
        }
    }

    /// <summary>Interrupts the current action; the next begins after so many seconds.</summary>
    protected void Interrupt(double now, double seconds) => _nextActionTime = now + seconds;

    /// <summary>Begins one step and returns its duration.</summary>
    protected double GoTo(Cell next, double pace = 1)
    {
        double seconds = Ground.Length(Map, At, next) / (Speed / 100.0 * pace);
        if (Step(At, next, _nextActionTime, _nextActionTime + seconds) is { } message)
            World.Broadcast(this, message);
        Next = next;
        return seconds;
    }

    protected void FinishStep()
    {
        At = Next ?? At;
        Next = null;
    }

    protected IEnumerable<double> Walk(Cell to, double pace = 1)
    {
        while (At != to && Ground.Toward(Map, At, to) is { } next)
        {
            yield return GoTo(next, pace);
            FinishStep();
        }
    }

    protected Cell NearHome(Random random, int range) =>
        new(Home.X + random.Next(-range, range + 1), Home.Z + random.Next(-range, range + 1));

    protected static List<pos_info> Path(Cell? next) =>
        next is { } cell ? [new() { x = Ground.Wire(cell.X), y = Ground.Wire(cell.Z) }] : [];
}

/// <summary>An NPC, which stands still.</summary>
sealed class NpcEntity(Population world, int map, Cell at, int row) : Entity(world, map, at)
{
    public override IMessage Appearance() =>
        new gs2c_look_info_npc { id = Id, npc_data_id = row, x = Ground.Wire(At.X), y = Ground.Wire(At.Z) };

    protected override IEnumerable<double> Behave()
    {
        yield return 3600;
    }
}
