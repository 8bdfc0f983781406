namespace Willowgate;

/// <summary>Payment through the distributor's shop. The game server creates the order; the shop collects the payment.</summary>
public static class QuickEventHandle
{
    static RushValDef? s_wanted;

    /// <summary>Requests a purchase; the server answers with a pay page. False when it was not sent.</summary>
    public static bool onPay(RushValDef row)
    {
        s_wanted = row;
        return GatewayClient.Inst.Send(new c2gs_rushval
        {
            channelId = (int)Define.ChannelId,
            install_trace_info = LocallySaveFile.InstallTrace,
            device_id = Device.Id,
            platform = "android",
            rushval_id = row.m_id,
        });
    }

    /// <summary>The pay page names the order first: "order_id=A1&amp;sign=x".</summary>
    public static void OpenPaidPage(string page)
    {
        if (page.Split('&')[0].Split('=') is not [_, { Length: > 0 } order, ..])
        {
            Log.Error("A pay page names no order");
            UIEventManager.instance.OnEvent(UIEventEnum.NewMessage, "支付暂不可用，请稍后再试。");
            return;
        }
        Log.Info($"获取到订单号 orderId: {order}");
        IPlatformServices.Current.Pay(order, s_wanted);
    }
}
