namespace Willowgate;

/// <summary>One prize of a reward activity. An id without a row gives an empty prize that still has its index.</summary>
public class PrizeData
{
    const int TextInText = 1, WingCondition = 100, EmptyProps = 5;
    const int TenThousands = 1, Minutes = 2, WithParameter = 3;

    readonly ActivityPrizeDef m_def;

    public PrizeData(int id, int index) : this(ActivityPrizeDefManager.GetDataByID(id) ?? new(), index) => ReadRecipe();

    /// <summary>Without texts, for a row whose `m_conditionDes` is no recipe.</summary>
    internal PrizeData(ActivityPrizeDef row, int index) : this(row, index, RewardsOf(row)) { }

    /// <summary>For a row whose `reward` lists no items.</summary>
    internal PrizeData(ActivityPrizeDef row, int index, List<PropData> items) => (m_def, prizeIndex, props) = (row, index, items);

    public int id => m_def.m_id;

    /// <summary>Its place in the activity's row, from 1. Claims and masks go by it.</summary>
    public int prizeIndex { get; }
    public ActivityPrizeState_Type prizeState { get; set; } = ActivityPrizeState_Type.Not;

    /// <summary>What is left of a stock that all players share.</summary>
    public int restCount { get; set; }

    public string conditionDes { get; set; } = "";
    public string des { get; set; } = "";
    public List<PropData> props { get; }

    public int condition => m_def.m_condition;
    public int param1 => m_def.m_param1;
    public int param2 => m_def.m_param2;
    public int TotleLimite => m_def.m_totalLimit;
    public int m_totalLimitDes => m_def.m_totalLimitDes;
    public string reward => m_def.m_awardItems;
    public string m_conditionDesDef => m_def.m_conditionDes;
    public string m_srcItems => m_def.m_srcItems;

    /// <summary>The items for the player's career, then those for all.</summary>
    public static List<PropData> RewardsOf(ActivityPrizeDef row)
    {
        string ofCareer = Helpers.PlayerInfo.m_career switch
        {
            CommonEnum.Career_Type.Warrior => row.m_zhanShiAwardItems,
            CommonEnum.Career_Type.Master => row.m_faShiAwardItems,
            CommonEnum.Career_Type.Taoist => row.m_daoShiAwardItems,
            _ => "",
        };
        return ItemsOf($"{ofCareer};{row.m_awardItems}");
    }

    /// <summary>Entries that are not "id,count,bound" are skipped.</summary>
    public static List<PropData> ItemsOf(string cell) =>
        [.. Cells.Numbers(cell).Where(static entry => entry.Length == 3)
            .Select(static entry => new PropData(entry[0], entry[1], entry[2]))];

    public void ResetProp()
    {
        props.Clear();
        props.AddRange(Enumerable.Range(0, EmptyProps).Select(static _ => new PropData()));
    }

    /// <summary>The first entry gives the condition, the last of the others the description.</summary>
    void ReadRecipe()
    {
        int[][] entries = Array.ConvertAll(m_def.m_conditionDes.Split(';'), ActivityTexts.Numbers);
        conditionDes = entries[0] switch
        {
            [TextInText, var format, var argument, ..] => ActivityTexts.Format(ActivityTexts.Raw(format), ActivityTexts.Raw(argument)),
            [var text] when condition <= 0 => ActivityTexts.Of(text),
            [var text] when param1 == WingCondition =>
                ActivityTexts.Lines(Helpers.instance.LuaStringWingOrMount(ActivityTexts.Raw(text), condition)),
            var entry => TextOf(entry),
        };
        des = TextOf(entries.Skip(1).LastOrDefault(static entry => entry.Length > 0) ?? []);
    }

    string TextOf(int[] entry) => entry switch
    {
        [] => "",
        [var text, WithParameter] => ActivityTexts.Of(text, param1, condition),
        [var text, Minutes] => ActivityTexts.Of(text, condition / 60f),
        [var text, TenThousands] => ActivityTexts.Of(text, condition / 10000f),
        [_] or [_, _] => ActivityTexts.Of(entry[0], condition),
        _ => ActivityTexts.Of(entry[0]),
    };
}
