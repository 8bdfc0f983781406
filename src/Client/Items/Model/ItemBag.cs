namespace Willowgate;

/// <summary>The items of one bag by slot, with a count for each item id. Slots from `Helpers.MaxPackage` on are the quick bar.</summary>
public sealed class ItemBag
{
    readonly SortedDictionary<int, Item> _slots = [];
    readonly Dictionary<int, long> _counts = [];

    /// <summary>In the order of their slots.</summary>
    public IEnumerable<Item> Items => _slots.Values;

    /// <summary>Those that are not on the quick bar.</summary>
    public IEnumerable<Item> CellItems => Items.Where(item => IsCell(item.PackagePos));
    public int UsedCells { get; private set; }

    public Item? this[int slot] => _slots.GetValueOrDefault(slot);

    public static bool IsCell(int slot) => slot < Helpers.MaxPackage;

    public int CountOf(int itemId) => (int)Math.Min(_counts.GetValueOrDefault(itemId), int.MaxValue);

    /// <summary>Puts the item into its slot, and returns what was there.</summary>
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

    /// <summary>Returns by how much the item's count has changed.</summary>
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
