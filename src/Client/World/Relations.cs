namespace Willowgate;

public static partial class UIEventEnum
{
    /// <summary>long player, -1 for everybody: joined or left the hero's team or guild, or is his enemy now, or no longer.</summary>
    public static readonly UIEvent<long> FellowsChanged = new(70006);
}

/// <summary>What the world needs to know of other players. Each member is set by the feature that owns the data.</summary>
public sealed class Relations : SingleInstance<Relations>
{
    /// <summary>Team: the hero's team by ids, himself included; empty without a team.</summary>
    public Func<IReadOnlyList<long>> Team { get; set; } = static () => [];

    /// <summary>Team: called with the id, property code and value when a property of a team member changes.</summary>
    public Action<long, int, long>? TeamMemberChanged { get; set; }

    /// <summary>The camp that the hero has joined; 0 for none. The camp of his unit is his side in a battle.</summary>
    public Func<int> JoinedCamp { get; set; } = static () => 0;

    /// <summary>Friends: whether the hero has that player on his list of enemies.</summary>
    public Func<long, bool> IsEnemy { get; set; } = static _ => false;

    /// <summary>Guild: the name for a guild's id; empty when it is unknown.</summary>
    public Func<long, string> GuildName { get; set; } = static _ => "";
}
