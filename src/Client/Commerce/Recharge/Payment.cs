namespace Willowgate;

/// <summary>The server's answer to an order: closed, two kinds of pay page, or a purchase inside the game.</summary>
public enum RushValType { Close, Official, Timeier, Inside }

/// <summary>The last order, from its request to its answer. An opened page is no payment: only the server's messages give gold.</summary>
public sealed class Payment : SingleInstance<Payment>
{
    const string Unavailable = "支付暂不可用，请稍后再试。";
    const float TimeoutSeconds = 10, CheckSeconds = 0.1f;

    sealed record Order(RushVal Option, string Service, double SentAt);

    Order? _order;
    TimeTask? _watch;

    public bool CanOrder => !SentRequests.IsDue(IsOrder);

    /// <summary>Lets the player choose a payment service; a platform with a shop of its own needs none.</summary>
    public static void Begin(RushVal option)
    {
        VipRushManager.instance.RushValInfo = option;
        if (IPlatformServices.Current.HasShop)
            instance.Place(option);
        else
            UIManager.instance.OpenUI<BuyTypePanel>();
    }

    /// <summary>Asks the server for an order, unless the last one is under way. `service` is appended to the pay page.</summary>
    public void Place(RushVal option, string service = "")
    {
        if (option.GetInfo() is not { } row)
        {
            UIMessageNew.AddString(Unavailable);
            return;
        }
        if (!QuickEventHandle.onPay(row))
            return;
        EndOrder();
        _order = new(option, service, Clock.Real);
        _watch = TimeTaskManager.instance.AddTask(_ => CheckWait(), float.MaxValue, CheckSeconds, null);
        MainCharacterDeadState.Send();
    }

    internal void Register()
    {
        Listen(UIVipPrepaidBroadcastEvent.instance, VIPBroadcast.PaidByType, (Action<int>)PaidType);
        Listen(UIVipPrepaidBroadcastEvent.instance, VIPBroadcast.PaidPage, (Action<string>)OpenPaidPage);
        WorldReset.Register(ResetStep.Stop, static () => instance.EndOrder());
        UIEventEnum.RequestsRefused.Subscribe(static () => instance.EndWatch());
    }

    internal static bool IsOrder(IMessage request) => request is c2gs_rushval;

    void CheckWait()
    {
        if (_order is null || (GatewayClient.Inst.IsConnected && Clock.Real - _order.SentAt < TimeoutSeconds))
            return;
        EndOrder();
        UIMessageNew.AddString(Unavailable);
    }

    void EndOrder()
    {
        EndWatch();
        _order = null;
    }

    /// <summary>The server has said something, which may have been its refusal. A page that still comes is opened.</summary>
    void EndWatch()
    {
        TimeTaskManager.instance.RemoveTask(_watch);
        _watch = null;
    }

    /// <summary>Ends the order and returns it; null for an answer that nobody waits for, or that
    /// belongs to an order that was given up.</summary>
    Order? TakeOrder()
    {
        var order = _order;
        if (order is null)
            Log.Warn("A payment answer came without an order.");
        else if (SentRequests.Answered is c2gs_rushval { rushval_id: var option } && option != order.Option.Mid)
        {
            Log.Warn($"A payment answer came for option {option}, which was given up.");
            return null;
        }
        else
            UIManager.instance.CloseUI<BuyTypePanel>();
        EndOrder();
        return order;
    }

    void PaidType(int mode)
    {
        bool isPageComing = (RushValType)mode is not (RushValType.Close or RushValType.Inside);
        if ((isPageComing && _order is not null) || TakeOrder() is not { } order)
            return;
        if ((RushValType)mode == RushValType.Inside)
            GatewayClient.Inst.Send(new c2gs_rushval_buy { id = order.Option.Mid });
        else
            UIMessageNew.AddString("充值已关闭");
    }

    /// <summary>The address carries a sign, so the log gets its host alone.</summary>
    void OpenPaidPage(string page)
    {
        if (TakeOrder() is not { } order)
            return;
        if (IPlatformServices.Current.HasShop)
            QuickEventHandle.OpenPaidPage(page);
        else if (!Uri.TryCreate(page + order.Service, UriKind.Absolute, out var address) || address.Scheme is not ("http" or "https"))
        {
            Log.Warn("返回的地址有问题");
            UIMessageNew.AddString(Unavailable);
        }
        else if (Device.OpenUrl(address.AbsoluteUri))
            Log.Info($"Opened a pay page of {address.Host}");
        else
            UIHelper.ShowHintOnlyOK("无法打开浏览器，尚未付款。");
    }

    [MessageHandler]
    static void processergs2c_rushval(gs2c_rushval message) =>
        UIVipPrepaidBroadcastEvent.instance.OnEvent(VIPBroadcast.PaidPage, message.rushval_page);

    [MessageHandler]
    static void processergs2c_rushval_type(gs2c_rushval_type message) =>
        UIVipPrepaidBroadcastEvent.instance.OnEvent(VIPBroadcast.PaidByType, message.type);
}
