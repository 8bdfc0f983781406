namespace Willowgate;

/// <summary>The list of an activity's prizes, for rewards, login days, exchanges and offers alike.</summary>
public class RewardUsualActivityPanel : ActivityPanelBase
{
    [Field] InfiniteScroll prizeScroll = null!;
    [Field] Label m_controlContent = null!;
    [Field] SceneObject noPrizes = null!;

    /// <summary>The record whose prizes the list shows; another activity makes it start at the top.</summary>
    RewardActivityDataBase? _listed;

    public override void Init(ActivityDataBase? data)
    {
        _listed = null;
        base.Init(data);
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();

        // A price that cannot be paid is red.
        Listen(() => ref EventDeleManager.instance.player_data, _ => prizeScroll.Refresh());
    }

    protected override void Draw()
    {
        if (m_data is not RewardActivityDataBase record)
            return;
        DrawReset();
        m_controlContent.Text = record is RewardUsualActivityDataBase { tips: true }
            ? ActivityTexts.Format(record.details, record.amount)
            : "";
        noPrizes.Active = record.prize.Count == 0;
        if (_listed == record)
            prizeScroll.Refresh();
        else
            List(record);
        _listed = record;
    }

    void List(RewardActivityDataBase record)
    {
        // A rebuild of the catalogue replaces the record, and moves nothing.
        var view = _listed?.id == record.id && _listed.prize.Count == record.prize.Count ? prizeScroll.Item?.Above<ScrollView>() : null;
        var offset = view?.Offset;
        prizeScroll.InitCellData(record.prize.Count, record, record.prize);
        if (offset is { } kept)
            view!.Offset = kept;
    }
}

/// <summary>A fund: its price and gain above the list of what it pays.</summary>
public sealed class GrowthFundActivityPanel : RewardUsualActivityPanel
{
    const int BuyQuestion = 902154;

    [Field] Label fundPrice = null!, fundGain = null!, m_vipTips = null!;
    [Field] SceneObject buyFund = null!, m_yetBuy = null!;

    public static void BuyGrowthFund(int activityId) => GatewayClient.Inst.Send(new c2gs_buy_fund { id = activityId });

    protected override void Draw()
    {
        base.Draw();
        if (m_data is not GrowthFundActivityData fund)
            return;
        m_activityExplainContent!.Text = ActivityTexts.Format(fund.content, fund.price, fund.gold);
        (fundPrice.Text, fundGain.Text) = ($"{fund.price}", $"{fund.gold}");
        m_vipTips.Text = ActivityTexts.Format(fund.details, fund.condition);
        (buyFund.Active, m_yetBuy.Active) = (!fund.isBuy, fund.isBuy);
    }

    void ButtonOnClick()
    {
        if (m_data is GrowthFundActivityData fund)
            ActivityPurchase.AskForGold(fund.price, ActivityTexts.Of(BuyQuestion, fund.price, fund.name), () => BuyGrowthFund(fund.id));
    }
}
