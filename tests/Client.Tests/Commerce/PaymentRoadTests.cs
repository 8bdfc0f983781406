using System.Net;
using System.Web;

namespace Willowgate.Tests.Commerce;

public sealed class PaymentRoadTests : ShopTest
{
    /// <summary>The first option: 60 gold, as much again at the first purchase, and half of it from the rebate activity.</summary>
    const int FirstPurchase = 150;
    const string Unavailable = "支付暂不可用";

    sealed class PlatformWithShop : IPlatformServices
    {
        public List<string> Paid { get; } = [];
        public bool HasShop => true;

        public void Pay(string order, RushValDef? goods) => Paid.Add($"{order} {goods?.m_id}");
        public void Report(string what, string value = "") { }
        public void Quit() { }
        public void Restart() { }
    }

    [Fact]
    public void Without_a_browser_the_typed_payment_brings_gold_and_the_gifts_of_two_days()
    {
        List<string> printed = [];
        ServerPrinted += printed.Add;
        int gold = ChooseOption(hasBrowser: false);
        Press("BuyTypePanel/walletToggle");
        Press("BuyTypePanel/confirm");
        Assert.Contains("无法打开浏览器，尚未付款。", Dump("UICommonHint"));
        Agree();
        string page = Assert.Single(printed, line => line.StartsWith("pay page: ", StringComparison.Ordinal))["pay page: ".Length..];
        Assert.Contains("练习服务器，不收取任何费用", Fetch(HttpMethod.Get, page).Text);
        Assert.Equal((gold, true), (Gold, Sees("UIRecharge/card#1/m_double")));

        Tell("pay");
        Assert.Equal((gold + FirstPurchase, false), (Gold, Sees("UIRecharge/card#1/m_double")));
        Assert.Single(Sent<c2gs_is_rushval>());
        Assert.False(Server.TryCommand("pay", out _));

        Open<UIFirstRushVal>();
        Press("UIFirstRushVal/rewardBtn");
        Assert.Equal(1, Held(22103));
        Press("UIFirstRushVal/dayBtn#2");
        Press("UIFirstRushVal/rewardBtn");
        Assert.Contains("第2天可领取", Tips);
        NextDay();
        Press("UIFirstRushVal/rewardBtn");
        Assert.Equal(0b1111, VIPHelper.instance.firstrushvalPrizeState);
    }

    [Theory]
    [InlineData("posted twice")]
    [InlineData("double click")]
    [InlineData("inside")]
    [InlineData("page twice")]
    [InlineData("inside twice")]
    [InlineData("connection down")]
    public void Gold_comes_once(string road)
    {
        int gold = ChooseOption();
        bool isInside = road.StartsWith("inside", StringComparison.Ordinal);
        Command(isInside ? "paymode inside" : "paymode page");
        if (road == "double click")
            DoubleClick("BuyTypePanel/confirm");
        else
            Press("BuyTypePanel/confirm");
        if (road == "page twice")
            Push(new gs2c_rushval { rushval_page = OpenedPages[0] });
        if (road == "inside twice")
            Push(new gs2c_rushval_type { type = (int)RushValType.Inside });
        if (road == "connection down")
            OnServer(session => session.Drop());
        for (int post = 0; post < (isInside ? 0 : road == "posted twice" ? 2 : 1); post++)
            Fetch(HttpMethod.Post, OpenedPages[0]);
        Until(() => Gold != gold);
        Wait(1);

        Assert.Equal(gold + FirstPurchase, Gold);
        Assert.Equal((1, isInside ? 1 : 0, isInside ? 0 : 1), (Sent<c2gs_rushval>().Count, Sent<c2gs_rushval_buy>().Count, OpenedPages.Count));
        Assert.Equal(road is "page twice" or "inside twice" ? 1 : 0, Lines.Count(line => line.Contains("without an order")));
    }

    [Fact]
    public void An_answer_after_its_time_out_opens_no_page_and_the_next_order_gets_its_own()
    {
        int gold = ChooseOption();
        Command($"late {gs2c_rushval.Id} 13000");
        Press("BuyTypePanel/confirm");
        Until(() => Tips.Contains(Unavailable), seconds: 11);
        Press("BuyTypePanel/close");
        Command($"late {gs2c_rushval.Id} 4000");
        Press("UIRecharge/card#2");
        Press("BuyTypePanel/confirm");
        Wait(3, frame: 0.1);
        Assert.Empty(OpenedPages);
        Wait(2, frame: 0.1);
        Assert.Single(Lines, line => line.Contains("was given up"));
        Fetch(HttpMethod.Post, Assert.Single(OpenedPages));
        Assert.True(Gold - gold > FirstPurchase);
    }

