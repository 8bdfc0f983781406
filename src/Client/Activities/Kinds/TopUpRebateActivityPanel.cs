namespace Willowgate;

/// <summary>Every recharge option with the rebate that it earns.</summary>
public sealed class TopUpRebateActivityPanel : ActivityPanelBase
{
    const int UnlistedType = 4;

    [Field] RebatePaidNode m_node = null!;
    [Field] SceneObject noOptions = null!;

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Listen(UIEventEnum.RechargeOptionsChanged, Draw);
        Listen(() => ref EventDeleManager.instance.refreshPaidNode, _ => RedrawLate(Draw));
        RechargeLinks.instance.RequestOptions?.Invoke();
    }

    protected override void Draw()
    {
        if (m_data is not TopUpRebateActivityData rebate)
            return;
        DrawReset();
        m_activityExplainContent!.Text = ActivityTexts.Format(rebate.content, rebate.Percent);
        var listed = RechargeLinks.instance.Options().Index().Where(static entry => entry.Index == 0 || entry.Item.Type != UnlistedType)
            .ToList();
        Rows.Fill(m_node, listed, (card, entry) => card.SetNode(entry.Item, rebate.Percent,
            RewardActivityDataBase.HasBit(rebate.rebateState, entry.Index + 1)));
        noOptions.Active = listed.Count == 0;
    }

    void ButtonOnClick() => IPurse.Current?.Recharge();
}

public sealed class RebatePaidNode : Component
{
    const int ExtraGoldText = 100003, GoldText = 100004, MoneyText = 100011;

    [Field] Sprite m_icon = null!;
    [Field] Label giveTit = null!, m_goldIngot = null!, m_goldIngot2 = null!, m_rmb = null!;
    [Field] SceneObject m_double = null!, m_receive = null!;

    public void SetNode(RechargeOption option, int percent, bool isReceived)
    {
        m_icon.Picture = RushValDefManager.GetDataByID(option.Id)?.m_icon ?? "";
        giveTit.Text = option.Type != 0 ? "每日赠送" : "额外赠送";
        m_goldIngot.Text = ActivityTexts.Of(ExtraGoldText, (long)percent * option.GameMoney / 100);
        m_goldIngot2.Text = ActivityTexts.Of(GoldText, option.GameMoney);
        m_rmb.Text = ActivityTexts.Of(MoneyText, option.RealMoney);
        m_double.Active = option.FirstPay >= 1 && !RewardActivityDataBase.HasBit(Helpers.playerData.DoubleSingle, option.Id);
        m_receive.Active = isReceived;
    }
}
