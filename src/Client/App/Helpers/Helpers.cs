namespace Willowgate;

/// <summary>Shortcuts that all features share. Each folder adds its own in a partial file.</summary>
public sealed partial class Helpers : SingleInstance<Helpers>
{
    /// <summary>Package slots below this index are the bag; the rest are the quick-use bar.</summary>
    public const int MaxPackage = 147;

    const int MainBuffs = 18, Warehouse = 23, Shops = 39;

    /// <summary>The settings of the whole game.</summary>
    public static GlobalVariableDef? globalVariable => GlobalVariableDefManager.GetDataByID(1);

    public static OfflineExpDef offlineExp => OfflineExpDefManager.GetDataByID(1) ?? new();

    /// <summary>A bag slot costs what `openBagGold` says, not this.</summary>
    public int UnlockPackageGlod => 10000;

    /// <summary>Number of warehouse slots.</summary>
    public int MaxBoxNum { get; }

    /// <summary>The price of each extra bag slot.</summary>
    public IReadOnlyList<int> openBagGold { get; }

    /// <summary>The level that unlocks each extra bag slot.</summary>
    public IReadOnlyList<int> openBagLv { get; }

    /// <summary>Skills that scale with attack speed.</summary>
    public IReadOnlyList<int> SkillSp { get; }
    public int SpDwindleBase { get; }
    public int SpMin { get; }

    /// <summary>The PK values from which names change their colour.</summary>
    public IReadOnlyList<int> PkValueInterval { get; }

    /// <summary>Materials of the special synthesis.</summary>
    public IReadOnlyList<int> SpecialSynthesis { get; }

    /// <summary>Buffs that are shown beside the hero's portrait.</summary>
    public IReadOnlyList<int> mainBuffId { get; }

    /// <summary>Customer service contacts.</summary>
    public IReadOnlyList<string> QqWeChatID { get; }

    public IReadOnlyList<string> shopName { get; }

    /// <summary>The pages of each shop.</summary>
    public IReadOnlyDictionary<int, string[]> MShopType { get; }
    public int MShopBili { get; }

    readonly IReadOnlyDictionary<byte, int> _vipRows;

    public Helpers()
    {
        var settings = globalVariable ?? new();
        openBagGold = Integers(settings.m_openGridGold);
        openBagLv = Integers(settings.m_openGridlevel);
        SkillSp = Integers(settings.m_skill_sp);
        PkValueInterval = Integers(settings.m_pk);
        SpecialSynthesis = Integers(settings.m_specialHechengMat);
        (SpDwindleBase, SpMin, MShopBili) = (settings.m_sp_dwindle_base, settings.m_sp_min, settings.m_shop_bili);
        QqWeChatID = Words(settings.m_wx_qq_number, ',');
        MShopType = Words(settings.m_shop_type, ';').Index().ToDictionary(shop => shop.Index, shop => shop.Item.Split(','));
        _vipRows = DecodeToNpcServices(settings.m_money);
        mainBuffId = [.. Integers(Condition(MainBuffs)).Distinct()];
        shopName = Words(Condition(Shops), ';');
        MaxBoxNum = Integers(Condition(Warehouse)) is [var places, ..] ? places : 120;
    }

    /// <summary>The row of the VIP table for a level; 0 when there is none.</summary>
    public int GetID(int vipLevel) => _vipRows.GetValueOrDefault((byte)vipLevel);

    /// <summary>Text of a row of rules; empty, and logged once, when the table lacks it.</summary>
    static string Condition(int row)
    {
        if (Map_conditonDefManager.GetDataByID(row) is { } rule)
            return rule.m_function;
        if (s_missed.Add(row))
            Log.Error($"Map_conditonDef has no row {row}");
        return "";
    }

    static readonly HashSet<int> s_missed = [];

    static int[] Integers(string cell) => [.. Cells.Numbers(cell).Select(entry => entry[0])];
    static string[] Words(string cell, char between) => cell.Split(between, StringSplitOptions.RemoveEmptyEntries);

}
