namespace Willowgate;

public static partial class UIEventEnum
{
    /// <summary>All records were replaced and are closed until the schedule comes.</summary>
    public static readonly UIEvent ActivitiesRebuilt = new(240001);

    /// <summary>The server has announced activities, or has ended some.</summary>
    public static readonly UIEvent ActivityScheduleChanged = new(240002);

    // Each of these carries the activity's id.
    public static readonly UIEvent<int> DailyActivityOpened = new(13008);
    public static readonly UIEvent<int> DailyActivityClosed = new(13009);
    public static readonly UIEvent<int> RewardActivityOpened = new(13012);
    public static readonly UIEvent<int> RewardActivityClosed = new(13013);
    public static readonly UIEvent<int> ActivityChanged = new(13014);
    public static readonly UIEvent<int> ActivityReminderChanged = new(13017);

    /// <summary>Activity id and prize index.</summary>
    public static readonly UIEvent<int, int> PrizeClaimed = new(13015);

    /// <summary>Activity id and prize index.</summary>
    public static readonly UIEvent<int, int> PrizeRefused = new(13016);

    public static readonly UIEvent OnlinePrizesChanged = new(13019);
    public static readonly UIEvent LoginGiftChanged = new(13021);

    /// <summary>Which of the three rewards of a fight were earned (owner, fighter, participant), and the owner's name.</summary>
    public static readonly UIEvent<bool, bool, bool, string> FightAwardsChanged = new(21017);

    public static readonly UIEvent ReviveTimeChanged = new(21001);
}

public sealed partial class EventDeleManager
{
    /// <summary>A daily activity of this kind was announced, has opened or has closed; `ActivityManager.Notice` is up to date.</summary>
    public Action<Activity_Type>? ActivityNotice;
}
