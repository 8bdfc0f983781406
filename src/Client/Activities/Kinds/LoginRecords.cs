namespace Willowgate;

/// <summary>A prize for each of the server's first days. A missed day can be made up for gold.</summary>
public sealed class NewServiceLoginActivityData(ActivityDef def) : RewardUsualActivityDataBase(def)
{
    /// <summary>The last day that fits into the mask.</summary>
    const int LastDay = 30;

    readonly int[] m_gold = ActivityTexts.Numbers(Helpers.globalVariable?.m_repairLogin ?? "");

    /// <summary>The last day on which the player logged in.</summary>
    public int loginNum => (int)amount;

    public int GetGold(int day) => m_gold.ElementAtOrDefault(day - 1);

    public bool IsMissed(PrizeData day) => day.prizeState == ActivityPrizeState_Type.Not && day.condition < loginNum;

    public void SetLoginDays(int mask)
    {
        using var changes = ActivityChanges.Gather();
        ApplyReachedMask(mask);
        // A day after the last prize counts too: whoever comes back then can make up all that he has missed.
        SetAmount(Enumerable.Range(1, LastDay).Where(day => HasBit(mask, day)).DefaultIfEmpty(loginNum).Max());
    }
}

/// <summary>Prizes for seconds online, looked at once a second.</summary>
public sealed class OnlineActivityData(ActivityDef def) : RewardUsualActivityDataBase(def)
{
    Timer? m_timer;

    public void SetClaimed(long mask)
    {
        using var changes = ActivityChanges.Gather();
        OpenTimeUpdate();
        UpdateOnlineState();
        ApplyClaimedMask(mask);
    }

    public void OpenTimeUpdate()
    {
        StopTimeUpdate();
        m_timer = new Timer(1, float.MaxValue, UpdateOnlineState, null);
    }

    public void StopTimeUpdate() => m_timer?.Destroy();

    public void UpdateOnlineState()
    {
        if (IsVisible)
            Reach(ActivityManager.instance.OnlineTime);
    }

    public void ResetState() => SetStates(static _ => ActivityPrizeState_Type.Not);

    public override void OnDestroy() => StopTimeUpdate();
}

public static partial class UIEventEnum
{
    /// <summary>A day of the seven, whose state may have changed.</summary>
    public static readonly UIEvent<int> HighAwardDay = new(19008);

    /// <summary>The claimed days have arrived.</summary>
    public static readonly UIEvent HighAwardStates = new(19009);
}

/// <summary>A large prize for each of seven days. It closes when all are claimed.</summary>
public sealed class HighAwardsManager(ActivityDef def) : RewardUsualActivityDataBase(def)
{
    public const int Days = 7;

    /// <summary>1 for each claimed day.</summary>
    public int[] curDayState { get; } = new int[Days];
    public int m_day { get; private set; }

    /// <summary>Bit 0 belongs to the first day.</summary>
    public void SetAwardsState(int mask)
    {
        for (int day = 0; day < Days; day++)
            curDayState[day] = mask >> day & 1;
        Refresh();
        UIEventManager.instance.OnEvent(UIEventEnum.HighAwardStates);
        UIEventManager.instance.OnEvent(UIEventEnum.HighAwardDay, m_day);
    }

    public void SetDay(int day)
    {
        m_day = day;
        Refresh();
        UIEventManager.instance.OnEvent(UIEventEnum.HighAwardDay, day);
    }

    public override void RewardStateChange(int prizeIndex, ActivityPrizeState_Type prizeState)
    {
        if (prizeIndex is < 1 or > Days)
            return;
        curDayState[prizeIndex - 1] = prizeState == ActivityPrizeState_Type.Yet ? 1 : 0;
        Refresh();
        UIEventManager.instance.OnEvent(UIEventEnum.HighAwardDay, prizeIndex);
    }

    public override void Check() => SetStates(day => curDayState.ElementAtOrDefault(day.prizeIndex - 1) == 1 ? ActivityPrizeState_Type.Yet
        : day.prizeIndex <= m_day ? ActivityPrizeState_Type.Can : ActivityPrizeState_Type.Not);

    void Refresh()
    {
        if (m_day >= Days && curDayState.Sum() == Days)
            Close();
        else
            Check();
    }
}
