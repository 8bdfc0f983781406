namespace Willowgate.PracticeServer;

/// Where a role stands, and what its client has been shown there.
public sealed class RoleLocation
{
    public int Map { get; private set; }
    public Cell At { get; set; }

    /// When the server put him there against his own steps, in its timestamps. What he began before, he began without knowing.
    internal long PutAt { get; private set; }

    internal void Put(Cell cell, long now) => (At, PutAt) = (cell, now);

    /// The role is in the world, and its client has loaded the map.
    public bool IsOnMap { get; private set; }

    /// Ids of the entities that the client knows.
    internal HashSet<long> Seen { get; } = [];

    /// Clears the entities that the client knows: those around the new position are sent again.
    public void Arrive(int map, Cell at)
    {
        Map = map;
        At = at;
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
