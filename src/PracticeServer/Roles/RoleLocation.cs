namespace Willowgate.PracticeServer;

/// <summary>Where a role stands, and what its client has been shown there.</summary>
public sealed class RoleLocation
{
    /// <summary>On the slowest line that can be played, a client learns within this time that its hero was moved.</summary>
    const double NewsSeconds = 1;

    (Cell Cell, double Until) _put;

    public int Map { get; private set; }
    public Cell At { get; set; }

    /// <summary>Moves the role otherwise than by its own steps: by a push, a charge, a scroll or a correction.</summary>
    internal void Put(Cell cell, double uptime) => (At, _put) = (cell, (cell, uptime + NewsSeconds));

    /// <summary>Where the role was put, as long as its client may not know; else null.</summary>
    internal Cell? JustPutOn(double uptime) => uptime < _put.Until ? _put.Cell : null;

    /// <summary>The role is in the world, and its client has loaded the map.</summary>
    public bool IsOnMap { get; private set; }

    /// <summary>Ids of the entities that the client knows.</summary>
    internal HashSet<long> Seen { get; } = [];

    /// <summary>Clears the entities that the client knows: those around the new position are sent again.</summary>
    public void Arrive(int map, Cell at)
    {
        Map = map;
        At = at;
        _put = default;
        IsOnMap = true;
        Seen.Clear();
    }

    /// <summary>The role leaves the world, or is on its way to another map.</summary>
    public void Leave()
    {
        IsOnMap = false;
        Seen.Clear();
    }
}
