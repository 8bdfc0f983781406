namespace Willowgate;

/// <summary>One offer of the flash sale.</summary>
public sealed class FlashSaleDatas(flash_sale_item wire)
{
    public int m_itemId { get; } = wire.itemDataID;
    public ItemDef? m_def { get; } = ItemDefManager.GetDataByID(wire.itemDataID);
    public int m_index { get; } = wire.index;
    public int m_priceType { get; } = wire.priceType;
    public int m_price { get; } = wire.price;
    public int m_sellPrice { get; } = wire.sellPrice;
    public int m_flag { get; } = wire.flag;
    public int m_showorder { get; } = wire.showOrder;
    public int m_bind { get; } = wire.binded;

    /// <summary>The quota of all players together.</summary>
    public int m_allquota { get; } = wire.allQuota;

    /// <summary>What is sold of the quota of all players.</summary>
    public int readyallquota { get; set; } = wire.readyAllQuota;

    /// <summary>The quota of one player.</summary>
    public int m_onequota { get; } = wire.oneQuota;

    /// <summary>What is sold of the quota of one player.</summary>
    public int m_readyonequota { get; } = wire.readyOneQuota;
}

/// <summary>The offers of the flash sale, kept for a script panel.</summary>
public sealed class FlashSaleManager : RoleStore<FlashSaleManager>
{
    public static ActivityDataBase? active => ActivityManager.instance.GetActivity(Activity_Type.FlashSaleTable);
    public static bool BFlashSaleIsOpen => active is FlashSaleMallActivityData { IsOpen: true };

    public IReadOnlyList<FlashSaleDatas> flashSaleList { get; private set; } = [];

    public void Init(gs2c_flash_sale_shop_items message) =>
        flashSaleList = message.item_records.ConvertAll(static wire => new FlashSaleDatas(wire));

    public void refresh(int position, int sold)
    {
        if (flashSaleList.ElementAtOrDefault(position - 1) is { } offer)
            offer.readyallquota = sold;
        else
            Log.Warn($"The flash sale has no offer {position}.");
    }

    [MessageHandler]
    static void Processergs2c_flash_sale_shop_items(gs2c_flash_sale_shop_items message) => instance.Init(message);

    [MessageHandler]
    static void Processergs2c_flash_sale_shop_refresh(gs2c_flash_sale_shop_refresh message) =>
        instance.refresh(message.index, message.count);
}

public sealed class FlashSaleMallActivityData(ActivityDef def) : RewardUsualActivityDataBase(def);
