namespace Willowgate;

/// <summary>The role's material bag with the quick bar, its equipment bag and its warehouse: the changes that the server reports.</summary>
public sealed partial class ItemManager : RoleStore<ItemManager>
{
    public const int initGridNum = 42, openLockGridNum = 7;

    /// <summary>From so many slots on, a removal is announced once instead of cell by cell.</summary>
    const int ManySlots = 10;
    const int NearlyFullCells = 5;
    const int MountMaterial = 40, WingMaterial = 45;

    readonly List<Item> _warehouse = [];

    public ItemBag Materials { get; } = new();
    public ItemBag Equipment { get; } = new();

    /// <summary>In the order of their arrival; an item's `PackagePos` is its slot there.</summary>
    public IReadOnlyList<Item> WarehouseItems => _warehouse;

    /// <summary>Open cells of each of the two bags.</summary>
    public int CurGridNum { get; set; }

    /// <summary>Open cells of the warehouse.</summary>
    public int CurBoxNum { get; set; }

    /// <summary>The bag in which the player was told that there is no room, until there is some or he has opened it.</summary>
    internal ItemBag? FullBag { get; set; }

    static UIEventManager Events => UIEventManager.instance;

    /// <summary>Not before the number of its cells has come.</summary>
    bool IsEquipmentBagFull => CurGridNum > 0 && Equipment.UsedCells == CurGridNum;

    /// <summary>Type 0 asks for bag cells, any other for warehouse cells.</summary>
    public static void ReqOpenGrid(int type) => GatewayClient.Inst.Send(new c2gs_open_bag { type = type });

    public void PackageListInit(gs2c_bag_items message)
    {
        if (message.type == BagType.Warehouse)
        {
            _warehouse.Clear();
            _warehouse.AddRange(message.items.Select(wire => new Item(wire)));
            Events.OnEvent(UIEventEnum.WarehouseChanged);
        }
        else if (BagOfType(message.type) is { } bag)
        {
            int usedBefore = bag.UsedCells;
            var known = bag.Items.Select(static item => item.ID).ToHashSet();
            bag.Clear();
            foreach (var wire in message.items)
                bag.Put(new(wire));
            if (bag.UsedCells < usedBefore)
                NoteRoom(bag);
            else if (bag.UsedCells > usedBefore && IsEquipmentBagFull)
                RemindOfFullBag(true);
            Events.OnEvent(UIEventEnum.BagReplaced);
            // The news of these was lost with the connection.
            if (ClientSession.IsRestoring && bag == Materials)
                foreach (var item in bag.Items.Where(item => !known.Contains(item.ID)).ToArray())
                    ItemOffers.Consider(item);
        }
        Events.OnEvent(UIEventEnum.BagChanged);
    }

    /// <summary>A new or grown stack. Unless it comes quietly, the player is told and better equipment offers itself.</summary>
    public void Gain(Item item, bool isQuiet)
    {
        int before = BagOf(item.GetItemType)[item.PackagePos] is { } old && old.ItemID == item.ItemID ? old.Number : 0;
        AddItem(item);
        if (!isQuiet)
        {
            if (item.Number > before)
                UIMessageNew.AddGain($"[71F336]获得：{item.ColouredName}*{item.Number - before}");
            CheckEquip();
        }
        AnnounceGrowthMaterial(item.ItemID);
        if (CurGridNum - ItemCount(item.GetItemType) <= NearlyFullCells)
            Events.OnEvent(UIEventEnum.BagNearlyFull);
    }

    /// <summary>Puts the item into its slot, in place of what is there.</summary>
    public void AddItem(Item item)
    {
        var old = BagOf(item.GetItemType).Put(item);
        if (!item.IsEquipment)
            ItemOffers.Consider(item);
        if (ItemBag.IsCell(item.PackagePos))
            Events.OnEvent(UIEventEnum.ItemAdded, item.ItemID);
        else
            Events.OnEvent(UIEventEnum.QuickSlotFilled, item.PackagePos);
        if (IsEquipmentBagFull)
            RemindOfFullBag(true);
        if (old is not null && old.ItemID != item.ItemID)
            CountChanged(old.ItemID, -old.Number);
        CountChanged(item.ItemID, item.Number - (old?.ItemID == item.ItemID ? old.Number : 0));
    }

    public void RemoveItems(int bagType, List<int> slots)
    {
        if (bagType == BagType.Warehouse)
            slots.ForEach(RemoveWhouseItem);
        if (BagOfType(bagType) is not { } bag)
            return;
        bool isFew = slots.Count < ManySlots;
        foreach (int slot in slots)
            Remove(bag, slot, isFew);
        if (isFew)
            return;
        Events.OnEvent(UIEventEnum.BagReplaced);
        Events.OnEvent(UIEventEnum.BagCellEmptied, -1);
        Events.OnEvent(UIEventEnum.BagItemRemoved);
    }

    public void RemoveItem(int slot, bool istip) => Remove(Materials, slot, istip);
    public void RemoveEquipItem(int slot, bool isTip) => Remove(Equipment, slot, isTip);

