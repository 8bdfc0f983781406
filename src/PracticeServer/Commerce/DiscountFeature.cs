namespace Willowgate.PracticeServer;

/// <summary>The discount shop, which refreshes at each full hour, and the flash sale.</summary>
sealed class DiscountFeature : IServerFeature
{
    const int Activity = 42, Offers = 8, Ticket = 40000201, Hour = 3600, FlashQuota = 50;

    /// <summary>Rows of the mall, which the flash sale sells at half their price.</summary>
    static readonly int[] s_flashOffers = [90102, 90103, 90303, 90104];

    /// <summary>A role's offers. They change only with an answer, so a position always means what he saw.</summary>
    sealed class Shelf
    {
        public Random Random { get; } = new(Activity);
        public List<discount_item_info> Offers { get; set; } = [];
        public int RefreshTime { get; set; }
    }

    int _flashSold;

    public void Register(Server server)
    {
        server.Entered += SendFlashSale;
        server.On<c2gs_discount_shop_op>(static (session, request) => session.UnlessRefused(() => Show(session, request.type)));
        server.On<c2gs_discount_shop_buy>(static (session, request) => session.UnlessRefused(() => Buy(session, request.index)));
        server.Command("flash", "somebody buys the first offer of the flash sale", (Session session) =>
            session.Send(new gs2c_flash_sale_shop_refresh { index = 1, count = _flashSold = Math.Min(_flashSold + 1, FlashQuota) }));
    }

    static string? Show(Session session, int type)
    {
        bool isRefresh = type == (int)DiscountRequest.Refresh;
        if (!session.Server.Activities.IsOpen(Activity))
            return "活动未开启";
        if (isRefresh && !session.TryPay(new Goods(Ticket))
            && !session.TryPay(new Goods(Purse.Gold, GlobalVariableDefManager.GetDataByID(1)!.m_refresh_shop)))
            return "元宝不足";
        var shelf = session.Of<Shelf>();
        int nextHour = (session.Server.NowSeconds / Hour + 1) * Hour;
        if (isRefresh || shelf.RefreshTime != nextHour)
            shelf.Offers = Draw(shelf.Random);
        shelf.RefreshTime = nextHour;
        var reply = new gs2c_discount_shop_op { type = type, refresh_time = nextHour };
        reply.items.AddRange(shelf.Offers);
        session.Send(reply);
        return null;
    }

    static List<discount_item_info> Draw(Random random) =>
        [.. Discount_shopDefManager.data.Values.OrderBy(_ => random.Next()).Take(Offers)
            .Select((row, place) => OfferOf(row, place, random))];

    static discount_item_info OfferOf(Discount_shopDef row, int place, Random random)
    {
        int[] discounts = Cells.Numbers(row.m_discount)[0];
        int tenths = discounts[random.Next(discounts.Length)];
        return new discount_item_info
        {
            index = place + 1, item_data_id = row.m_id, num = row.m_num, binded = row.m_binded,
            price = row.m_price, new_price = row.m_price * tenths / 10, discount = tenths, rushvalType = Purse.Silver,
        };
    }

    static string? Buy(Session session, int index)
    {
        if (!session.Server.Activities.IsOpen(Activity)
            || session.Of<Shelf>().Offers.ElementAtOrDefault(index - 1) is not { state: not (int)DiscountState.Bought } offer)
            return "此商品已不能购买";
        if (session.Trade(Purse.Silver, offer.new_price, new Goods(offer.item_data_id, offer.num, offer.binded)) is { } refusal)
            return refusal;
        offer.state = (int)DiscountState.Bought;
        session.Send(new gs2c_discount_shop_buy { index = index });
        return null;
    }

    void SendFlashSale(Session session)
    {
        var message = new gs2c_flash_sale_shop_items();
        var rows = s_flashOffers.Select(ShopDefManager.GetDataByID).OfType<ShopDef>();
        message.item_records.AddRange(rows.Select((row, place) => new flash_sale_item
        {
            index = place + 1, showOrder = place + 1, itemDataID = row.m_itemId, priceType = row.m_price_type, price = row.m_price,
            sellPrice = row.m_price / 2, allQuota = FlashQuota, oneQuota = 1, readyAllQuota = place == 0 ? _flashSold : 0,
        }));
        session.Send(message);
    }
}
