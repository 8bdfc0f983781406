namespace Willowgate;

public static partial class UIEventEnum
{
    /// long player, -1 for everybody: joined or left the hero's team or guild, or is his enemy now, or no longer.
    public static readonly UIEvent<long> FellowsChanged = new(70006);
}

/// What the world needs to know of other players. Each member is set by the feature that owns the data.
public sealed class Relations : SingleInstance<Relations>
{
    /// Team: the hero's team by ids, himself included; empty without a team.
    public Func<IReadOnlyList<long>> Team { get; set; } = static () => [];

    /// Team: called with the id, property code and value when a property of a team member changes.
    public Action<long, int, long>? TeamMemberChanged { get; set; }

    /// The camp that the hero has joined; 0 for none. The camp of his unit is his side in a battle.
    public Func<int> JoinedCamp { get; set; } = static () => 0;

    /// Friends: whether the hero has that player on his list of enemies.
    public Func<long, bool> IsEnemy { get; set; } = static _ => false;

    /// Guild: the name for a guild's id; empty when it is unknown.
    public Func<long, string> GuildName { get; set; } = static _ => "";
}
