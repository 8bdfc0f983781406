namespace Willowgate;

/// What the world needs to know of team and guild.
public interface IFellows
{
    static IFellows Current { get; set; } = new NoFellows();

    /// The hero's team by ids, himself included; empty without a team.
    IReadOnlyList<long> Team { get; }

    string GuildName(long guild);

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
