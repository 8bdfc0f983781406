namespace Willowgate;

public static partial class UIEventEnum
{
    /// <summary>The page of listings on show has changed.</summary>
    public static readonly UIEvent AuctionPageChanged = new(90001);

    /// <summary>The listings on which the player has bid have changed.</summary>
    public static readonly UIEvent AuctionBidsChanged = new(90006);

    /// <summary>The player's own listings have changed.</summary>
    public static readonly UIEvent AuctionOwnListingsChanged = new(90007);

    /// <summary>The server has taken the lot that the player put up.</summary>
    public static readonly UIEvent AuctionLotTaken = new(90016);
}

public sealed partial class EventDeleManager
{
    /// <summary>A listing has a new price.</summary>
    public Action<Auction_Info>? auctionInfoEvent;
}

/// <summary>One listing of the auction house.</summary>
public sealed class Auction_Info(auction_info wire)
{
    public long ID { get; } = wire.id;
    public string OwnerName { get; } = wire.owner_name;

    /// <summary>The start price, or the highest bid.</summary>
    public int Price { get; set; } = wire.price;

    /// <summary>The buy-out price.</summary>
    public int TotalPrice { get; } = wire.total_price;
    public Item AuctionItem { get; } = new(wire.item!);

    /// <summary>Seconds left when it was received.</summary>
    public int Expire { get; } = wire.expire;
    public Currency_Type CostType { get; } = (Currency_Type)wire.buy_type;

    public bool IsOwn => OwnerName == Helpers.PlayerInfo.m_name || UAuctionData.instance.RoleAuctionInfoList.Contains(this);
    public bool HasOwnBid => UAuctionData.instance.selfAuctionInfoList.Exists(listing => listing.ID == ID);
}

/// <summary>The client's copy of the auction house, and the requests to it.</summary>
public sealed partial class UAuctionData : RoleStore<UAuctionData>
{
    public const int ListingsOfPage = 10;

    /// <summary>The page came from a search.</summary>
    public bool bSeekState { get; private set; }

    /// <summary>The highest price comes first.</summary>
    public bool bUnitUpDown { get; set; }
    public int CurrentType { get; set; }
    public int CurrentDetailType { get; set; }
    public int CurrentQuality { get; set; }

    public int m_page { get; private set; } = 1;

    /// <summary>The last question for listings. Answers to earlier ones do not change the page on show.</summary>
    IMessage? _asked;

    /// <summary>Its answer has come. After a refusal or a time-out neither this nor `IsAwaited` is true.</summary>
    bool _isAnswered;

    /// <summary>The answer to that question is still to come.</summary>
    public bool IsAwaited => SentRequests.IsDue(request => request == _asked);

    /// <summary>Listings on all pages.</summary>
    public int Num { get; private set; }
    public int PageCount => (int)((Math.Max(Num, 0) + ListingsOfPage - 1L) / ListingsOfPage);

    /// <summary>The page on show.</summary>
    public List<Auction_Info> AuctionInfoList { get; } = [];

    /// <summary>The player's own listings.</summary>
    public List<Auction_Info> RoleAuctionInfoList { get; } = [];

    /// <summary>The listings on which the player has bid.</summary>
    public List<Auction_Info> selfAuctionInfoList { get; } = [];

    int SortType => bUnitUpDown ? 2 : 1;

    public static void SendAuctionOpenMsg() => instance.Ask(new c2gs_auction_open());

    public void SendSearch() => Ask(
        new c2gs_auction_search { type = CurrentType, detail_type = CurrentDetailType, quality = CurrentQuality, sort_type = SortType });

    public void SendGetActionInfoMsg(int page, AuctionPlace place = AuctionPlace.House) =>
        Ask(new c2gs_auction_flip { op_type = bSeekState ? 2 : 1, page = page, sort_type = SortType, type = (int)place });

