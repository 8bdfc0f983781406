namespace Willowgate;

[Window(FullScreen = true)]
public sealed class UIRecharge : UIPanelBase<UIPaidList, UIDataInfoBase>;

/// <summary>The recharge options as cards.</summary>
public sealed class UIPaidList : UIPanelControl
{
    [Field] PaidNode card = null!;
    [Field] SceneObject empty = null!;

    public void Refresh(IReadOnlyList<RushVal> options)
    {
        List<RushVal> shown = [.. options.Where(static option => !option.IsHidden)];
        Rows.Fill(card, shown, static (card, option) => card.SetNode(option));
        empty.Active = shown.Count == 0;
    }

    protected override void OnEnabled()
    {
        Listen(() => ref EventDeleManager.instance.refreshPaidList, Refresh);
        Listen(() => ref EventDeleManager.instance.refreshPaidNode, Refresh);
        Refresh(VipRushManager.instance.RushvalList);
    }
}

public sealed class PaidNode : Component
{
    const int OrderText = 70340, ScrollText = 901431, UseText = 10030;

    [Field] Sprite icon = null!;
    [Field] Label gold = null!, giveTit = null!, price = null!;
    [Field] SceneObject m_double = null!, m_select = null!;

    RushVal? _option;

    public void SetNode(RushVal option)
    {
        if (option.Mid != _option?.Mid)
            ClearColor();
        _option = option;
        icon.Picture = option.GetInfo()?.m_icon ?? "";
        gold.Text = $"{option.MGameMoney}元宝";
        price.Text = option.PriceText;
        m_double.Active = option.IsFirst;
        int bonus = option.MType != 0 || option.IsFirst ? option.MFirstPay : option.MExtraAward;
        giveTit.Text = bonus > 0 ? $"{(option.MType != 0 ? "每日赠送" : "额外赠送")} {bonus}" : "";
    }

    protected override void OnEnabled() => Listen(UIVipPrepaidBroadcastEvent.instance, VIPBroadcast.ClearSelect, (Action)ClearColor);

    /// <summary>A scroll for exactly this price goes before one for any.</summary>
    static Item? ScrollFor(RushVal option) =>
        ItemManager.instance.GetPackageTypeItem(ITEM_TYPE.NORMAL_ITEM, ITEM_DETAIL_TYPE.DoubleRushValReel)
            .Find(scroll => scroll.Param4 == option.MRealMoney)
        ?? ItemManager.instance.GetPackageTypeItem(ITEM_TYPE.NORMAL_ITEM, ITEM_DETAIL_TYPE.AnyDoubleRushValReel).FirstOrDefault();

    /// <summary>Without the scroll he would pay for less than he was told.</summary>
    static void Paid(RushVal option, long scrollId)
    {
        if (SentRequests.IsBlocked(Payment.IsOrder) || ItemManager.instance.GetPackageItemByID(scrollId) is not { } scroll
            || !ItemActions.Use(scroll))
            return;
        VipRushManager.instance.RushValInfo = option;
        Payment.instance.Place(option);
    }

    void ClearColor() => m_select.Active = false;

    async void OnSelete()
    {
        UIVipPrepaidBroadcastEvent.instance.OnEvent(VIPBroadcast.ClearSelect);
        m_select.Active = true;
        var option = _option!;
        if (ScrollFor(option) is not { } scroll)
        {
            Payment.Begin(option);
            return;
        }
        string question = ActivityTexts.Of(OrderText, option.MName, option.MRealMoney)
            + ActivityTexts.Of(ScrollText, scroll.Name, option.MGameMoney);
        if (await IStage.Current.Confirm(question, "", Helpers.Language(UseText)))
            Paid(option, scroll.ID);
    }
}

/// <summary>The choice of a payment service for `VipRushManager.RushValInfo`.</summary>
[Window]
public sealed class BuyTypePanel : UIPanelBase<PrepaidPanel, UIDataInfoBase>;

public sealed class PrepaidPanel : UIPanelControl
{
    [Field] Sprite icon = null!;
    [Field] Label goods = null!, price = null!;
    [Field] Toggle wxToggle = null!;

    RushVal? _option;

    protected override void OnEnabled()
    {
        _option = VipRushManager.instance.RushValInfo;
        icon.Picture = _option?.GetInfo()?.m_icon ?? "";
        goods.Text = _option?.MName ?? "";
        price.Text = _option?.PriceText ?? "";
    }

    void SurePaidType()
    {
        if (_option is not null)
            Payment.instance.Place(_option, $"&pay_type={(wxToggle.Value ? "wechart" : "alipay")}");
    }
}
