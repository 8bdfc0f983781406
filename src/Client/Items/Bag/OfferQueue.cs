namespace Willowgate;

/// <summary>Items that wait to be offered to the player, one after another. Only their instance ids are kept: the server may
/// replace the item by a larger stack.</summary>
public sealed class OfferQueue
{
    readonly List<long> _ids = [];

    /// <summary>The first item may be another one.</summary>
    public Action? Changed;

    public bool IsEmpty => _ids.Count == 0;

    /// <summary>Of items that count as the same, only the stronger one waits.</summary>
    public void Add(Item item, Predicate<Item> isSame)
    {
        int index = _ids.FindIndex(id => Find(id) is { } waiting && isSame(waiting));
        if (index < 0)
            _ids.Add(item.ID);
        else if (Find(_ids[index])!.Fighting < item.Fighting)
            _ids[index] = item.ID;
        Changed?.Invoke();
    }

    /// <summary>The first item, after those that have left the bag or are no longer offered were dropped.</summary>
    public Item? First(Predicate<Item> isOffered)
    {
        for (; !IsEmpty; DropFirst())
            if (Find(_ids[0]) is { } item && isOffered(item))
                return item;
        return null;
    }

    public void DropFirst() => _ids.RemoveAt(0);
    public void Clear() => _ids.Clear();

    static Item? Find(long id) => ItemManager.instance.GetPackageItemByID(id);
}

/// <summary>The role's two queues: better equipment, and new items that can be used at once.</summary>
public sealed class Offers : RoleStore<Offers>
{
    /// <summary>Equipment that the player has refused, and what he wore in its place. No later gain
    /// brings it back while he wears that.</summary>
    readonly HashSet<(long Refused, long Worn)> _refusals = [];

    public OfferQueue Equipment { get; } = new();
    public OfferQueue Usable { get; } = new();

    /// <summary>One of a skill book or title is enough.</summary>
    public static bool IsUsedSingly(Item item) => (ItemUse_Type)item.UseType is ItemUse_Type.SkillBook or ItemUse_Type.Title;

    public static void OfferBetterEquipment()
    {
        if (GainNews.Postpone(OfferBetterEquipment))
            return;
        var better = ItemManager.instance.betterItemDic.Values.Where(EquipmentOfferCard.IsBetter);
        foreach (var item in better.Where(item => !instance._refusals.Contains(Choice(item))).ToArray())
            instance.Equipment.Add(item, waiting => waiting.Equipment == item.Equipment);
        if (!instance.Equipment.IsEmpty)
            UIManager.instance.OpenUI<UIEquipmentTips>();
    }

    public void Refuse(Item equipment) => _refusals.Add(Choice(equipment));

    public static void OfferUse(Item item)
    {
        if (GainNews.Postpone(() => OfferUse(item)))
            return;
        instance.Usable.Add(item, waiting => waiting.ID == item.ID || (IsUsedSingly(item) && Teaches(waiting) == Teaches(item)));
        UIManager.instance.OpenUI<UISkillTips>();
    }

    static (long Offered, long Worn) Choice(Item item) => (item.ID, EquipMents.instance.GetEquipMentItem(item.Equipment)?.ID ?? 0);

    static (int UseType, int Subject) Teaches(Item item) =>
        (item.UseType, item.UseType == (int)ItemUse_Type.SkillBook ? item.Param1 / 10 : item.Param1);
}
