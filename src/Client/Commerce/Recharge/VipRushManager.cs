namespace Willowgate;

public sealed partial class EventDeleManager
{
    /// <summary>The recharge options were replaced; their double badges have changed.</summary>
    public Action<IReadOnlyList<RushVal>>? refreshPaidList, refreshPaidNode;
}

/// <summary>One recharge option.</summary>
public sealed class RushVal
{
    const int HiddenType = 4;

    readonly RushValDef? _row;

    /// <summary>By its row alone, as cards and paid offers know it.</summary>
    public RushVal(int id)
    {
        Mid = id;
        _row = RushValDefManager.GetDataByID(id);
        MRealMoney = _row?.m_realMoney ?? 0;
    }

    public RushVal(rushval_info wire) : this(wire.id)
    {
        MType = wire.type;
        MRealMoney = wire.real_money;
        MGameMoney = wire.game_money;
        MFirstPay = wire.first_rushval_award;
        MExtraAward = wire.extra_award;
    }

    public int Mid { get; }

    /// <summary>0 is an ordinary option, 4 is not listed. All others give their bonus each day.</summary>
    public int MType { get; }

    /// <summary>The price in yuan.</summary>
    public int MRealMoney { get; }

    /// <summary>The gold that it buys.</summary>
    public int MGameMoney { get; }

    /// <summary>The bonus of the first purchase.</summary>
    public int MFirstPay { get; }
    public int MExtraAward { get; }
    public string MName => _row?.m_name ?? "";
    public string MAppstroneID => _row?.m_appproductID ?? "";

    public bool IsHidden => MType == HiddenType;
    public bool IsFirst => MFirstPay >= 1 && !RewardActivityDataBase.HasBit(Helpers.playerData.DoubleSingle, Mid);
    public string PriceText => $"¥{MRealMoney}";

    public RushValDef? GetInfo() => _row;

    internal RechargeOption AsOption() => new(Mid, MType, MRealMoney, MGameMoney, MFirstPay);
}

/// <summary>The recharge options, and the ways into their window.</summary>
public sealed class VipRushManager : RoleStore<VipRushManager>
{
    /// <summary>By price.</summary>
    public IReadOnlyList<RushVal> RushvalList { get; private set; } = [];

    /// <summary>The option that the player selected last.</summary>
    public RushVal? RushValInfo { get; set; }

    public static string UIRechargeStr => Define.iosAuditPackage ? "元宝不足" : "元宝不足，是否前往充值";

    /// <summary>Closing the window leads back to the page that is shown now.</summary>
    public static void OpenUIRecharge<T>() where T : UnitBase, IUIPanel, new()
    {
        if (!Define.iosAuditPackage)
            UIManager.instance.OpenFromHere(static () => UIManager.instance.OpenUI<T>());
    }

    /// <summary>With `isPush`, window `U` comes back when `T` closes, even if it does not fill the screen.</summary>
    public static void OpenUIRecharge<T, U>(bool isPush) where T : UnitBase, IUIPanel, new() where U : class, IUIPanel
    {
        OpenUIRecharge<T>();
        if (isPush && !Define.iosAuditPackage)
            UIManager.instance.PushRelevan<T, U>();
    }

    public void Init(gs2c_get_rushval_list message)
    {
        RushvalList =
        [
            .. message.rushval_list.Select(static wire => new RushVal(wire)).Where(static option => option.GetInfo() is { m_type: 0 })
                .OrderBy(static option => option.MRealMoney).ThenBy(static option => option.Mid),
        ];
        EventDeleManager.instance.refreshPaidList?.Invoke(RushvalList);
        UIEventManager.instance.OnEvent(UIEventEnum.RechargeOptionsChanged);
    }

    [MessageHandler]
    static void Processergs2c_get_rushval_list(gs2c_get_rushval_list message) => instance.Init(message);
}
