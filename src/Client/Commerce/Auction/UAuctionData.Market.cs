namespace Willowgate;

public static partial class UIEventEnum
{
    /// <summary>A list of the sale market has changed.</summary>
    public static readonly UIEvent SaleListChanged = new(90009);

    /// <summary>The player's own offers on the sale market have changed.</summary>
    public static readonly UIEvent OwnSalesChanged = new(90010);

    /// <summary>The player's balance on the sale market has changed.</summary>
    public static readonly UIEvent SaleBalanceChanged = new(90011);
}

/// <summary>The market for roles and currency. It has no window here: its lists, events and senders are for script panels.</summary>
public sealed partial class UAuctionData
{
    const int RolesList = 1, MoneysList = 2, SalesToMeList = 3, OwnSalesList = 4;

    public int curPage { get; private set; } = 1;
    public int allPage { get; private set; } = 1;
    public int myMoneyCount { get; private set; }

    public List<role_sales_info> allSellRoles { get; private set; } = [];
    public List<role_sales_info> sellForMeRoles { get; private set; } = [];
    public List<role_sales_info> mySellRoles { get; private set; } = [];
    public List<price_info> allSellMoneys { get; private set; } = [];
    public List<price_info> sellToMeMoneys { get; private set; } = [];
    public List<price_info> mySellMoneys { get; private set; } = [];

    /// <summary>The role for sale that is being looked at. Meanwhile nothing is taken out of the warehouse.</summary>
    public gs2c_salerole_info? curLookSellData
    {
        get;
        set
        {
            field = value;
            ItemActions.instance.IsViewingRoleForSale = value is not null;
        }
    }

    public static void C2S_IniteSells(int type, int page = 1, int career = 0, int sort = 0) =>
        GatewayClient.Inst.Send(new c2gs_initi_sales { type = type, page = page, career = career, sort_type = sort });

    public static void C2S_CheckSellRole(long id) => GatewayClient.Inst.Send(new c2gs_get_on_sell_role_detail { item_id = id });

    public static void C2S_RequirSell(int type, long price, string buyer, int sellType, long count) =>
        GatewayClient.Inst.Send(new c2gs_role_or_price_sell
        {
            flag = type, price = price, account = buyer, type = sellType,
            count = count
        });

    public static void C2S_CallBackRollOrMonney(int type, long id, long buyerId) =>
        GatewayClient.Inst.Send(new c2gs_getback_role { type = type, item_id = id, buyer_id = buyerId });

    public void IniteSellRoles(gs2c_role_price_sales_items message)
    {
        myMoneyCount = message.mybuycoin_count;
        (curPage, allPage) = (message.page, message.all_page);
        switch (message.type)
        {
            case RolesList: allSellRoles = [.. message.roles]; break;
            case MoneysList: allSellMoneys = [.. message.prices]; break;
            case SalesToMeList: (sellForMeRoles, sellToMeMoneys) = ([.. message.roles], [.. message.prices]); break;
            case OwnSalesList: (mySellRoles, mySellMoneys) = ([.. message.roles], [.. message.prices]); break;
        }
        UIEventManager.instance.OnEvent(UIEventEnum.SaleListChanged);
    }

    public void S2C_GetSellRoleInfo(gs2c_salerole_info message) => curLookSellData = message;

    public void S2C_GetCallBackRoleInfo(gs2c_addordelete_sales_items message)
    {
        Predicate<role_sales_info> isMeant = sale => sale.item_id == message.roleinfo;
        switch ((RoleSale)message.type)
        {
            case RoleSale.OwnSold:
                LoginFlow.ChangeRole();
                break;
            case RoleSale.TakenBack:
                RemoveSales(mySellRoles, isMeant, UIEventEnum.OwnSalesChanged, OwnSalesList);
                RemoveSales(allSellRoles, isMeant, UIEventEnum.SaleListChanged);
                break;
            case RoleSale.Sold:
                allSellRoles.RemoveAll(isMeant);
                RemoveSales(sellForMeRoles, isMeant, null, SalesToMeList);
                UIEventManager.instance.OnEvent(UIEventEnum.SaleListChanged);
                break;
        }
    }

    public void S2C_GetCallBackMonneyInfo(gs2c_addordelete_monney_items message)
    {
        Predicate<price_info> isMeant = offer => offer.item_id == message.item_id;
        switch ((MoneySale)message.type)
        {
            case MoneySale.Offered when message.monneyitem is { } offer:
                mySellMoneys.RemoveAll(known => known.item_id == offer.item_id);
                mySellMoneys.AddBounded(offer);
                UIEventManager.instance.OnEvent(UIEventEnum.OwnSalesChanged);
                UIEventManager.instance.OnEvent(UIEventEnum.SaleListChanged);
                break;
            case MoneySale.TakenBack:
                RemoveSales(mySellMoneys, isMeant, UIEventEnum.OwnSalesChanged, OwnSalesList);
                RemoveSales(allSellMoneys, isMeant, UIEventEnum.SaleListChanged);
                break;
            case MoneySale.Sold:
                RemoveSales(allSellMoneys, isMeant, UIEventEnum.SaleListChanged);
                RemoveSales(sellToMeMoneys, isMeant, UIEventEnum.SaleListChanged, SalesToMeList);
                break;
        }
    }

    /// <summary>A list that this empties is asked for again, if `listToAsk` is given.</summary>
    static void RemoveSales<T>(List<T> sales, Predicate<T> isMeant, UIEvent? changed, int? listToAsk = null)
    {
        if (sales.RemoveAll(isMeant) == 0)
            return;
        if (changed is { } key)
            UIEventManager.instance.OnEvent(key);
        if (sales.Count == 0 && listToAsk is { } list)
            C2S_IniteSells(list);
    }

    [MessageHandler]
    static void Processergs2c_role_price_sales_items(gs2c_role_price_sales_items message) => instance.IniteSellRoles(message);

    [MessageHandler]
    static void Processergs2c_salerole_info(gs2c_salerole_info message) => instance.S2C_GetSellRoleInfo(message);

    [MessageHandler]
    static void Processergs2c_addordelete_sales_items(gs2c_addordelete_sales_items message) => instance.S2C_GetCallBackRoleInfo(message);

    [MessageHandler]
    static void Processergs2c_addordelete_monney_items(gs2c_addordelete_monney_items message) =>
        instance.S2C_GetCallBackMonneyInfo(message);

    [MessageHandler]
    static void Processergs2c_monney_update(gs2c_monney_update message)
    {
        instance.myMoneyCount = message.count;
        UIEventManager.instance.OnEvent(UIEventEnum.SaleBalanceChanged);
    }
}
