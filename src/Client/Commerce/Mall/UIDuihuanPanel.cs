namespace Willowgate;

/// <summary>The exchange of gold for silver.</summary>
[Window(Template = "DuihuanPanel")]
public sealed class UIDuihuanPanel : UIPanelBase<UINewMallDuihuanControl, UIDataInfoBase>
{
    int curNum;

    /// <summary>Presets the gold that covers so much missing silver.</summary>
    public void SetNum(int missingSilver)
    {
        long ratio = Math.Max(Helpers.instance.MShopBili, 1);
        curNum = (int)((missingSilver + ratio - 1) / ratio);
        m_meshController?.SetNeedNumber(curNum);
    }

    public override void MeshSetOver()
    {
        base.MeshSetOver();
        m_meshController!.SetNeedNumber(curNum);
    }
}

public sealed class UINewMallDuihuanControl : UIPanelControl
{
    [Field] CountPicker picker = null!;
    [Field] Label m_zhuanhua = null!;

    /// <summary>It may be more than the player has: the button then leads to the recharge.</summary>
    public void SetNeedNumber(int gold)
    {
        picker.Set(0, 0, Helpers.playerData.m_gold);
        picker.Preset(gold);
    }

    protected override void OnEnabled()
    {
        m_zhuanhua.Text = $"1:{Helpers.instance.MShopBili}";
        SetNeedNumber(0);
        Listen(() => ref EventDeleManager.instance.player_data, _ => picker.SetMost(Helpers.playerData.m_gold, cuts: false));
    }

    void Buy()
    {
        if (picker.Value == 0)
            UIMessageNew.AddString("请先选择兑换数量");
        else if (ShopPurchase.Buy((int)MallShop.Exchange, picker.Value, Currency_Type.Gold, unitPrice: 1))
            CloseUI();
    }
}
