namespace Willowgate;

/// The buy dialog that any feature can open for one item.
public sealed class BuyManager : RoleStore<BuyManager>
{
    const int NoGoldText = 100016, RechargeText = 70339;

    public delegate void OnSureBuy(int count);

    /// Null when the item has no row.
    public ItemDef? current { get; private set; }
    public int maxBuyNumber { get; private set; }

    /// 0: the item's own price.
    public int price { get; private set; }
    public int shopId { get; private set; }
    public string spendIcon { get; private set; } = "";
    public bool maxBtnState { get; private set; }
    public OnSureBuy? onSureBuy { get; private set; }

    /// Told when the dialog shows and hides.
    public Action<bool>? onActive { get; set; }

    /// Buys by shop id, as many as the player can pay for in the entry's currency.
    public void Buy(int itemId, int unitPrice, int shop, bool maxButton)
    {
        shopId = shop;
        unitPrice = Math.Max(unitPrice, 1);
        var currency = MallManager.instance.m_AllData.GetValueOrDefault(shop)?.Currency ?? Currency_Type.Gold;
        int most = ItemDefManager.GetDataByID(itemId) is null ? 0 : ItemManager.instance.GetMonneyNumberByType(currency) / unitPrice;
        Buy(itemId, most, unitPrice, "", null, maxButton, currency);
    }

    /// At the item's own price; `confirm` gets the count.
    public void Buy(int itemId, int most, string? icon, OnSureBuy confirm, bool maxButton) => Buy(itemId, most, 0, icon, confirm, maxButton);

    /// `currency` is what will be charged; without it the dialog shows the item's own.
    public void Buy(int itemId, int most, int unitPrice, string? icon, OnSureBuy? confirm, bool maxButton, Currency_Type? currency = null)
    {
        current = ItemDefManager.GetDataByID(itemId);
        maxBuyNumber = most;
        price = unitPrice;
        spendIcon = icon ?? "";
        maxBtnState = maxButton;
        onSureBuy = confirm;
        var charged = currency ?? (Currency_Type)(current?.m_buytype ?? 0);
        UIManager.instance.OpenUI<UIBuy>().SetOffer(new(itemId, charged, price == 0 ? current?.m_buyprice ?? 0 : price, count => Confirm(count, charged))
        {
            Most = most,
            PriceIcon = currency is null && spendIcon.Length > 0 ? spendIcon : null,
            HasMaxButton = maxButton,
            CanBuy = confirm is null || most > 0,
        });
    }

    bool Confirm(int count, Currency_Type currency)
    {
        if (onSureBuy is { } confirm)
        {
            confirm(count);
            return true;
        }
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

[Window]
public sealed class UIBuy : BuyWindow
{
    internal void SetOffer(BuyOffer offer) => Offer(offer);

    public override void Show()
    {
        base.Show();
        BuyManager.instance.onActive?.Invoke(true);
    }

    public override void Hide()
    {
        base.Hide();
        BuyManager.instance.onActive?.Invoke(false);
    }
}

/// The quick buy of what a level-up lacks: VIP tokens, and the materials of wings and mounts.
[Window(Template = nameof(UIBuy))]
public sealed class VipBuyItemPanel : BuyWindow
{
    const int MostPieces = 99_999;

    /// The row of `Map_conditonDef` names shop id, item, currency and price. Where the catalogue has the shop id, its entry holds.
    public void SetCurBuyNum(int conditionRow, int count)
    {
        if (Cells.Numbers(Map_conditonDefManager.GetDataByID(conditionRow)?.m_function ?? "") is not [[var shopId, var item, var money, var price]])
        {
            Log.Error($"Row {conditionRow} of Map_conditonDef is no quick buy.");
            Close();
            return;
        }
        var offer = MallManager.instance.m_AllData.TryGetValue(shopId, out var entry) ? BuyOffer.Of(entry, MostPieces)
            : new(item, (Currency_Type)money, price, pieces => ShopPurchase.Buy(shopId, pieces, (Currency_Type)money, price)) { Most = MostPieces };
        Offer(offer with { Count = count });
    }
}

/// Sells a material of the star-up page.
[Window(Template = nameof(UIBuy))]
public sealed class UIEquipUpStarBuyPanel : BuyWindow
{
    const int MostPieces = 999;

    public void SetCurShopData(int shopId, int count)
    {
        if (MallManager.instance.m_AllData.TryGetValue(shopId, out var entry))
        {
            Offer(BuyOffer.Of(entry, MostPieces) with { Count = count });
            return;
        }
        Log.Warn($"The mall has no entry {shopId}.");
        Close();
    }
}

/// A buy button of the star-up page, for an entry "item,shop id" of `m_zb_qianghua_shop`.
public sealed class StarUpBuyButton : Component
{
    [Field] Sprite icon = null!;

    int _shopId;

    public void Show(int[] entry)
    {
        icon.Picture = ItemDefManager.GetDataByID(entry[0])?.m_bagicon ?? "";
        _shopId = entry[1];
    }

    void buyBtnFunc() => UIManager.instance.OpenUI<UIEquipUpStarBuyPanel>().SetCurShopData(_shopId, 1);
}
