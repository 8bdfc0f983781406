namespace Willowgate.PracticeServer;

/// <summary>One listing, as it goes over the wire and with what only the server knows. `Ends` is in seconds of server time.</summary>
sealed record Listing(auction_info Wire, bool IsOwn, int Ends)
{
    public item_info Item => Wire.item!;
    public AuctionDef Row => AuctionDefManager.GetDataByID(Item.item_id)!;
    public Goods Goods => new(Item.item_id, Item.count);

    /// <summary>The role has bid on it.</summary>
    public bool HasBid { get; set; }

    /// <summary>The role's bid while it is the highest.</summary>
    public int HeldGold { get; set; }
}

/// <summary>The auction house as one role sees it: the neighbours' listings and its own.</summary>
sealed class AuctionBook : RoleState
{
    const int NeighbourListings = 45, Hour = 3600, HalfHour = 1800, OwnHours = 24, HighestFirst = 2;

    /// <summary>A row's price is for so many, or for one piece of what is sold singly.</summary>
    const int PiecesOfPrice = 5;

    /// <summary>Between 1 and the buy-out price of 2 nobody could bid.</summary>
    const int LeastPrice = 2;

    readonly Random _random = new(NeighbourListings);
    long _lastId;

    public List<Listing> Listings => field ??= Stock(NeighbourListings);

    /// <summary>The last search, whose pages can be turned.</summary>
    public c2gs_auction_search Search { get; set; } = new();

    public Listing? Find(long id) => Listings.Find(listing => listing.Wire.id == id);

    public List<auction_info> Matching(c2gs_auction_search search, int order) =>
    [
        .. Listings
            .Where(listing => search.type == 0 || listing.Row.m_type == search.type)
            .Where(listing => search.detail_type == 0 || listing.Row.m_detail_type == search.detail_type)
            .Where(listing => search.quality == 0 || listing.Row.m_quality == search.quality)
            .Select(listing => listing.Wire)
            .OrderBy(wire => order == HighestFirst ? -wire.price : wire.price),
    ];

    public Listing Add(item_info item, int price, int buyOut)
    {
        var listings = Listings;
        listings.Add(Make(Session.Of<Role>().Name, item, price, buyOut, OwnHours * Hour, isOwn: true));
        return listings[^1];
    }

    /// <summary>Takes out the listings whose time is over, or all, and puts new ones of the neighbours in place of theirs.</summary>
    public List<Listing> End(bool all = false)
    {
        int now = Session.Server.NowSeconds;
        var ended = Listings.FindAll(listing => all || listing.Ends <= now);
        if (ended.Count > 0)
        {
            Listings.RemoveAll(ended.Contains);
            Listings.AddRange(Stock(ended.Count(static listing => !listing.IsOwn)));
        }
        Listings.ForEach(listing => listing.Wire.expire = listing.Ends - now);
        return ended;
    }

    Listing Make(string seller, item_info item, int price, int buyOut, int seconds, bool isOwn) => new(
        new()
        {
            id = ++_lastId, owner_name = seller, item = item, price = price, total_price = buyOut, expire = seconds,
            buy_type = Purse.Gold
        },
        isOwn, Session.Server.NowSeconds + seconds);

    List<Listing> Stock(int count)
    {
        var neighbours = Session.Server.Neighbours;
        // What the mall has for coins is worth no gold.
        var cheap = ShopDefManager.data.Values.Where(static row => row.m_price_type == Purse.Coin).ToLookup(static row => row.m_itemId);
        var rows = AuctionDefManager.data.Values.Where(row => !cheap.Contains(row.m_id)).OrderBy(_ => _random.Next()).ToList();
        var goods = rows.Where(row => Bag.KindOf(row.m_id) == BagKind.Materials).Take(count / 3).ToList();
        return [.. goods.Concat(rows.Except(goods)).Take(count).Select(row =>
        {
            // Nobody reads a book twice.
            int most = ItemDefManager.GetDataByID(row.m_id) is { Use: ItemUse_Type.SkillBook } ? 1 : Bag.StackLimit(row.m_id);
            var item = Bag.NewItem(new(row.m_id, Math.Min(_random.Next(1, 5) * PiecesOfPrice, most)));
            int price = Math.Max(row.m_min_gold * Math.Max(item.count / PiecesOfPrice, 1) * _random.Next(10, 16) / 10, LeastPrice);
            return Make(neighbours[_random.Next(neighbours.Count)].Name, item, price, price * 2, _random.Next(1, 48) * Hour + HalfHour,
                isOwn: false);
        })];
    }
}
