namespace Willowgate;

/// <summary>The one sender of the shop's buy request. It has no reply: the bag's gain tips are the only words of success.</summary>
public static class ShopPurchase
{
    public const string SoldOut = "剩余数量不足";

    /// <summary>False when nothing was sent; the player has then been told why.</summary>
    public static bool Buy(MallData entry, int count)
    {
        if (!(count > entry.Remaining))
            return Buy(entry.m_id, count, entry.Currency, entry.m_sellPrice);
        UIMessageNew.AddString(SoldOut);
        return false;
    }

    /// <summary>For a shop id that the catalogue does not list.</summary>
    public static bool Buy(int shopId, int count, Currency_Type currency, int unitPrice)
    {
        if (count < 1)
        {
            UIMessageNew.AddString("购买数量不能为0");
            return false;
        }
        if (!CanPay(currency, (long)count * unitPrice))
            return false;
        return GatewayClient.Inst.Send(new c2gs_shop_buy { shop_id = shopId, num = count });
    }

    /// <summary>Leads a player who cannot pay to more of that money.</summary>
    public static bool CanPay(Currency_Type currency, long total)
    {
        bool canPay = ItemManager.instance.GetMonneyNumberByType(currency) >= total;
        if (!canPay)
            UIHelper.ShowNoMoney(currency, total);
        return canPay;
    }
}

public sealed partial class GetPathManger
{
    const int NotSoldText = 80000110, MostPieces = 99;

    static readonly int[] s_quickBuyTabs = [2, 4];

    MallData? m_md;

    /// <summary>Opens the buy dialog for an item that is missing, if the mall sells it.</summary>
    public void GoToMall(int itemId)
    {
        m_md = s_quickBuyTabs.SelectMany(static tab => MallManager.instance.GetMallItem(tab) ?? [])
            .FirstOrDefault(entry => entry.m_itemID == itemId);
        if (m_md is null)
            UIMessageNew.AddString(Helpers.Language(NotSoldText));
        else
            BuyManager.instance.Buy(new(itemId, m_md.Currency, m_md.m_sellPrice, Confirm) { Most = MostPieces, HasMaxButton = false });

        bool Confirm(int count)
        {
            SureBuy(count);
            return true;
        }
    }

    public void SureBuy(int count)
    {
        if (m_md is not null)
            ShopPurchase.Buy(m_md, count);
    }
}
