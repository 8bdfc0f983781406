namespace Willowgate;

/// Connects the catalogue to the server's state values and to the player's own.
sealed class ActivitiesFeature : IFeature
{
    const int FirstExperienceBall = 7;

    static ActivityManager Catalogue => ActivityManager.instance;
    static UIEventManager Events => UIEventManager.instance;
    static SIDM? Calendar => Catalogue.GetActivity(Activity_Type.DaySign) as SIDM;
    static HighAwardsManager? SevenDays => Catalogue.GetActivity(Activity_Type.HighAward) as HighAwardsManager;

    public void Register()
    {
        TakeValuesOfEarlierFeatures();
        TakeValuesOfActivities();
        FollowPlayer();
        UIEventEnum.RewardActivityOpened.Subscribe(static id =>
        {
            if (Catalogue.GetActivity(id) is { type: Activity_Type.HolidayGift })
                LotteryActivity.SendMsg(LotteryActivity.AskState, id);
        });
        // Also for the red dot of a panel that nobody has opened yet.
        UIEventEnum.ActivitiesRebuilt.Subscribe(AskForRankings);
        UIEventEnum.Reconnected.Subscribe(AskForRankings);
        OfferToGrowthPages();
        Travel.ExitQuestion = Leave.Question;
        TaskActivityLinks.instance.IsOpen = static id => Catalogue.GetActivity(id) is { IsOpen: true };
        RewardHallLink.instance.Open = static activity =>
        {
            Catalogue.Type = activity;
            Catalogue.OpenRewardActivity(ActivityTab_Type.RewardActivity);
        };
    }

    static void AskForRankings()
    {
        foreach (var record in Catalogue.Data.Values)
            if (record is RankingActivityDataBase)
                GatewayClient.Inst.Send(new c2gs_rank_reward_info { id = record.id });
    }

    static void OfferToGrowthPages()
    {
        const int DiscountTab = ActivityTab_Type.DiscountActivity;
        var offers = GrowthOffers.instance;
        offers.DiscountSecondsLeft = static () =>
            Catalogue.GetTabActivity(DiscountTab).Find(static record => record.IsOpen) is { } open
                ? ActivityCountdown.SecondsLeft(open)
                : null;
        offers.OpenDiscount = static () => Catalogue.OpenRewardActivity(DiscountTab);
        offers.IsPackageOnSale = static () => Catalogue.GetActivity(CONST.BuyDirectionId) is { IsOpen: true };
        offers.OpenPackage = static () =>
        {
            if (!Helpers.instance.openActivityUI.Contains(CONST.SponsorshipPackageId))
                Helpers.instance.openActivityUI.Add(CONST.SponsorshipPackageId);
            UIManager.instance.OpenUI<UISponsorshipPackage>();
        };
    }

    static void TakeValuesOfEarlierFeatures()
    {
        StateValues.On(StateValues.Server, 31, static value => Helpers.instance.CurServerLvLimit = (int)value);
        StateValues.On(StateValues.Server, 38, static value => Helpers.instance.ConvergentRegionsNumber = (int)value);
        foreach (int ball in Enumerable.Range(0, 3))
            On(FirstExperienceBall + ball, value => GameGlobalData.instance.m_expballUseCount[ball] = (int)value);
        On(48, static value => WinMain.KingServerTime = value);
        On(50, static value =>
        {
            DropItemManager.instance.AutoPick = value == 1;
            Events.OnEvent(UIEventEnum.AutoPickChanged);
        });
        On(123, static value =>
        {
            Helpers.PlayerInfo.m_restReliveTime = value;
            Events.OnEvent(UIEventEnum.ReviveTimeChanged);
        });
    }

    static void TakeValuesOfActivities()
    {
        StateValues.On(StateValues.Server, 10, static value => Catalogue.SetOpenServerTime((int)value));
        On(10, static value => Catalogue.SetBuyEverdaySate(value));
        On(22, static value => Catalogue.SetNewServiceState((int)value));
        On(23, static value => Catalogue.SetNewServicePrizeState((int)value));
        On(24, static value => Catalogue.SetUpgradeLevelPrizeState((int)value));
        On(25, static value => Catalogue.SetFightingPrizeState((int)value));
        On(44, static value => Catalogue.SetTitlePrizeState((int)value));
        On(46, static value => SevenDays?.SetAwardsState((int)value));
        On(51, static value => Catalogue.SetOnlineTime(value));
        On(52, static value => Catalogue.SetOnlinePrizeState(value));
        On(53, static value => Calendar?.InitSignIn(value));
        On(54, static value => Calendar?.SetOrder((int)value));
        On(59, static value => Calendar?.SetSerialDays((int)value));
        On(60, static value => Calendar?.InitSerialState(value));
        On(61, static value => Catalogue.SetLoginGiftState((int)value));
        On(62, static value => Catalogue.SetLoginGiftPrizeState((int)value));
        On(63, static value => Catalogue.SetSinglePaycheckState((int)value));
        On(64, static value => Catalogue.SetTotalExpendState((int)value, Activity_Type.TotalExpend));
        On(65, static value => Catalogue.SetSinglePaycheckPrizeState((int)value));
        On(67, static value => Catalogue.SetTotalExpendPrizeState((int)value, Activity_Type.TotalExpend));
        On(70, static value => Catalogue.SetPointCardPrizeState((int)value));
        On(73, static value => Catalogue.SetDalilyRechargeNum((int)value));
        On(74, static value => Catalogue.SetDalilyRechargeSate(value));
        On(78, static value => SevenDays?.SetDay((int)value));
        On(86, static value => Catalogue.SetVipDiscountPrizeState((int)value));
        On(90, static value =>
        {
            Events.OnEvent(UIEventEnum.RebateStateArrived, (int)value);
            Catalogue.SetRebateState((int)value);
        });
    }

    static void FollowPlayer()
    {
        UIEventEnum.FightingPower.Subscribe(static power => Catalogue.CheckByFighting(power));
        PlayerData.HeroPropertyChanged += OnPropertyChanged;
        EventDeleManager.instance.player_data += static _ => Catalogue.CheckMonney();
        UIEventEnum.ItemCountChanged.Subscribe(static () => Catalogue.SetExchangeState());
        UIEventEnum.BagReplaced.Subscribe(static () => Catalogue.SetExchangeState());
        UIEventEnum.TitleListArrived.Subscribe(static list => Catalogue.SetTitleState(list));
        UIEventEnum.TitleGained.Subscribe(static title => Catalogue.SetTitleState(title));
        UIEventEnum.ActivityTaskChanged.Subscribe(TaskActivities.CheckAll);
        UIEventEnum.DailyReminderChanged.Subscribe(static id =>
        {
            if (Catalogue.GetActivity(id) is DailyActivityDataBase { WorshipsLeft: { } left } worship)
                worship.reminder = worship.IsOpen && left > 0;
        });
    }

    static void OnPropertyChanged(int code, long value)
    {
        if (code == (int)Property_Type.Level)
            Catalogue.CheckByUpgrade((int)value);
        else if (code == (int)Property_Type.VipLevel)
            Catalogue.CheckByVip((int)value);
    }

    static void On(int index, Action<long> take) => StateValues.On(StateValues.Player, index, take);
}
