namespace Willowgate;

/// <summary>A daily reward can be taken, or the bag holds the tokens of a higher level.</summary>
public sealed class RedDot_VIPReward : RedDotBase
{
    public override RedDotType GetRedDotType() => RedDotType.VIPReward;
    public override void OpenUI() => UIVipPrepaid.Open(VIPShowType.Privilege);

    public override void AddEvent()
    {
        base.AddEvent();
        Listen(UIEventEnum.VipDailyRewardChanged, CheckRedState);
        Listen(UIEventEnum.BagReplaced, CheckRedState);
        Listen(UIEventEnum.LookedAtPlayerChanged, CheckRedState);
        Listen(UIVipPrepaidBroadcastEvent.instance, VIPBroadcast.Refresh_VipProgess, (Action)CheckRedState);
    }

    public override bool ShowRedDot(object[]? args) =>
        base.ShowRedDot(args) && !LookedAtPlayer.IsShown && VIPHelper.instance.Datas.Any(IsDue);

    bool IsDue(VIP level)
    {
        if (level.Level <= VIPHelper.PlayerLevel || level.Cost is not var (item, needed))
            return level.dailyState == VipAwardState_Type.DayilyCanGet;
        itemList.Add(item);
        return UIHelper.GetItemNumber(item) >= needed;
    }
}

/// <summary>The cards have not been looked at since the start, or one has today's reward waiting.</summary>
public sealed class RedDot_CardActivty : RedDotBase
{
    public static bool isOpenui
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            UIEventManager.instance.OnEvent(UIEventEnum.ActivityChanged, VIPCardPanel.CardIds[0]);
        }
    }

    public override RedDotType GetRedDotType() => RedDotType.CardActivty;
    public override void OpenUI() => UIVipPrepaid.Open(VIPShowType.CardActivity);
    public override void AddEvent() => Listen(UIEventEnum.ActivityChanged, OnActivityChanged);

    public override bool ShowRedDot(object[]? args) =>
        base.ShowRedDot(args) && (!isOpenui || VIPCardPanel.Cards.Any(static card => card is { isBuy: true, isGetReward: false }));

    void OnActivityChanged(int activity)
    {
        if (VIPCardPanel.CardIds.Contains(activity))
            CheckRedState();
    }
}

/// <summary>The battle pass, whose window is a script's, has something to claim.</summary>
public sealed class RedDot_ZhanLing : RedDotBase
{
    static readonly int[] s_activities = [361, 362];

    public override RedDotType GetRedDotType() => RedDotType.Zhanling;
    public override void OpenUI() => UIManager.instance.OpenUI("UIZhanling");

    public override void AddEvent()
    {
        Listen(UIEventEnum.ActivityChanged, OnActivityChanged);
        Listen(UIEventEnum.RewardActivityOpened, OnActivityChanged);
        Listen(UIEventEnum.RewardActivityClosed, OnActivityChanged);
    }

    public override bool ShowRedDot(object[]? args) =>
        base.ShowRedDot(args)
            && s_activities.Any(static id => ActivityManager.instance.GetActivity(id) is { IsOpen: true, reminder: true });

    void OnActivityChanged(int activity)
    {
        if (s_activities.Contains(activity))
            CheckRedState();
    }
}
