namespace Willowgate;

/// <summary>The warehouse beside the bag, the best quality first. While it is shown, a double click in the bag stores the item.</summary>
public sealed class characterWHousePanel : Component
{
    [Field] characterWHouseItem cell = null!;
    [Field] Label m_Num = null!;

    protected override void OnEnabled()
    {
        ListenLate(UIEventEnum.BagChanged, ShowBagList);
        UIPlayerBag.Beside = PackageLeftMenu.Menu_WHouse;
        ShowBagList();
    }

    protected override void OnDisabled() => UIPlayerBag.Beside = PackageLeftMenu.Menu_Character;

    void ShowBagList()
    {
        var bags = ItemManager.instance;
        var items = bags.WarehouseItems.OrderByDescending(item => item.Quality).ToList();
        int cells = Math.Max(Helpers.instance.MaxBoxNum, items.Count);
        for (int i = 0; i < cells; i++)
            Rows.Take(cell, i).SetData(items.ElementAtOrDefault(i), isLocked: i >= Math.Max(bags.CurBoxNum, items.Count));
        Rows.HideFrom(cell, cells);
        m_Num.Text = $"已存 {items.Count} 件　已开启 {bags.CurBoxNum}/{Helpers.instance.MaxBoxNum}";
    }
}

public sealed class characterWHouseItem : Component
{
    public void SetData(Item? item, bool isLocked)
    {
        var cell = Owner.Get<ItemCell>()!;
        cell.Clicked = OpenTip;
        cell.DoubleClicked = TakeOut;
        cell.Show(item);
        cell.IsLocked = isLocked;
    }

    static void OpenTip(ItemCell cell)
    {
        if (cell.IsLocked)
            CellPurchase.instance.OfferWarehouseCells();
        else if (cell.ClickedItem is { } item)
            UIGoodsTips.Open(item, ItemManager.instance.IsMyItem(item.ID) ? ShowGoodTipsType.storage : ShowGoodTipsType.SHOW_OTHER);
    }

    /// <summary>Unlike the tip's button, a double click on the wrong tab says nothing.</summary>
    static void TakeOut(ItemCell cell)
    {
        if (characterEquipPanel.IsShow(cell.Item!.GetItemType))
            ItemActions.TakeOut(cell.Item);
        Ui.EndDoubleClick();
    }

    /// <summary>Only into the tab that the bag shows.</summary>
    public static void TakeOut(Item item) => IfTabShows(item, ItemActions.TakeOut);

    /// <summary>Only what belongs to that tab; a drag from the quick bar may bring something else.</summary>
    public static void Store(Item item) => IfTabShows(item, ItemActions.Store);

    static void IfTabShows(Item item, Action<Item> move)
    {
        if (characterEquipPanel.IsShow(item.GetItemType))
            move(item);
        else
            UIMessageNew.AddString("背包类型不符");
    }
}
