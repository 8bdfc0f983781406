namespace Willowgate;

/// <summary>On the main screen's button: the time to the next online prize, or a dot when one can be
/// claimed. Hidden when all are taken.</summary>
public sealed class Online : Component
{
    const int ID_Online_Receive = 80036;

    [Field] SceneObject m_state = null!;
    [Field] Label m_time = null!;

    long _shownSeconds;

    /// <summary>The first prize that is not claimed.</summary>
    [Own] public PrizeData? data { get; private set; }

    protected override void OnCreated()
    {
        ListenAlways(UIEventEnum.OnlinePrizesChanged, UpdatePrizeData);
        ListenAlways(UIEventEnum.ActivitiesRebuilt, UpdatePrizeData);
    }

    protected override void OnStart() => UpdatePrizeData();

    protected override void OnFrame()
    {
        if (data is { prizeState: ActivityPrizeState_Type.Not } next && PrizeLooks.OnlineSecondsLeft(next) is var left
            && left != _shownSeconds)
            m_time.Text = PrizeLooks.TimeText(_shownSeconds = left);
    }

    void UpdatePrizeData()
    {
        var record = ActivityManager.instance.GetActivity(Activity_Type.Online) as RewardActivityDataBase;
        data = record?.prize.Find(static prize => prize.prizeState != ActivityPrizeState_Type.Yet);
        _shownSeconds = -1;
        m_state.Active = data is { prizeState: ActivityPrizeState_Type.Can };
        m_time.Text = m_state.Active ? ActivityTexts.Of(ID_Online_Receive) : "";
        Owner.Get<FunctionManageItem>()!.IsAvailable = data is not null;
    }

    void ButtonOnClick() => ActivityManager.instance.SkipToGiftActivity(Activity_Type.Online);
}

/// <summary>On the main screen's button, which shows while a login gift can be claimed.</summary>
public sealed class LoginGift : Component
{
    protected override void OnCreated()
    {
        ListenAlways(UIEventEnum.LoginGiftChanged, UpdatePrizeData);
        ListenAlways(UIEventEnum.ActivitiesRebuilt, UpdatePrizeData);
    }

    protected override void OnStart() => UpdatePrizeData();

    void UpdatePrizeData() => Owner.Get<FunctionManageItem>()!.IsAvailable =
        ActivityManager.instance.GetActivity(Activity_Type.LoginGift) is { isShow: true, reminder: true };

    void ButtonOnClick() => ActivityManager.instance.SkipToGiftActivity(Activity_Type.LoginGift);
}
