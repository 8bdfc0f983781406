namespace Willowgate.PracticeServer;

/// <summary>Browsing, bidding, buying and selling in the auction house.</summary>
sealed class AuctionFeature : IServerFeature
{
    const int PageSize = 10, OfSearch = 2, LowestFirst = 1, Minute = 60;
    const string Gone = "该物品已不在拍卖行";

    public void Register(Server server)
    {
        server.Furnishing += Furnish;
        server.On<c2gs_auction_open>(static (session, _) => SendOpen(session));
        server.On<c2gs_auction_search>(Search);
        server.On<c2gs_auction_flip>(Flip);
        server.On<c2gs_auction_up>(static (session, request) => session.UnlessRefused(() => PutUp(session, request)));
        server.On<c2gs_auction_down>(static (session, request) => session.UnlessRefused(() => TakeDown(session, request.id)));
        server.On<c2gs_auction_buy>(static (session, request) => session.UnlessRefused(() =>
            session.Of<AuctionBook>().Find(request.id) is not { IsOwn: false } listing ? Gone
            : request.type == (int)AuctionPurchase.Bid ? Bid(session, listing, request.price) : BuyOut(session, listing, request.price)));
        server.Every(Minute, () => Array.ForEach([.. server.Playing], EndDue));
        server.TimeChanged += EndDue;
        server.Entered += EndDue;
        server.Command("outbid", "a neighbour outbids the hero's last bid", Outbid);
        server.Command("sold", "a neighbour buys the hero's last listing", SellLast);
        server.Command("expire", "all listings end: won and unsold items come by mail", Expire);
    }

    static void Furnish(Session session, SampleRole sample)
    {
        if (sample != SampleRole.Warrior)
            return;
        var book = session.Of<AuctionBook>();
        var wanted = book.Listings[^1];
        (wanted.HasBid, wanted.HeldGold) = (true, wanted.Wire.price);
        book.Add(Bag.NewItem(new(10224)), 260, 480);
        book.Add(Bag.NewItem(new(20105, 10)), 90, 150);
    }

    static void SendOpen(Session session)
    {
        var book = session.Of<AuctionBook>();
        var reply = new gs2c_auction_open { num = book.Listings.Count };
        reply.auctions.AddRange(book.Matching(new(), LowestFirst).Take(PageSize));
        reply.role_auctions.AddRange(book.Listings.Where(listing => listing.IsOwn).Select(listing => listing.Wire));
        reply.owner_auctions.AddRange(book.Listings.Where(listing => listing.HasBid).Select(listing => listing.Wire));
        session.Send(reply);
    }

    static void Search(Session session, c2gs_auction_search request)
    {
        var book = session.Of<AuctionBook>();
        book.Search = request;
        var found = book.Matching(request, request.sort_type);
        var reply = new gs2c_auction_search { num = found.Count };
        reply.auctions.AddRange(found.Take(PageSize));
        session.Send(reply);
    }

    static void Flip(Session session, c2gs_auction_flip request)
    {
        var book = session.Of<AuctionBook>();
        var pages = book.Matching(request.op_type == OfSearch ? book.Search : new(), request.sort_type).Chunk(PageSize).ToList();
        var reply = new gs2c_auction_flip { page = Math.Clamp(request.page, 1, Math.Max(pages.Count, 1)) };
        reply.auctions.AddRange(pages.ElementAtOrDefault(reply.page - 1) ?? []);
        session.Send(reply);
    }

    static string? PutUp(Session session, c2gs_auction_up request)
    {
        var (book, bag) = (session.Of<AuctionBook>(), session.Of<Bag>());
        if (bag.Find(request.item_id) is not { bind: 0 } item || AuctionDefManager.GetDataByID(item.item_id) is null)
            return "该物品不能寄售";
        if (request.num < 1 || request.num > item.count || request.price < 1 || request.buy_price <= request.price
            || request.buy_type != Purse.Gold)
            return "数量或价格不正确";
        int allowed = VipDefManager.GetDataByID((int)session.Of<Progress>()[Property_Type.VipLevel])?.m_auctionHouseNum ?? 0;
        if (book.Listings.Count(listing => listing.IsOwn) >= allowed)
            return "寄售数量已达上限";
        var lot = request.num == item.count ? item : Bag.NewItem(new(item.item_id, request.num));
        bag.SetCount(Bag.KindOf(item.item_id), item, item.count - request.num);
        var listing = book.Add(lot, request.price, request.buy_price);
        session.Send(new gs2c_auction_up { type = (int)AuctionPlace.House, auctions = listing.Wire });
        return null;
    }

