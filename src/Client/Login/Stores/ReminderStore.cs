namespace Willowgate;

public static partial class UIEventEnum
{
    /// The player has answered the team request of the player with this id.
    public static readonly UIEvent<long> RefuseTeamInvite = new(70009), AgreeTeamInvite = new(70010);
    public static readonly UIEvent<long> RefuseTeamApply = new(70011), AgreeTeamApply = new(70012);
}

/// A team invitation, or a request to join the player's team.
public sealed record TeamReminder(long PlayerId, string Name, bool IsInvitation);

/// Which reminders are due, also before the main screen exists, and what they are about.
/// A feature sets its detail here, then raises `bottomRemindTypeEvent`.
public sealed class ReminderStore : RoleStore<ReminderStore>
{
    public HashSet<BottomRemindType> Due { get; } = [];

    /// The team request that waits for an answer.
    public TeamReminder? TeamRequest { get; set; }

    /// The page of the god rings that their reminder opens.
    public int godRingType { get; set; } = 9;

    /// The last summon: kind, summoner, map, x, y.
    public string[] zhaojiInfo { get; set; } = [];
}
