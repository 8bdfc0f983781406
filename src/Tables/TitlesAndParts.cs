namespace Willowgate.Tables;

/// <summary>The highest and the lowest rank that belongs to a map; 0 if none does.</summary>
public static partial class OfficialtitleDefManager
{
    public static int GetLastIdByMap(int map) => LevelsOf(map).Max();
    public static int GetIniteIdByMap(int map) => LevelsOf(map).Min();

    static IEnumerable<int> LevelsOf(int map) =>
        data.Values.Where(row => row.m_map1 == map && row.m_level != 0).Select(row => row.m_level).DefaultIfEmpty();
}

public static partial class PartRiseDefManager
{
    public static List<PartRiseDef> GetDataListByPart(int part) => [.. data.Values.Where(row => row.m_part == part)];
    public static PartRiseDef? GetDtataByPartLev(int part, int level) =>
        data.Values.FirstOrDefault(row => row.m_part == part && row.m_level == level);

    /// <summary>The coloured grade of a value, measured in thirds of the range's width.</summary>
    public static string GetQuaByAttr(float lowest, float highest, int value)
    {
        float step = (highest - lowest + 1) / 3;
        return value >= 3 * step ? "[FF3BC3]卓越" : value >= 2 * step ? "[FFD028]完美" : "[62FF3B]良好";
    }
}
