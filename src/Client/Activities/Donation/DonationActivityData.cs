namespace Willowgate;

/// <summary>The donation ranking. Its prizes are attributes, one entry for each band of ranks.</summary>
public sealed class DonationActivityData : RewardActivityDataBase
{
    const int DefaultMinimum = 10000;

    public DonationActivityData(ActivityDef def)
        : base(def, static (id, index) => new(ActivityPrizeDefManager.GetDataByID(id) ?? new(), index, [])) =>
        (donateType, minLimit) = Cells.Numbers(Args) is [[var currency], [var minimum], ..]
            ? ((Currency_Type)currency, minimum)
            : (Currency_Type.Gold, DefaultMinimum);

    public Currency_Type donateType { get; }

    /// <summary>The smallest amount that is accepted.</summary>
    public int minLimit { get; }

    public override bool isShow => true;

    /// <summary>How much of the currency the player has.</summary>
    public int Owned => ItemManager.instance.GetMonneyNumberByType(donateType);

    /// <summary>The nearest amount that may be given. Where that is another one, a tip says why.</summary>
    public int Correct(int amount)
    {
        int least = Math.Max(minLimit, 1);
        if (amount < least)
            UIEventManager.instance.OnEvent(UIEventEnum.NewMessage, $"捐赠数量不能少于{least}");
        else if (amount > Owned)
            UIEventManager.instance.OnEvent(UIEventEnum.NewMessage, "捐赠数量不能超过您所拥有的数量哦！");
        return Math.Min(Math.Max(amount, least), Owned);
    }

    public static void Donate(int amount) => NpcOperations.Send(NpcOperation.Donate, amount);
}