    /// <summary>Turns a page of the list on show. If that is not yet the one that the player has chosen, he has to wait for it; one that did
    /// not come is asked for again.</summary>
    public void TurnTo(int page)
    {
        if (_isAnswered || _asked is null or c2gs_auction_flip)
            SendGetActionInfoMsg(page);
        else if (!SentRequests.IsBlocked(request => request == _asked))
            Ask(_asked);
    }

    /// <summary>Asks for the player's own listings and bids, and for the page that he chose last.</summary>
    public void AskAgain()
    {
        var last = _asked;
        SendAuctionOpenMsg();
        if (last is c2gs_auction_search or c2gs_auction_flip)
            Ask(last);
    }

    void Ask(IMessage question)
    {
        (_asked, _isAnswered) = (question, false);
        GatewayClient.Inst.Send(question);
    }

    /// <summary>False, and sends nothing, while an earlier purchase or bid waits for its answer.</summary>
    public bool SendBuy(Auction_Info listing, int price, AuctionPurchase type) =>
        GatewayClient.Inst.Send(new c2gs_auction_buy { id = listing.ID, price = price, type = (int)type });

    /// <summary>False, and sends nothing, while an earlier offer waits for its answer.</summary>
    public bool SendPutUp(c2gs_auction_up request) => GatewayClient.Inst.Send(request);

    /// <summary>False, and sends nothing, while an earlier withdrawal waits for its answer.</summary>
    public bool SendTakeDown(Auction_Info listing) =>
        GatewayClient.Inst.Send(new c2gs_auction_down { id = listing.ID, price = listing.Price });

    public void EndSearch()
    {
        bSeekState = bUnitUpDown = false;
        CurrentType = CurrentDetailType = CurrentQuality = 0;
    }

    public void AnalysisAuctionInfo(List<auction_info> infos, int page)
    {
        (m_page, _isAnswered) = (page, true);
        Replace(AuctionInfoList, infos, UIEventEnum.AuctionPageChanged);
    }

    public void AnalysisRoleAuctionInfo(List<auction_info> infos) =>
        Replace(RoleAuctionInfoList, infos, UIEventEnum.AuctionOwnListingsChanged);
    public void AnalysisSelfAuctionInfo(List<auction_info> infos) => Replace(selfAuctionInfoList, infos, UIEventEnum.AuctionBidsChanged);

    public void AddRoleAuctionInfo(auction_info info)
    {
        if (Find(RoleAuctionInfoList, info.id) is not null || !HasItemRow(info))
            return;
        RoleAuctionInfoList.Add(new(info));
        UIEventManager.instance.OnEvent(UIEventEnum.AuctionOwnListingsChanged);
    }

    public void RemoveSelfAuctionInfo(long id) => Remove(selfAuctionInfoList, id, UIEventEnum.AuctionBidsChanged);
    public void RemoveRoleAuctionInfo(long id) => Remove(RoleAuctionInfoList, id, UIEventEnum.AuctionOwnListingsChanged);

    /// <summary>The listing also joins the player's bids, if the list that `place` names holds it.</summary>
    public void ChangePrice(long id, int price, AuctionPlace place)
    {
        foreach (var listing in new[] { AuctionInfoList, RoleAuctionInfoList, selfAuctionInfoList }.Select(list => Find(list, id))
            .OfType<Auction_Info>())
        {
            listing.Price = price;
            EventDeleManager.instance.auctionInfoEvent?.Invoke(listing);
        }
        if (place is not (AuctionPlace.House or AuctionPlace.OwnListings)
            || Find(place == AuctionPlace.House ? AuctionInfoList : RoleAuctionInfoList, id) is not { } found)
            return;
        if (Find(selfAuctionInfoList, id) is null)
            selfAuctionInfoList.Add(found);
        UIEventManager.instance.OnEvent(UIEventEnum.AuctionBidsChanged);
    }

    /// <summary>Sorts the page, or with `role` other than 0 the player's own listings, by price.</summary>
    public void UnitSort(int role, bool isDescending) =>
        (role == 0 ? AuctionInfoList : RoleAuctionInfoList)
            .Sort((first, second) => first.Price.CompareTo(second.Price) * (isDescending ? -1 : 1));

