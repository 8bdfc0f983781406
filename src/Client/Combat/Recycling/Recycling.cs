using System.Globalization;

namespace Willowgate;

/// <summary>Which of the bag's items are recycled or decomposed, and what they bring.</summary>
public static class Recycling
{
    const int EmptyBagText = 10096, StarsText = 90050;

    static ItemManager Bags => ItemManager.instance;

    /// <summary>The role's switch for automatic recycling. All roles of the account share one text: "role,1|role,0".</summary>
    public static bool IsAutomatic
    {
        get => GetData(LocallySaveFile.instance.IsOpenAutoResyscleStr).GetValueOrDefault(Helpers.PlayerInfo.m_ID);
        set
        {
            var switches = GetData(LocallySaveFile.instance.IsOpenAutoResyscleStr);
            switches[Helpers.PlayerInfo.m_ID] = value;
            LocallySaveFile.instance.IsOpenAutoResyscleStr = SaveData(switches);
            LocallySaveFile.instance.Save();
        }
    }

    public static bool MayBeAutomatic =>
        Helpers.PlayerInfo.m_vipLevel >= 1 && VipDefManager.GetDataByID(Helpers.PlayerInfo.m_vipLevel)?.m_autoRecover == 1;

    /// <summary>Damaged entries are skipped.</summary>
    public static Dictionary<long, bool> GetData(string text)
    {
        Dictionary<long, bool> switches = [];
        foreach (string entry in text.Split('|'))
            if (entry.Split(',') is [var first, var state] && long.TryParse(first, CultureInfo.InvariantCulture, out long role))
                switches[role] = state == "1";
        return switches;
    }

    public static string SaveData(Dictionary<long, bool> switches) =>
        string.Join('|', switches.Select(static role => $"{role.Key},{(role.Value ? 1 : 0)}"));

    /// <summary>The bag's items that are on a list and can be recycled, the last first.</summary>
    public static List<Item> Choose(List<int> marked) =>
    [
        .. Bags.Materials.CellItems.Concat(Bags.Equipment.CellItems).Reverse()
            .Where(item => item.Number > 0 && marked.Contains(item.ItemID) && Equip_recoverDefManager.GetDataByID(item.ItemID) is not null),
    ];

    /// <summary>The sum of each currency, with a bonus in percent.</summary>
    public static List<(Currency_Type Currency, long Amount)> Proceeds(IEnumerable<Item> items, int bonus)
    {
        OrderedDictionary<int, long> sums = [];
        foreach (var item in items)
            if (Cells.Numbers(Equip_recoverDefManager.GetDataByID(item.ItemID)?.m_item_id ?? "", least: 2)
                is [[var currency, > 0 and var amount, ..], ..])
                sums[currency] = sums.GetValueOrDefault(currency) + (long)amount * item.Number;
        return [.. sums.Select(sum => ((Currency_Type)sum.Key, sum.Value + sum.Value * bonus / 100))];
    }

    /// <summary>Sells what is marked, except starred gear, what is better than the worn, and what is being
    /// moved. False when nothing was sent.</summary>
    public static bool SellAutomatically()
    {
        if (SystemSettingManager.instance.dic_autoResyc is not { Count: > 0 } marked || !IsAutomatic)
            return false;
        var items = Choose(marked).FindAll(static item =>
            item.EquipStart < 1 && Bags.CheckEquipByItem(item) == ItemManager.NotBetter && !ItemActions.IsBeingMoved(item));
        ItemActions.Sell(items);
        return items.Count > 0;
    }

    public static void SellByHand() =>
        TakeMarked(SystemSettingManager.instance.dic_autoResyc, Helpers.Language(EmptyBagText), ItemActions.Sell);

    public static void DecomposeByHand() =>
        TakeMarked(SystemSettingManager.instance.dic_autoDeco, "请先选出要分解的装备", ItemActions.Decompose);

    /// <summary>Takes all that is marked. The player is asked about starred gear; "cancel" keeps it and takes the rest.</summary>
    static void TakeMarked(List<int> marked, string nothingText, Action<IEnumerable<Item>> take)
    {
        var items = Choose(marked);
        if (items.Count == 0)
            UIMessageNew.AddString(nothingText);
        else if (items.Exists(static item => item.EquipStart > 0))
            UIHelper.ShowHintOkCancal(Helpers.Language(StarsText), () => Answer(items.Where(static item => item.EquipStart < 1)), () =>
                Answer(items));
        else
            take(items);

        void Answer(IEnumerable<Item> taken)
        {
            UIManager.instance.CloseUI<UICommonHint>();
            take(taken);
        }
    }
}
