namespace Willowgate;

public static partial class UIEventEnum
{
    /// <summary>Item id and difference: the role has more or less of it in its two bags. A whole new bag raises nothing.</summary>
    public static readonly UIEvent<int, int> ItemCountChanged = new(60030);

    /// <summary>An item has come into a bag that has five free cells or fewer.</summary>
    public static readonly UIEvent BagNearlyFull = new(60031);

    /// <summary>Anything in the bags, the quick bar or the warehouse has changed. Windows note it and draw once a frame.</summary>
    public static readonly UIEvent BagChanged = new(60032);

    /// <summary>An item has been offered for use, by a rule of `ItemOffers`.</summary>
    public static readonly UIEvent<Item> ItemOffered = new(60033);

    /// <summary>`betterItemDic` has something to wear.</summary>
    public static readonly UIEvent BetterEquipmentFound = new(60034);

    /// <summary>The bag and a panel beside it cover the role window, or do so no more.</summary>
    public static readonly UIEvent<bool> RoleWindowCovered = new(60035);

    /// <summary>A bag was replaced, or many cells were emptied at once.</summary>
    public static readonly UIEvent BagReplaced = new(60007);

    /// <summary>The slot of the cell, or -1 for many.</summary>
    public static readonly UIEvent<int> BagCellEmptied = new(60009);

    /// <summary>Cells of a bag were emptied, or the settings for recycling and decomposing have changed.</summary>
    public static readonly UIEvent BagItemRemoved = new(21013);

    /// <summary>Item id and slot: a move has put it there.</summary>
    public static readonly UIEvent<int, int> BagItemPlaced = new(21012);

    public static readonly UIEvent<int> QuickSlotEmptied = new(21010);
    public static readonly UIEvent<int> QuickSlotFilled = new(21011);

    public static readonly UIEvent WarehouseItemAdded = new(60012);
    public static readonly UIEvent WarehouseItemRemoved = new(60013);
    public static readonly UIEvent WarehouseChanged = new(60014);

    /// <summary>So many cells were opened.</summary>
    public static readonly UIEvent<int> BagCellsOpened = new(16001);
    public static readonly UIEvent WarehouseCellsOpened = new(16002);

    /// <summary>The part whose worn item has changed.</summary>
    public static readonly UIEvent<int> EquipmentChanged = new(60003);

    /// <summary>The worn weapon has other stars.</summary>
    public static readonly UIEvent WeaponStarsChanged = new(19016);

    public static readonly UIEvent ItemLuckChanged = new(21040);
}
