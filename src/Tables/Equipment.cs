using System.Collections.ObjectModel;

namespace Willowgate.Tables;

public static partial class ItemDefManager
{
    /// <summary>The item's name, or its id when the table does not know it.</summary>
    public static string NameOf(int id) => GetDataByID(id) is { m_name.Length: > 0 } item ? item.m_name : $"{id}";
}

public static class ItemRows
{
    extension(ItemDef row)
    {
        public ItemUse_Type Use => (ItemUse_Type)row.m_usetype;
    }
}

public sealed partial class Equip_starDef
{
    public IReadOnlyDictionary<int, (int count, int bind)> GetCost() => Cells.Cost(m_cost_item1);
}

public sealed partial class XilianDef
{
    public IReadOnlyDictionary<int, (int count, int bind)> GetCost() => Cells.Cost(m_fix_cost);
}

public sealed partial class Equip_rand_propDef
{
    /// <summary>The cell with the ranges that a reroll can give an attribute, "min,max;…".</summary>
    public string Ranges(int attribute) => attribute switch
    {
        2 => m_hp,
        6 => m_phy_attack_bottom,
        7 => m_phy_attack_top,
        8 => m_magic_attack_bottom,
        9 => m_magic_attack_top,
        10 => m_dow_attack_bottom,
        11 => m_dow_attack_top,
        12 => m_phy_defence,
        13 => m_magic_defence,
        14 => m_hit,
        15 => m_miss,
        16 => m_aspeed,
        17 => m_cancel_damage,
        21 => m_rebound_damage,
        22 => m_suck_blood,
        26 => m_crit,
        27 => m_crit_damage,
        28 => m_crit_dodge,
        29 => m_speed,
        35 => m_cut,
        36 => m_phy_defence_limit,
        37 => m_magic_defense_limit,
        _ => "",
    };
}

public static partial class Equip_starDefManager
{
    /// <summary>The row of this star type and level, or null.</summary>
    public static Equip_starDef? getDataByType(int type, int level) =>
        data.Values.FirstOrDefault(row => row.m_type == type && row.m_lever == level);

    /// <summary>The highest level of a star type, or null.</summary>
    public static Equip_starDef? GetMaxDataByType(int type) =>
        data.Values.Where(row => row.m_type == type && row.m_lever > 0).MaxBy(row => row.m_lever);
}

public static partial class Equip_recoverDefManager
{
    /// <summary>Group → items that one switch of the recycling settings covers.</summary>
    public static IReadOnlyDictionary<int, IReadOnlyList<int>> itemDropItem { get; private set; } =
        ReadOnlyDictionary<int, IReadOnlyList<int>>.Empty;

    static partial void Loaded() => itemDropItem = data.Group(row => row.m_type1, row => row.m_iD);
}

public static partial class RecoveryDefManager
{
    /// <summary>Group → items that one switch of the pick-up settings covers.</summary>
    public static IReadOnlyDictionary<int, IReadOnlyList<int>> itemDropItem { get; private set; } =
        ReadOnlyDictionary<int, IReadOnlyList<int>>.Empty;

    static partial void Loaded() => itemDropItem = data.Group(row => row.m_type, row => row.m_id);
}

public static partial class LuckupgradeDefManager
{
    /// <summary>The level that a blessing value has reached; the last one when it is beyond all, null without rows.</summary>
    public static LuckupgradeDef? GetDataByExp(int blessing) =>
        data.Values.Where(row => row.m_blessing > blessing).MinBy(row => row.m_id) ?? data.Values.MaxBy(row => row.m_id);
}
