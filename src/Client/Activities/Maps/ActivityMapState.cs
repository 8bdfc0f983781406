namespace Willowgate;

public static partial class UIEventEnum
{
    public static readonly UIEvent ActivityMapStateChanged = new(250101);
}

/// <summary>What the server has reported of the activity on the present map. It is kept here because reports also
/// come while the panels are hidden.</summary>
public sealed class ActivityMapState : RoleStore<ActivityMapState>
{
    const int TrialGoal = 500;

    public int TrialScore { get; private set; }
    public int TrialCount { get; private set; }

    /// <summary>The trial's prize is earned.</summary>
    public bool CanFinishTrial => TrialScore >= TrialGoal;

    /// <summary>The guild that holds the castle; empty for none.</summary>
    public string Holder { get; private set; } = "";
    public SystemTimeSpan? Countdown { get; private set; }

    /// <summary>Of a hunt: whether the rewards of the owner, the fighter and the participant were earned.</summary>
    public bool[] Earned { get; private set; } = [];
    public string OwnerName { get; private set; } = "";
    public int PlayersLeft { get; private set; }

    public void SetTrial(int score, int count)
    {
        (TrialScore, TrialCount) = (score, count);
        Announce();
    }

    public void SetHolder(string guild)
    {
        Holder = guild;
        Announce();
    }

    public void SetCountdown(long seconds, int kind)
    {
        Countdown = seconds < 1 ? null : new(seconds, kind);
        Announce();
    }

    public void SetAwards(bool[] earned, string owner)
    {
        (Earned, OwnerName) = (earned, owner);
        Announce();
    }

    public void SetPlayersLeft(int count)
    {
        PlayersLeft = count;
        Announce();
    }

    public void Clear()
    {
        (TrialScore, TrialCount, PlayersLeft) = (0, 0, 0);
        (Holder, OwnerName, Countdown, Earned) = ("", "", null, []);
        Announce();
    }

    static void Announce() => UIEventManager.instance.OnEvent(UIEventEnum.ActivityMapStateChanged);
}
