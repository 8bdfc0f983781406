namespace Willowgate.PracticeServer;

/// Where a role stands, and what its client has been shown there.
public sealed class RoleLocation
{
    /// On the slowest line that can be played, a client learns within this time that its hero was moved.
    const double NewsSeconds = 1;

    (Cell Cell, double Until) _put;

    public int Map { get; private set; }
    public Cell At { get; set; }

    /// Moves the role otherwise than by its own steps: by a push, a charge, a scroll or a correction.
    internal void Put(Cell cell, double uptime) => (At, _put) = (cell, (cell, uptime + NewsSeconds));

    /// Where the role was put, as long as its client may not know; else null.
    internal Cell? JustPutOn(double uptime) => uptime < _put.Until ? _put.Cell : null;

    /// The role is in the world, and its client has loaded the map.
    public bool IsOnMap { get; private set; }

    /// Ids of the entities that the client knows.
    internal HashSet<long> Seen { get; } = [];

    /// Clears the entities that the client knows: those around the new position are sent again.
    public void Arrive(int map, Cell at)
    {
        Map = map;
        At = at;
        _put = default;
        IsOnMap = true;
        Seen.Clear();
    }

    /// The role leaves the world, or is on its way to another map.
    public void Leave()
    {
        IsOnMap = false;
        Seen.Clear();
    }
}
