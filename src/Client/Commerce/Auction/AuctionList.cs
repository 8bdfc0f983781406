namespace Willowgate;

public sealed partial class EventDeleManager
{
    /// <summary>A row was clicked: of the browse tab, or of one of the player's two lists.</summary>
    public Action<AuctionRow>? auctionBrowseCheak, auctionShelfCheak;
}

/// <summary>`Commerce/AuctionList`: listings in rows, one of them selected.</summary>
public sealed class AuctionList : Component
{
    [Field] AuctionRow row = null!;
    [Field] ScrollView scroll = null!;
    [Field] SceneObject empty = null!, loading = null!;

    long[] _shownIds = [];

    [Own] public AuctionRow? CurrentGoodItem { get; private set; }
    [Own] public ScrollView Scroll => scroll;

    /// <summary>The same page again keeps its selection and its scrolling. Before the answer has come,
    /// nobody knows that there is nothing.</summary>
    public void Show(List<Auction_Info> listings, Action<AuctionRow> clicked, bool isAwaited)
    {
        long[] ids = [.. listings.Select(static listing => listing.ID)];
        bool isSamePage = ids.SequenceEqual(_shownIds);
        _shownIds = ids;
        Rows.Fill(row, listings, (row, listing) => row.SetData(listing, clicked));
        empty.Active = listings.Count == 0 && !isAwaited;
        loading.Active = listings.Count == 0 && isAwaited;
        SetCheak(isSamePage ? CurrentGoodItem : listings.Count > 0 ? row : null);
        if (!isSamePage)
            scroll.ToStart();
    }

    public void SetCheak(AuctionRow? selected)
    {
        CurrentGoodItem?.IsSelected = false;
        CurrentGoodItem = selected;
        selected?.IsSelected = true;
    }
}

/// <summary>One listing. Another player's can be bid on or bought; the player's own can be taken down.</summary>
public sealed class AuctionRow : Component
{
    const int FirstTimeText = 300071;

    /// <summary>The last second of each band of time left, which has a text of its own.</summary>
    static readonly int[] s_timeBands = [7199, 25_199, 46_799, 89_999, 176_399];

    [Field] ItemCell cell = null!;
    [Field] Label m_name = null!, m_Level = null!, timeRest = null!;
    [Field] PriceTag m_Unit = null!, m_Total = null!;
    [Field] SceneObject selected = null!, buyButtons = null!, takeDown = null!;

    Action<AuctionRow>? _clicked;

    [Own] public Auction_Info CurInfo { get; private set; } = null!;
    [Own] public bool IsSelected { get => selected.Active; set => selected.Active = value; }

    public static string TimeShow(int seconds) =>
        Array.FindIndex(s_timeBands, last => seconds <= last) is >= 0 and var band ? Helpers.Language(FirstTimeText + band) : "";

    public void SetData(Auction_Info listing, Action<AuctionRow> clicked)
    {
        (CurInfo, _clicked) = (listing, clicked);
        cell.Show(listing.AuctionItem);
        m_name.Text = listing.AuctionItem.ColouredName;
        m_Level.Text = Item.GetLevDes(listing.AuctionItem);
        timeRest.Text = TimeShow(listing.Expire);
        m_Unit.Show(listing.CostType, listing.Price);
        m_Total.Show(listing.CostType, listing.TotalPrice);
        takeDown.Active = listing.IsOwn;
        buyButtons.Active = !listing.IsOwn;
        IsSelected = false;
    }

    protected override void OnEnabled() => Listen(() => ref EventDeleManager.instance.auctionInfoEvent, ChangeGoodShow);

    void ChangeGoodShow(Auction_Info changed)
    {
        if (changed.ID == CurInfo?.ID)
            m_Unit.Show(changed.CostType, changed.Price);
    }

    void GoodItemCallBack() => _clicked?.Invoke(this);
    void OpenJingjiaPanel() => UIManager.instance.OpenUI<JingpaiPanel>().SetData(CurInfo);
    void OpenYiKouJiaPanel() => UIManager.instance.OpenUI<yikoujiaPanel>().SetData(CurInfo);

    async void DownShelfCallBack()
    {
        // The row may show another listing by the time the player answers.
        var listing = CurInfo;
        if (await IStage.Current.Confirm("是否确定下架？", confirmsLeft: true))
            UAuctionData.instance.SendTakeDown(listing);
    }
}
