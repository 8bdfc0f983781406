namespace Willowgate;

/// <summary>What the role has.</summary>
public sealed partial class ItemManager
{
    /// <summary>Item ids up to this one stand for currencies.</summary>
    public const int LastCurrency = 5;

    public Item? GetItem(int slot) => Materials[slot];
    public Item? GetEquip(int slot) => Equipment[slot];

    /// <summary>The used cells of the bag into which that kind goes.</summary>
    public int ItemCount(ITEM_TYPE kind) => BagOf(kind).UsedCells;

    public List<Item> GetPackageTypeItem(ITEM_TYPE kind) => [.. BagOf(kind).CellItems.Where(item => item.GetItemType == kind)];

    public List<Item> GetPackageTypeItem(ITEM_TYPE kind, ITEM_DETAIL_TYPE detail) =>
        [.. Materials.CellItems.Where(item => item.GetItemType == kind && item.detailtype == (int)detail)];

    public void GetPackageItems(List<Item> into)
    {
        into.Clear();
        into.AddRange(Materials.CellItems);
    }

    /// <summary>All stacks of an item id, also those on the quick bar.</summary>
    public List<Item> GetPackageIDItem(int itemId) => [.. StacksOf(itemId)];

    /// <summary>The stack to use from.</summary>
    public Item? GetPackageItemByConID(int itemId) => LastInCell(StacksOf(itemId));

    /// <summary>The slot of the stack in the material bag to use from, a bound one first; -1 when there is none.</summary>
    public int GetItemByItemId(int itemId)
    {
        var stacks = Materials.Items.Where(item => item.ItemID == itemId).ToList();
        return (stacks.Find(static item => item.Bind == 1) ?? LastInCell(stacks))?.PackagePos ?? -1;
    }

    public Item? GetPackageItemByID(long instanceId) =>
        Materials.Items.Concat(Equipment.Items).FirstOrDefault(item => item.ID == instanceId);

    /// <summary>It lies in a bag or in the warehouse.</summary>
    public bool IsMyItem(long instanceId) => GetPackageItemByID(instanceId) is not null || _warehouse.Exists(item => item.ID == instanceId);

    /// <summary>How much of an item or currency the role has, bound or not.</summary>
    public int GetPackageIDItemNum(int itemId, int bind = 0) =>
        itemId <= LastCurrency ? GetMonneyNumberByType((Currency_Type)itemId) : BagOfItem(itemId)?.CountOf(itemId) ?? 0;

    /// <summary>The same with what is worn.</summary>
    public int GetPackageIDItemNumInTask(int itemId, int bind = 0) =>
        GetPackageIDItemNum(itemId, bind) + EquipMents.instance.Worn.Count(item => item.ItemID == itemId);

    public bool HaveStarEquit(int itemId) => Equipment.Items.Any(item => item.ItemID == itemId && item.EquipStart > 0);

    /// <summary>False when one of the item's stacks has room for so many more.</summary>
    public bool IsTackFull(int itemId, int needed) =>
        !StacksOf(itemId).Any(stack => !stack.IsEquipment && stack.Overlaycnt >= 2 && stack.Overlaycnt >= (long)needed + stack.Number);

    public int GetMonneyNumberByType(Currency_Type type) => type switch
    {
        Currency_Type.Coin => Helpers.playerData.m_coin,
        Currency_Type.Gold => Helpers.playerData.m_gold,
        Currency_Type.yinliang => Helpers.playerData.m_yinliang,
        _ => 0,
    };

    /// <summary>In the atlas Items.</summary>
    public static string GetMonneySpriteByType(Currency_Type type) =>
        type switch { Currency_Type.Coin => "2", Currency_Type.Gold => "1", _ => "5" };

    public static string GetMoneyNameByType(Currency_Type type) =>
        type switch { Currency_Type.Coin => "金币", Currency_Type.Gold => "元宝", Currency_Type.yinliang => "银两", _ => $"{type}" };

    ItemBag? BagOfItem(int itemId) => ItemDefManager.GetDataByID(itemId) is { } row ? BagOf((ITEM_TYPE)row.m_type) : null;

    /// <summary>One on the quick bar only when there is no other: the player has put it there for himself.</summary>
    static Item? LastInCell(IEnumerable<Item> stacks) =>
        stacks.LastOrDefault(static item => ItemBag.IsCell(item.PackagePos)) ?? stacks.LastOrDefault();

    IEnumerable<Item> StacksOf(int itemId) =>
        BagOfItem(itemId) is { } bag && bag.CountOf(itemId) > 0 ? bag.Items.Where(item => item.ItemID == itemId) : [];
}

/// <summary>The hero, for the checks of cost and condition cells.</summary>
sealed class HeroFacts : IPlayerFacts
{
    public int Level => Helpers.level;
    public int ReinLevel => Helpers.PlayerInfo.m_reinLev;
    public int VipLevel => Helpers.playerData.m_vipLevel;
    public int ServiceOpenDays => Helpers.instance.ServiceOpenDays;

    public long Held(int itemOrCurrency) => ItemManager.instance.GetPackageIDItemNum(itemOrCurrency);
    public bool HoldsStarred(int item) => ItemManager.instance.HaveStarEquit(item);
}
