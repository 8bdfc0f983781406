using Willowgate.PracticeServer;

namespace Willowgate.Tests.Items;

/// <summary>Random actions through the bag's windows; after each, client and server must agree.</summary>
public sealed class BagRoadTests : InGame
{
    const int Actions = 2000, Cells = 42;

    static readonly int[] s_gifts = [20001, 20011, 20205, 20113, 20104, 21100, 21104, 10211, 10111, 10221];

    readonly Random _random = new(2024);
    readonly Dictionary<int, int> _counted = [];

    bool _showsEquipment;

    static ItemManager Bags => ItemManager.instance;

    ItemBag ShownBag => _showsEquipment ? Bags.Equipment : Bags.Materials;

    [Fact]
    public void Client_and_server_agree_after_every_action()
    {
        Enter(SampleRole.New);
        Command("task none");
        foreach (var item in Bags.Materials.Items.Concat(Bags.Equipment.Items))
            Count(item.ItemID, item.Number);
        UIEventEnum.ItemCountChanged.Subscribe(Count);
        Open<UIPlayerBag>();
        Press("UIPlayerBag/tabs/items");

        Action[] actions = [Gift, Gift, Gift, Sort, SwitchTab, Swap, WearOrUse, TakeOff, Sell, Split, UseMany, SwitchWarehouse, TakeOut, MoveOnQuickBar];
        for (int i = 0; i < Actions; i++)
        {
            actions[_random.Next(actions.Length)]();
            foreach (string window in (string[])[nameof(UIGoodsTips), nameof(UIEquipmentTips), nameof(UISkillTips)])
                UIManager.instance.CloseUI(window);
            Flush();
            Assert.Equal(OnServer(Holdings), Holdings());
            Assert.All(_counted, count => Assert.Equal(Bags.GetPackageIDItemNum(count.Key), count.Value));
        }
        int[] sent =
        [
            Sent<c2gs_bag_sell_items>().Count, Sent<c2gs_use_item>().Count, Sent<c2gs_split_item_to_bag>().Count, Sent<c2gs_exchange_bag_item>().Count,
            Sent<c2gs_equip_item>().Count, Sent<c2gs_bag_to_warehouse>().Count, Sent<c2gs_warehouse_to_bag>().Count, Sent<c2gs_exchang_special_item>().Count,
        ];
        Assert.All(sent, count => Assert.InRange(count, 10, Actions));
    }

    void Count(int id, int difference) => _counted[id] = _counted.GetValueOrDefault(id) + difference;

    static string Holdings(Session session) => Describe(
        [.. Enum.GetValues<BagKind>().Select(kind => session.Of<Bag>()[kind].Values), session.Of<WornItems>().Items],
        item => (item.index, item.id, item.item_id, item.count));

    static string Holdings() => Describe(
        [Bags.Materials.Items, Bags.WarehouseItems, Bags.Equipment.Items, EquipMents.instance.Worn],
        item => (item.PackagePos, item.ID, item.ItemID, item.Number));

    static string Describe<T>(IEnumerable<T>[] places, Func<T, (int, long, int, int)> facts) =>
        string.Join('\n', places.Select(items => string.Join(' ', items.Select(facts).Order())));

    static string CellAt(int slot) => $"UIPlayerBag/m_EquipItem#{slot + 1}";

    Item? Any(Func<Item, bool>? fits = null) =>
        ShownBag.CellItems.Where(fits ?? (_ => true)).ToArray() is { Length: > 0 } items ? items[_random.Next(items.Length)] : null;

    void Gift()
    {
        int id = s_gifts[_random.Next(s_gifts.Length)];
        var goods = new Goods(id, Bag.StackLimit(id) == 1 ? 1 : _random.Next(1, 9), _random.Next(2));
        OnServer(session => session.Give(goods));
        Flush();
    }

    void Sort()
    {
        ItemActions.Sort(_showsEquipment ? BagType.Equipment : BagType.Materials);
        Flush();
    }

    void SwitchTab()
    {
        _showsEquipment = !_showsEquipment;
        Press(_showsEquipment ? "UIPlayerBag/tabs/first" : "UIPlayerBag/tabs/items");
    }

    void SwitchWarehouse() => Press("UIPlayerBag/storage");

    void Swap()
    {
        if (Any() is { } item)
            Drag(CellAt(item.PackagePos), CellAt((item.PackagePos + _random.Next(1, Cells)) % Cells));
    }

    /// <summary>Stores the item while the warehouse is shown.</summary>
    void WearOrUse()
    {
        if (Any() is { } item)
            DoubleClick(CellAt(item.PackagePos));
    }

    void TakeOff()
    {
        if (EquipMents.instance.Worn.FirstOrDefault() is { } item)
            ItemActions.Unequip(item);
        Flush();
    }

    void TakeOut()
    {
        if (Sees("UIPlayerBag/m_warehouse") && Bags.WarehouseItems.Count > 0)
            DoubleClick($"UIPlayerBag/m_warehouse/cell#{_random.Next(Bags.WarehouseItems.Count) + 1}");
    }

    void MoveOnQuickBar()
    {
        int index = _random.Next(ItemActions.QuickSlots);
        if (_random.Next(2) == 0 && Bags.GetItem(Helpers.MaxPackage + index) is { } onBar)
            ItemActions.TakeOffQuickBar(onBar);
        else if (Any(item => item.CanQuickUse == 1) is { } item)
            ItemActions.PutOnQuickBar(item, index);
        Flush();
    }

    void Sell() => AskAndAnswer(Any(), "出售", "UICommonHint/确定");
    void Split() => AskAndAnswer(Any(item => item.Number > 1), "拆分", "UIGoodsTips/yes");
    void UseMany() => AskAndAnswer(Any(item => item is { ItemID: 20205, Number: > 1 }), "批量使用", "UIGoodsTips/yes");

    /// <summary>The bag changes between the question and its answer; no other stack than the chosen one may shrink.</summary>
    void AskAndAnswer(Item? chosen, string button, string answer)
    {
        if (chosen is null)
            return;
        Press(CellAt(chosen.PackagePos));
        Press($"UIGoodsTips/{button}");
        Gift();
        if (_random.Next(2) == 0)
            Sort();
        UIManager.instance.CloseUI<UIEquipmentTips>();
        var before = ShownBag.Items.ToDictionary(item => item.ID, item => item.Number);
        Press(answer);
        var shrunk = before.Where(stack => (Bags.GetPackageItemByID(stack.Key)?.Number ?? 0) < stack.Value).Select(stack => stack.Key).ToList();
        Assert.All(shrunk, id => Assert.Equal(chosen.ID, id));
        // A full bag refuses a split.
        if (before.ContainsKey(chosen.ID) && button != "拆分")
            Assert.NotEmpty(shrunk);
    }
}
