using System.Collections.ObjectModel;

namespace Willowgate.Tables;

public sealed partial class SynthesisDef
{
    /// <summary>Material → count.</summary>
    public IReadOnlyDictionary<int, (int count, int bind)> GetCost() => Cells.Cost(m_material);
}

/// <summary>The recipes, and the checks of material and condition cells that all features share. The server decides; these only predict
/// whether a button's request can succeed.</summary>
public static partial class SynthesisDefManager
{
    static readonly IPlayerFacts s_noPlayer = new NoPlayer();
    static IReadOnlyDictionary<int, IReadOnlyList<SynthesisDef>> s_byDetail = ReadOnlyDictionary<int, IReadOnlyList<SynthesisDef>>.Empty;

    /// <summary>The player of this client. The bag sets it.</summary>
    public static IPlayerFacts? Player { get; set; }

    /// <summary>Shows the player which item or currency is missing; the flag is set when the tenfold
    /// check asks. The windows set it.</summary>
    public static Action<int, bool>? Missing { get; set; }

    /// <summary>Category → its sub-categories, both in the order of the rows.</summary>
    public static IReadOnlyDictionary<int, IReadOnlyList<int>> types { get; private set; } =
        ReadOnlyDictionary<int, IReadOnlyList<int>>.Empty;

    static partial void Loaded()
    {
        types = data.Group(row => row.m_synthesis_type, row => row.m_tdetail_type);
        s_byDetail = data.Group(row => row.m_tdetail_type, row => row);
    }

    /// <summary>The recipes of a sub-category.</summary>
    public static IReadOnlyList<SynthesisDef> GetItemsbyType(int detailType) => s_byDetail.GetValueOrDefault(detailType) ?? [];

    /// <summary>The same, with the layout of their list and the tab that contains it. Without recipes both stay as they are.</summary>
    public static IReadOnlyList<SynthesisDef> GetItemsbyType(int detailType, ref int layout, ref int tab)
    {
        var rows = GetItemsbyType(detailType);
        if (rows.Count > 0)
            (layout, tab) = (rows[^1].m_xianshi_num, rows[^1].m_synthesis_type - 1);
        return rows;
    }

    /// <summary>Whether this client's player has all that a material cell asks for. `notify` says what is missing.</summary>
    public static bool IsMatEnough(string cell, bool notify) => IsMatEnough(cell, notify, times: 1);

    /// <summary>The same for a price, which may be nothing: then its cell is empty.</summary>
    public static bool IsPriceMet(string cell, bool notify) => cell.Length == 0 || IsMatEnough(cell, notify);

    public static bool IsMatEnoughTen(string cell, bool notify) => IsMatEnough(cell, notify, times: 10);

    static bool IsMatEnough(string cell, bool notify, int times)
    {
        bool enough = IsMatEnough(cell, Player ?? s_noPlayer, out int missing, times);
        if (notify && missing != 0)
            Missing?.Invoke(missing, times > 1);
        return enough;
    }

    /// <summary>The same for any player. An empty cell or a broken entry is never enough, though nothing is missing.</summary>
    public static bool IsMatEnough(string cell, IPlayerFacts who, out int missing, int times = 1)
    {
        var material = Cells.Parse(cell, least: 2);
        foreach (int[] entry in material.Entries)
            if (who.Held(entry[0]) < (long)Cells.Cost(cell)[entry[0]].count * times)
            {
                missing = entry[0];
                return false;
            }
        missing = 0;
        return material.Entries.Length > 0 && !material.Broken;
    }

    /// <summary>Whether a material cell could use up a starred piece of equipment.</summary>
    public static bool HaveStarEquitItem(string cell)
    {
        const int lastCurrency = 5;
        foreach (int[] entry in Cells.Numbers(cell))
            if (entry[0] > lastCurrency && Player?.HoldsStarred(entry[0]) == true)
                return true;
        return false;
    }

    public static bool IsHaveCondition(string cell) => IsHaveCondition(cell, Player ?? s_noPlayer, out _);

    /// <summary>Whether this client's player meets every condition of a cell; if not, what the first unmet one asks for.</summary>
    public static bool IsHaveCondition(string cell, out string description)
    {
        bool met = IsHaveCondition(cell, Player ?? s_noPlayer, out var unmet);
        description = unmet.kind == 0 ? "" : Describe(unmet.kind, unmet.value);
        return met;
    }

    /// <summary>The same for any player. A condition that only the server can judge counts as met, a broken one as unmet.</summary>
    public static bool IsHaveCondition(string cell, IPlayerFacts who, out (int kind, int value) unmet)
    {
        var conditions = Cells.Parse(cell, least: 2);
        foreach (int[] entry in conditions.Entries)
            if (Reached(who, entry[0]) < entry[1])
            {
                unmet = (entry[0], entry[1]);
                return false;
            }
        unmet = default;
        return !conditions.Broken;
    }

    static int? Reached(IPlayerFacts who, int condition) => (Condition_Type)condition switch
    {
        Condition_Type.Rebirth => who.ReinLevel,
        Condition_Type.Level => who.Level,
        Condition_Type.VipLevel => who.VipLevel,
        Condition_Type.ServiceDays => who.ServiceOpenDays,
        _ => null,
    };

    static string Describe(int condition, int value)
    {
        string caption = TiaojianDefManager.GetDataByID(condition)?.m_des ?? "";
        return caption.Contains("{0}", StringComparison.Ordinal) ? caption.Replace("{0}", $"{value}") : $"{caption}{value}";
    }

    sealed class NoPlayer : IPlayerFacts
    {
        public long Held(int itemOrCurrency) => 0;
        public bool HoldsStarred(int item) => false;
        public int Level => 0;
        public int ReinLevel => 0;
        public int VipLevel => 0;
        public int ServiceOpenDays => 0;
    }
}
