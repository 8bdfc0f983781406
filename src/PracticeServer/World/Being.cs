namespace Willowgate.PracticeServer;

/// Somebody who lives on a map. What he does is told as a row of actions, each of which lasts so many seconds.
abstract class Being(Population world, int map, Cell at)
{
    static long s_ids = 5_000_000_000;

    IEnumerator<double>? _life;
    double _wakes;

    protected Population World { get; } = world;

    public long Id { get; private set; } = ++s_ids;
    public int Map { get; } = map;
    public Cell Home { get; } = at;

    /// Where he stands, or whence he goes; and where his present step leads.
    public Cell At { get; set; } = at;
    public Cell? Next { get; private set; }

    public int Health { get; set; } = 100;
    public int MostHealth { get; init; } = 100;
    public bool IsIn { get; set; } = true;

    /// Cells a second are counted from this: world units a second, times 100.
    public int Speed { get; set; } = 200;

    /// What tells others of him.
    public abstract IMessage Look();

    protected virtual IMessage? Step(Cell from, Cell to, double begins, double ends) => null;

    protected abstract IEnumerable<double> Live();

    /// His next life begins under another id.
    protected void Rename() => Id = ++s_ids;

    /// Does all that is due. One action follows upon the end of the last, whenever the server looks.
    public void Advance(double now)
    {
        if (_life is null)
            (_life, _wakes) = (Live().GetEnumerator(), now);
        while (_wakes <= now)
        {
            if (!_life.MoveNext())
            {
                _life = null;
                return;
            }
            _wakes += _life.Current;
        }
    }

    /// Leaves off what he was doing and goes on after so many seconds.
    protected void Interrupt(double now, double seconds) => _wakes = now + seconds;

    /// One step, which lasts as long as it is told.
    protected double GoTo(Cell next, double pace = 1)
    {
        double seconds = Ground.Length(Map, At, next) / (Speed / 100.0 * pace);
        if (Step(At, next, _wakes, _wakes + seconds) is { } message)
            World.Tell(this, message);
        Next = next;
        return seconds;
    }

    /// The step is over.
    protected void Land()
    {
        At = Next ?? At;
        Next = null;
    }

    protected IEnumerable<double> Walk(Cell to, double pace = 1)
    {
        while (At != to && Ground.Toward(Map, At, to) is { } next)
        {
            yield return GoTo(next, pace);
            Land();
        }
    }

    protected static List<pos_info> Way(Cell? next) => next is { } cell ? [new() { x = Ground.Wire(cell.X), y = Ground.Wire(cell.Z) }] : [];
}

/// An NPC: he stands there.
sealed class Keeper(Population world, int map, Cell at, int row) : Being(world, map, at)
{
    public override IMessage Look() => new gs2c_look_info_npc { id = Id, npc_data_id = row, x = Ground.Wire(At.X), y = Ground.Wire(At.Z) };

    protected override IEnumerable<double> Live()
    {
        yield return 3600;
    }
}
