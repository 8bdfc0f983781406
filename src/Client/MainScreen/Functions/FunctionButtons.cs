namespace Willowgate;

/// <summary>One button of the main screen, by its name in the template. It is hidden while its window does not exist.</summary>
sealed record FunctionButton(string Name)
{
    public string Window { get; init; } = Name;

    /// <summary>What a click does; null opens the window.</summary>
    public Action? Open { get; init; }

    /// <summary>Besides its row in `UnlockTipsDef`; null is always.</summary>
    public Func<bool>? IsShown { get; init; }

    /// <summary>Null where the template gives the button a `RedDotItem`, or it has no dot.</summary>
    public Func<bool>? HasDot { get; init; }

    /// <summary>Its entry in `Helpers.openActivityUI`. Until the first click after the start of the client, the dot shows.</summary>
    public int? Marker { get; init; }

    /// <summary>While false there is no dot, whatever the marker says.</summary>
    public Func<bool>? CanHaveDot { get; init; }

    /// <summary>What may show or hide the button or its dot.</summary>
    public IEvent[] ChangedBy { get; init; } = [];

    /// <summary>A component that its feature adds in `Hud/Functions` takes the clicks and sets `FunctionManageItem.IsAvailable`.</summary>
    public bool HasOwnComponent { get; init; }

    public bool IsDotShown => CanHaveDot?.Invoke() != false
        && (Marker is { } marker && !Helpers.instance.openActivityUI.Contains(marker) || HasDot?.Invoke() == true);

    public void OpenWindow()
    {
        if (Open is { } open)
            open();
        else
            UIManager.instance.OpenUI(Window);
    }
}

/// <summary>Every function button. `TopRightButtons` draws them anew when the main screen shows, and
/// at the events that a row names.</summary>
static class FunctionButtons
{
    const string Rewards = nameof(UIRewardActivity), Daily = nameof(UIDailyActivity), Lottery = nameof(UIHolidayGift);
    const int SingleRecharge = 14, BattlePass = 362;

    static readonly IEvent[] s_activityEvents =
    [
        UIEventEnum.ActivitiesRebuilt, UIEventEnum.RewardActivityOpened, UIEventEnum.RewardActivityClosed,
        UIEventEnum.ActivityReminderChanged,
        UIEventEnum.DailyReminderChanged, UIEventEnum.ActivityTaskChanged, UIEventEnum.HeroLevel,
    ];

    static ActivityManager Activities => ActivityManager.instance;

