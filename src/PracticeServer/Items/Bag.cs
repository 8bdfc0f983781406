namespace Willowgate.PracticeServer;

/// <summary>The three containers, by their numbers on the wire.</summary>
public enum BagKind { Materials = 1, Warehouse = 2, Equipment = 8 }

/// <summary>A role's items, kept as they go over the wire; an item's `index` is its slot. Every change is sent to the client.</summary>
public sealed partial class Bag : RoleState
{
    /// <summary>Slots from here on, in the material bag, are the quick-use bar.</summary>
    public const int FirstQuickSlot = 147;

    const int EquipmentType = 3;

    static long s_instanceIds = 7_000_000;

    readonly Dictionary<BagKind, SortedDictionary<int, item_info>> _slots =
        Enum.GetValues<BagKind>().ToDictionary(kind => kind, _ => new SortedDictionary<int, item_info>());

    /// <summary>The role has more or less of this item id in its two bags.</summary>
    public event Action<int>? CountChanged;

    /// <summary>Open cells of each of the two bags.</summary>
    public int OpenCells { get; set; } = 42;

    /// <summary>Open cells of the warehouse.</summary>
    public int WarehouseCells { get; set; } = 30;

    /// <summary>The items of one container by slot.</summary>
    public IReadOnlyDictionary<int, item_info> this[BagKind kind] => _slots[kind];

    /// <summary>The bag into which an item of this id goes.</summary>
    public static BagKind KindOf(int id) => ItemDefManager.GetDataByID(id)?.m_type == EquipmentType ? BagKind.Equipment : BagKind.Materials;

    public static string NoRoomIn(BagKind kind) =>
        kind == BagKind.Warehouse ? "仓库已满" : $"{(kind == BagKind.Equipment ? "装备" : "道具")}背包空间不足，请先整理";

    public static int StackLimit(int id) =>
        KindOf(id) == BagKind.Equipment ? 1 : Math.Max(ItemDefManager.GetDataByID(id)?.m_overlaycnt ?? 1, 1);

    /// <summary>A new item with an instance id of its own, in no bag yet.</summary>
    public static item_info NewItem(Goods goods)
    {
        var item = new item_info
        {
            id = Interlocked.Increment(ref s_instanceIds),
            item_id = goods.Id,
            type = ItemDefManager.GetDataByID(goods.Id)?.m_type ?? 0,
            count = goods.Count,
            bind = goods.Bind,
            player_name = "",
        };
        OnItemMade(item);
        return item;
    }

    /// <summary>For what a new item carries besides id and count, such as the attributes of equipment.</summary>
    static partial void OnItemMade(item_info item);

    public long CountOf(int id) => StacksOf(id).Sum(item => (long)item.count);

    /// <summary>The item with this instance id, in one of the two bags.</summary>
    public item_info? Find(long instanceId) =>
        _slots[BagKind.Materials].Values.Concat(_slots[BagKind.Equipment].Values).FirstOrDefault(item => item.id == instanceId);

    /// <summary>The open cells that hold nothing, the lowest first.</summary>
    public IEnumerable<int> FreeSlots(BagKind kind) =>
        Enumerable.Range(0, kind == BagKind.Warehouse ? WarehouseCells : OpenCells).Where(slot => !_slots[kind].ContainsKey(slot));

    /// <summary>False also where an item has no row.</summary>
    public bool HasRoomFor(IEnumerable<Goods> items)
    {
        var needed = new Dictionary<BagKind, long>();
        foreach (var same in items.GroupBy(goods => (goods.Id, goods.Bind)))
        {
            var (id, bind) = same.Key;
            if (ItemDefManager.GetDataByID(id) is null)
                return false;
            int limit = StackLimit(id);
            long roomInStacks = StacksOf(id).Where(item => item.bind == bind).Sum(item => (long)Math.Max(limit - item.count, 0));
            long rest = Math.Max(same.Sum(goods => (long)goods.Count) - roomInStacks, 0);
            needed[KindOf(id)] = needed.GetValueOrDefault(KindOf(id)) + (rest + limit - 1) / limit;
        }
        return needed.All(bag => bag.Value <= FreeSlots(bag.Key).Count());
    }

    /// <summary>Puts an item into a slot, in place of what is there. `isQuiet` spares the player the line that he has gained it.</summary>
    public void Put(BagKind kind, int slot, item_info item, bool isQuiet = false)
    {
        item.index = slot;
        _slots[kind][slot] = item;
        int type = (kind, isQuiet) switch
        {
            (BagKind.Materials, true) => (int)QuietGain.Materials,
            (BagKind.Equipment, true) => (int)QuietGain.Equipment,
            _ => (int)kind,
        };
        Send(new gs2c_bag_add_item { add_item = item, type = type });
        RaiseCountChanged(kind, item);
    }

    /// <summary>Changes the size of a stack; 0 empties its slot.</summary>
    public void SetCount(BagKind kind, item_info item, int count)
    {
        if (count <= 0)
        {
            TakeOut(kind, item.index);
            return;
        }
        item.count = count;
        Send(new gs2c_item_change
        {
            temp = (int)kind, index = item.index,
            changes = { new change_value { type = (int)ItemChange.Count, value = count } }
        });
        RaiseCountChanged(kind, item);
    }

    /// <summary>Empties a slot and returns what was in it.</summary>
    public item_info? TakeOut(BagKind kind, int slot)
    {
        if (!_slots[kind].Remove(slot, out var item))
            return null;
        Send(new gs2c_bag_delete_items { type = (int)kind, indexs = { slot } });
        RaiseCountChanged(kind, item);
        return item;
    }

    /// <summary>Sends one whole container.</summary>
    public void SendAll(BagKind kind)
    {
        var message = new gs2c_bag_items { type = (int)kind };
        message.items.AddRange(_slots[kind].Values);
        Send(message);
    }

    /// <summary>Fills stacks first, then free cells. The caller has checked the room.</summary>
    internal void Add(Goods goods)
    {
        var kind = KindOf(goods.Id);
        int limit = StackLimit(goods.Id), left = goods.Count;
        foreach (var stack in StacksOf(goods.Id).Where(item => item.bind == goods.Bind && item.count < limit).ToArray())
        {
            int added = Math.Min(left, limit - stack.count);
            SetCount(kind, stack, stack.count + added);
            left -= added;
            if (left == 0)
                return;
        }
        for (; left > 0; left -= limit)
            Put(kind, FreeSlots(kind).First(), NewItem(goods with { Count = Math.Min(left, limit) }));
    }

    /// <summary>Takes bound stacks first, and last a piece on which the player has worked. The caller has checked the count.</summary>
    internal void Remove(int id, int count)
    {
        foreach (var stack in StacksOf(id).OrderBy(IsWorkedOn).ThenByDescending(item => item.bind).ToArray())
        {
            int taken = Math.Min(count, stack.count);
            SetCount(KindOf(id), stack, stack.count - taken);
            count -= taken;
            if (count == 0)
                return;
        }
    }

    IEnumerable<item_info> StacksOf(int id) => _slots[KindOf(id)].Values.Where(item => item.item_id == id);

    /// <summary>It has stars, rerolled attributes, luck or a stored value.</summary>
    static bool IsWorkedOn(item_info item) => item.rise_star > 0 || item.rand.Count > 0 || item.lucky > 0;

    void RaiseCountChanged(BagKind kind, item_info item)
    {
        if (kind != BagKind.Warehouse)
            CountChanged?.Invoke(item.item_id);
    }
}
