namespace Willowgate;

/// <summary>The buy dialog that any feature can open for one item. What it keeps of an offer is for scripts.</summary>
public sealed partial class BuyManager : RoleStore<BuyManager>
{
    public delegate void OnSureBuy(int count);

    /// <summary>Null when the item has no row.</summary>
    public ItemDef? current { get; private set; }
    public int maxBuyNumber { get; private set; }

    /// <summary>0: the item's own price.</summary>
    public int price { get; private set; }
    public string spendIcon { get; private set; } = "";
    public bool maxBtnState { get; private set; }

    /// <summary>Null when the dialog buys by shop id.</summary>
    public OnSureBuy? onSureBuy { get; private set; }

    /// <summary>Told when the dialog shows and hides.</summary>
    public Action<bool>? onActive { get; set; }

    public void Buy(BuyOffer offer)
    {
        (price, spendIcon, onSureBuy) = (offer.UnitPrice, offer.PriceIcon ?? "", count => offer.Confirm(count));
        Open(offer);
    }

    void Open(BuyOffer offer)
    {
        (current, maxBuyNumber, maxBtnState) = (ItemDefManager.GetDataByID(offer.ItemId), offer.Most, offer.HasMaxButton);
        UIManager.instance.OpenUI<UIBuy>().SetOffer(offer);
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

/// <summary>The quick buy of what a level-up lacks: VIP tokens, and the materials of wings and mounts.</summary>
[Window(Template = nameof(UIBuy))]
public sealed class VipBuyItemPanel : BuyWindow
{
    const int MostPieces = 99_999;

    /// <summary>The row of `Map_conditonDef` names shop id, item, currency and price. Where the catalogue
    /// has the shop id, its entry holds.</summary>
    public void SetCurBuyNum(int conditionRow, int count)
    {
        if (Cells.Numbers(Map_conditonDefManager.GetDataByID(conditionRow)?.m_function ?? "")
            is not [[var shopId, var item, var money, var price]])
        {
            Log.Error($"Row {conditionRow} of Map_conditonDef is no quick buy.");
            Close();
            return;
        }
        var offer = MallManager.instance.m_AllData.TryGetValue(shopId, out var entry) ? BuyOffer.Of(entry, MostPieces)
            : new(item, (Currency_Type)money, price, pieces =>
                ShopPurchase.Buy(shopId, pieces, (Currency_Type)money, price))
            { Most = MostPieces };
        Offer(offer with { Count = count });
    }
}

/// <summary>Sells a material of the star-up page.</summary>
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

/// <summary>A buy button of the star-up page, for an entry "item,shop id" of `m_zb_qianghua_shop`.</summary>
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
