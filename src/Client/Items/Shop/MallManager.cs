namespace Willowgate;

public static partial class UIEventEnum
{
    /// <summary>Bought counts or limit values have changed.</summary>
    public static readonly UIEvent MallLimitsChanged = new(11002);

    /// <summary>The message with the bought counts was handled.</summary>
    public static readonly UIEvent MallLimitsReceived = new(11003);

    public static readonly UIEvent MallCatalogueChanged = new(260001);
}

/// <summary>One entry of the mall's catalogue.</summary>
public sealed class MallData(shop_item wire)
{
    public int m_id { get; } = wire.shop_id;
    public int m_itemID { get; } = wire.item_data_id;
    public ItemDef? m_def { get; } = ItemDefManager.GetDataByID(wire.item_data_id);

    /// <summary>Its tab; the tabs of all shops are numbered on from 1.</summary>
    public int m_mallType { get; } = wire.item_type;
    public short m_priceType { get; } = (short)wire.price_type;
    public int m_price { get; } = wire.price;

    /// <summary>What one unit costs.</summary>
    public int m_sellPrice { get; } = wire.sell_price;
    public int m_order { get; } = wire.order;

    /// <summary>0 is unlimited.</summary>
    public int m_limit { get; } = wire.limit;

    /// <summary>Items in one unit.</summary>
    public int m_itemNum { get; } = wire.count;

    public Currency_Type Currency => (Currency_Type)m_priceType;

    /// <summary>Units that the player may still buy; null without a limit.</summary>
    public int? Remaining =>
        m_limit == 0 ? null : (int)Math.Clamp((long)m_limit - MallManager.instance.GetLimitImteBuyNum(m_id), 0, int.MaxValue);
}

/// <summary>The catalogue of all shops, and what the player has bought of its limited entries.</summary>
public sealed class MallManager : RoleStore<MallManager>
{
    public const int LimitValues = 9;

    readonly Dictionary<int, List<MallData>> m_dic = [];
    readonly Dictionary<int, MallData> _byShopId = [];
    readonly Dictionary<int, int> m_limitData = [];

    /// <summary>The player has asked for the mall: the next catalogue opens it.</summary>
    public bool b_openMall { get; set; }

    /// <summary>By shop id.</summary>
    public IReadOnlyDictionary<int, MallData> m_AllData => _byShopId;

    // State values that are kept for scripts.
    public int[] m_mallTotals { get; } = new int[LimitValues];
    public int[] m_boughtCount { get; } = new int[LimitValues];
    public int m_time { get; set; }

    public MallManager() => Listen(UIEventEnum.Reconnected, () =>
    {
        if (b_openMall)
            AskForCatalogue();
    });

    public void Open()
    {
        AudioPlayHelper.PlaySFX("SFX_OpenUI");
        b_openMall = true;
        AskForCatalogue();
    }

    static void AskForCatalogue() => GatewayClient.Inst.Send(new c2gs_get_shop_items());

    /// <summary>Entries without an item row are left out.</summary>
    public void Init(gs2c_get_shop_items message)
    {
        m_dic.Clear();
        _byShopId.Clear();
        foreach (var entry in message.shop_items.Select(static wire => new MallData(wire)))
        {
            if (entry.m_def is null)
            {
                Log.Warn($"没有此销售物品 ==== {entry.m_itemID}");
                continue;
            }
            m_dic.TryAdd(entry.m_mallType, []);
            m_dic[entry.m_mallType].Add(entry);
            _byShopId[entry.m_id] = entry;
        }
        UIEventManager.instance.OnEvent(UIEventEnum.MallCatalogueChanged);
    }

    public void InitLimitData(gs2c_online_shop_buy_limit message)
    {
        m_limitData.Clear();
        foreach (var bought in message.limits)
            m_limitData[bought.id] = bought.value;
        UIEventManager.instance.OnEvent(UIEventEnum.MallLimitsChanged);
    }

    public int GetLimitImteBuyNum(int shopId) => m_limitData.GetValueOrDefault(shopId);

    /// <summary>A copy of one tab's entries; null when it has none.</summary>
    public List<MallData>? GetMallItem(int tab) => m_dic.TryGetValue(tab, out var entries) ? [.. entries] : null;

    public void SetWorldLimitChange(int slot, int value) => SetLimit(m_mallTotals, slot, value);
    public void SetBoughtNumberChange(int slot, int value) => SetLimit(m_boughtCount, slot, value);

    static void SetLimit(int[] values, int slot, int value)
    {
        values[slot] = value;
        UIEventManager.instance.OnEvent(UIEventEnum.MallLimitsChanged);
    }

    [MessageHandler]
    static void Processergs2c_get_shop_items(gs2c_get_shop_items message)
    {
        instance.Init(message);
        if (!instance.b_openMall)
            return;
        instance.b_openMall = false;
        if (UIManager.instance.MayOpenAnswer("UIMall"))
            UIManager.instance.OpenFromHere("UIMall");
    }

    [MessageHandler]
    static void Processergs2c_online_shop_buy_limit(gs2c_online_shop_buy_limit message)
    {
        instance.InitLimitData(message);
        UIEventManager.instance.OnEvent(UIEventEnum.MallLimitsReceived);
    }
}
