namespace Willowgate;

/// <summary>Buying further cells of bag and warehouse.</summary>
public sealed class CellPurchase : RoleStore<CellPurchase>
{
    const int BagCells = 0, WarehouseCells = 1;
    const int AllOpenText = 800017, BagRowText = 902301, WarehouseText = 902300;

    /// <summary>The next seven cells: free from their level on, for gold before.</summary>
    public async void OfferBagRow()
    {
        int open = ItemManager.instance.CurGridNum;
        if (open >= Helpers.MaxPackage)
        {
            UIMessageNew.AddString(Helpers.Language(AllOpenText));
            return;
        }
        int row = Math.Max(open - ItemManager.initGridNum, 0) / ItemManager.openLockGridNum;
        int price = EntryOf(Helpers.instance.openBagGold, row), level = EntryOf(Helpers.instance.openBagLv, row);

        // A row that has opened meanwhile must not make this answer buy the next one.
        if (!await IStage.Current.Confirm(ItemUse.Text(BagRowText, price, level)) || ItemManager.instance.CurGridNum != open)
            return;
        if (Helpers.level < level && Helpers.playerData.m_gold < price)
            UIHelper.ShowNoMoney(Currency_Type.Gold, price);
        else
            Buy(BagCells);
    }

    public async void OfferWarehouseCells()
    {
        if (await IStage.Current.Confirm(Helpers.Language(WarehouseText)))
            Buy(WarehouseCells);
    }

    static int EntryOf(IReadOnlyList<int> list, int row) => list.Count == 0 ? 0 : list[Math.Min(row, list.Count - 1)];

    static void Buy(int type)
    {
        if (!SentRequests.IsBlocked(sent => sent is c2gs_open_bag request && request.type == type))
            ItemManager.ReqOpenGrid(type);
    }
}
