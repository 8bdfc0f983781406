namespace Willowgate;

/// The items of one bag by slot, with a count for each item id. Slots from `Helpers.MaxPackage` on are the quick bar.
public sealed class ItemBag
{
    readonly SortedDictionary<int, Item> _slots = [];
    readonly Dictionary<int, long> _counts = [];

    /// In the order of their slots.
    public IEnumerable<Item> Items => _slots.Values;

    /// Those that are not on the quick bar.
    public IEnumerable<Item> CellItems => Items.Where(item => IsCell(item.PackagePos));
    public int UsedCells { get; private set; }

    public Item? this[int slot] => _slots.GetValueOrDefault(slot);

    public static bool IsCell(int slot) => slot < Helpers.MaxPackage;

    public int CountOf(int itemId) => (int)Math.Min(_counts.GetValueOrDefault(itemId), int.MaxValue);

    /// Puts the item into its slot, and returns what was there.
    public Item? Put(Item item)
    {
        var before = Remove(item.PackagePos);
        _slots[item.PackagePos] = item;
        Count(item, 1);
        return before;
    }

    public Item? Remove(int slot)
    {
        if (_slots.Remove(slot, out var item))
            Count(item, -1);
        return item;
    }

    /// Returns by how much the item's count has changed.
    public int Change(Item item, change_value change)
    {
        int difference = item.ItemChangeValue(change);
        _counts[item.ItemID] += difference;
        return difference;
    }

    public void Clear()
    {
        _slots.Clear();
        _counts.Clear();
        UsedCells = 0;
    }

    void Count(Item item, int sign)
    {
        _counts[item.ItemID] = _counts.GetValueOrDefault(item.ItemID) + (long)sign * item.Number;
        if (IsCell(item.PackagePos))
            UsedCells += sign;
    }
}
