using System.Globalization;
using static Willowgate.CommonEnum;

namespace Willowgate;

/// <summary>One of the player's guild skills at its present level, with the price of the next.</summary>
public sealed class PerBonusData(League_skillDef row)
{
    const int FirstKind = 1, FirstName = 920532, SecondName = 920534, FirstSprite = 101, SecondSprite = 102;

    readonly int[] _item = Cells.Numbers(row.m_item_cost) is [[var item, var count, _]] ? [item, count] : [0, 0];

    public League_skillDef def => row;
    public int id => row.m_id;

    /// <summary>0 at the top level.</summary>
    public int n_Id => row.m_next_id;
    public int type => row.m_type;
    public string name => Helpers.Language(NameText);
    public string des => Helpers.Language(NameText + 1);
    public string iconName => Helpers.SpriteName(type == FirstKind ? FirstSprite : SecondSprite);
    public int level => row.m_level;
    public int buildingLv => row.m_building_lv;
    public int playerLv => row.m_player_lv;

    /// <summary>The flat gain.</summary>
    public int attr => row.m_value;

    /// <summary>The gain in parts of 10000.</summary>
    public int attr1 => row.m_value_rate;

    public int coinCost => row.m_coin_cost;
    public int devoteCost => row.m_devote_cost;
    public int itemId => _item[0];
    public int itemCost => _item[1];

    int NameText => type == FirstKind ? FirstName : SecondName;

    /// <summary>Null, and logged, for an id without a row.</summary>
    public static PerBonusData? Of(int id)
    {
        if (League_skillDefManager.GetDataByID(id) is { } found)
            return new(found);
        Log.Warn($"There is no guild skill {id}.");
        return null;
    }
}

/// <summary>One bonus of the whole guild at its present level, with the price of the next.</summary>
public sealed class CollecBonusData(League_cjgDef row, Career_Type career)
{
    public League_cjgDef def => row;
    public int id => row.m_id;
    public int type => row.m_type;
    public int m_upNeed => row.m_cost;
    public int m_lv => row.m_level;
    public string m_name => row.m_name;
    public string m_icon => row.m_icon_name;

    /// <summary>The building level that the next step needs.</summary>
    public int m_limit => row.m_limit_lv;

    public string m_curRe { get; } = Effect(row, career);

    /// <summary>Empty at the top level.</summary>
    public string m_nextRe { get; } = League_cjgDefManager.GetDataByID(row.m_next_id) is { } next ? Effect(next, career) : "";

    /// <summary>For the player's career. Null, and logged, for an id without a row.</summary>
    public static CollecBonusData? Of(int id)
    {
        if (League_cjgDefManager.GetDataByID(id) is { } found)
            return new(found, Helpers.PlayerInfo.m_career);
        Log.Warn($"There is no guild bonus {id}.");
        return null;
    }

    static string Effect(League_cjgDef row, Career_Type career) => (row.m_type, (int)career) switch
    {
        (1, _) => $"生命+{row.m_hp}",
        (2, 1) => $"物攻+{row.m_phy_atk_min}-{row.m_phy_atk_max}",
        (2, 2) => $"法攻+{row.m_magic_atk_min}-{row.m_magic_atk_max}",
        (2, _) => $"道攻+{row.m_dow_atk_min}-{row.m_dow_atk_max}",
        (3, _) => $"物防+{row.m_phy_def}",
        (4, _) => $"法防+{row.m_magic_def}",
        (5, _) => $"经验+{(row.m_exp / 100m).ToString("0.##", CultureInfo.InvariantCulture)}%",
        _ => "",
    };
}
