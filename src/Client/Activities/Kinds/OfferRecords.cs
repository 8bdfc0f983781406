using static Willowgate.ActivityPrizeState_Type;

namespace Willowgate;

/// <summary>The week card or the month card.</summary>
public sealed class CardActivtyData(ActivityDef def) : RewardUsualActivityDataBase(def)
{
    public bool isBuy { get; private set; }

    /// <summary>Today's reward is claimed.</summary>
    public bool isGetReward { get; private set; }

    /// <summary>Days of reward left.</summary>
    public int day { get; private set; }

    public override bool isShow => true;

    public void UpdateRestDay(int days)
    {
        Log.Info($" 更新活动领取剩余天数 ：{days} ，活动id: {id}");
        Update(isBuy, isGetReward, days);
    }

    public void UpdateBuyState(bool isBought) => Update(isBought, isGetReward, day);
    public void UpdateRewardState(bool isClaimed) => Update(isBuy, isClaimed, day);

    internal void ApplyBits(int bits) => Update(HasBit(bits, 0), HasBit(bits, 0) ? HasBit(bits, 1) : isGetReward, day);

    void Update(bool isBought, bool isClaimed, int days)
    {
        if ((isBuy, isGetReward, day) == (isBought, isClaimed, days))
            return;
        (isBuy, isGetReward, day) = (isBought, isClaimed, days);
        StateChange();
    }
}

/// <summary>Packs for the currency `param1` at the price `param2`. One is `Can` while the player can pay it, and
/// `Yet` when its limit is used up.</summary>
public sealed class SpecialPreferentialData : RewardUsualActivityDataBase
{
    /// <summary>The condition text of each pack with a limit, before its two numbers are filled in.</summary>
    readonly Dictionary<PrizeData, string> _limited = [];

    public SpecialPreferentialData(ActivityDef def) : base(def)
    {
        foreach (var pack in prize.Where(static pack => pack.TotleLimite > 0))
            SetBought(pack, pack.conditionDes, 0);
    }

    public override void Check() => SetStates(static pack => pack.prizeState == Yet ? Yet : ByMoney(pack));

    /// <summary>A purchase sells out only a pack that can be had once; the others wait for the server's count.</summary>
    public override void RewardStateChange(int prizeIndex, ActivityPrizeState_Type prizeState)
    {
        if (GetActivityPrizeData(prizeIndex) is { } pack && (prizeState != Yet || pack.TotleLimite <= 1))
            RewardStateChange(pack, prizeState);
    }

    /// <summary>Each entry is a prize's row and how many of it were bought.</summary>
    public void ChangeRestNum(gs2c_first_blood_explosion message)
    {
        using var changes = ActivityChanges.Gather();
        foreach (var entry in message.remaining_number)
        {
            if (prize.Find(pack => pack.id == entry.id) is not { } pack)
            {
                Log.Error($"前后端活动奖励数据不一致id={entry.id}");
                return;
            }
            if (!_limited.TryGetValue(pack, out string? format))
                continue;
            SetBought(pack, format, entry.value);
            RewardStateChange(pack, entry.value >= pack.TotleLimite ? Yet : ByMoney(pack));
            StateChange();
        }
    }

    static ActivityPrizeState_Type ByMoney(PrizeData pack) =>
        ItemManager.instance.GetMonneyNumberByType((Currency_Type)pack.param1) < pack.param2 ? Not : Can;

    void SetBought(PrizeData pack, string format, int bought)
    {
        _limited[pack] = format;
        pack.conditionDes = ActivityTexts.Format(format, bought, pack.TotleLimite);
    }
}
