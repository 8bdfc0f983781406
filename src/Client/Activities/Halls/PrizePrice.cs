namespace Willowgate;

/// <summary>What a prize costs: an amount of a currency, or the yuan of a recharge option.</summary>
readonly record struct PrizePrice(int Amount, Currency_Type Currency, int Option = 0)
{
    public bool IsMoney => Option > 0;
    public bool IsFree => Amount < 1;
    public bool IsAffordable => IsMoney || ItemManager.instance.GetMonneyNumberByType(Currency) >= Amount;

    /// <summary>Leads a player who cannot pay to more of that currency.</summary>
    public bool CanPay() => ShopPurchase.CanPay(Currency, Amount);

    public static PrizePrice Of(RewardActivityDataBase activity, PrizeData prize) => PrizeLooks.KindOf(activity) switch
    {
        PrizeRowKind.LoginDay => new(((NewServiceLoginActivityData)activity).GetGold(prize.prizeIndex), Currency_Type.Gold),
        PrizeRowKind.VipOffer => new(prize.param2, Currency_Type.Gold),
        PrizeRowKind.SingleRecharge => OfOption(prize.param1),
        PrizeRowKind.Offer => ActivityIds.IsSoldForMoney(activity.id) ? OfOption(prize.param2) : InCurrency(prize),
        PrizeRowKind.Pack when ActivityIds.IsBuyLimit(activity.id) => InCurrency(prize),
        // A daily pack with a recharge option is paid with money, whatever price stands beside it.
        PrizeRowKind.Pack when prize.param1 > 0 => OfOption(prize.param1),
        _ => OfPack(prize),
    };

    /// <summary>A pack costs `param2` of a currency, or else the recharge option `param1`.</summary>
    public static PrizePrice OfPack(PrizeData pack) =>
        pack.param2 > 0 || pack.param1 == 0 ? InCurrency(pack) : OfOption(pack.param1);

    static PrizePrice OfOption(int option) => new(RechargeLinks.PriceOf(option), default, option);

    /// <summary>Gold, when `param1` names no currency.</summary>
    public static Currency_Type CurrencyOf(int param1) => param1 == 0 ? Currency_Type.Gold : (Currency_Type)param1;

    static PrizePrice InCurrency(PrizeData prize) => new(prize.param2, CurrencyOf(prize.param1));
}
