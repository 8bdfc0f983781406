namespace Willowgate.PracticeServer;

/// <summary>Moving and sorting items, and what a new item carries.</summary>
public sealed partial class Bag
{
    public const int QuickSlots = 5;

    const int MadeBySystem = 1;

    /// <summary>An item's time of making counts seconds from here.</summary>
    static readonly DateTimeOffset s_itemEpoch = new(2015, 1, 1, 0, 0, 0, TimeSpan.FromHours(8));

    public static bool IsQuickSlot(int slot) => slot is >= FirstQuickSlot and < FirstQuickSlot + QuickSlots;

    /// <summary>The bag that a request names.</summary>
    public static BagKind KindOnWire(int type) => type == (int)BagKind.Equipment ? BagKind.Equipment : BagKind.Materials;

    public item_info? At(BagKind kind, int slot) => _slots[kind].GetValueOrDefault(slot);

    public int? FirstFreeSlot(BagKind kind) => FreeSlots(kind).Cast<int?>().FirstOrDefault();

    static partial void OnItemMade(item_info item)
    {
        if (item.type != EquipmentType)
            return;
        item.source = MadeBySystem;
        item.time = (long)(DateTimeOffset.UtcNow - s_itemEpoch).TotalSeconds;
        WornItems.RecountBase(item);
    }

    /// <summary>Swaps the contents of two slots, either of which may be empty. The caller tells the client.</summary>
    internal void Swap(BagKind kind, int first, int second)
    {
        var slots = _slots[kind];
        slots.Remove(first, out var one);
        slots.Remove(second, out var other);
        if (one is not null)
            slots[one.index = second] = one;
        if (other is not null)
            slots[other.index = first] = other;
    }

    /// <summary>Merges the stacks in the bag's cells and orders them, the best first. The quick bar stays as it is.</summary>
    internal void Sort(BagKind kind)
    {
        var slots = _slots[kind];
        var items = slots.Values.Where(item => item.index < FirstQuickSlot).ToList();
        items.ForEach(item => slots.Remove(item.index));
        foreach (var same in items.GroupBy(item => (item.item_id, item.bind)))
        {
            int left = same.Sum(item => item.count);
            foreach (var stack in same)
                left -= stack.count = Math.Min(left, StackLimit(stack.item_id));
        }
        int slot = 0;
        var ordered = items.Where(item => item.count > 0)
            .OrderByDescending(item => ItemDefManager.GetDataByID(item.item_id)?.m_quality).ThenBy(item => item.item_id);
        foreach (var item in ordered)
            slots[item.index = slot++] = item;
        SendAll(kind);
    }
}
