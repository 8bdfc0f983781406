namespace Willowgate;

public enum ITEM_TYPE
{
    NONE, NORMAL_ITEM, GEM_ITEM, EQUIP_ITEM, EXPEND_ITEM, DRUG_ITEM, TASK_ITEM, CHEST_ITEM, COIN_ITEM, HONOR_ITEM, VALUE_ITEM, SUMMON_ITEM,
    YUANBAO_ITEM, ALL_ITEM,
}

public enum ITEM_DETAIL_TYPE
{
    SKILL_BOOK = 1, TransferReel, DoubleRushValReel, AnyDoubleRushValReel, HP, Mp, FashionItem = 11,
    GodEquipment
}

/// <summary>The containers, by their numbers on the wire.</summary>
public static class BagType
{
    public const int Materials = 1, Warehouse = 2, Equipment = 8;

    public static int Of(Item item) => item.GetItemType == ITEM_TYPE.EQUIP_ITEM ? Equipment : Materials;
}

/// <summary>An attribute and its value; attributes 61 to 64 apply to one skill.</summary>
public readonly record struct SkillAttribute
{
    /// <summary>With a second number, the first is the skill.</summary>
    public SkillAttribute(int attribute, int first, int second = 0)
    {
        attrID = attribute;
        (skillID, val) = second != 0 ? (first, second) : (0, first);
    }

    public int attrID { get; }
    public int skillID { get; }
    public int val { get; }

    public static bool IsOfSkill(int attribute) => attribute is >= 61 and <= 64;

    public static SkillAttribute From(properity entry) => new(entry.id, entry.value, entry.value2);
}

/// <summary>The size of a stack.</summary>
public sealed class Counter(int count = 0)
{
    public int number { get; private set; } = count;

    public int Add(int more) => number += more;
    public int sub(int less) => number -= less;

    public static int operator +(Counter first, Counter second) => first.number + second.number;
}

/// <summary>The gem in one socket.</summary>
public readonly record struct Stone_Item_Info(int hole_id, int type, int strone_data_id, int bind)
{
    public string icon => ItemDefManager.GetDataByID(strone_data_id)?.m_bagicon ?? "";
    public string desc => StoneDefManager.GetDataByID(strone_data_id)?.m_desc ?? "";
    public string lv => $"{StoneDefManager.GetDataByID(strone_data_id)?.m_level}";
}
