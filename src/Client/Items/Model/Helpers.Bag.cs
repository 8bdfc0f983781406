namespace Willowgate;

/// <summary>Whether rewards fit into the bag. With `tip`, the player is told when they do not.</summary>
public partial class Helpers
{
    const int BagFullText = 10071, BothBagsFullText = 70034;

    public List<long> equipNum => [.. EquipMents.instance.Worn.Select(item => item.ID)];

    public static int GetPileNumber(int itemId) =>
        itemId <= ItemManager.LastCurrency ? 0 : ItemManager.instance.GetPackageIDItemNum(itemId);

    public static bool TypeBagIsFull(int itemId, int neededCells, ITEM_TYPE type, bool tip)
    {
        if (ItemDefManager.GetDataByID(itemId) is null or { m_type: (int)ITEM_TYPE.COIN_ITEM })
            return false;
        var bags = ItemManager.instance;
        bool isFull = bags.CurGridNum - bags.ItemCount(type) < neededCells && bags.IsTackFull(itemId, neededCells);
        if (isFull && tip)
            bags.RemindOfFullBag(type);
        return TellIf(isFull, tip, BagFullText);
    }

    public static bool BagIsFull(PropData reward, bool tip) => BagIsFull([reward], tip);

    public static bool BagIsFull(IEnumerable<PropData> rewards, bool tip)
    {
        int neededCells = 0;
        foreach (var reward in rewards)
        {
            if (reward.def is not { m_put_in_bag: 1 } row)
                continue;
            neededCells += row.m_overlaycnt == 1 ? reward.number : 1;
            if (TypeBagIsFull(row.m_id, neededCells, (ITEM_TYPE)row.m_type, tip))
                return true;
        }
        return false;
    }

    public static bool BagIsFullAll(bool tip)
    {
        var bags = ItemManager.instance;
        return TellIf(bags.Equipment.UsedCells >= bags.CurGridNum && bags.Materials.UsedCells >= bags.CurGridNum, tip, BothBagsFullText);
    }

    /// <summary>For a reward that the server has refused with a code alone. It may need a new cell where the client saw room on a stack.
    /// Where the code does not say so, a full bag is the likely reason.</summary>
    public static void TellRewardRefused(int code = 0)
    {
        var bags = ItemManager.instance;
        bool lacksRoom = code == (int)PrizeResult.NoRoom
            || bags.Equipment.UsedCells >= bags.CurGridNum || bags.Materials.UsedCells >= bags.CurGridNum;
        UIMessageNew.AddString(lacksRoom ? Language(BagFullText) : "领取失败，请确认已满足领取条件");
    }

    /// <summary>A task's rewards for the hero's career.</summary>
    public static List<PropData> GetRewardPropDataList(TaskDef task)
    {
        string ofCareer = PlayerInfo.m_career switch
        {
            CommonEnum.Career_Type.Warrior => task.m_zhanshiawarditems,
            CommonEnum.Career_Type.Master => task.m_fashiawarditems,
            CommonEnum.Career_Type.Taoist => task.m_daoshiawarditems,
            _ => "",
        };
        return [.. Cells.Numbers($"{task.m_awardItems};{ofCareer}").Where(entry => entry.Length == 3)
            .Select(entry => new PropData(entry[0], entry[1], entry[2]))];
    }

    /// <summary>The higher detail type first, then the fewer stars.</summary>
    public static int Compare(Item first, Item second) =>
        first.detailtype == second.detailtype ? first.Level.CompareTo(second.Level) : second.detailtype.CompareTo(first.detailtype);

    static bool TellIf(bool isFull, bool tip, int text)
    {
        if (isFull && tip)
            UIEventManager.instance.OnEvent(UIEventEnum.NewMessage, Language(text));
        return isFull;
    }
}
