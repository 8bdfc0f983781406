namespace Willowgate;

/// <summary>A line of a tip: a name and its value, or one text across the width.</summary>
public readonly record struct TipLine(string Name, string Value = "");

/// <summary>What a tip says about an item, as sections of lines.</summary>
public static class ItemTipText
{
    const string Green = "[03ff21]", Gold = "[FFE27A]";

    static readonly DateTimeOffset s_itemEpoch = new(2015, 1, 1, 0, 0, 0, TimeSpan.FromHours(8));
    static readonly string[] s_sources = ["", "系统制造", "合成", "掉落"];
    static readonly int[] s_timedDetails = [1, 3, 4, 9];

    /// <summary>An item that is only shown tells how long it would last, an owned one how long it has left, a stored one neither.</summary>
    public static List<List<TipLine>> Sections(Item item, ShowGoodTipsType mode, bool showsSource)
    {
        var rerolled = Lines(lines => Item.GetAttrDes(item.RandBaptizeAttribute, lines)).Select(line => line.Name).ToHashSet();
        List<List<TipLine>> sections =
        [
            [
                .. Lines(lines => Item.GetAttrDes(item.BaseAttribute, lines))
                .Select(line => rerolled.Contains(line.Name) ? InGreen(line) : line),
                .. Lines(lines => Item.GetAttrDes(item.RandomAttribute, lines)).Select(InGreen),
            ],
            [
                .. Lines(lines => Item.GetAttrDes(item.SkillAttribute, lines)).Select(InGreen),
                .. Lines(lines => Item.GetAttrDes(item.SpecailAttribute, lines)).Select(InGreen),
            ],
            Stars(item),
            item.Description.Length > 0 ? [new(item.Description)] : [],
            [.. Values(item, mode)],
            showsSource && item is { HasEquipmentTip: true, ID: not 0 } ? [.. Source(item)] : [],
        ];
        sections.RemoveAll(section => section.Count == 0);
        return sections;
    }

    /// <summary>Items count their time from 2015. Null for a time that is no date.</summary>
    public static DateTime? GetTime(long seconds) =>
        seconds >= 0 && seconds < (DateTimeOffset.MaxValue.AddDays(-2) - s_itemEpoch).TotalSeconds
            ? s_itemEpoch.AddSeconds(seconds).LocalDateTime
            : null;

    public static string GetDateTime(long seconds) => $"{GetTime(seconds):yyyy/MM/dd HH:mm:ss}";

    /// <summary>What recycling gives in money: the first currency in the item's row of `Equip_recoverDef`.</summary>
    public static (int Currency, int Amount)? RecycleYield(int itemId) =>
        Array.Find(Cells.Numbers(Equip_recoverDefManager.GetDataByID(itemId)?.m_item_id ?? "", least: 2), entry =>
            entry[0] <= ItemManager.LastCurrency)
            is [var currency, >= 1 and var amount, ..] ? (currency, amount) : null;

    static List<TipLine> Stars(Item item) => item.EquipStart <= 0 ? [] :
    [
        new(Gold + new string('★', Math.Min(item.EquipStart, 15))),
        .. Lines(lines => Item.GetAttrDes(item.StartAttribute, lines)),
        .. item.startSkillAttr.Select(text => new TipLine(text)),
    ];

    static IEnumerable<TipLine> Values(Item item, ShowGoodTipsType mode)
    {
        if (item.IsStoredValue)
            yield return new("已积蓄", $"{item.LuckValue}/{item.Param1}");
        if (item.IsEquipment && s_timedDetails.Contains(item.detailtype) && mode != ShowGoodTipsType.storage)
        {
            bool isOnlyShown = mode == ShowGoodTipsType.SHOW_OTHER;
            long seconds = isOnlyShown ? item.info!.m_time : Math.Max(item.ExpireTime - Helpers.serverTime, 0);
            yield return new(isOnlyShown ? "有效期" : "剩余时间", Markup.Strip(TimeUtility.TimeToChineseString(seconds)) + " ");
        }
        if (item.SellValue != 0)
            yield return new("出售价格", Money(item.SellType, item.SellValue));
        if (RecycleYield(item.ItemID) is var (currency, amount))
            yield return new("回收可得", Money(currency, amount));
    }

    static IEnumerable<TipLine> Source(Item item)
    {
        TipLine[] lines =
        [
            new("来源", item.source is > 0 and < 4 ? s_sources[item.source] : ""),
            new("获得者", Markup.Literal(item.roleName)),
            new("地点", MapconfigDefManager.GetDataByID((int)item.mapId)?.m_mapName ?? ""),
            new("时间", GetDateTime(item.createTime)),
        ];
        return lines.Where(line => line.Value.Length > 0);
    }

    static string Money(int currency, int amount) => $"{Gold}{amount}[-] {ItemManager.GetMoneyNameByType((Currency_Type)currency)}";

    static TipLine InGreen(TipLine line) => new(Green + line.Name, line.Value.Length > 0 ? Green + line.Value : "");

    static IEnumerable<TipLine> Lines(Action<List<string>> describe)
    {
        List<string> lines = [];
        describe(lines);
        return lines.Select(line => line.Split(':', 2)).Select(parts => new TipLine(parts[0], parts.ElementAtOrDefault(1) ?? ""));
    }
}
