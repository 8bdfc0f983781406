namespace Willowgate;

/// <summary>Connects the catalogue to the server's state values and to the player's own.</summary>
sealed class ActivitiesFeature : IFeature
{
    static ActivityManager Catalogue => ActivityManager.instance;
    static UIEventManager Events => UIEventManager.instance;
    static SIDM? Calendar => Catalogue.GetActivity(Activity_Type.DaySign) as SIDM;
    static HighAwardsManager? SevenDays => Catalogue.GetActivity(Activity_Type.HighAward) as HighAwardsManager;

    public void Register()
    {
        TakeValuesOfEarlierFeatures();
        TakeValuesOfActivities();
        FollowPlayer();
        // Also for the red dot of a panel that nobody has opened yet. Closing resets the states of one that is listed all the same.
        UIEventEnum.RewardActivityOpened.Subscribe(AskForStates);
        UIEventEnum.RewardActivityClosed.Subscribe(AskForStates);
        UIEventEnum.ActivitiesRebuilt.Subscribe(AskForAllStates);
        UIEventEnum.Reconnected.Subscribe(AskForAllStates);
        OfferToGrowthPages();
        Travel.ExitQuestion = Leave.Question;
        TaskActivityLinks.instance.IsOpen = static id => Catalogue.GetActivity(id) is { IsOpen: true };
        RewardHallLink.instance.Open = static activity =>
        {
            Catalogue.Type = activity;
            Catalogue.OpenRewardActivity(ActivityTab_Type.RewardActivity);
        };
    }

    static void AskForAllStates()
    {
        foreach (int id in Catalogue.Data.Keys)
            AskForStates(id);
    }

    /// <summary>Of the lotteries and rankings, which the server tells only on request.</summary>
    static void AskForStates(int id)
    {
        var record = Catalogue.GetActivity(id);
        if (record is { IsVisible: true, type: Activity_Type.HolidayGift })
            LotteryActivity.SendMsg(LotteryRequest.AskState, id);
        else if (record is RankingActivityDataBase { IsVisible: true })
            GatewayClient.Inst.Send(new c2gs_rank_reward_info { id = id });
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
        StateValues.On(ServerValue.LevelLimit, static value => Helpers.instance.CurServerLvLimit = (int)value);
        StateValues.On(ServerValue.MergedServers, static value => Helpers.instance.ConvergentRegionsNumber = (int)value);
        foreach (int ball in Enumerable.Range(0, 3))
            StateValues.On(PlayerValue.ExperienceBalls + ball, value => GameGlobalData.instance.m_expballUseCount[ball] = (int)value);
        StateValues.On(PlayerValue.RingReadyTime, static value => WinMain.KingServerTime = value);
        StateValues.On(PlayerValue.AutoPick, static value =>
        {
            DropItemManager.instance.AutoPick = value == 1;
            Events.OnEvent(UIEventEnum.AutoPickChanged);
        });
        StateValues.On(PlayerValue.RevivesLeft, static value =>
        {
            Helpers.PlayerInfo.m_restReliveTime = value;
            Events.OnEvent(UIEventEnum.ReviveTimeChanged);
        });
    }

    static void TakeValuesOfActivities()
    {
        StateValues.On(ServerValue.OpeningTime, static value => Catalogue.SetOpenServerTime((int)value));
        StateValues.On(PlayerValue.DailyPacks, static value => Catalogue.SetBuyEverdaySate(value));
        StateValues.On(PlayerValue.NewServerDays, static value => Catalogue.SetNewServiceState((int)value));
        StateValues.On(PlayerValue.NewServerPrizes, static value => Catalogue.SetNewServicePrizeState((int)value));
        StateValues.On(PlayerValue.LevelPrizes, static value => Catalogue.SetUpgradeLevelPrizeState((int)value));
        StateValues.On(PlayerValue.PowerPrizes, static value => Catalogue.SetFightingPrizeState((int)value));
        StateValues.On(PlayerValue.TitlePrizes, static value => Catalogue.SetTitlePrizeState((int)value));
        StateValues.On(PlayerValue.SevenDayPrizes, static value => SevenDays?.SetAwardsState((int)value));
        StateValues.On(PlayerValue.OnlineSeconds, static value => Catalogue.SetOnlineTime(value));
        StateValues.On(PlayerValue.OnlinePrizes, static value => Catalogue.SetOnlinePrizeState(value));
        StateValues.On(PlayerValue.SignedDays, static value => Calendar?.InitSignIn(value));
        StateValues.On(PlayerValue.DayOfMonth, static value => Calendar?.SetOrder((int)value));
        StateValues.On(PlayerValue.SignedCount, static value => Calendar?.SetSerialDays((int)value));
        StateValues.On(PlayerValue.SerialRewards, static value => Calendar?.InitSerialState(value));
        StateValues.On(PlayerValue.LoginDays, static value => Catalogue.SetLoginGiftState((int)value));
        StateValues.On(PlayerValue.LoginPrizes, static value => Catalogue.SetLoginGiftPrizeState((int)value));
        StateValues.On(PlayerValue.LargestRechargeReached, static value => Catalogue.SetSinglePaycheckState((int)value));
        StateValues.On(PlayerValue.GoldSpent, static value => Catalogue.SetTotalExpendState((int)value, Activity_Type.TotalExpend));
        StateValues.On(PlayerValue.LargestRechargePrizes, static value => Catalogue.SetSinglePaycheckPrizeState((int)value));
        StateValues.On(PlayerValue.SpendingPrizes, static value =>
            Catalogue.SetTotalExpendPrizeState((int)value, Activity_Type.TotalExpend));
        StateValues.On(PlayerValue.TimeCards, static value => Catalogue.SetPointCardPrizeState((int)value));
        StateValues.On(PlayerValue.RechargedToday, static value => Catalogue.SetDalilyRechargeNum((int)value));
        StateValues.On(PlayerValue.DailyRechargePrizes, static value => Catalogue.SetDalilyRechargeSate(value));
        StateValues.On(PlayerValue.SevenDayDays, static value => SevenDays?.SetDay((int)value));
        StateValues.On(PlayerValue.VipOffers, static value => Catalogue.SetVipDiscountPrizeState((int)value));
        StateValues.On(PlayerValue.Rebates, static value =>
        {
            Events.OnEvent(UIEventEnum.RebateStateArrived, (int)value);
            Catalogue.SetRebateState((int)value);
        });
    }

    static void FollowPlayer()
    {
        UIEventEnum.FightingPower.Subscribe(static power => Catalogue.CheckByFighting(power));
        PlayerData.HeroPropertyChanged += OnPropertyChanged;
        EventDeleManager.instance.player_data += static _ =>
        {
            Catalogue.CheckMonney();
            Catalogue.SetExchangeState();
        };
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
}
