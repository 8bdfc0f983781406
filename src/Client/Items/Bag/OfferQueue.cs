namespace Willowgate;

/// Items that wait to be offered to the player, one after another.
public sealed class OfferQueue
{
    readonly List<Item> _items = [];

    /// The first item may be another one.
    public Action? Changed;

    public Item? First => _items.FirstOrDefault();

    /// Of items that count as the same, only the stronger one waits.
    public void Add(Item item, Predicate<Item> isSame)
    {
        int index = _items.FindIndex(isSame);
        if (index < 0)
            _items.Add(item);
        else if (_items[index].Fighting < item.Fighting)
            _items[index] = item;
        Changed?.Invoke();
    }

    public void DropFirst() => _items.RemoveAt(0);
    public void Clear() => _items.Clear();
}

/// The role's two queues: better equipment, and new items that can be used at once.
public sealed class Offers : RoleStore<Offers>
{
    const int SkillBook = 2, Title = 25;

    public OfferQueue Equipment { get; } = new();
    public OfferQueue Usable { get; } = new();

    /// One of a skill book or title is enough.
    public static bool IsUsedSingly(Item item) => item.UseType is SkillBook or Title;

    public static void OfferBetterEquipment()
    {
        if (GainNews.Postpone(OfferBetterEquipment))
            return;
        foreach (var item in ItemManager.instance.betterItemDic.Values.Where(EquipmentOfferCard.IsBetter).ToArray())
            instance.Equipment.Add(item, waiting => waiting.Equipment == item.Equipment);
        if (instance.Equipment.First is not null)
            UIManager.instance.OpenUI<UIEquipmentTips>();
    }

    public static void OfferUse(Item item)
    {
        if (GainNews.Postpone(() => OfferUse(item)))
            return;
        instance.Usable.Add(item, waiting => waiting.ID == item.ID || (IsUsedSingly(item) && Teaches(waiting) == Teaches(item)));
        UIManager.instance.OpenUI<UISkillTips>();
    }

    static (int UseType, int Subject) Teaches(Item item) => (item.UseType, item.UseType == SkillBook ? item.Param1 / 10 : item.Param1);
}
