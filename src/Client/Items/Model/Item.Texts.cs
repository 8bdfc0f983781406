namespace Willowgate;

/// <summary>Names of kinds and parts, and the lines that describe attributes.</summary>
public sealed partial class Item
{
    const int SummonKindText = 40100;

    static readonly (int Least, int Most)[] s_pairs = [(6, 7), (8, 9), (10, 11), (12, 36), (13, 37), (96, 97)];

    /// <summary>By `EquipPart`; "-" where a part has no name.</summary>
    static readonly string[] s_partNames =
    (
        "头盔 衣服 腰带 手镯 戒指 武器 盾牌 - - 靴子 项链 勋章 配饰 斗笠 宝珠 主印 辅印 鼠 牛 虎 兔 龙 蛇 马 羊 猴 鸡 狗 猪 - " +
        "麻痹戒指 护身戒指 复活戒指 时装 - 时装武器 治疗玉 魂玉 面甲 披风 银针 心决 金印 檀珠 银花簪 养心玉 金曜珠 黑檀石"
    ).Split(' ');

    public string GetItemTypeToString() => GetItemType switch
    {
        ITEM_TYPE.NORMAL_ITEM => "普通物品",
        ITEM_TYPE.GEM_ITEM => "宝石",
        ITEM_TYPE.EQUIP_ITEM => "装备",
        ITEM_TYPE.EXPEND_ITEM => "消耗物品",
        ITEM_TYPE.DRUG_ITEM => "药品",
        ITEM_TYPE.TASK_ITEM => "任务物品",
        ITEM_TYPE.CHEST_ITEM => "宝箱",
        ITEM_TYPE.COIN_ITEM or ITEM_TYPE.VALUE_ITEM or ITEM_TYPE.YUANBAO_ITEM => "货币",
        ITEM_TYPE.SUMMON_ITEM => Helpers.Language(SummonKindText),
        _ => "",
    };

    public static string GetEquipTypeName(int part) => s_partNames.ElementAtOrDefault(part) is { } name and not "-" ? name : "未知";

    public static string GetLevDes(Item item) => item.EquipLevel < 1 ? $"{item.UseLevel}级" : $"{item.EquipLevel}转";

    /// <summary>Red for another career than the hero's.</summary>
    public static string GetCareerDes(Item item) =>
        (item.UseCareer == 0 || item.UseCareer == (int)Helpers.PlayerInfo.m_career ? "" : "[FF0202]")
            + Helpers.instance.GetOccupationString(item.UseCareer);

    /// <summary>Appends "name:value" for each attribute. A minimum and its maximum share one line.</summary>
    public static void GetAttrDes(IReadOnlyDictionary<int, int> attributes, List<string> lines, string color1 = "", string color2 = "")
    {
        foreach (var (id, value) in attributes)
            AddLine(lines, id, value, attributes.GetValueOrDefault, color1, color2);
    }

    public static void GetAttrDes(List<SkillAttribute> attributes, List<string> lines)
    {
        foreach (var entry in attributes)
            if (!Willowgate.SkillAttribute.IsOfSkill(entry.attrID))
                AddLine(lines, entry.attrID, entry.val, id => GetAttrInList(attributes, id), "", "");
            else if (SkillLine(entry, ":") is var line && !lines.Contains(line))
                lines.Add(line);
    }

    /// <summary>The value of the first entry with that attribute; 0 when there is none.</summary>
    public static int GetAttrInList(List<SkillAttribute> attributes, int id) => attributes.Find(entry => entry.attrID == id).val;

    /// <summary>The minimum and maximum to which the attribute belongs, if it is one of such a pair.</summary>
    public static (int Least, int Most)? PairOf(int type) =>
        Array.Find(s_pairs, pair => pair.Least == type || pair.Most == type) is { Least: > 0 } found
        ? found
        : null;

    /// <summary>Whether the attribute is one of a minimum and maximum pair; if so, the pair's line.</summary>
    public static bool CheckAssemblyAttribute(int type, Func<int, int> valueOf, out string text)
    {
        var (least, most) = PairOf(type) ?? default;
        text = least == 0 ? "" : $"{AttributeName(least)}:{valueOf(least)}-{valueOf(most)}";
        return least != 0;
    }

    /// <summary>The first colour for the name, the second for the value.</summary>
    public static string SetAttrbuteColor(string text, string color1, string color2)
    {
        if (color1.Length == 0)
            return text;
        return color2.Length > 0 && text.Split(':') is [var name, var value, ..]
            ? $"[{color1}]{name}[-]:[{color2}]{value}[-]"
            : $"[{color1}]{text}";
    }

    /// <summary>An attribute that rerolling gives, "name:+value".</summary>
    public static string RerolledText(int attribute, int value, string separator = ":") =>
        $"{Helpers.instance.GetForgeAttributeStringByType(attribute)}{separator}+"
        + AttributeDefManager.GetPlayerAttributeVal(attribute, value);

    static void AddLine(List<string> lines, int id, int value, Func<int, int> valueOf, string color1, string color2)
    {
        if (AttributeDefManager.GetDataByID(id) is null)
            return;
        bool isPair = CheckAssemblyAttribute(id, valueOf, out string text);
        string line =
            SetAttrbuteColor(isPair ? text : $"{AttributeName(id)}:{AttributeDefManager.GetPlayerAttributeVal(id, value)}", color1, color2);
        if (!isPair || !lines.Contains(line))
            lines.Add(line);
    }

    internal static string SkillLine(SkillAttribute entry, string separator) =>
        SkillDefManager.GetDataByID(entry.skillID)?.m_name + AttributeName(entry.attrID) + separator
        + AttributeDefManager.GetPlayerAttributeVal(entry.attrID, entry.val);

    static string AttributeName(int id) => AttributeDefManager.GetDataByID(id)?.m_name ?? "";
}
