namespace Willowgate.PracticeServer;

/// Where a role stands, and how it fares. Whoever moves it writes here; the population shows it what is around.
public sealed class Whereabouts
{
    public int Map { get; private set; }
    public Cell At { get; set; }

    /// It is in the world, and its client has the map.
    public bool IsIn { get; private set; }

    public int Health { get; set; } = 180;
    public int MostHealth { get; set; } = 180;
    public int Level { get; set; } = 1;
    public long Experience { get; set; }
    public int Coins { get; set; }

    internal HashSet<long> Seen { get; } = [];

    /// All that it saw has gone; what is around it now is told anew.
    public void Arrive(int map, Cell at)
    {
        (Map, At, IsIn) = (map, at, true);
        Seen.Clear();
    }

    /// It leaves the world, or is on its way to another map.
    public void Leave()
    {
        IsIn = false;
        Seen.Clear();
    }
}
