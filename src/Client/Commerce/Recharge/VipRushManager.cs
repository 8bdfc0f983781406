namespace Willowgate;

public sealed partial class EventDeleManager
{
    /// The recharge options were replaced; their double badges have changed.
    public Action<IReadOnlyList<RushVal>>? refreshPaidList, refreshPaidNode;
}

/// One recharge option.
public sealed class RushVal
{
    const int HiddenType = 4;

    readonly RushValDef? _row;

    /// By its row alone, as cards and paid offers know it.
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

    /// 0 is an ordinary option, 4 is not listed. All others give their bonus each day.
    public int MType { get; }

    /// The price in yuan, and the gold that it buys.
    public int MRealMoney { get; }
    public int MGameMoney { get; }

    /// The bonus of the first purchase.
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

/// The recharge options, and the ways into their window.
public sealed class VipRushManager : RoleStore<VipRushManager>
{
    /// By price.
    public IReadOnlyList<RushVal> RushvalList { get; private set; } = [];

    /// The option that the player selected last.
    public RushVal? RushValInfo { get; set; }

    public static string UIRechargeStr => Define.iosAuditPackage ? "元宝不足" : "元宝不足，是否前往充值";

    /// Closing the window leads back to the page that is shown now.
    public static void OpenUIRecharge<T>() where T : UnitBase, IUIPanel, new()
    {
        if (!Define.iosAuditPackage)
            UIManager.instance.OpenFromHere(static () => UIManager.instance.OpenUI<T>());
    }

    /// With `isPush`, window `U` comes back when `T` closes, even if it does not fill the screen.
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
