namespace Willowgate;

sealed class CommerceFeature : IFeature
{
    public void Register()
    {
        IPurse.Current = new CommercePurse();
        Travel.Buy = static item => GetPathManger.instance.GoToMall(item);
        RechargeLinks.instance.Buy = static option => Payment.Begin(new(option));
        RechargeLinks.instance.Options = static () => [.. VipRushManager.instance.RushvalList.Select(static option => option.AsOption())];
        RechargeLinks.instance.RequestOptions = static () => GatewayClient.Inst.Send(new c2gs_get_rushval_list());
        ActivityKinds.Own(Activity_Type.DiscountMall, static row => new DiscountMallActivityData(row));
        ActivityKinds.Own(Activity_Type.FlashSaleTable, static row => new FlashSaleMallActivityData(row));
        Payment.instance.Register();
        RegisterStateValues();
        PlayerData.Entering += OnEntering;
        PlayerData.HeroPropertyChanged += OnHeroPropertyChanged;
    }

    static void RegisterStateValues()
    {
        StateValues.On(PlayerValue.FirstBonuses, static mask => VIPHelper.RefshPayListFirstSingle((int)mask));
        StateValues.On(PlayerValue.FirstRechargeGifts, static mask => VIPHelper.instance.SetFirstPayAward((int)mask));
        StateValues.On(PlayerValue.VipLevelRewards, static mask => VIPHelper.instance.InitGetAward(mask));
        StateValues.On(PlayerValue.VipDailyRewards, static mask => VIPHelper.instance.InitGetDailyAward(mask));
        StateValues.On(PlayerValue.VipService, static state => VIPHelper.instance.SetGuestState((int)state));
        StateValues.On(ServerValue.MallTime, static time => MallManager.instance.m_time = (int)time);
        foreach (int slot in Enumerable.Range(0, MallManager.LimitValues))
        {
            StateValues.On(ServerValue.MallSales + slot, value =>
                MallManager.instance.SetWorldLimitChange(slot, (int)value));
            StateValues.On(PlayerValue.MallPurchases + slot, value =>
                MallManager.instance.SetBoughtNumberChange(slot, (int)value));
        }
    }

    static void OnEntering(PlayerData player, gs2c_player_property message)
    {
        VIPHelper.instance.VipChange(message.vip_level);
        RedDotManager.instance.Register(new RedDot_VIPReward());
        RedDotManager.instance.Register(new RedDot_CardActivty());
        RedDotManager.instance.Register(new RedDot_ZhanLing());
    }

    static void OnHeroPropertyChanged(int code, long value)
    {
        if (code == (int)Property_Type.VipLevel)
            VIPHelper.instance.VipChange((int)value);
        if ((Property_Type)code is Property_Type.VipLevel or Property_Type.TotalTreasure)
            UIVipPrepaidBroadcastEvent.instance.OnEvent(VIPBroadcast.Refresh_VipProgess);
    }
}

/// <summary>Leads a player who lacks money to the exchange, the recharge or the mall.</summary>
sealed class CommercePurse : IPurse
{
    const int OpeningActivitiesTab = 6;

    public string UIRechargeStr => VipRushManager.UIRechargeStr;

    public void Exchange(long missing) => UIManager.instance.OpenUI<UIDuihuanPanel>().SetNum((int)Math.Min(missing, int.MaxValue));

    public void Recharge() => VipRushManager.OpenUIRecharge<UIRecharge>();

    public bool Suggest(int level, int rebirth, string window)
    {
        bool isFirstRecharge = window.Contains(nameof(UIFirstRushVal), StringComparison.Ordinal);
        bool fits = isFirstRecharge
            ? VIPHelper.instance.firstrushvalPrizeState < 1
            : Helpers.level < level || Helpers.PlayerInfo.m_reinLev < rebirth;
        if (!fits)
            return false;
        UIManager.instance.OpenFromHere(() =>
        {
            if (window.Contains("store", StringComparison.Ordinal))
                MallManager.instance.Open();
            else if (window.Contains("OpenServiceActivity", StringComparison.Ordinal))
                ActivityManager.instance.OpenRewardActivity(OpeningActivitiesTab);
            else
                UIManager.instance.OpenUI(window);
        });
        return true;
    }
}
