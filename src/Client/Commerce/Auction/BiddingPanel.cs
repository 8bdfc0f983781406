namespace Willowgate;

/// <summary>The bid dialog of the guild auction.</summary>
[Window]
public sealed class BiddingPanel : UIPanelBase<BiddingDialog, UIDataInfoBase>
{
    GuildAuctionInfo? _lot;

    public static void OnEventBiddingPanel(GuildAuctionInfo? lot, bool isActive)
    {
        if (!isActive)
        {
            UIManager.instance.CloseUI<BiddingPanel>();
            return;
        }
        var window = UIManager.instance.OpenUI<BiddingPanel>();
        window._lot = lot ?? window._lot;
        window.Fill();
    }

    public override void MeshSetOver()
    {
        base.MeshSetOver();
        Fill();
    }

    void Fill()
    {
        if (_lot is not null)
            m_meshController?.SetData(_lot);
    }
}

public sealed class BiddingDialog : UIPanelControl
{
    const string TooLow = "不能低于当前最高价";

    [Field] ItemCell cell = null!;
    [Field] Label m_name = null!, m_level = null!;
    [Field] PriceTag highest = null!, own = null!;
    [Field] CountPicker addition = null!;

    GuildAuctionInfo? _lot;

    /// <summary>The smallest addition to the player's bid that beats the highest.</summary>
    int _minBid;

    public void SetData(GuildAuctionInfo lot)
    {
        _lot = lot;
        _minBid = (int)Math.Clamp((long)lot.m_total - lot.m_bidding + 1, 1, int.MaxValue);
        cell.Show(lot.m_item);
        m_name.Text = lot.m_item.ColouredName;
        m_level.Text = $"此次竞拍最低加价{_minBid}元宝";
        highest.Show(Currency_Type.Gold, lot.m_total);
        own.Show(Currency_Type.Gold, lot.m_bidding);
        addition.Set(_minBid, _minBid, int.MaxValue);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        addition.LimitReached.Add(static () => UIMessageNew.AddString(TooLow));
    }

    void OnInputSubmitEvent()
    {
        if (addition.IsTextValid)
            return;
        UIMessageNew.AddString(TooLow);
        addition.Set(_minBid, _minBid, int.MaxValue);
    }

    void SureBtnCallBack()
    {
        if (!addition.IsTextValid)
            OnInputSubmitEvent();
        else if (_lot is not null)
            GuildInfo.instance.SendGuildItemAuctionMsg(_lot.m_id, addition.Value);
    }
}
