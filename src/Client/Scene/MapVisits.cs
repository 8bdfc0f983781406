namespace Willowgate;

/// <summary>What the role's next map changes go by. A map may have several lines: parallel instances
/// over which its players are spread.</summary>
public sealed class MapVisits : RoleStore<MapVisits>
{
    /// <summary>The role has been on some map: later loading screens wait for a full bar no more.</summary>
    public bool HasArrived { get; internal set; }

    /// <summary>How many lines the map has.</summary>
    public int Lines { get; internal set; }

    /// <summary>The line that the role is on.</summary>
    public int Line { get; internal set; }

    public Dictionary<int, int> LineStates { get; } = [];

    /// <summary>Scripts set where a change of line leads.</summary>
    public int NextLine { get; set; }

    /// <summary>Scripts set where a transport by an NPC leads.</summary>
    public int NpcDestination { get; set; }

    /// <summary>The line of the enemy to whom the role teleports.</summary>
    public int EnemysLine { get; internal set; }
}
