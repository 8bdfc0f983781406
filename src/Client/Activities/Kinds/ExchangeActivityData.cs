using static Willowgate.ActivityPrizeState_Type;

namespace Willowgate;

/// <summary>One offer of the exchange: items from the bag for its rewards, a limited number of times.</summary>
public sealed class ExchangePrizeData : PrizeData
{
    public ExchangePrizeData(int id, int index) : base(id, index) =>
        exchange = ItemsOf(m_srcItems).ConvertAll(static cost => new PropData(cost.id, cost.number));

    /// <summary>What it costs, bound or not; `number0` is how many the player has.</summary>
    public List<PropData> exchange { get; }

    public int count => TotleLimite;
    public int current { get; set; }
    public bool isCanGet => exchange.Count > 0 && exchange.TrueForAll(static cost => cost.number0 >= cost.number);

    /// <summary>Counts the bag again. True when a count has changed.</summary>
    public bool UpdateNumber()
    {
        bool hasChanged = false;
        foreach (var cost in exchange)
        {
            int owned = ItemManager.instance.GetPackageIDItemNum(cost.id);
            hasChanged |= owned != cost.number0;
            cost.UpdateNumber0(owned);
        }
        return hasChanged;
    }
}

public sealed class ExchangeActivityData(ActivityDef def)
    : RewardUsualActivityDataBase(def, static (id, index) => new ExchangePrizeData(id, index))
{
    public override void Check()
    {
        using var changes = ActivityChanges.Gather();
        foreach (var offer in prize.Cast<ExchangePrizeData>())
        {
            if (offer.UpdateNumber())
                StateChange();
            RewardStateChange(offer, offer.current >= offer.count ? Yet : IsOpen && offer.isCanGet ? Can : Not);
        }
    }

    /// <summary>`Yet` means that the offer was taken once more.</summary>
    public override void RewardStateChange(int prizeIndex, ActivityPrizeState_Type prizeState)
    {
        if (prizeState == Yet && GetActivityPrizeData(prizeIndex) is ExchangePrizeData offer && offer.current < offer.count)
            SetPrizeCurrent(prizeIndex, offer.current + 1);
    }

    public void SetPrizeCurrent(int prizeIndex, int number)
    {
        if (GetActivityPrizeData(prizeIndex) is not ExchangePrizeData offer)
            return;
        using var changes = ActivityChanges.Gather();
        offer.current = number;
        Check();
        StateChange();
    }

    [MessageHandler]
    static void Processergs2c_activity_item_exchange_info(gs2c_activity_item_exchange_info message)
    {
        if (ActivityManager.instance.GetActivity(Activity_Type.Exchange) is not ExchangeActivityData record)
            return;
        using var changes = ActivityChanges.Gather();
        message.item_exchange_infos.ForEach(entry => record.SetPrizeCurrent(entry.id, entry.cnt));
    }
}
