using static Willowgate.Tables.Activity_Type;

namespace Willowgate.PracticeServer;

/// <summary>For each kind of reward activity: when a prize is due, what it costs, and how its state reaches the client.</summary>
static class PrizeRules
{
    /// <summary>Activities whose ids are the numbers of their kinds.</summary>
    public const int Rebate = (int)TopUpRebateRushValTable, Bowl = (int)TreasureBowlTable;

    /// <summary>The client reads the login days as a mask of 32 bits.</summary>
    const int LastLoginDay = 30;

    /// <summary>The client counts online time in whole seconds of another clock.</summary>
    const int OnlineTolerance = 2;

    public sealed record Rule(Func<Prize, bool> IsDue)
    {
        public Func<Prize, Goods[]> Cost { get; init; } = static _ => [];
        public Func<Session, List<Prize>, (PlayerValue, long)[]> Values { get; init; } = static (_, _) => [];
        public Func<Session, ActivityDef, List<Prize>, IMessage>? Message { get; init; }
    }

    /// <summary>How many of each prize with a stock all roles together have taken.</summary>
    sealed class Stock : Dictionary<int, int>;

    static readonly Dictionary<Activity_Type, Rule> s_rules = new()
    {
        [NewServiceLogin] = new(static prize => prize.Index <= prize.Book.LoginDays.Max)
        {
            Cost = static prize => prize.Book.LoginDays.Contains(prize.Index) ? [] : [new(Purse.Gold, MakeUpPrice(prize.Index))],
            Values = static (session, all) =>
            [
                (PlayerValue.NewServerDays,
                    session.Of<RewardBook>().LoginDays.Where(static day => day <= LastLoginDay).Sum(static day => 1L << day)),
                (PlayerValue.NewServerPrizes, Claimed(all)),
            ],
        },
        [UpgradeLevel] = new(HasReachedLevel) { Values = ClaimedAs(PlayerValue.LevelPrizes) },
        [Fighting] = new(static prize => prize.Session.Of<Progress>().Power >= prize.Row.m_condition)
        {
            Values = ClaimedAs(PlayerValue.PowerPrizes),
        },
        [Title] = new(static prize => prize.Session.Of<GrowthState>().Titles.Contains(prize.Row.m_condition))
        {
            Values = ClaimedAs(PlayerValue.TitlePrizes),
        },
        [VipDiscount] = new(static prize => prize.Session.Of<Progress>()[Property_Type.VipLevel] >= prize.Row.m_condition)
        {
            Cost = Price, Values = ClaimedAs(PlayerValue.VipOffers),
        },
        [Activity_Type.Online] =
            Counted(static book => book.OnlineSeconds, PlayerValue.OnlineSeconds, PlayerValue.OnlinePrizes, OnlineTolerance),
        [LoginGift] = Counted(static book => book.LoginDays.Count, PlayerValue.LoginDays, PlayerValue.LoginPrizes),
        [TotalExpend] = Counted(static book => book.GoldSpent, PlayerValue.GoldSpent, PlayerValue.SpendingPrizes),
        [DailyRushValCheck] =
            Counted(static book => book.RechargedToday, PlayerValue.RechargedToday, PlayerValue.DailyRechargePrizes),
        [SingleRushValCheck] = new(static prize => prize.Book.LargestRecharge >= prize.Row.m_condition)
        {
            Values = static (_, all) =>
                [(PlayerValue.LargestRechargeReached, Mask(all, IsDue)), (PlayerValue.LargestRechargePrizes, Claimed(all))],
        },
        [TotalRushValCheck] = Recorded(static book => book.Recharged),
        [DailyTotalCheck] = Recorded(static book => book.RechargedToday),
        [HighAward] = new(static prize => prize.Index <= prize.Book.LoginDays.Count)
        {
            Values = static (session, all) =>
            [
                (PlayerValue.SevenDayPrizes, Claimed(all) >> 1),
                (PlayerValue.SevenDayDays, Math.Min(session.Of<RewardBook>().LoginDays.Count, all.Count)),
            ],
        },
        [GrowthFund] = Fund(HasReachedLevel),
        [Financial] = Fund(static prize => prize.Book.LoginDays.Count >= prize.Row.m_condition),
        [Reincation] = Fund(static prize => prize.Session.Of<GrowthState>().Rebirth >= prize.Row.m_condition),
        [FirstEquip] = new(static prize => prize.Book.Firsts.Contains((DeedKind.Wore, prize.Row.m_condition))) { Message = StatesByRow },
        [FirstKill] = new(static prize => prize.Book.Firsts.Contains((DeedKind.Killed, prize.Row.m_condition))) { Message = StatesByRow },
        [LevelCompetition] = new(static prize => HasReachedLevel(prize) && Left(prize) > 0) { Message = StatesByRow },
        [Exchange] = new(static _ => true) { Cost = static prize => Goods.Parse(prize.Row.m_srcItems) },
        [SpecialPreferential] = new(static prize => prize.Row.m_param1 != 0) { Cost = Price, Message = Purchases },
        [BuyEverDay] = new(static prize => prize.Row.m_param1 == 0 || IsWholePage(prize))
        {
            Cost = static prize => [new(Purse.Gold, prize.Row.m_param2)],
            Values = static (_, all) => [(PlayerValue.DailyPacks, Claimed(all) >> 1)],
        },
        [HolidayGift] = new(static prize => prize.Book.Scores.GetValueOrDefault(prize.Activity.m_iD) >= prize.Row.m_condition),
        [TreasureBowlTable] = new(static prize => prize.Book.Bowl > 0 && prize.Session.Server.Activities.HasEnded(prize.Activity.m_iD))
        {
            Message = static (session, _, all) => new gs2c_treasure_bowl_init { gold = session.Of<RewardBook>().Bowl, flag = all[0].Taken },
        },
        [TopUpRebateRushValTable] = new(static _ => false)
        {
            Values = static (session, _) => [(PlayerValue.Rebates, session.Of<RewardBook>().Rebates)],
        },
        [DaySign] = new(static _ => false) { Values = static (session, _) => SignInFeature.Values(session) },
    };