    static string? TakeDown(Session session, long id)
    {
        if (session.Of<AuctionBook>().Find(id) is not { IsOwn: true } listing)
            return Gone;
        if (!session.HasRoomFor(listing.Goods))
            return session.NoRoomFor(listing.Goods);
        HandOver(session, listing);
        session.Send(new gs2c_auction_down { id = id });
        return null;
    }

    static string? Bid(Session session, Listing listing, int price)
    {
        if (listing.HeldGold > 0)
            return "你的出价已是最高";
        if (price <= listing.Wire.price || price >= listing.Wire.total_price)
            return "出价须高于当前价，并低于一口价";
        if (!session.CanPay(new Goods(Purse.Gold, price)))
            return "元宝不足";
        session.Of<Purse>().Gain(Purse.Gold, -price);
        (listing.HasBid, listing.HeldGold) = (true, price);
        RaisePrice(session, listing, price);
        return null;
    }

    static string? BuyOut(Session session, Listing listing, int price)
    {
        if (price != listing.Wire.total_price)
            return "价格不正确";
        if (!session.HasRoomFor(listing.Goods))
            return session.NoRoomFor(listing.Goods);
        if (!session.TryPay(new Goods(Purse.Gold, price - listing.HeldGold)))
            return "元宝不足";
        CountBid(session, listing);
        HandOver(session, listing);
        Report(session, listing, AuctionChange.Sold);
        return null;
    }

    static void Report(Session session, Listing listing, AuctionChange change, AuctionPlace place = AuctionPlace.House) =>
        session.Send(new gs2c_auction_buy
        {
            type = (int)change, id = listing.Wire.id, auction_type = (int)place, price = listing.Wire.price,
        });

    /// <summary>The gold of a bid is spent when the item is his; until then it may come back.</summary>
    static void CountBid(Session session, Listing listing)
    {
        if (listing.HeldGold > 0)
            session.Did(DeedKind.Spent, Purse.Gold, listing.HeldGold);
    }

    static void HandOver(Session session, Listing listing)
    {
        session.Of<AuctionBook>().Listings.Remove(listing);
        session.Give(listing.Item);
    }

    static void RaisePrice(Session session, Listing listing, int price)
    {
        listing.Wire.price = price;
        Report(session, listing, AuctionChange.PriceRaised);
    }

    static void Outbid(Session session)
    {
        var listing = session.Of<AuctionBook>().Listings.FindLast(listing => listing.HeldGold > 0)
            ?? throw new CommandException("the hero has no highest bid");
        session.Mail("竞拍出价被超过", "有人出了更高的价，你的元宝随信退回。", new Goods(Purse.Gold, listing.HeldGold));
        listing.HeldGold = 0;
        RaisePrice(session, listing, listing.Wire.price + 1);
    }

    static void SellLast(Session session)
    {
        var listings = session.Of<AuctionBook>().Listings;
        var listing = listings.FindLast(listing => listing.IsOwn) ?? throw new CommandException("the hero has no listing");
        listings.Remove(listing);
        session.Mail("寄售成功", "你寄售的物品已经售出，货款随信奉上。", new Goods(Purse.Gold, listing.Wire.total_price));
        Report(session, listing, AuctionChange.Sold);
    }

    static void Expire(Session session)
    {
        Deliver(session, session.Of<AuctionBook>().End(all: true));
        SendOpen(session);
    }

    static void EndDue(Session session) => Deliver(session, session.Of<AuctionBook>().End());

    /// <summary>Only the player's own listings and bids leave his lists; he may be reading the others.</summary>
    static void Deliver(Session session, List<Listing> ended)
    {
        foreach (var listing in ended.Where(listing => listing.IsOwn || listing.HasBid))
        {
            if (listing.IsOwn || listing.HeldGold > 0)
                session.Mail(listing.IsOwn ? "寄售到期" : "竞拍成功", "拍卖已经结束，物品随信奉上。", listing.Item);
            CountBid(session, listing);
            Report(session, listing, AuctionChange.Sold, AuctionPlace.OwnListings);
        }
    }
}
