namespace Willowgate;

/// <summary>Asks for the rows of bag cells that the hero's level has made free.</summary>
public sealed class FreeBagRows : RoleStore<FreeBagRows>
{
    /// <summary>Rows that were asked for and have not come yet. Asking for one of them again would buy the next row for gold.</summary>
    int _underWay;

    public FreeBagRows()
    {
        Listen(UIEventEnum.BagCellsOpened, OnOpened);
        Listen(UIEventEnum.Reconnected, () =>
        {
            _underWay = 0;
            AskAt(Helpers.level);
        });
    }

    public void AskAt(int level)
    {
        // The server may repeat his level before the cells that it has opened.
        if (ClientSession.IsRestoring)
            return;
        var levels = Helpers.instance.openBagLv;
        int open = Math.Max(ItemManager.instance.CurGridNum - ItemManager.initGridNum, 0) / ItemManager.openLockGridNum;
        for (int row = open + _underWay; row < levels.Count && levels[row] <= level; row++)
        {
            _underWay++;
            ItemManager.ReqOpenGrid(0);
        }
    }

    void OnOpened(int cells) => _underWay = Math.Max(_underWay - cells / ItemManager.openLockGridNum, 0);
}
