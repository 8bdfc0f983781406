using System.Net;
using System.Security.Cryptography;
using System.Text;

namespace Willowgate.PracticeServer;

/// <summary>Orders and their pay page. No money is ever taken: an order is settled by the page's button,
/// by `pay`, or inside the client.</summary>
sealed class PaymentFeature : IServerFeature
{
    const string PagePath = "/pay", PageMode = "page", InsideMode = "inside", ClosedMode = "closed";
    const int Closed = 0, Inside = 3, SignLength = 32, Forbidden = 403;

    sealed record Order(int Id, string Sign, RushValDef Option, Recharges Payer)
    {
        public bool IsOpen { get; set; } = true;
    }

    readonly List<Order> _orders = [];
    string _mode = PageMode;

    public void Register(Server server)
    {
        server.On<c2gs_get_rushval_list>(static (session, _) => session.Send(Options()));
        server.On<c2gs_rushval>((session, request) => Place(session, request.rushval_id));
        server.On<c2gs_rushval_buy>((session, request) => session.UnlessRefused(() => BuyInside(session, request.id)));
        server.On<c2gs_get_rushval>(static (session, _) => session.Of<Recharges>().Deliver());
        server.OnUseItem(ItemUse_Type.DoubleRecharge, static use => use.Session.Of<Recharges>().AddDouble(use.Row.m_param4, use.Count));
        server.Http(PagePath, ServePage);
        server.Command("pay", "settles the last open order", () =>
            Settle(_orders.FindLast(order => order.IsOpen) ?? throw new CommandException("no order is open")));
        server.Command("paymode", "page, inside or closed: how orders are answered; any other text is sent as the page",
            (string mode = "") => _mode = mode);
    }

    static gs2c_get_rushval_list Options()
    {
        var list = new gs2c_get_rushval_list();
        list.rushval_list.AddRange(RushValDefManager.data.Values.Where(row => row.m_type == 0).Select(row => new rushval_info
        {
            id = row.m_id, real_money = row.m_realMoney, game_money = row.m_gameMoney,
            first_rushval_award = row.m_firstPayAward, extra_award = row.m_extraAward,
        }));
        return list;
    }

    static void Settle(Order order)
    {
        order.IsOpen = false;
        order.Payer.Settle(order.Option);
    }

    /// <summary>A role's new order replaces its open one.</summary>
    void Place(Session session, int option)
    {
        if (session.Refusal != 0 || _mode == ClosedMode || RushValDefManager.GetDataByID(option) is not { } row)
        {
            session.Send(new gs2c_rushval_type { type = Closed });
            return;
        }
        var payer = session.Of<Recharges>();
        var order =
            new Order((_orders.LastOrDefault()?.Id ?? 0) + 1, RandomNumberGenerator.GetHexString(SignLength, lowercase: true), row, payer);
        _orders.RemoveAll(earlier => earlier.Payer == payer && earlier.IsOpen);
        _orders.Add(order);
        string page = _mode == PageMode ? $"{session.Server.Address}{PagePath}?order_id={order.Id}&sign={order.Sign}" : _mode;
        if (_mode == PageMode)
            session.Server.Print($"pay page: {page}");
        session.Send(_mode == InsideMode ? new gs2c_rushval_type { type = Inside } : new gs2c_rushval { rushval_page = page });
    }

    string? BuyInside(Session session, int option)
    {
        if (_mode != InsideMode
            || _orders.Find(order => order.IsOpen && order.Payer == session.Of<Recharges>() && order.Option.m_id == option) is not { } open)
            return "没有待支付的订单";
        Settle(open);
        return null;
    }

    HttpReply ServePage(HttpRequest request)
    {
        if (_orders.Find(order => $"{order.Id}" == request.Query["order_id"] && order.Sign == request.Query["sign"]) is not { } order)
            return Page("<p>订单不存在或已失效。</p>") with { Status = Forbidden };
        if (request.Method == "POST" && order.IsOpen)
            Settle(order);
        string service = request.Query["pay_type"] switch { "wechart" => "扫码支付", "alipay" => "钱包支付", _ => "未选择" };
        return Page($"<h1>{WebUtility.HtmlEncode(order.Option.m_name)}</h1><p>订单 {order.Id}，¥{order.Option.m_realMoney}，{service}</p>"
            + (order.IsOpen ? "<form method=\"post\"><button>确认支付</button></form>" : "<p>已支付，请回到游戏。</p>"));
    }

    static HttpReply Page(string body) => new(200, Encoding.UTF8.GetBytes(
        "<!doctype html><meta charset=\"utf-8\"><title>充值</title><body style=\"font:20px sans-serif;text-align:center;margin:4em\">"
        + $"{body}<p>练习服务器，不收取任何费用</p></body>"), "text/html; charset=utf-8");
}
