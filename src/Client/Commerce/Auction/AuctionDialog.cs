namespace Willowgate;

/// <summary>A dialog that turns a listing's price into a bid or a purchase.</summary>
public abstract class AuctionDialogWindow(bool isBid) : UIPanelBase<AuctionDialog, UIDataInfoBase>
{
    Auction_Info? _listing;

    public void SetData(Auction_Info listing)
    {
        _listing = listing;
        m_meshController?.SetData(listing, isBid);
    }

    public override void MeshSetOver()
    {
        base.MeshSetOver();
        if (_listing is not null)
            SetData(_listing);
    }
}

[Window(Template = nameof(AuctionDialog))]
public sealed class JingpaiPanel() : AuctionDialogWindow(isBid: true);

[Window(Template = nameof(AuctionDialog))]
public sealed class yikoujiaPanel() : AuctionDialogWindow(isBid: false);

public sealed class AuctionDialog : UIPanelControl
{
    [Field] ItemCell cell = null!;
    [Field] Label titleLab = null!, m_name = null!, m_level = null!, costCaption = null!, buyLab = null!;
    [Field] PriceTag buyExpend = null!, totleCost = null!;
    [Field] SceneObject raise = null!, buyOutHint = null!;
    [Field] CountPicker addMoney = null!;

    Auction_Info? _listing;
    bool _isBid;

    /// <summary>The listing's price when the dialog opened: what is sent is what the player sees.</summary>
    int _price;

    long Total => _isBid ? (long)_price + addMoney.Value : _listing?.TotalPrice ?? 0;

    public void SetData(Auction_Info listing, bool isBid)
    {
        (_listing, _isBid) = (listing, isBid);
        Owner.Subject = listing.ID;
        _price = listing.Price;
        cell.Show(listing.AuctionItem);
        m_name.Text = listing.AuctionItem.ColouredName;
        m_level.Text = Buy.LevelLine(listing.AuctionItem);
        titleLab.Text = isBid ? "竞拍" : "一口价";
        costCaption.Text = isBid ? "我的出价" : "一口价";
        buyLab.Text = isBid ? "出价" : "购买";
        raise.Active = isBid;
        buyOutHint.Active = !isBid;
        buyExpend.Show(listing.CostType, _price);
        addMoney.Set(1, 1, int.MaxValue);
        Submit();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        addMoney.Changed.Add(_ => Submit());
    }

    protected override void OnEnabled() => Listen(() => ref EventDeleManager.instance.player_data, _ => Submit());

    void Submit()
    {
        if (_listing is { CostType: var currency })
            totleCost.Show(currency, Total, IsShort(_listing));
    }

    /// <summary>Only the server knows how much of an earlier bid it still holds, and the balance of a
    /// currency that the client does not keep.</summary>
    bool IsShort(Auction_Info listing) =>
        listing is { HasOwnBid: false, CostType: Currency_Type.Coin or Currency_Type.Gold or Currency_Type.yinliang }
        && Total > ItemManager.instance.GetMonneyNumberByType(listing.CostType);

    void OnclickBuy()
    {
        if (_listing is not { } listing)
            return;
        if (_isBid && (!addMoney.IsTextValid || Total > int.MaxValue))
            UIMessageNew.AddString("加价金额错误");
        else if (IsShort(listing))
            UIHelper.ShowNoMoney(listing.CostType, Total);
        else if (UAuctionData.instance.SendBuy(listing, (int)Total, _isBid ? AuctionPurchase.Bid : AuctionPurchase.BuyOut))
            CloseUI();
    }
}