    public static readonly FunctionButton[] All =
    [
        new("mall") { Window = nameof(UIMall), Open = static () => MallManager.instance.Open() },
        Tab("RewardActivity", Rewards, 1),
        Tab("DailyActivity", Daily, 3),
        new("UIRankingList") { IsShown = static () => RankingListDataManager.isShow },
        new(nameof(UIWorldBoss)) { HasDot = static () => WorldBossManager.instance.HavBossAlive(),
            ChangedBy = [UIEventEnum.WorldBossStateChanged] },
        new("UIArena"),
        new(nameof(UIAuctionHouse)),
        new(nameof(UIFirstRushVal))
        {
            IsShown = static () => !VIPHelper.instance.getReawrdPrizeState,
            HasDot = static () => VIPHelper.instance.FirstRushValPrizeData.prizeState == FistRushValPrizeState_Type.Can,
            ChangedBy = [UIEventEnum.FirstPayChange],
        },

        Tab("LimitTimeActivity", Rewards, 2) with { Marker = 2 },
        Tab("SpecailActivity", Rewards, 5),
        Tab("OpenServiceActivity", Rewards, 6) with { Marker = 6 },
        Tab("DiscountActivity", Rewards, 9) with { Marker = 9, HasDot = null },
        Activity("SingleRushValCheck", SingleRecharge) with
        {
            Marker = -6,
            HasDot = static () => Activities.GetActivity(SingleRecharge) is { reminder: true },
            CanHaveDot = static () => Activities.GetActivity(SingleRecharge) is RewardActivityDataBase { complete: false },
        },
        Activity("buyDirection", CONST.BuyDirectionId) with { Marker = CONST.BuyDirectionId },
        Tab("LotteryActivity", Lottery, 8) with { Marker = 8 },
        Tab("RechargeLotteryActivity", Lottery, 14) with { Marker = 14 },

        Tab("OverServerActivity", Daily, 4),
        Tab("wangzhedianfeng", Rewards, 15),
        Activity("UISponsorshipPackage", CONST.SponsorshipPackageId) with
        {
            Window = "UISponsorshipPackage", Open = null, Marker = CONST.SponsorshipPackageId,
        },
        new("Online") { Window = Rewards, HasOwnComponent = true },
        new("LoginGift") { Window = Rewards, HasOwnComponent = true },
        new("RechargeRankingBtn") { Window = "UIRechargeRanking", HasOwnComponent = true },
        new("SummonButton") { Window = nameof(UICommonHint), HasOwnComponent = true },
        new("UIDiscountBtnRemind") { Window = "UIDicsount", HasOwnComponent = true },
        new("BossPush") { Window = "UIGuild", HasOwnComponent = true },
        new(nameof(UIRealNameConfirm))
        {
            IsShown = static () => !LoginData.instance.isRealNameConfirm, HasDot = HasRealNameDot,
            ChangedBy = [UIEventEnum.RealNameConfirmed],
        },
        Activity("UIZhanling", BattlePass) with { Window = "UIZhanling", Open = null },

        new("UIPlayerBag"),
        new("skill") { Window = "UISkill" },

        new(nameof(UICharacter)) { Open = OpenCharacter },
        new("UIJob"),
        new("UIKuangbao")
        {
            Marker = -1, CanHaveDot = static () => !Helpers.PlayerInfo.isHaveKuangbaoTitle, ChangedBy = [UIEventEnum.BerserkTitle],
        },
        new("wing") { Window = "UIWing", Open = OpenWing },
        new("horse") { Window = "UIWing", Open = OpenMount },
        new("UIForge"),
        new("UIEquipUpStar"),
        new("hecheng") { Window = "UIZhongjiHecheng", Open = OpenHecheng },
        new("UITask"),
        new("UITeam") { Open = UITeam.OpenOwn },
        new("UIGuild"),
        new("UIDonateRank"),
        new("card") { Window = nameof(UIVipPrepaid), Open = static () => UIVipPrepaid.Open(VIPShowType.CardActivity) },
        new(nameof(UISetting)),

        new("vip") { Window = "UIVipPrepaid", Open = MainHeadInfo.VipBtnCallBack },
        new("recharge") { Window = "UIRecharge", Open = MainHeadInfo.RechargeBtnCallBack, IsShown = static () => !Define.iosAuditPackage },
        new("mail")
        {
            Window = nameof(UISocial), Open = MiniMapOtherFunction.EMaillButton,
            HasDot = static () => MailManager.instance.isExistNewMail, ChangedBy = [UIEventEnum.MailsChanged],
        },
    ];

    public static void OpenCharacter() => UICharacter.OpenOwn(UICharacter.FirstPageOf(UICharacter.CharacterTabType.Character));
    public static void OpenWing() => OpenTraining(BottomRemindType.Wing, "1");
    public static void OpenMount() => OpenTraining(BottomRemindType.Mount, "2");
    public static void OpenHecheng() =>
        UIManager.instance.OpenUI<UIZhongjiHecheng>().SetCommand($"{Math.Max(RedDot_Hechengcheng.HechengType(), 1)}");

    static void OpenTraining(BottomRemindType reminder, string page)
    {
        EventDeleManager.instance.bottomRemindTypeEvent?.Invoke(reminder, false);
        UIManager.instance.OpenUI("UIWing")?.SetCommand(page);
    }

    static bool HasRealNameDot() => !LoginData.instance._isGetRealNameReward || !LoginData.instance.isRealNameConfirm;

    static bool IsOpen(int activity) => Activities.GetActivity(activity) is { IsOpen: true };

    static FunctionButton Tab(string name, string window, int tab) => new(name)
    {
        Window = window,
        IsShown = () => Activities.GetUnlockedActivity(tab).Count > 0,
        HasDot = () => Activities.HasTabReminder(tab),
        Open = () => Activities.OpenTab(tab),
        ChangedBy = s_activityEvents,
    };

    static FunctionButton Activity(string name, int activity) => new(name)
    {
        Window = Rewards,
        IsShown = () => IsOpen(activity),
        Open = () => Activities.SkipToRewardActivity(Activities.GetActivity(activity)),
        ChangedBy = s_activityEvents,
    };
}
