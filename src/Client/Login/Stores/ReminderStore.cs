namespace Willowgate;

public static partial class UIEventEnum
{
    /// <summary>The player has answered the team invitation of the player with this id.</summary>
    public static readonly UIEvent<long> RefuseTeamInvite = new(70009), AgreeTeamInvite = new(70010);

    /// <summary>The player has answered the request of the player with this id to join the team.</summary>
    public static readonly UIEvent<long> RefuseTeamApply = new(70011), AgreeTeamApply = new(70012);
}

/// <summary>A team invitation, or a request to join the player's team.</summary>
public sealed record TeamReminder(long PlayerId, string Name, bool IsInvitation);

/// <summary>Which reminders are due, also before the main screen exists, and what they are about. A feature sets its detail here, then
/// raises `bottomRemindTypeEvent`.</summary>
public sealed class ReminderStore : RoleStore<ReminderStore>
{
    public HashSet<BottomRemindType> Due { get; } = [];

    /// <summary>The team request that waits for an answer.</summary>
    public TeamReminder? TeamRequest { get; set; }

    /// <summary>The page of the god rings that their reminder opens.</summary>
    public int godRingType { get; set; } = 9;

    /// <summary>The last summon: kind, summoner, map, x, y.</summary>
    public string[] zhaojiInfo { get; set; } = [];
}
