namespace Willowgate.Tests.Commerce;

/// <summary>Every button that pays or claims.</summary>
public sealed class MoneyPathsTests : ShopTest
{
    /// <summary>How its window opens, the request's id, and what is pressed; the last press sends.</summary>
    sealed record Path(Action Open, int Request, params string[] Presses);

    static readonly Dictionary<string, Path> s_paths = new()
    {
        ["mall"] = new(Window<UIMall>, c2gs_shop_buy.Id, "UIMall/card", "UIMallInfo/m_buy"),
        ["quick buy"] = new(static () => GetPathManger.instance.GoToMall(40000004), c2gs_shop_buy.Id, "UIBuy/m_buy"),
        ["star-up"] = new(Window<UIEquipUpStar>, c2gs_shop_buy.Id, "UIEquipUpStar/buyButton", "UIEquipUpStarBuyPanel/m_buy"),
        ["exchange"] = new(Window<UIDuihuanPanel>, c2gs_shop_buy.Id, "UIDuihuanPanel/plus", "UIDuihuanPanel/m_buy"),
        ["tokens"] = new(static () => UIManager.instance.OpenUI<VipBuyItemPanel>().SetCurBuyNum(13, 2), c2gs_shop_buy.Id, "VipBuyItemPanel/m_buy"),
        ["discount"] = new(DiscountManager.Query, c2gs_discount_shop_buy.Id, "UIDicsount/card", "UIDiscountInfo/m_buy"),
        ["refresh"] = new(Window<UIDicsount>, c2gs_discount_shop_op.Id, "UIDicsount/refresh"),
        ["vip level"] = new(Window<UIVipPrepaid>, c2gs_npc_operator.Id, "UIVipPrepaid/levelUp"),
        ["vip reward"] = new(Window<UIVipPrepaid>, c2gs_get_vip_award.Id, "UIVipPrepaid/dailycanGet"),
        ["card"] = new(static () => UIVipPrepaid.Open(VIPShowType.CardActivity), c2gs_get_time_card_daily_gold.Id, "UIVipPrepaid/getReward"),
        ["first gift"] = new(Window<UIFirstRushVal>, c2gs_get_first_rushval_award.Id, "UIFirstRushVal/dayBtn#2", "UIFirstRushVal/rewardBtn"),
        ["bid"] = new(Window<UIAuctionHouse>, c2gs_auction_buy.Id, "UIAuctionHouse/buyBtn", "JingpaiPanel/buy"),
        ["buy-out"] = new(Window<UIAuctionHouse>, c2gs_auction_buy.Id, "UIAuctionHouse/buy1Btn", "yikoujiaPanel/buy"),
        ["put up"] = new(Window<UIAuctionHouse>, c2gs_auction_up.Id, "UIAuctionHouse/tab#2", "UIAuctionHouse/bagCell", "UIAuctionHouse/putUp"),
        ["take down"] = new(Window<UIAuctionHouse>, c2gs_auction_down.Id, "UIAuctionHouse/tab#4", "UIAuctionHouse/takeDown", "UICommonHint/确定"),
    };

    public static TheoryData<string> Paths => [.. s_paths.Keys];

    static string Belongings => string.Join(' ', Gold, Helpers.playerData.m_yinliang, Helpers.playerData.m_coin, VIPHelper.PlayerLevel,
        ItemManager.instance.Materials.Items.Concat(ItemManager.instance.Equipment.Items).Sum(item => item.Number));

    [Theory]
    [MemberData(nameof(Paths))]
    public void A_double_click_sends_once_and_only_the_server_changes_anything(string name)
    {
        var path = s_paths[name];
        Enter();
        Tell("give 90001 500");
        DiscountManager.Query();
        Wait(5, frame: 0.25);
        string before = Belongings;
        foreach (string drill in (string[])[$"refuse {path.Request} 1", $"silent {path.Request}", "clear"])
        {
            Command("clear");
            UIManager.instance.CloseAllUI();
            path.Open();
            Wait(0.5);
            foreach (string press in path.Presses[..^1])
                Press(press);
            Command(drill);
            ClearSent();
            DoubleClick(path.Presses[^1]);

            Assert.Single(Sent<IMessage>(), request => request.MessageId == path.Request);
            Assert.Equal(drill != "clear", Belongings == before);
            if (drill == "clear")
                break;
            Assert.DoesNotMatch("成功|获得|消耗", Tips);
            // After a refusal the next press works at once; a silent server holds the button.
            if (drill.StartsWith("silent", StringComparison.Ordinal))
                Wait(SentRequests.TimeoutSeconds, frame: 0.25);
        }
    }

    [Fact]
    public void A_total_beyond_32_bits_is_not_sent()
    {
        Enter();
        Push(new gs2c_get_shop_items { shop_items = { new() { shop_id = 90101, item_data_id = 90001, price_type = 2, sell_price = 100_000, count = 1 } } });
        Open<VipBuyItemPanel>().SetCurBuyNum(13, 99_999);
        Wait(0.5);
        Assert.Equal("9999900000", Read("VipBuyItemPanel/m_totalPrice/amount"));
        Press("VipBuyItemPanel/m_buy");
        Assert.Equal((0, true), (Sent<c2gs_shop_buy>().Count, IsOpen<UICommonHint>()));
    }

    [Fact]
    public void The_next_role_sees_nothing_of_the_first_one_s()
    {
        const int LimitedEntry = 90102;
        Enter();
        ShopPurchase.Buy(MallManager.instance.m_AllData[LimitedEntry], 1);
        Open<UIVipPrepaid>();
        Press("UIVipPrepaid/dailycanGet");
        Open<UIAuctionHouse>();
        Assert.Equal((1, VipAwardState_Type.DayilyIsGet, 2, 22101), State());
        Enter(SampleRole.Taoist);
        Assert.Equal((0, VipAwardState_Type.DayilyCanGet, 0, 22103), State());

        static (int, VipAwardState_Type, int, int) State() => (MallManager.instance.GetLimitImteBuyNum(LimitedEntry), VIPHelper.instance.Datas[1].dailyState,
            UAuctionData.instance.RoleAuctionInfoList.Count, VIPHelper.instance.RushValDatas[0].props[^1].id);
    }

    static void Window<T>() where T : UnitBase, IUIPanel, new() => UIManager.instance.OpenUI<T>();
}
