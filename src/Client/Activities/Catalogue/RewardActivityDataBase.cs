using static Willowgate.ActivityPrizeState_Type;

namespace Willowgate;

/// <summary>An activity with a list of prizes. Every change goes through `StateChange`, which `ActivityChanges` gathers.</summary>
public class RewardActivityDataBase : ActivityDataBase
{
    const int NumbersOfSpan = 6, BitsOfMask = 64;

    public RewardActivityDataBase(ActivityDef def) : this(def, static (id, index) => new(id, index)) { }

    internal RewardActivityDataBase(ActivityDef def, Func<int, int, PrizeData> makePrize) : base(def)
    {
        if (Times.Length == NumbersOfSpan)
            activityTime = ActivityTexts.Format(activityTime, [.. Times.Cast<object>()]);
        prize = [.. ActivityTexts.Numbers(def.m_reward).Select((id, position) => makePrize(id, position + 1))];
    }

    /// <summary>In the order in which they are listed, which is not that of their indexes.</summary>
    public List<PrizeData> prize { get; }

    public bool complete => prize.TrueForAll(static one => one.prizeState == Yet);

    /// <summary>The number that the prizes are measured against: login days, or an amount recharged or spent.</summary>
    public long amount { get; private set; }

    /// <summary>Sets the prize states that follow from the player's own values. It runs when the record
    /// opens and when such a value changes.</summary>
    internal Action<RewardActivityDataBase>? Rule { get; set; }

    /// <summary>Replaces `HasReminder` as the reason for the red dot.</summary>
    internal Predicate<RewardActivityDataBase>? ReminderRule { get; set; }

    internal UIEvent? ChangedEvent { get; set; }

    public static int Comparison(PrizeData first, PrizeData second) =>
        first.prizeState != second.prizeState ? (int)first.prizeState - (int)second.prizeState : first.prizeIndex - second.prizeIndex;

    public static bool HasBit(long mask, int bit) => bit is >= 0 and < BitsOfMask && (mask >> bit & 1) != 0;

    public PrizeData? GetActivityPrizeData(int prizeIndex) => prize.Find(one => one.prizeIndex == prizeIndex);

    public PrizeData? GetActivityPrizeDataByID(int prizeId)
    {
        var found = prize.Find(one => one.id == prizeId);
        if (found is null)
            Log.Error($"活动奖励找不到id = {prizeId}的奖励数据");
        return found;
    }

    /// <summary>Stores the span and writes its dates into the time text. A record of this class itself stays closed.</summary>
    public override void WillOpen(int startTime, int endTime)
    {
        (this.startTime, this.endTime) = (startTime, endTime);
        var (from, to) = (Helpers.DateOf(startTime), Helpers.DateOf(endTime));
        activityTime = ActivityTexts.Format(ActivityTexts.Raw(def.m_time), from.Year, from.Month, from.Day, to.Year, to.Month, to.Day);
    }

    public override void Open()
    {
        using var changes = ActivityChanges.Gather();
        state = ActivityState_Type.Open;
        Check();
        StateChange();
        UIEventManager.instance.OnEvent(UIEventEnum.RewardActivityOpened, id);
    }

    public override void Close()
    {
        state = ActivityState_Type.Close;
        prize.ForEach(static one => one.prizeState = Not);
        using (ActivityChanges.Gather())
        {
            // One that is always shown goes on by the player's values, as after a new login.
            if (IsVisible)
                Check();
            StateChange();
        }
        UIEventManager.instance.OnEvent(UIEventEnum.RewardActivityClosed, id);
    }

    /// <summary>Looks at the player's values again.</summary>
    public virtual void Check()
    {
        using var changes = ActivityChanges.Gather();
        Rule?.Invoke(this);
    }

    /// <summary>Something that a panel shows has changed.</summary>
    public void StateChange() => ActivityChanges.Note(this);

    /// <summary>The server reports this state; `Yet` is also the answer to a claim.</summary>
    public virtual void RewardStateChange(int prizeIndex, ActivityPrizeState_Type prizeState) =>
        RewardStateChange(GetActivityPrizeData(prizeIndex), prizeState);