    public static Rule? Of(ActivityDef activity) => s_rules.GetValueOrDefault(activity.Kind);

    public static bool IsDue(Prize prize) => Of(prize.Activity)?.IsDue(prize) == true;

    public static bool IsUsedUp(Prize prize) =>
        prize.Taken >= (prize.Activity.Kind is Exchange or SpecialPreferential ? Math.Max(prize.Row.m_totalLimit, 1) : 1);

    public static int StateOf(Prize prize) => IsUsedUp(prize) ? Prize.Yet : IsDue(prize) ? Prize.Can : Prize.Not;

    /// <summary>The last prize of an activity with pages of packs buys the whole last page.</summary>
    public static bool IsWholePage(Prize prize) => Cells.Numbers(prize.Activity.m_notice) is [.., [var id, _]] && id == prize.Row.m_id;

    public static IEnumerable<properity> States(List<Prize> all) =>
        all.Select(prize => new properity { id = prize.Index, value = StateOf(prize) });

    public static void Take(Prize prize)
    {
        prize.Taken++;
        if (prize.Activity.Kind == LevelCompetition)
            prize.Session.Server.Shared<Stock>()[prize.Row.m_id] = prize.Row.m_totalLimit - Left(prize) + 1;
    }

    /// <summary>Sends the role's state of one activity.</summary>
    public static void Report(Session session, ActivityDef activity)
    {
        if (Of(activity) is not { } rule)
            return;
        var all = Prize.Of(session, activity);
        session.Of<PlayerValues>().Set(rule.Values(session, all));
        if (rule.Message is { } message)
            session.Send(message(session, activity, all));
    }

    public static void Report(Session session, params Activity_Type[] kinds)
    {
        foreach (var activity in ActivityDefManager.data.Values.Where(row => kinds.Contains(row.Kind)))
            Report(session, activity);
    }

    /// <summary>A rebirth takes levels, but no prize for them.</summary>
    static bool HasReachedLevel(Prize prize) => prize.Session.Of<Progress>().Level >= prize.Row.m_condition
        || ReincarnationDefManager.GetDataByID(prize.Session.Of<GrowthState>().Rebirth)?.m_player_level >= prize.Row.m_condition;

    static Goods[] Price(Prize prize) => [new(prize.Row.m_param1, prize.Row.m_param2)];
    static int Left(Prize prize) => prize.Row.m_totalLimit - prize.Session.Server.Shared<Stock>().GetValueOrDefault(prize.Row.m_id);
    static long Mask(List<Prize> all, Func<Prize, bool> isSet) => all.Where(isSet).Sum(prize => 1L << prize.Index);
    static long Claimed(List<Prize> all) => Mask(all, IsUsedUp);
    static Func<Session, List<Prize>, (PlayerValue, long)[]> ClaimedAs(PlayerValue value) => (_, all) => [(value, Claimed(all))];

    static int MakeUpPrice(int day) =>
        Cells.Numbers(GlobalVariableDefManager.GetDataByID(1)!.m_repairLogin).SelectMany(entry => entry).ElementAtOrDefault(day - 1);

    /// <summary>The count and the claimed prizes are two state values.</summary>
    static Rule Counted(Func<RewardBook, int> count, PlayerValue counted, PlayerValue claimed, int tolerance = 0) =>
        new(prize => count(prize.Book) + tolerance >= prize.Row.m_condition)
        {
            Values = (session, all) => [(counted, count(session.Of<RewardBook>())), (claimed, Claimed(all))],
        };

    /// <summary>The count and all states go in a purchase record.</summary>
    static Rule Recorded(Func<RewardBook, int> count) => new(prize => count(prize.Book) >= prize.Row.m_condition)
    {
        Message = (session, activity, all) => Record(activity, all, count(session.Of<RewardBook>())),
    };

    static Rule Fund(Func<Prize, bool> isReached) => new(prize => prize.Book.Funds.Contains(prize.Activity.m_iD) && isReached(prize))
    {
        Message = static (session, activity, all) => Record(activity, all, session.Of<RewardBook>().Funds.Contains(activity.m_iD) ? 1 : 0),
    };

    static gs2c_init_activity_of_buy_record Record(ActivityDef activity, List<Prize> all, int number)
    {
        var message = new gs2c_init_activity_of_buy_record { activity_id = activity.m_iD, is_buy = number };
        message.flags.AddRange(States(all));
        return message;
    }

    static gs2c_first_blood_explosion StatesByRow(Session session, ActivityDef activity, List<Prize> all) =>
        ByRow(activity, all, static prize => (StateOf(prize), Left(prize)));

    /// <summary>Pages of packs are sent as states, in which 1 is "on offer"; single offers as the numbers bought.</summary>
    static gs2c_first_blood_explosion Purchases(Session session, ActivityDef activity, List<Prize> all) =>
        ByRow(activity, all, prize => (activity.m_notice.Length == 0 ? prize.Taken : IsUsedUp(prize) ? Prize.Yet : Prize.Not, 0));

    static gs2c_first_blood_explosion ByRow(ActivityDef activity, List<Prize> all, Func<Prize, (int First, int Second)> values)
    {
        var message = new gs2c_first_blood_explosion { type = activity.m_iD };
        message.remaining_number.AddRange(all.Select(prize =>
            new properity { id = prize.Row.m_id, value = values(prize).First, value2 = values(prize).Second }));
        return message;
    }
}
