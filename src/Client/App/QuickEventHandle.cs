namespace Willowgate;

/// Payment through the shop by which the game is distributed.
public static class QuickEventHandle
{
    /// The pay page names the order first: "order_id=A1&sign=x".
    public static void OpenPaidPage(string page)
    {
        if (page.Split('&')[0].Split('=') is not [_, { Length: > 0 } order, ..])
        {
            Log.Error("A pay page names no order");
            UIEventManager.instance.OnEvent(UIEventEnum.NewMessage, "支付暂不可用，请稍后再试。");
            return;
        }
        Log.Info($"获取到订单号 orderId: {order}");
        IPlatformServices.Current.Pay(order);
    }
}
