using System.Globalization;

namespace Willowgate.Tables;

public static partial class AttributeDefManager
{
    const int DefenceIgnoredWeight = 3;

    static readonly Attribute_Type[] s_halfWeighted =
    [
        Attribute_Type.Hit_Rate, Attribute_Type.Lose_Rata, Attribute_Type.Attack_Speed, Attribute_Type.Tenacity, Attribute_Type.Refelect,
        Attribute_Type.SuckBlood, Attribute_Type.CRI, Attribute_Type.CriticalHit, Attribute_Type.Resist, Attribute_Type.MoveSpeed,
    ];

    /// <summary>The power that some attributes give beside their `m_fight`.</summary>
    public static float ExtraPower(Func<Attribute_Type, int> valueOf) =>
        s_halfWeighted.Sum(type => (float)valueOf(type)) / 2 + DefenceIgnoredWeight * (float)valueOf(Attribute_Type.DefenOverLook);

    /// <summary>Name and value of an entry "attribute,value,divisor", the value in a colour if one is given.</summary>
    public static string GetAttributeDes(string entry, string? colour = "", bool zero = false) =>
        Entry(entry, zero) is not var (name, text) ? "" : string.IsNullOrEmpty(colour) ? $"{name} +{text}" : $"{name} [{colour}]+{text}";

    public static string GetAttributeDes(int id, int value) => GetDataByID(id) is { } row ? $"{row.m_name} +{value}" : "";

    /// <summary>The value of an entry alone.</summary>
    public static string GetAttributeVal(string entry) => Entry(entry, zero: false)?.Value ?? "";

    static (string Name, string Value)? Entry(string entry, bool zero)
    {
        if (entry.Split(';')[0].Split(',') is not [var idText, var valueText, var divisorText, ..]
            || !int.TryParse(idText, CultureInfo.InvariantCulture, out int id)
            || !float.TryParse(valueText, CultureInfo.InvariantCulture, out float value)
            || !float.TryParse(divisorText, CultureInfo.InvariantCulture, out float divisor)
            || GetDataByID(id) is not { } row)
            return null;
        float share = zero || divisor <= 0 ? 0 : value / divisor;
        return (row.m_name, IsPercentage(row) ? $"{Text(share * 100)}%" : Text(share));
    }

    /// <summary>A value as the server reports it: hundredths for a percentage, else the number.</summary>
    public static string GetPlayerAttributeVal(int id, int value) => GetDataByID(id) switch
    {
        null => "",
        { } row when IsPercentage(row) => $"{Text(value / 100f)}%",
        _ => $"{value}",
    };

    /// <summary>The attributes of the attribute panel, in its order.</summary>
    public static List<AttributeDef> GetShowAttrList() =>
        [.. data.Values.Where(row => row.m_xianshi > 0).OrderBy(row => row.m_xianshi)];

    static bool IsPercentage(AttributeDef row) => row.m_type2 == 1;

    /// <summary>Seven digits, no trailing zeros.</summary>
    static string Text(float value) => value.ToString("0.#######", CultureInfo.InvariantCulture);
}

public sealed partial class Attribute_summaryDef
{
    public IReadOnlyDictionary<int, (int count, int bind)> GetCost() => Cells.Cost(m_consume);
}

public sealed partial class ReincarnationDef
{
    public IReadOnlyDictionary<int, (int count, int bind)> GetCost() => Cells.Cost(m_consume);
}

/// <summary>Each row is one level of one growth function. Of rows with the same level the last wins.</summary>
public static partial class Attribute_summaryDefManager
{
    static ILookup<int, Attribute_summaryDef> s_byFunction = Array.Empty<Attribute_summaryDef>().ToLookup(row => row.m_tipy);

    static partial void Loaded() => s_byFunction = data.Values.ToLookup(row => row.m_tipy);

    /// <summary>The first level of a function, or null.</summary>
    public static Attribute_summaryDef? GetInitData(int function) => s_byFunction[function].LastOrDefault(row => row.m_level < 2);

    public static Attribute_summaryDef? GetData(int function, int level) =>
        s_byFunction[function].LastOrDefault(row => row.m_level == level);

    /// <summary>The highest level of a function, or null.</summary>
    public static Attribute_summaryDef? GetMaxDataByType(int function) =>
        s_byFunction[function].Where(row => row.m_level > 0).MaxBy(row => row.m_level);
}
