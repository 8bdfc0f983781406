namespace Willowgate;

public static partial class UIEventEnum
{
    /// Item id and difference: the role has more or less of it in its two bags. A whole new bag raises nothing.
    public static readonly UIEvent<int, int> ItemCountChanged = new(60030);

    /// An item has come into a bag that has five free cells or fewer.
    public static readonly UIEvent BagNearlyFull = new(60031);

    /// Anything in the bags, the quick bar or the warehouse has changed. Windows note it and draw once a frame.
    public static readonly UIEvent BagChanged = new(60032);

    /// An item has been offered for use, by a rule of `ItemOffers`; `betterItemDic` has something to wear.
    public static readonly UIEvent<Item> ItemOffered = new(60033);
    public static readonly UIEvent BetterEquipmentFound = new(60034);

    /// The bag and a panel beside it cover the role window, or do so no more.
    public static readonly UIEvent<bool> RoleWindowCovered = new(60035);

    /// A bag was replaced, or many cells were emptied at once.
    public static readonly UIEvent BagReplaced = new(60007);

    /// The slot, or -1 for many; and the same without it.
    public static readonly UIEvent<int> BagCellEmptied = new(60009);
    public static readonly UIEvent BagItemRemoved = new(21013);

    /// Item id and slot: a move has put it there.
    public static readonly UIEvent<int, int> BagItemPlaced = new(21012);

    public static readonly UIEvent<int> QuickSlotEmptied = new(21010);
    public static readonly UIEvent<int> QuickSlotFilled = new(21011);

    public static readonly UIEvent WarehouseItemAdded = new(60012);
    public static readonly UIEvent WarehouseItemRemoved = new(60013);
    public static readonly UIEvent WarehouseChanged = new(60014);

    /// So many cells were opened.
    public static readonly UIEvent<int> BagCellsOpened = new(16001);
    public static readonly UIEvent WarehouseCellsOpened = new(16002);

    /// The part whose worn item has changed.
    public static readonly UIEvent<int> EquipmentChanged = new(60003);

    /// The worn weapon has other stars.
    public static readonly UIEvent WeaponStarsChanged = new(19016);

    public static readonly UIEvent ItemLuckChanged = new(21040);
}
