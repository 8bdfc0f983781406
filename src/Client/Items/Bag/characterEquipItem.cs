namespace Willowgate;

public static partial class UIEventEnum
{
    /// <summary>Item id, bag type and instance id: a link to this item goes into the chat's input.</summary>
    public static readonly UIEvent<int, int, long> InsertItemLink = new(20007);

    /// <summary>Item id and slot: this bag item is to be offered for auction.</summary>
    public static readonly UIEvent<int, int> ItemChosenForAuction = new(90003);
}

/// <summary>A cell of the bag. What a click does depends on the window that the bag serves.</summary>
public sealed class characterEquipItem : Component
{
    const int BoundText = 70113;

    /// <summary>Kinds and detail types that carry the mark "can be used".</summary>
    static readonly (ITEM_TYPE, int)[] s_usable =
        [(ITEM_TYPE.NORMAL_ITEM, 2), (ITEM_TYPE.NORMAL_ITEM, 12), (ITEM_TYPE.EXPEND_ITEM, 7), (ITEM_TYPE.DRUG_ITEM, 6),
            (ITEM_TYPE.CHEST_ITEM, 1)];

    [Own] public int Slot { get; private set; }
    [Own] public Item? m_CurrentItem => Cell.Item;

    ItemCell Cell => Owner.Get<ItemCell>()!;

    public void SetData(int slot, Item? item, bool isLocked)
    {
        Slot = slot;
        var cell = Cell;
        cell.Clicked ??= _ => ItemCallBackHandler();
        cell.DoubleClicked ??= _ => UseItem();
        cell.Show(isLocked ? null : item);
        cell.IsLocked = isLocked;
        if (cell.Item is null || item is null)
            return;
        if (item.IsEquipment)
            cell.ShowArrow(ItemManager.instance.CheckEquipByItem(item));
        cell.IsUsable = IsUsable(item);
    }

    static bool IsUsable(Item item) => item switch
    {
        { IsStoredValue: true } => item.LuckValue >= item.Param1,
        { GetItemType: ITEM_TYPE.EXPEND_ITEM, detailtype: (int)ITEM_DETAIL_TYPE.SKILL_BOOK } => ItemOffers.IsOffered(item),
        _ => s_usable.Contains((item.GetItemType, item.detailtype)),
    };

    void ItemCallBackHandler()
    {
        // He has clicked it and carries it away at once: its tip would catch what he drops.
        if (Owner.Get<DragBagItem>() is { IsCarrying: true })
            return;
        if (Cell.ClickedItem is not { } item)
        {
            if (Cell.IsLocked)
                CellPurchase.instance.OfferBagRow();
            return;
        }
        switch (UIPlayerBag.Beside)
        {
            case PackageLeftMenu.Menu_Character or PackageLeftMenu.Menu_WHouse:
                UIGoodsTips.Open(item, ShowGoodTipsType.SHOW_PACKAGE);
                break;
            case PackageLeftMenu.Menu_Trade:
                UIGoodsTips.Open(item, ShowGoodTipsType.SHOW_TRADE);
                break;
            case PackageLeftMenu.Menu_Chat:
                UIEventManager.instance.OnEvent(UIEventEnum.InsertItemLink, item.ItemID, BagType.Of(item), item.ID);
                break;
            case PackageLeftMenu.Menu_Auction when item.Bind == 1:
                UIMessageNew.AddString(Helpers.Language(BoundText));
                break;
            case PackageLeftMenu.Menu_Auction:
                UIEventManager.instance.OnEvent(UIEventEnum.ItemChosenForAuction, item.ItemID, item.PackagePos);
                break;
        }
    }

    void UseItem()
    {
        if (m_CurrentItem is not { } item)
            return;
        if (UIPlayerBag.Beside == PackageLeftMenu.Menu_WHouse)
        {
            ItemActions.Store(item);
            Ui.EndDoubleClick();
        }
        else if (item.IsEquipment)
            ItemActions.Equip(item);
        else if (item.IfUse == 1)
            ItemUse.Use(item);
        else
            ItemCallBackHandler();
    }
}
