namespace Willowgate.PracticeServer;

/// <summary>The catalogue of `ShopDef`, purchases from it, and the exchange of gold for silver.</summary>
sealed class MallFeature : IServerFeature
{
    const int MostPieces = 99_999;

    /// <summary>Units of each limited entry that the role has bought today.</summary>
    sealed class Bought : Dictionary<int, int>;

    public void Register(Server server)
    {
        server.Entered += SendLimits;
        server.TimeChanged += SendLimits;
        server.On<c2gs_get_shop_items>(static (session, _) => session.Send(Catalogue()));
        server.On<c2gs_shop_buy>(static (session, request) => session.UnlessRefused(() =>
            request.shop_id == (int)MallShop.Exchange ? Exchange(session, request.num) : Buy(session, request.shop_id, request.num)));
    }

    static gs2c_get_shop_items Catalogue()
    {
        var catalogue = new gs2c_get_shop_items();
        catalogue.shop_items.AddRange(ShopDefManager.data.Values.OrderBy(row => row.m_id).Select(row => new shop_item
        {
            shop_id = row.m_id, item_data_id = row.m_itemId, item_type = row.m_item_type, price_type = row.m_price_type,
            price = row.m_price, sell_price = row.m_price, limit = row.m_limit, count = Math.Max(row.m_count, 1),
        }));
        return catalogue;
    }

    static void SendLimits(Session session)
    {
        var message = new gs2c_online_shop_buy_limit();
        message.limits.AddRange(session.Today<Bought>().Select(pair => new properity { id = pair.Key, value = pair.Value }));
        session.Send(message);
    }

    static string? Buy(Session session, int shopId, int count)
    {
        if (ShopDefManager.GetDataByID(shopId) is not { } row || count is < 1 or > MostPieces)
            return "没有这件商品";
        var bought = session.Today<Bought>();
        if (row.m_limit > 0 && bought.GetValueOrDefault(shopId) + count > row.m_limit)
            return "剩余数量不足";
        var goods = new Goods(row.m_itemId, count * Math.Max(row.m_count, 1));
        if (session.Trade(row.m_price_type, (long)count * row.m_price, goods) is { } refusal)
            return refusal;
        if (row.m_limit > 0)
            bought[shopId] = bought.GetValueOrDefault(shopId) + count;
        session.Did(DeedKind.Bought, goods.Id, goods.Count, row.m_item_type);
        SendLimits(session);
        return null;
    }

    static string? Exchange(Session session, int gold)
    {
        long silver = (long)gold * GlobalVariableDefManager.GetDataByID(1)!.m_shop_bili;
        return gold < 1 || silver + session.CountOf(Purse.Silver) > int.MaxValue ? "不能兑换这个数量"
            : session.Trade(Purse.Gold, gold, new Goods(Purse.Silver, (int)silver));
    }
}

public sealed partial class Session
{
    /// <summary>Runs a request whose reply has no code. What `request` returns is its refusal in
    /// words; a `refuse` drill has its own.</summary>
    internal void UnlessRefused(Func<string?> request)
    {
        if ((Refusal != 0 ? "请求被拒绝" : request()) is { } refusal)
            Tip(refusal);
    }

    /// <summary>Takes the price and gives the goods, or changes nothing and says why.</summary>
    internal string? Trade(int currency, long price, params Goods[] goods)
    {
        if (!HasRoomFor(goods))
            return NoRoomFor(goods);
        if (price > int.MaxValue || !TryPay(new Goods(currency, (int)price)))
            return currency switch { Purse.Coin => "金币不足", Purse.Gold => "元宝不足", _ => "银两不足" };
        Give(goods);
        return null;
    }
}
