namespace Willowgate.PracticeServer;

/// <summary>The market for roles and currency, as far as a script panel needs it to be tried. Nothing is really sold.</summary>
sealed class SaleMarketFeature : IServerFeature
{
    const int Sellers = 2, Balance = 500, OwnOfferId = 100;

    public void Register(Server server)
    {
        server.On<c2gs_initi_sales>(static (session, request) => SendList(session, request.type));
        server.On<c2gs_get_on_sell_role_detail>(static (session, _) => session.Send(new gs2c_salerole_info()));
        server.On<c2gs_role_or_price_sell>(static (session, request) => session.Send(new gs2c_addordelete_monney_items
        {
            type = (int)MoneySale.Offered,
            monneyitem = new()
            {
                item_id = OwnOfferId, name = session.Of<Role>().Name, count = request.count, buy_price = request.price,
                ismine = 1
            },
        }));
        server.On<c2gs_getback_role>(static (session, request) =>
            session.Send(new gs2c_addordelete_monney_items { type = (int)MoneySale.TakenBack, item_id = request.item_id }));
        server.Command("market", "the first role of the sale market is sold, and the hero's balance there is sent",
            static (Session session) =>
        {
            session.Send(new gs2c_addordelete_sales_items { type = (int)RoleSale.Sold, roleinfo = 1 });
            session.Send(new gs2c_monney_update { count = Balance });
        });
    }

    static void SendList(Session session, int type)
    {
        var list = new gs2c_role_price_sales_items { type = type, page = 1, all_page = 1, mybuycoin_count = Balance };
        foreach (var seller in session.Server.Neighbours.Take(Sellers))
        {
            list.roles.Add(new()
            {
                item_id = seller.Index + 1, name = seller.Name, level = seller.Level, careeer = seller.Career,
                price = seller.Level * 10
            });
            list.prices.Add(new()
            {
                item_id = seller.Index + 1, name = seller.Name, count = 1000, buy_price = 100,
                coin_type = Purse.Gold
            });
        }
        session.Send(list);
    }
}