    /// <summary>A number that is no state changes nothing.</summary>
    public void RewardStateChange(PrizeData? changed, ActivityPrizeState_Type prizeState)
    {
        if (changed is null || changed.prizeState == prizeState || prizeState is < Can or > Yet)
            return;
        changed.prizeState = prizeState;
        StateChange();
    }

    /// <summary>Works out the red dot.</summary>
    public void RewardStateChange()
    {
        bool isLit = IsVisible && (ReminderRule?.Invoke(this) ?? HasReminder);
        if (isLit == reminder)
            return;
        reminder = isLit;
        UIEventManager.instance.OnEvent(UIEventEnum.ActivityReminderChanged, id);
    }

    protected virtual bool HasReminder => prize.Exists(static one => one.prizeState == Can);

    public virtual void Sort() { }

    public void SetAmount(long number)
    {
        if (amount == number)
            return;
        amount = number;
        StateChange();
    }

    /// <summary>Gives each prize the state that `stateOf` says.</summary>
    public void SetStates(Func<PrizeData, ActivityPrizeState_Type> stateOf)
    {
        using var changes = ActivityChanges.Gather();
        foreach (var one in prize)
            RewardStateChange(one, stateOf(one));
    }

    /// <summary>Prizes up to this number can be claimed; none falls back.</summary>
    public void Reach(long number)
    {
        using var changes = ActivityChanges.Gather();
        foreach (var one in prize)
            if (one.prizeState == Not && one.condition <= number)
                RewardStateChange(one, Can);
    }

    /// <summary>Unclaimed prizes follow the number up and down.</summary>
    public void ReachBothWays(long number) => SetStates(one => one.prizeState == Yet ? Yet : one.condition <= number ? Can : Not);

    /// <summary>Bit i belongs to prize i.</summary>
    public void ApplyReachedMask(long mask) => SetStates(one => HasBit(mask, one.prizeIndex) ? Can : Not);

    /// <summary>Bit i belongs to prize i.</summary>
    public void ApplyClaimedMask(long mask) => SetStates(one => HasBit(mask, one.prizeIndex) ? Yet : one.prizeState);

    /// <summary>Each entry is a prize index and its state.</summary>
    public void ApplyStates(List<properity> flags)
    {
        using var changes = ActivityChanges.Gather();
        foreach (var flag in flags)
            RewardStateChange(GetActivityPrizeData(flag.id), (ActivityPrizeState_Type)flag.value);
        StateChange();
    }

    internal void Publish()
    {
        Sort();
        RewardStateChange();
        UIEventManager.instance.OnEvent(UIEventEnum.ActivityChanged, id);
        if (ChangedEvent is { } changed)
            UIEventManager.instance.OnEvent(changed);
    }
}

/// <summary>A reward activity that opens when the server announces it, and lists claimable prizes first.</summary>
public class RewardUsualActivityDataBase : RewardActivityDataBase
{
    public RewardUsualActivityDataBase(ActivityDef def) : base(def) => panelType = ActivityPanel_Type.RewardUsual;

    internal RewardUsualActivityDataBase(ActivityDef def, Func<int, int, PrizeData> makePrize) : base(def, makePrize) { }

    /// <summary>The points of a lottery.</summary>
    public int score { get; set; }

    /// <summary>The free draws of a lottery.</summary>
    public int freeLotteryTime { get; set; }

    /// <summary>The panel shows `details` with the amount.</summary>
    public bool tips { get; set; }

    public override void WillOpen(int startTime, int endTime)
    {
        base.WillOpen(startTime, endTime);
        Open();
    }

    /// <summary>Special offers keep their places.</summary>
    public override void Sort()
    {
        if (!ActivityIds.IsTeHui(id))
            prize.Sort(Comparison);
    }
}

/// <summary>A prize for each band of a ranking, in the order of the bands. The script builds it.</summary>
public class RankingActivityDataBase : RewardUsualActivityDataBase
{
    public RankingActivityDataBase(ActivityDef def) : base(def) => (panelType, isHaveCountdown) = (ActivityPanel_Type.Ranking, true);

    public bool update { get; set; }

    public override void Sort() { }
}
