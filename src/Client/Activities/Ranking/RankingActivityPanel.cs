namespace Willowgate;

/// <summary>The bands of a ranking activity, each with its holder. It draws what it has while it waits for the server's states.</summary>
public sealed class RankingActivityPanel : RewardUsualActivityPanel
{
    const int HolderText = 901910, NoHolderText = 901916, FirstBand = 1;

    public static string HolderOf(PrizeData band) => band.prizeIndex == FirstBand ? Markup.Literal(band.des)
        : band.des.Length == 0 ? ActivityTexts.Of(NoHolderText)
        : ActivityTexts.Of(HolderText, Markup.Literal(band.des));

    /// <summary>Every second visit asks the server.</summary>
    public override void Init(ActivityDataBase? data)
    {
        base.Init(data);
        if (data is not RankingActivityDataBase record)
            return;
        record.update = !record.update;
        if (record.update)
            GatewayClient.Inst.Send(new c2gs_rank_reward_info { id = record.id });
    }
}
