using System.Collections.ObjectModel;

namespace Willowgate.Tables;

public static partial class ItemDefManager
{
    /// The item's name, or its id when the table does not know it.
    public static string NameOf(int id) => GetDataByID(id) is { m_name.Length: > 0 } item ? item.m_name : $"{id}";
}

public sealed partial class Equip_starDef
{
    public IReadOnlyDictionary<int, (int count, int bind)> GetCost() => Cells.Cost(m_cost_item1);
}

public sealed partial class XilianDef
{
    public IReadOnlyDictionary<int, (int count, int bind)> GetCost() => Cells.Cost(m_fix_cost);
}

public static partial class Equip_starDefManager
{
    /// The row of this star type and level, or null.
    public static Equip_starDef? getDataByType(int type, int level) =>
        data.Values.FirstOrDefault(row => row.m_type == type && row.m_lever == level);

    /// The highest level of a star type, or null.
    public static Equip_starDef? GetMaxDataByType(int type) =>
        data.Values.Where(row => row.m_type == type && row.m_lever > 0).MaxBy(row => row.m_lever);
}

public static partial class Equip_recoverDefManager
{
    /// Group → items that one switch of the recycling settings covers.
    public static IReadOnlyDictionary<int, IReadOnlyList<int>> itemDropItem { get; private set; } = ReadOnlyDictionary<int, IReadOnlyList<int>>.Empty;

    static partial void Loaded() => itemDropItem = data.Group(row => row.m_type1, row => row.m_iD);
}

public static partial class RecoveryDefManager
{
    /// Group → items that one switch of the pick-up settings covers.
    public static IReadOnlyDictionary<int, IReadOnlyList<int>> itemDropItem { get; private set; } = ReadOnlyDictionary<int, IReadOnlyList<int>>.Empty;

    static partial void Loaded() => itemDropItem = data.Group(row => row.m_type, row => row.m_id);
}

public static partial class LuckupgradeDefManager
{
    /// The level that a blessing value has reached; the last one when it is beyond all, null without rows.
    public static LuckupgradeDef? GetDataByExp(int blessing) =>
        data.Values.Where(row => row.m_blessing > blessing).MinBy(row => row.m_id) ?? data.Values.MaxBy(row => row.m_id);
}
