namespace Willowgate;

public static partial class UIEventEnum
{
    /// long player, -1 for everybody: joined or left the hero's team or guild, or is his enemy now, or no longer.
    public static readonly UIEvent<long> FellowsChanged = new(70006);
}

/// What the world needs to know of team, guild and friends.
public interface IFellows
{
    static IFellows Current { get; set; } = new NoFellows();

    /// The hero's team by ids, himself included; empty without a team.
    IReadOnlyList<long> Team { get; }

    string GuildName(long guild);

    /// The hero has that player on his list of enemies.
    bool IsEnemy(long player) => false;

    /// A property of a team's member is another one now.
    void Changed(long member, int code, long value);
}

/// Stands in while nobody knows anybody.
public sealed class NoFellows : IFellows
{
    public IReadOnlyList<long> Team => [];
    public string GuildName(long guild) => "";
    public void Changed(long member, int code, long value) { }
}
