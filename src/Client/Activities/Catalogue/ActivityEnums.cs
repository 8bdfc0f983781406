namespace Willowgate;

public enum ActivityState_Type { Open = 1, Close }

/// <summary>The tab in which an activity is listed: `m_type` of its row.</summary>
public static class ActivityTab_Type
{
    public const int None = 0, RewardActivity = 1, LimitTimeActivity = 2, DailyActivity = 3, OverServerActivity = 4, SpecailActivity = 5,
        OpenServiceActivity = 6, LotteryActivity = 8, DiscountActivity = 9, SponsorshipPackage = 10, GrowthCapitalActivity = 11,
        DailyRebateShowActivity = 12, EvenGoodSaluteShowActivity = 13, RechargeLotteryActivity = 14, WangZheDianFeng = 15;
}

/// <summary>The detail panel that shows an activity.</summary>
public static class ActivityPanel_Type
{
    public const int None = 0, RewardUsual = 1, DailyUsual = 2, CDKey = 3, Turntable = 4, HeavenChest = 5, DailyNormal = 6, PointCard = 7,
        Exchange = 8, Ranking = 9, VipDiscount = 10, GrowthFund = 11, NewServiceLogin = 12, TopUpRushValRebate = 13, TreasureBowl = 14,
        DaySign = 15, SevenDayReward = 16, Donation = 17, ForThePlace = 18, HolidayGift = 19, OpenServiceRank = 20, Competition = 21,
        SpecialOffer = 22, BuyEverday = 23, WangZheDianFeng = 24;
}

/// <summary>Activity ids that have rules of their own.</summary>
public static class ActivityIds
{
    public static bool IsTeHui(int id) => id is >= 150 and <= CONST.BuyDirectionId or CONST.SponsorshipPackageId;
    public static bool IsBuyLimit(int id) => id is >= 203 and <= 207;

    /// <summary>Its packs are paid with real money.</summary>
    public static bool IsSoldForMoney(int id) => id is CONST.BuyDirectionId or CONST.SponsorshipPackageId;

    /// <summary>A task activity that is listed whatever the state of its tasks.</summary>
    public static bool IsUngatedTask(int id) => id is >= 190 and <= 195;
}
