namespace Willowgate;

public static partial class UIEventEnum
{
    public static readonly UIEvent DiscountOffersChanged = new(19017);

    /// <summary>The discount activity has opened (true) or closed.</summary>
    public static readonly UIEvent<bool> DiscountSwitched = new(19018);
    public static readonly UIEvent DiscountQueryAnswered = new(19019);
}

/// <summary>One offer of the discount shop.</summary>
public sealed class DiscountDatas(discount_item_info wire)
{
    public int m_itemId { get; } = wire.item_data_id;
    public ItemDef? m_def { get; } = ItemDefManager.GetDataByID(wire.item_data_id);

    /// <summary>Its position, from 1.</summary>
    public int m_index { get; } = wire.index;
    public int m_num { get; } = wire.num;
    public int m_bind { get; } = wire.binded;

    /// <summary>Silver before the discount.</summary>
    public int m_price { get; } = wire.price;

    /// <summary>Silver after the discount.</summary>
    public int m_sellPrice { get; } = wire.new_price;

    public int m_discount { get; } = wire.discount;
    public int m_state { get; set; } = wire.state;
}

/// <summary>The offers of the discount shop, and its requests.</summary>
public sealed class DiscountManager : RoleStore<DiscountManager>
{
    public const int RefreshTicket = 40000201;

    const int CostText = 1023;

    bool _paysWithTicket;

    public static ActivityDataBase? active => ActivityManager.instance.GetActivity(Activity_Type.DiscountMall);
    public static bool BDiscountIsOpen => active is { IsOpen: true };

    /// <summary>Gold for an early refresh.</summary>
    public static int money => Helpers.globalVariable?.m_refresh_shop ?? 0;
    public static int Tickets => UIHelper.GetItemNumber(RefreshTicket);

    /// <summary>Server time of the next automatic refresh.</summary>
    public int time { get; private set; }
    public IReadOnlyList<DiscountDatas> discountList { get; private set; } = [];

    /// <summary>The answer opens the window.</summary>
    public static void Query() => GatewayClient.Inst.Send(new c2gs_discount_shop_op { type = (int)DiscountRequest.Query });

    public void Refresh()
    {
        if (GatewayClient.Inst.Send(new c2gs_discount_shop_op { type = (int)DiscountRequest.Refresh }))
            _paysWithTicket = Tickets > 0;
    }

    /// <summary>False while an earlier purchase waits for its answer, or other offers are on their
    /// way: their positions are the same.</summary>
    public bool Buy(DiscountDatas offer) => !SentRequests.IsBlocked(static sent => sent is c2gs_discount_shop_op)
        && GatewayClient.Inst.Send(new c2gs_discount_shop_buy { index = offer.m_index });

    public void Init(gs2c_discount_shop_op message)
    {
        discountList = message.items.ConvertAll(static wire => new DiscountDatas(wire));
        time = message.refresh_time;
        foreach (var offer in discountList.Where(static offer => offer.m_def is null))
            Log.Warn($"没有此销售物品 ==== {offer.m_itemId}");
        UIEventManager.instance.OnEvent(UIEventEnum.DiscountOffersChanged);
    }

    void OnRefreshed()
    {
        if (_paysWithTicket)
            UIEventManager.instance.OnEvent(UIEventEnum.SideTip, ItemUse.Text(CostText, "消耗：刷新卷*1"));
        _paysWithTicket = false;
    }

    [MessageHandler]
    static void Processergs2c_discount_shop_op(gs2c_discount_shop_op message)
    {
        instance.Init(message);
        if (message.type == (int)DiscountRequest.Refresh)
        {
            instance.OnRefreshed();
            return;
        }
        if (!UIManager.instance.IsShown(nameof(UIDicsount)) && UIManager.instance.MayOpenAnswer(nameof(UIDicsount)))
            UIManager.instance.OpenUI<UIDicsount>();
        UIEventManager.instance.OnEvent(UIEventEnum.DiscountQueryAnswered);
    }

    [MessageHandler]
    static void Processergs2c_discount_shop_buy(gs2c_discount_shop_buy message)
    {
        if (instance.discountList.ElementAtOrDefault(message.index - 1) is not { } offer)
        {
            Log.Warn($"The discount shop has no offer {message.index}.");
            return;
        }
        offer.m_state = (int)DiscountState.Bought;
        UIEventManager.instance.OnEvent(UIEventEnum.DiscountOffersChanged);
    }
}

public sealed class DiscountMallActivityData(ActivityDef def) : RewardUsualActivityDataBase(def)
{
    public override void Open()
    {
        base.Open();
        UIEventManager.instance.OnEvent(UIEventEnum.DiscountSwitched, true);
    }

    public override void Close()
    {
        base.Close();
        UIEventManager.instance.OnEvent(UIEventEnum.DiscountSwitched, false);
    }
}
