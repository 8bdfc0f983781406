namespace Willowgate;

/// What the role's next map changes go by. A map may have several lines: parallel instances over which its players are spread.
public sealed class MapVisits : RoleStore<MapVisits>
{
    /// The role has been on some map: later loading screens wait for a full bar no more.
    public bool HasArrived { get; internal set; }

    /// How many lines the map has, and which of them the role is on.
    public int Lines { get; internal set; }
    public int Line { get; internal set; }
    public Dictionary<int, int> LineStates { get; } = [];

    /// Scripts set where a change of line and a transport by an NPC lead.
    public int NextLine { get; set; }
    public int NpcDestination { get; set; }

    /// The line of the enemy to whom the role teleports.
    public int EnemysLine { get; internal set; }
}
