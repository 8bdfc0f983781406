using static Willowgate.Tables.Activity_Type;
using Panels = Willowgate.ActivityPanel_Type;

namespace Willowgate;

/// <summary>What each kind of activity is made of. A kind that is not here is built by the script `ActivityDataBase`.</summary>
public sealed class ActivityKinds : SingleInstance<ActivityKinds>
{
    /// <summary>What a row states holds for every class of the kind; what it leaves out, the class decides.</summary>
    sealed record Kind(Activity_Type[] Types, Func<ActivityDef, ActivityDataBase> Make, int? Panel = null, bool Countdown = false)
    {
        public bool Tips { get; init; }
        public Action<RewardActivityDataBase>? Rule { get; init; }
        public Predicate<RewardActivityDataBase>? Reminder { get; init; }
        public UIEvent? Changed { get; init; }
    }

    static readonly Predicate<RewardActivityDataBase> s_never = static _ => false;

    static readonly Kind s_specialOffer =
        new([], static def => new SpecialPreferentialData(def), Panels.SpecialOffer, true) { Reminder = s_never };
    static readonly Kind s_limitedPurchase = new([], Usual, Panels.BuyEverday) { Reminder = s_never };

    static readonly Dictionary<Activity_Type, Kind> s_kinds = new Kind[]
    {
        new([NewServiceLogin], static def => new NewServiceLoginActivityData(def), Panels.NewServiceLogin, true),
        new([UpgradeLevel], Usual) { Rule = static record => record.Reach(Helpers.level) },
        new([Fighting], Usual) { Rule = static record => record.ReachBothWays(Helpers.PlayerInfo.m_fightIngcapacity) },
        new([VipDiscount], Usual, Countdown: true) { Rule = static record => record.ReachBothWays(Helpers.playerData.m_vipLevel),
            Reminder = s_never },
        new([Title], Usual) { Rule = static record => ActivityManager.instance.ReachOwnedTitles(record) },
        new([Activity_Type.Online], static def => new OnlineActivityData(def)) { Changed = UIEventEnum.OnlinePrizesChanged },
        new([Activity_Type.LoginGift], Usual, Countdown: true) { Changed = UIEventEnum.LoginGiftChanged },
        new([SingleRushValCheck, DailyRushValCheck, DailyTotalCheck, RechargeRushValRanking], Usual, Countdown: true),
        new([TotalRushValCheck, TotalExpend, DailyExpend], Usual, Countdown: true) { Tips = true },
        new([FirstEquip, FirstKill, DiscountMall, FlashSaleTable], Usual),
        new([CDKey], static def => new CDKeyActivityData(def)),
        new([Exchange], static def => new ExchangeActivityData(def), Panels.Exchange, true),
        new([GrowthFund, Financial, Reincation], static def => new GrowthFundActivityData(def), Panels.GrowthFund),
        new([HighAward], static def => new HighAwardsManager(def), Panels.SevenDayReward),
        new([TopUpRebateRushValTable], static def => new TopUpRebateActivityData(def), Panels.TopUpRushValRebate, true),
        new([TreasureBowlTable], static def => new TreasureBowlActivityData(def), Panels.TreasureBowl, true) { Tips = true },
        new([Donation], static def => new DonationActivityData(def), Panels.Donation),
        new([DaySign], static def => new SIDM(def), Panels.DaySign),
        s_specialOffer with { Types = [SpecialPreferential], Panel = null },
        new([ForThePlace], static def => new ForThePlaceData(def), Panels.ForThePlace),
        new([HolidayGift], Usual, Panels.HolidayGift) { Reminder = HasDrawOrPrize },
        new([ReinRank], Usual, Panels.OpenServiceRank, true),
        new([LevelCompetition], Usual, Panels.Competition, true),
        new([WangZheDianFeng1, WangZheDianFeng2], TaskActivities.Make, Panels.WangZheDianFeng, true)
            { Rule = TaskActivities.CheckFinished, Reminder = TaskActivities.HasCompleteTask },
        new([WeekCard, MonthCard], static def => new CardActivtyData(def), Panels.None) { Reminder = s_never },
        new([BuyEverDay], Usual, Panels.BuyEverday) { Reminder = HasPackWithoutRecharge },

        new([HeavenChest], Daily, Panels.HeavenChest, true),
        new([Activity_Type.Feast, MonsterSiege], DailyUsual, Countdown: true),
        new([CopyMap], DailyUsual),
        new([Worship, UndergroundIndiana, StoneTombIndiana, Activity_Type.WorldBoss, GivingDeer, AreaBrawl, LonePioneer, MidnightBoss,
            KFWorship, NightBattle, EscapeTrial, Activity_Type.CastleWar, CrossServerBoss, CrossServerBrawl],
            static def => new DreamlandActivityData(def), Panels.DailyNormal),
    }.SelectMany(static kind => kind.Types, static (kind, type) => (type, kind)).ToDictionary();

    readonly Dictionary<Activity_Type, Func<ActivityDef, ActivityDataBase>> _owned = [];

    /// <summary>A feature brings its own class for a kind, in `IFeature.Register`. What the table states of the kind still holds.</summary>
    public static void Own(Activity_Type kind, Func<ActivityDef, ActivityDataBase> make) => instance._owned[kind] = make;

    /// <summary>Null for a kind that nobody knows.</summary>
    internal static ActivityDataBase? Make(ActivityDef def)
    {
        var owner = instance._owned.GetValueOrDefault(def.Kind);
        if (KindOf(def) is not { } kind)
            return owner?.Invoke(def);
        var record = (owner ?? kind.Make)(def);
        (record.panelType, record.isHaveCountdown) = (kind.Panel ?? record.panelType, kind.Countdown || record.isHaveCountdown);
        if (record is RewardActivityDataBase reward)
            (reward.Rule, reward.ReminderRule, reward.ChangedEvent) = (kind.Rule, kind.Reminder, kind.Changed);
        (record as RewardUsualActivityDataBase)?.tips = kind.Tips;
        return record;
    }

    static Kind? KindOf(ActivityDef def) => def.Kind switch
    {
        SpecialPreferential when ActivityIds.IsBuyLimit(def.m_iD) => s_limitedPurchase,
        SpecialPreferential when ActivityIds.IsTeHui(def.m_iD) && def.m_iD != CONST.SponsorshipPackageId => s_specialOffer,
        var type => s_kinds.GetValueOrDefault(type),
    };

    static RewardUsualActivityDataBase Usual(ActivityDef def) => new(def);
    static DailyActivityDataBase Daily(ActivityDef def) => new(def);
    static DailyUsualActivityDataBase DailyUsual(ActivityDef def) => new(def);

    static bool HasDrawOrPrize(RewardActivityDataBase lottery) =>
        lottery is RewardUsualActivityDataBase { freeLotteryTime: > 0 }
            || lottery.prize.Exists(static one => one.prizeState == ActivityPrizeState_Type.Can);

    static bool HasPackWithoutRecharge(RewardActivityDataBase packs) =>
        packs.IsOpen && packs.prize.Exists(static one => one is { param1: 0, prizeState: not ActivityPrizeState_Type.Yet });
}