    [Theory]
    [InlineData("paymode closed", "充值已关闭")]
    [InlineData($"silent {nameof(c2gs_rushval)}", Unavailable)]
    [InlineData("paymode", Unavailable)]
    [InlineData("paymode httpx://a", Unavailable)]
    [InlineData("paymode file:///a", Unavailable)]
    [InlineData("paymode javascript:a", Unavailable)]
    public void Nothing_is_opened_or_bought_and_words_say_so(string command, string words)
    {
        int gold = ChooseOption();
        Command(command);
        Press("BuyTypePanel/confirm");
        Until(() => Tips.Contains(words), seconds: 11);
        Assert.Equal((gold, 0, 0, true), (Gold, OpenedPages.Count, Sent<c2gs_rushval_buy>().Count, Payment.instance.CanOrder));
    }

    [Fact]
    public void A_wrong_sign_pays_nothing_and_no_log_line_holds_the_sign()
    {
        DebugHelper.m_debug = true;
        int gold = ChooseOption();
        Press("BuyTypePanel/confirm");
        string page = Assert.Single(OpenedPages), sign = HttpUtility.ParseQueryString(new Uri(page).Query)["sign"]!;
        Assert.EndsWith("&pay_type=wechart", page);
        Assert.Equal(HttpStatusCode.Forbidden, Fetch(HttpMethod.Post, page.Replace(sign, "0")).Status);
        Assert.Equal(gold, Gold);
        // The driver also collects what the server prints on its terminal.
        Assert.StartsWith("Info pay page: ", Assert.Single(Lines, line => line.Contains(sign)));
    }

    [Fact]
    public void A_scroll_is_used_before_the_order_and_doubles_it()
    {
        const int FirstRebate = 150;
        HasBrowser = true;
        Enter(SampleRole.Mage);
        int gold = Gold;
        Open<UIRecharge>();
        // While the bag is being sorted the scroll cannot be used, and nothing is ordered without it.
        Server.Invoke(() => Server.HoldsRequests = true);
        ItemActions.Sort(BagType.Materials);
        Press("UIRecharge/card#2");
        Agree("使用并充值");
        Server.Invoke(() => Server.HoldsRequests = false);
        Wait(0.5);
        Assert.Empty(Sent<c2gs_rushval>());
        Press("UIRecharge/card#2");
        Agree("使用并充值");
        Tell("pay");
        Assert.Equal((0, 1, gold + (3 * 300) + FirstRebate), (Held(90002), Held(90003), Gold));
        Assert.DoesNotContain("pay_type", Assert.Single(OpenedPages));
    }

    [Fact]
    public void A_platform_with_a_shop_gets_the_order_in_place_of_the_browser()
    {
        var platform = new PlatformWithShop();
        IPlatformServices.Current = platform;
        ChooseOption();
        Assert.Equal(("1 1", 0, false), (Assert.Single(platform.Paid), OpenedPages.Count, IsOpen<BuyTypePanel>()));
    }

    [Fact]
    public void After_any_recharge_the_daily_packs_can_still_be_bought_together()
    {
        const int DailyPacks = 202;
        Enter(SampleRole.Taoist);
        foreach (var option in VipRushManager.instance.RushvalList)
            Tell($"recharged {option.Mid}");
        Tell("money 2 1000");
        ActivityManager.instance.SkipToRewardActivity(ActivityManager.instance.GetActivity(DailyPacks));
        Press("UIRewardActivity/panelBtns#2");
        Press("UIRewardActivity/oneKeyBuyBtn");
        Assert.Equal(1000 - 240, Gold);
    }

    [Fact]
    public void A_pack_that_is_paid_after_its_offer_has_ended_still_comes()
    {
        const int Offer = 161, Pack = 80001, Content = 20012;
        HasBrowser = true;
        Enter(SampleRole.Taoist);
        int held = Held(Content);
        Payment.Begin(new(Pack));
        Press("BuyTypePanel/confirm");
        Tell($"activity {Offer} close");
        Tell("pay");
        Assert.Equal(held + 5, Held(Content));
    }

    /// <summary>Returns the gold before.</summary>
    int ChooseOption(bool hasBrowser = true)
    {
        HasBrowser = hasBrowser;
        Enter(SampleRole.Taoist);
        Press("UIMain/recharge");
        Press("UIRecharge/card");
        return Gold;
    }

    (HttpStatusCode Status, string Text) Fetch(HttpMethod method, string page)
    {
        using var browser = new HttpClient(new HttpClientHandler { UseProxy = false });
        var answer = Task.Run(() => browser.SendAsync(new(method, page)));
        while (!answer.IsCompleted)
            Flush();
        using var reply = answer.GetAwaiter().GetResult();
        using var body = new StreamReader(reply.Content.ReadAsStream());
        Wait(0.2);
        return (reply.StatusCode, body.ReadToEnd());
    }
}
