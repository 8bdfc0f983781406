namespace Willowgate;

/// <summary>The forms of `Buy` that take no offer.</summary>
public sealed partial class BuyManager
{
    const int NoGoldText = 100016, RechargeText = 70339;

    public int shopId { get; private set; }

    /// <summary>Buys by shop id, as many as the player can pay for in the entry's currency.</summary>
    public void Buy(int itemId, int unitPrice, int shop, bool maxButton)
    {
        (shopId, price, spendIcon, onSureBuy) = (shop, Math.Max(unitPrice, 1), "", null);
        var currency = MallManager.instance.m_AllData.GetValueOrDefault(shop)?.Currency ?? Currency_Type.Gold;
        int most = ItemDefManager.GetDataByID(itemId) is null ? 0 : ItemManager.instance.GetMonneyNumberByType(currency) / price;
        Open(new(itemId, currency, price, count => BuyFromShop(count, currency)) { Most = most, HasMaxButton = maxButton });
    }

    /// <summary>At the item's own price; `confirm` gets the count.</summary>
    public void Buy(int itemId, int most, string? icon, OnSureBuy confirm, bool maxButton) =>
        Buy(itemId, most, 0, icon, confirm, maxButton);

    public void Buy(int itemId, int most, int unitPrice, string? icon, OnSureBuy confirm, bool maxButton)
    {
        (price, spendIcon, onSureBuy) = (unitPrice, icon ?? "", confirm);
        var item = ItemDefManager.GetDataByID(itemId);
        Open(new(itemId, (Currency_Type)(item?.m_buytype ?? 0), price == 0 ? item?.m_buyprice ?? 0 : price, Confirm)
        {
            Most = most,
            PriceIcon = spendIcon.Length > 0 ? spendIcon : null,
            HasMaxButton = maxButton,
            CanBuy = most > 0,
        });

        bool Confirm(int count)
        {
            confirm(count);
            return true;
        }
    }

    bool BuyFromShop(int count, Currency_Type currency)
    {
        if (count <= maxBuyNumber || currency != Currency_Type.Gold)
            return ShopPurchase.Buy(shopId, count, currency, price);
        OfferRecharge();
        return false;
    }

    static async void OfferRecharge()
    {
        if (!await IStage.Current.Confirm(Helpers.Language(NoGoldText), "", Helpers.Language(RechargeText)))
            return;
        UIManager.instance.CloseUI<UIBuy>();
        IPurse.Current?.Recharge();
    }
}
