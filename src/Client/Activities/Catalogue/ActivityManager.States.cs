using static Willowgate.ActivityPrizeState_Type;
using static Willowgate.Tables.Activity_Type;

namespace Willowgate;

/// <summary>Turns the server's state values and the player's own values into prize states. A kind without a
/// visible record changes nothing.</summary>
public sealed partial class ActivityManager
{
    const int PermanentTitle = -1, WornTitle = 1;

    readonly HashSet<int> _titles = [];

    public void CheckByUpgrade(int level) => SetUpgradeLevelState(level);
    public void CheckByFighting(int fight) => SetFightingState(fight);
    public void CheckByVip(int vip) => SetVipDiscountState(vip);
    public void CheckMonney() => Check(SpecialPreferential);
    public void SetExchangeState() => Check(Exchange);

    public void SetNewServicePrizeState(int mask) => Reward(NewServiceLogin)?.ApplyClaimedMask(mask);
    public void SetUpgradeLevelState(int level) => Reward(UpgradeLevel)?.Reach(level);
    public void SetUpgradeLevelPrizeState(int mask) => Reward(UpgradeLevel)?.ApplyClaimedMask(mask);
    public void SetFightingState(int fighting) => Reward(Fighting)?.ReachBothWays(fighting);
    public void SetFightingPrizeState(int mask) => Reward(Fighting)?.ApplyClaimedMask(mask);
    public void SetLoginGiftPrizeState(int mask) => Reward(Activity_Type.LoginGift)?.ApplyClaimedMask(mask);
    public void SetSinglePaycheckState(int mask) => Reward(SingleRushValCheck)?.ApplyReachedMask(mask);
    public void SetSinglePaycheckPrizeState(int mask) => Reward(SingleRushValCheck)?.ApplyClaimedMask(mask);
    public void SetTotalExpendPrizeState(int mask, Activity_Type id) => Reward(id)?.ApplyClaimedMask(mask);
    public void SetDalilyRechargeNum(int number) => SetTotalExpendState(number, DailyRushValCheck);
    public void SetDalilyRechargeSate(long mask) => Reward(DailyRushValCheck)?.ApplyClaimedMask(mask);
    public void SetDailyExpendState(int number) => SetTotalExpendState(number, DailyExpend);
    public void SetDailyExpendPrizeState(int mask) => SetTotalExpendPrizeState(mask, DailyExpend);
    public void SetVipDiscountState(int vip) => Reward(VipDiscount)?.ReachBothWays(vip);
    public void SetTitlePrizeState(int state) => Reward(Title)?.ApplyClaimedMask(state);
    public void SetNewServiceState(int mask) => (GetActivity(NewServiceLogin) as NewServiceLoginActivityData)?.SetLoginDays(mask);
    public void SetOnlinePrizeState(long mask) => (GetActivity(Activity_Type.Online) as OnlineActivityData)?.SetClaimed(mask);
    public void SetRebateState(int state) => (GetActivity(TopUpRebateRushValTable) as TopUpRebateActivityData)?.rebateState = state;
    public void SetBowlState(int state) => (GetActivity(TreasureBowlTable) as TreasureBowlActivityData)?.bowlState = state;
    public void SetBowlGold(int number) => Reward(TreasureBowlTable)?.SetAmount(number);

    public void SetLoginGiftState(int loginNum)
    {
        using var changes = ActivityChanges.Gather();
        Reward(Activity_Type.LoginGift)?.SetAmount(loginNum);
        Reward(Activity_Type.LoginGift)?.Reach(loginNum);
    }

    /// <summary>0 starts the count anew, and takes back claimed prizes too.</summary>
    public void SetTotalExpendState(int number, Activity_Type id)
    {
        if (Reward(id) is not { } record)
            return;
        using var changes = ActivityChanges.Gather();
        record.SetAmount(number);
        if (number == 0)
            record.SetStates(static _ => Not);
        else
            record.Reach(number);
    }

    public void SetVipDiscountPrizeState(int mask) => Reward(VipDiscount)?.SetStates(one =>
        Helpers.playerData.m_vipLevel < one.condition ? Not : RewardActivityDataBase.HasBit(mask, one.prizeIndex) ? Yet : Can);

    /// <summary>Unlike in the other masks, bit 0 belongs to prize 1.</summary>
    public void SetBuyEverdaySate(long mask) =>
        Reward(BuyEverDay)?.SetStates(one => RewardActivityDataBase.HasBit(mask, one.prizeIndex - 1) ? Yet : Not);

    /// <summary>Two bits a card, the week's first: bought, and today's reward claimed.</summary>
    public void SetPointCardPrizeState(int mask)
    {
        using var changes = ActivityChanges.Gather();
        (GetActivity(WeekCard) as CardActivtyData)?.ApplyBits(mask);
        (GetActivity(MonthCard) as CardActivtyData)?.ApplyBits(mask >> 2);
    }

    public void SetTitleState(gs2c_open_title msg)
    {
        _titles.Clear();
        _titles.UnionWith(msg.title_list.Where(static title => title.value == PermanentTitle || title.state == WornTitle)
            .Select(static title => title.id));
        Check(Title);
    }

    public void SetTitleState(gs2c_get_title msg)
    {
        _titles.Add(msg.title_id);
        Check(Title);
    }

    /// <summary>Runs the rule of each visible record of the kind.</summary>
    public void Check(Activity_Type kind)
    {
        if (!_byKind.TryGetValue(kind, out var records))
            return;
        using var changes = ActivityChanges.Gather();
        foreach (var record in records)
            if (record is RewardActivityDataBase { IsVisible: true } reward)
                reward.Check();
    }

    /// <summary>Of several prizes that name one title, only the first is reached by it.</summary>
    internal void ReachOwnedTitles(RewardActivityDataBase record)
    {
        foreach (var ofTitle in record.prize.OrderBy(static one => one.prizeIndex).GroupBy(static one => one.condition))
        {
            if (ofTitle.Count() > 1)
                DebugHelper.Log(DebugTypeEnum.Activity, "称号活动奖励的称号Id相同");
            if (_titles.Contains(ofTitle.Key) && ofTitle.First() is { prizeState: Not } first)
                record.RewardStateChange(first, Can);
        }
    }

    RewardActivityDataBase? Reward(Activity_Type kind) => GetActivity(kind) as RewardActivityDataBase;
}