    static Auction_Info? Find(List<Auction_Info> list, long id) => list.Find(listing => listing.ID == id);

    static bool HasItemRow(auction_info info)
    {
        int item = info.item?.item_id ?? 0;
        bool hasRow = ItemDefManager.GetDataByID(item) is not null;
        if (!hasRow)
            Log.Warn($"Listing {info.id} is of item {item}, which has no row.");
        return hasRow;
    }

    static void Replace(List<Auction_Info> list, List<auction_info> infos, UIEvent changed)
    {
        list.Clear();
        list.AddRange(infos.Where(HasItemRow).Select(static info => new Auction_Info(info)));
        UIEventManager.instance.OnEvent(changed);
    }

    static void Remove(List<Auction_Info> list, long id, UIEvent changed)
    {
        if (Find(list, id) is { } listing && list.Remove(listing))
            UIEventManager.instance.OnEvent(changed);
    }

    void OnSold(long id, AuctionPlace place)
    {
        RemoveSelfAuctionInfo(id);
        RemoveRoleAuctionInfo(id);
        if (place != AuctionPlace.House)
            return;
        // The answer to a page turn carries no total.
        Num -= AuctionInfoList.RemoveAll(listing => listing.ID == id);
        // The answer to a search or a page turn since the purchase is up to date by itself. The last page may be gone now.
        if (!IsAwaited)
            TurnTo(Math.Max(Math.Min(m_page, PageCount), 1));
    }

    [MessageHandler]
    static void Processergs2c_auction_open(gs2c_auction_open message)
    {
        if (SentRequests.IsAnswerTo(instance._asked))
        {
            instance.EndSearch();
            instance.Num = message.num;
            instance.AnalysisAuctionInfo(message.auctions, 1);
        }
        instance.AnalysisRoleAuctionInfo(message.role_auctions);
        instance.AnalysisSelfAuctionInfo(message.owner_auctions);
    }

    [MessageHandler]
    static void Processergs2c_auction_search(gs2c_auction_search message)
    {
        NetworkHelper.CloseHoldOn();
        if (!SentRequests.IsAnswerTo(instance._asked))
            return;
        instance.bSeekState = true;
        instance.Num = message.num;
        instance.AnalysisAuctionInfo(message.auctions, 1);
    }

    [MessageHandler]
    static void Processergs2c_auction_flip(gs2c_auction_flip message)
    {
        // A page that nobody waits for may be an old one that comes twice.
        bool isAwaited = SentRequests.Answered is not null || SentRequests.IsDue(static request => request is c2gs_auction_flip);
        if (SentRequests.IsAnswerTo(instance._asked) && (isAwaited || message.page == instance.m_page))
            instance.AnalysisAuctionInfo(message.auctions, message.page);
    }

    [MessageHandler]
    static void Processergs2c_auction_up(gs2c_auction_up message)
    {
        UIEventManager.instance.OnEvent(UIEventEnum.AuctionLotTaken);
        if (message.type == (int)AuctionPlace.House)
            SendAuctionOpenMsg();
        else if (message.auctions is { } listing)
            instance.AddRoleAuctionInfo(listing);
    }

    [MessageHandler]
    static void Processergs2c_auction_down(gs2c_auction_down message)
    {
        instance.RemoveSelfAuctionInfo(message.id);
        instance.RemoveRoleAuctionInfo(message.id);
        if (Find(instance.AuctionInfoList, message.id) is not null)
            SendAuctionOpenMsg();
    }

    [MessageHandler]
    static void Processergs2c_auction_buy(gs2c_auction_buy message)
    {
        var place = (AuctionPlace)message.auction_type;
        switch ((AuctionChange)message.type)
        {
            case AuctionChange.Sold: instance.OnSold(message.id, place); break;
            case AuctionChange.PriceRaised: instance.ChangePrice(message.id, message.price, place); break;
            case AuctionChange.Removed: instance.RemoveRoleAuctionInfo(message.id); break;
        }
    }
}