    /// <summary>Moves an item; what is in the other slot takes its place.</summary>
    public void ExchangeItemPos(int index1, int index2, int bagType)
    {
        var bag = bagType == BagType.Materials ? Materials : Equipment;
        if (index1 == index2 || bag.Remove(index1) is not { } moved)
            return;
        var other = bag.Remove(index2);
        moved.PackagePos = index2;
        bag.Put(moved);
        if (other is not null)
        {
            other.PackagePos = index1;
            bag.Put(other);
        }

        if (ItemBag.IsCell(index1))
            Events.OnEvent(UIEventEnum.ItemLeft, moved.ItemID, index1);
        else
            Events.OnEvent(UIEventEnum.QuickSlotEmptied, index1);
        if (other is not null)
        {
            AnnounceRemoval(other, index2);
            AnnouncePlace(other);
        }
        else if (bag == Materials)
            Events.OnEvent(UIEventEnum.QuickSlotEmptied, index1);
        AnnouncePlace(moved);
        Events.OnEvent(UIEventEnum.BagChanged);
    }

    public void ChangeItem(int slot, int bagType, List<change_value> changes)
    {
        if (BagOfType(bagType) is not { } bag || bag[slot] is not { } item)
            return;
        foreach (var change in changes)
        {
            int difference = bag.Change(item, change);
            if (difference > 0)
                UIMessageNew.AddGain($"获得：{item.ColouredName}*{difference}");
            if (ItemBag.IsCell(slot))
                Events.OnEvent(UIEventEnum.ItemChanged, item.ItemID, slot);
            else
                Events.OnEvent(UIEventEnum.QuickSlotFilled, slot);
            CountChanged(item.ItemID, difference);
        }
    }

    public void AddWhouseItem(Item item)
    {
        _warehouse.RemoveAll(stored => stored.PackagePos == item.PackagePos);
        _warehouse.Add(item);
        Events.OnEvent(UIEventEnum.WarehouseItemAdded);
        Events.OnEvent(UIEventEnum.BagChanged);
    }

    public void RemoveWhouseItem(int slot)
    {
        if (_warehouse.RemoveAll(stored => stored.PackagePos == slot) == 0)
            return;
        Events.OnEvent(UIEventEnum.WarehouseItemRemoved);
        Events.OnEvent(UIEventEnum.BagChanged);
    }

    /// <summary>Changes the count of a stored item.</summary>
    public void ChangePackageItem(int slot, List<change_value> changes)
    {
        if (_warehouse.Find(stored => stored.PackagePos == slot) is { } item)
            changes.ForEach(change => item.ItemChangeValue(change));
        Events.OnEvent(UIEventEnum.WarehouseChanged);
        Events.OnEvent(UIEventEnum.BagChanged);
    }

    public void OpenCells(int type, int count)
    {
        if (count == 0)
            return;
        if (type == 0)
        {
            CurGridNum += count;
            NoteRoom(FullBag);
            Events.OnEvent(UIEventEnum.BagCellsOpened, count);
        }
        else
        {
            CurBoxNum += count;
            Events.OnEvent(UIEventEnum.WarehouseCellsOpened);
        }
        Events.OnEvent(UIEventEnum.BagChanged);
    }

    /// <summary>The player is told that there is no room for an item of this kind.</summary>
    internal void RemindOfFullBag(ITEM_TYPE kind)
    {
        FullBag = BagOf(kind);
        RemindOfFullBag(true);
    }

    /// <summary>That bag has more free cells than before.</summary>
    void NoteRoom(ItemBag? bag)
    {
        if (bag == FullBag)
            FullBag = null;
        if (FullBag is null && !IsEquipmentBagFull)
            RemindOfFullBag(false);
    }

    ItemBag BagOf(ITEM_TYPE kind) => kind == ITEM_TYPE.EQUIP_ITEM ? Equipment : Materials;

    ItemBag? BagOfType(int bagType) => bagType switch { BagType.Materials => Materials, BagType.Equipment => Equipment, _ => null };

    void Remove(ItemBag bag, int slot, bool announcesCell)
    {
        if (bag.Remove(slot) is not { } item)
        {
            Log.Warn(bag == Equipment ? $"装备背包中此{slot}格子没有物品" : $"材料背包中此{slot}格子没有物品");
            return;
        }
        if (ItemBag.IsCell(slot))
            NoteRoom(bag);
        if (announcesCell || !ItemBag.IsCell(slot))
            AnnounceRemoval(item, slot);
        AnnounceGrowthMaterial(item.ItemID);
        CountChanged(item.ItemID, -item.Number);
    }

    static void AnnounceRemoval(Item item, int slot)
    {
        if (!ItemBag.IsCell(slot))
        {
            Events.OnEvent(UIEventEnum.QuickSlotEmptied, slot);
            return;
        }
        Events.OnEvent(UIEventEnum.BagCellEmptied, slot);
        Events.OnEvent(UIEventEnum.ItemLeft, item.ItemID, item.PackagePos);
        Events.OnEvent(UIEventEnum.BagItemRemoved);
    }

    static void AnnouncePlace(Item item)
    {
        if (ItemBag.IsCell(item.PackagePos))
            Events.OnEvent(UIEventEnum.BagItemPlaced, item.ItemID, item.PackagePos);
        else
            Events.OnEvent(UIEventEnum.QuickSlotFilled, item.PackagePos);
    }

    static void AnnounceGrowthMaterial(int itemId)
    {
        if (itemId is MountMaterial or WingMaterial)
            Events.OnEvent(itemId == MountMaterial ? UIEventEnum.GoldForMounts : UIEventEnum.GoldForWings);
    }

    static void CountChanged(int itemId, int difference)
    {
        if (difference != 0)
            Events.OnEvent(UIEventEnum.ItemCountChanged, itemId, difference);
        Events.OnEvent(UIEventEnum.BagChanged);
    }

    static void RemindOfFullBag(bool isFull) => EventDeleManager.instance.bottomRemindTypeEvent?.Invoke(BottomRemindType.Bag, isFull);
}
