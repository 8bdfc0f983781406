using System.Globalization;

namespace Willowgate;

/// <summary>The attributes and stars of equipment, and the fight value that follows from them.</summary>
public sealed partial class Item
{
    int? _fighting;

    public Dictionary<int, int> BaseAttribute { get; } = [];
    public Dictionary<int, int> SpecailAttribute { get; } = [];
    public Dictionary<int, int> StartAttribute { get; } = [];
    public List<SkillAttribute> SkillAttribute { get; } = [];

    /// <summary>Attributes that it dropped with.</summary>
    public List<SkillAttribute> RandomAttribute { get; } = [];

    /// <summary>The rerolled attributes in effect.</summary>
    public List<SkillAttribute> RandBaptizeAttribute { get; } = [];

    /// <summary>The attributes of the last reroll, which could replace those in effect.</summary>
    public List<SkillAttribute> RandNextAttribute { get; } = [];

    /// <summary>The lines of what its stars add to skills.</summary>
    public List<string> startSkillAttr { get; } = [];

    /// <summary>The row of `Equip_starDef`.</summary>
    public long EquipStartID { get; private set; }

    /// <summary>The number of stars.</summary>
    public int EquipStart { get; private set; }

    public int Level => EquipStart;
    public string StrongLevel => $"{EquipStart}";

    public Equip_starDef? StarRow => EquipStartID is > 0 and <= int.MaxValue ? Equip_starDefManager.GetDataByID((int)EquipStartID) : null;

    public int Fighting => _fighting ??= GetFightValue(ItemID);

    /// <summary>What its stars and rerolled attributes are worth, which `Fighting` leaves out.</summary>
    public int AddedFighting => (int)(StartAttribute.Sum(static entry => Fight(entry.Key) * entry.Value)
        + RandBaptizeAttribute.Sum(static entry => Fight(entry.attrID) * entry.val));

    public int GetAttributeValue(Attribute_Type type) =>
        BaseAttribute.GetValueOrDefault((int)type) + SpecailAttribute.GetValueOrDefault((int)type)
            + StartAttribute.GetValueOrDefault((int)type);

    public int GetFightValue(int equipment)
    {
        float ofRow = RowAttributes(equipment).Sum(entry => Fight(entry.id) * entry.value);
        return (int)(ofRow + AttributeDefManager.ExtraPower(GetAttributeValue));
    }

    public void AnalysisItemAttributeByMsg(item_info wire)
    {
        ChangeAttribute(wire.@base);
        Refill(RandomAttribute, wire.element);
        ChangeRandAttribute(wire.rand);
        ChangeRandBaptizeAttribute(wire.show_rand);
    }

    public void ChangeRandAttribute(List<properity> current) => Refill(RandBaptizeAttribute, current);
    public void ChangeRandBaptizeAttribute(List<properity> next) => Refill(RandNextAttribute, next);

    /// <summary>Replaces the base and special attributes.</summary>
    public void ChangeAttribute(List<properity> attributes)
    {
        BaseAttribute.Clear();
        SpecailAttribute.Clear();
        _fighting = null;
        foreach (var entry in attributes)
            ChangeAttribute(entry.id, entry.value, entry.value2);
    }

    /// <summary>A value below 1 removes the attribute. Of a skill attribute, `val` is the skill and `val1` the value.</summary>
    public void ChangeAttribute(int id, int val, int val1)
    {
        if (AttributeDefManager.GetDataByID(id) is not { } row)
            return;
        _fighting = null;
        if (Willowgate.SkillAttribute.IsOfSkill(id))
        {
            SkillAttribute.RemoveAll(known => known.attrID == id && known.skillID == val);
            if (val1 > 0)
                SkillAttribute.Add(new(id, val, val1));
            return;
        }
        var map = row.m_type == 0 ? BaseAttribute : SpecailAttribute;
        if (val >= 1)
            map[id] = val;
        else
            map.Remove(id);
    }

    /// <summary>After a star-up. The worn weapon shows its stars.</summary>
    public void SetEquipStart(long starRow, int bind)
    {
        SetStars(starRow);
        Bind = bind;
        if (EquipMents.instance.GetEquipMentItem(EquipPart.Weapon) == this)
            EquipMents.instance.ShowWeaponStars();
    }

    /// <summary>What a row of `Equip_starDef` adds: attributes into the map, skill attributes as lines.</summary>
    public static void AssemblyEquipStartAttribute(Equip_starDef? stars, Dictionary<int, int> attributes, List<string> skillLines)
    {
        attributes.Clear();
        skillLines.Clear();
        foreach (var entry in ParseAttributes(stars?.m_rpg_add ?? ""))
            if (Willowgate.SkillAttribute.IsOfSkill(entry.id))
                skillLines.Add(SkillLine(Willowgate.SkillAttribute.From(entry), separator: ""));
            else
                attributes[entry.id] = entry.value;
    }

    /// <summary>The index of the range of `Equip_rand_propDef` that holds a rerolled value; -1 when there is none.</summary>
    public int GetRandAttLevel(int attribute, int value) =>
        Array.FindIndex(Cells.Numbers(RandRanges(attribute), least: 2), range => range[0] <= value && value <= range[1]);

    /// <summary>The cell with the ranges that a reroll can give this attribute.</summary>
    public string RandRanges(int attribute) => Equip_rand_propDefManager.GetDataByID(ItemID)?.Ranges(attribute) ?? "";

    void SetStars(long starRow)
    {
        EquipStartID = starRow;
        EquipStart = StarRow?.m_lever ?? 0;
        AssemblyEquipStartAttribute(StarRow, StartAttribute, startSkillAttr);
        _fighting = null;
    }

    static float Fight(int attribute) => (float)(AttributeDefManager.GetDataByID(attribute)?.m_fight ?? 0);

    void ReadRowAttributes() => ChangeAttribute(RowAttributes(ItemID));

    static List<properity> RowAttributes(int equipment) => ParseAttributes(EquipmentDefManager.GetDataByID(equipment)?.m_attr ?? "");

    /// <summary>"id,value[,value2];…"; decimals are cut off.</summary>
    static List<properity> ParseAttributes(string cell)
    {
        return [.. cell.Split(';', StringSplitOptions.RemoveEmptyEntries).Select(entry => entry.Split(','))
            .Select(numbers => new properity { id = At(numbers, 0), value = At(numbers, 1), value2 = At(numbers, 2) })];

        static int At(string[] numbers, int index) =>
            double.TryParse(numbers.ElementAtOrDefault(index), CultureInfo.InvariantCulture, out double number) ? (int)number : 0;
    }

    static void Refill(List<SkillAttribute> list, List<properity> entries)
    {
        list.Clear();
        list.AddRange(entries.Select(Willowgate.SkillAttribute.From));
    }
}
