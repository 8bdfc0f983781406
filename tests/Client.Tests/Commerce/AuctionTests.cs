using Willowgate.PracticeServer;

namespace Willowgate.Tests.Commerce;

public sealed class AuctionTests : ShopTest
{
    const string House = "UIAuctionHouse";

    static UAuctionData Data => UAuctionData.instance;
    static List<Auction_Info> Shown => FindAll($"{House}/row").ConvertAll(row => row.Get<AuctionRow>()!.CurInfo);

    [Fact]
    public void Category_quality_order_and_pages_show_the_server_s_list()
    {
        EnterHouse(SampleRole.Taoist);
        Press($"{House}/browse/right");
        AssertShows(new(), page: 2);
        Drag($"{House}/row#1/m_Level", 0, 300);
        AssertShows(new(), page: 1);
        Wheel($"{House}/row#1/m_Level", -20);
        Drag($"{House}/row#10/m_Level", 0, -300);
        AssertShows(new(), page: 2);

        Press($"{House}/装备");
        Press($"{House}/order");
        Press($"{House}/browse/right");
        AssertShows(new() { type = 1, sort_type = 2 }, page: 2);
        Press($"{House}/武器");
        AssertShows(new() { type = 1, detail_type = 101, sort_type = 2 }, page: 1);
        Press($"{House}/全部道具");
        Press($"{House}/quality#5");
        AssertShows(new() { quality = 4, sort_type = 2 }, page: 1);

        Press($"{House}/tab#3");
        Press($"{House}/tab#1");
        Press($"{House}/browse/right");
        AssertShows(new(), page: 2);
    }

    [Fact]
    public void Each_of_three_quick_presses_turns_a_page()
    {
        EnterHouse(SampleRole.Taoist);
        for (int press = 0; press < 3; press++)
        {
            PressDown($"{House}/browse/right");
            Release();
            Wait(0.2);
        }
        AssertShows(new(), page: 4);
    }

    /// <summary>It would be one of all goods, under the name of the category.</summary>
    [Fact]
    public void No_page_is_turned_while_a_category_is_on_its_way()
    {
        EnterHouse(SampleRole.Taoist);
        Server.Invoke(() => Server.HoldsRequests = true);
        Press($"{House}/装备");
        Press($"{House}/browse/right");
        Server.Invoke(() => Server.HoldsRequests = false);
        Wait(0.5);
        AssertShows(new() { type = 1 }, page: 1);
        Press($"{House}/browse/right");
        AssertShows(new() { type = 1 }, page: 2);
    }

    [Fact]
    public void A_category_that_did_not_come_is_asked_for_again_before_its_pages_turn()
    {
        EnterHouse(SampleRole.Taoist);
        Tell($"late {gs2c_auction_search.Id} 9000");
        Press($"{House}/装备");
        Wait(SentRequests.TimeoutSeconds + 0.5);
        Tell("clear");
        Press($"{House}/browse/right");
        AssertShows(new() { type = 1 }, page: 1);
        Press($"{House}/browse/right");
        Wait(5);
        AssertShows(new() { type = 1 }, page: 2);
    }

    [Fact]
    public void Of_two_categories_that_were_lost_with_the_connection_the_second_one_s_pages_turn()
    {
        EnterHouse(SampleRole.Taoist);
        Server.Invoke(() => Server.HoldsRequests = true);
        Press($"{House}/材料");
        Press($"{House}/装备");
        LoseConnection();
        AssertShows(new() { type = 1 }, page: 1);
        Press($"{House}/browse/right");
        AssertShows(new() { type = 1 }, page: 2);
    }

    [Fact]
    public void Who_turns_a_page_before_the_house_has_opened_again_still_reaches_all_goods()
    {
        EnterHouse(SampleRole.Taoist);
        Press($"{House}/装备");
        UIManager.instance.CloseUI<UIAuctionHouse>();
        Tell($"late {gs2c_auction_open.Id} 1000");
        Open<UIAuctionHouse>();
        Press($"{House}/browse/right");
        Assert.Contains("正在等待服务器答复，请稍候", Tips);
        Wait(1);
        AssertShows(new(), page: 1);
    }

    [Fact]
    public void A_short_category_is_in_view_after_a_long_one()
    {
        EnterHouse(SampleRole.Taoist);
        Press($"{House}/装备");
        Wheel($"{House}/头盔", -20);
        Press($"{House}/材料");
        Press($"{House}/技能书");
        AssertShows(new() { type = 2, detail_type = 203 }, page: 1);
    }

    [Fact]
    public void Neighbours_ask_no_more_than_the_mall_leave_room_for_a_bid_and_sell_books_one_by_one()
    {
        Enter();
        var lots = OnServer(static session => Enumerable.Range(0, 20).SelectMany(_ =>
        {
            session.Of<AuctionBook>().End(all: true);
            return session.Of<AuctionBook>().Listings.ToList();
        }).ToList());
        // Coins are worth no gold.
        Dictionary<int, double> worth = new()
        {
            [Purse.Gold] = 1, [Purse.Silver] = 1.0 / GlobalVariableDefManager.GetDataByID(1)!.m_shop_bili, [Purse.Coin] = 0,
        };
        var mall = ShopDefManager.data.Values.Where(row => worth.ContainsKey(row.m_price_type)).ToLookup(
            static row => row.m_itemId, row => row.m_price * worth[row.m_price_type] / Math.Max(row.m_count, 1));
        Assert.All(lots, lot =>
        {
            Assert.InRange(lot.Wire.total_price, lot.Wire.price + 2, mall[lot.Item.item_id].Append(double.MaxValue).Min() * lot.Item.count);
            Assert.True(lot.Item.count == 1 || ItemDefManager.GetDataByID(lot.Item.item_id)!.Use != ItemUse_Type.SkillBook);
        });
    }

    [Fact]
    public void A_list_that_is_still_to_come_is_not_called_empty()
    {
        const string Empty = $"{House}/browse/暂无物品", Loading = $"{House}/browse/正在读取…";
        Enter(SampleRole.Taoist);
        Tell($"late {gs2c_auction_open.Id} 2000");
        Tell($"late {gs2c_auction_search.Id} 2000");
        Open<UIAuctionHouse>();
        Wait(1);
        Assert.Equal((true, false), (Sees(Loading), Sees(Empty)));
        Wait(2);
        Assert.Equal((false, false, 10), (Sees(Loading), Sees(Empty), Shown.Count));

        Press($"{House}/材料");
        Wait(3);
        Press($"{House}/quality#8");
        Wait(3);
        Assert.True(Sees(Empty));
        Press($"{House}/quality#1");
        Wait(1);
        Assert.Equal((true, false), (Sees(Loading), Sees(Empty)));

        Tell("clear");
        Tell($"refuse {nameof(c2gs_auction_search)}");
        Press($"{House}/quality#8");
        Wait(1);
        Assert.False(Sees(Loading));
    }

    [Fact]
    public void A_bid_is_held_and_comes_back_and_a_buy_out_brings_the_item()
    {
        EnterHouse(SampleRole.Taoist);
        var wanted = Shown[0];
        var (gold, price, held) = (Gold, wanted.Price, Held(wanted.AuctionItem.ItemID));
        Press($"{House}/buyBtn");
        Type("JingpaiPanel/field", "2147483647");
        Press("JingpaiPanel/buy");
        Assert.Contains("加价金额错误", Tips);
        Type("JingpaiPanel/field", "3");
        Press("JingpaiPanel/buy");
        Press($"{House}/tab#3");
        Assert.Equal((wanted.ID, gold - price - 3), (Assert.Single(Shown).ID, Gold));
        Press($"{House}/buyBtn");
        Press("JingpaiPanel/buy");
        Assert.Contains("你的出价已是最高", Tips);
        Assert.Equal(gold - price - 3, Gold);

        Tell("outbid");
        Assert.Equal(($"{price + 4}", (Purse.Gold, price + 3)), (Read($"{House}/m_Unit/amount"), LastMail()));
        Press($"{House}/buy1Btn");
        Press("yikoujiaPanel/buy");
        Assert.Equal((held + wanted.AuctionItem.Number, 0, 44), (Held(wanted.AuctionItem.ItemID), Shown.Count, Data.Num));
    }

    [Fact]
    public void The_page_before_shows_when_the_last_one_is_bought_empty()
    {
        EnterHouse(SampleRole.Taoist);
        Tell("money 2 99999");
        for (int page = 1; page < 5; page++)
            Press($"{House}/browse/right");
        for (int left = Shown.Count; left > 0; left--)
        {
            Press($"{House}/buy1Btn");
            Press("yikoujiaPanel/buy");
        }
        AssertShows(new(), page: 4);
    }

    [Fact]
    public void Gold_that_a_bid_holds_counts_for_the_buy_out_and_an_ended_auction_comes_by_mail()
    {
        EnterHouse(SampleRole.Taoist);
        Tell($"money 2 {Shown[0].TotalPrice}");
        Press($"{House}/buyBtn");
        Press("JingpaiPanel/buy");
        Press($"{House}/buy1Btn");
        int price = Gold + Shown[0].Price, spent = Spent();
        Press("yikoujiaPanel/buy");
        Assert.Equal((0, spent + price), (Gold, Spent()));

        Press($"{House}/buyBtn");
        Press("JingpaiPanel/buy");
        Assert.Equal((2, true), (Sent<c2gs_auction_buy>().Count, IsOpen<UICommonHint>()));
        UIManager.instance.CloseUI<UICommonHint>();
        Tell("money 2 9999");
        var (id, won) = (Shown[0].ID, Shown[0].AuctionItem);
        Press("JingpaiPanel/buy");
        (spent, price) = (Spent(), 9999 - Gold);
        Tell("expire");
        Assert.Equal((won.ItemID, won.Number), LastMail());
        Assert.Equal(spent + price, Spent());
        Assert.DoesNotContain(Shown, listing => listing.ID == id);

        int Spent() => OnServer(session => session.Of<RewardBook>().GoldSpent);
    }

    [Fact]
    public void Auctions_end_by_themselves_and_the_house_is_never_empty()
    {
        EnterHouse(SampleRole.Taoist);
        Choose();
        Press($"{House}/putUp");
        var own = Assert.Single(Data.RoleAuctionInfoList);
        Tell("clock 18:00");
        UAuctionData.SendAuctionOpenMsg();
        Wait(0.3);
        Assert.InRange(Assert.Single(Data.RoleAuctionInfoList).Expire, 57_000, 58_000);
        Assert.Equal(46, Data.Num);

        Tell($"day {Server.Day + 1}");
        Assert.Equal((0, own.AuctionItem.ItemID), (Data.RoleAuctionInfoList.Count, LastMail().Item));
        Tell("expire");
        Assert.Equal((45, 10), (Data.Num, Data.AuctionInfoList.Count));
    }

    [Fact]
    public void A_piece_with_stars_survives_auction_mail_and_a_synthesis_that_has_enough_plain_ones()
    {
        const int Ring = 21304, Stone = 20114, Recipe = 20052, Needed = 2;
        Enter(SampleRole.Taoist);
        Tell("task none");
        var piece = OnServer(static session =>
        {
            var bag = session.Of<Bag>();
            foreach (var old in bag[BagKind.Equipment].Values.Where(static item => item.item_id == Ring).ToList())
                bag.TakeOut(BagKind.Equipment, old.index);
            var starred = Bag.NewItem(new(Ring));
            starred.rise_star = WornItems.StarRow(starred, 3)!.m_id;
            session.Give(starred);
            return starred;
        });
        GatewayClient.Inst.Send(new c2gs_auction_up { item_id = piece.id, num = 1, price = 100, buy_price = 200, buy_type = Purse.Gold });
        Wait(0.2);
        Assert.Equal(0, Held(Ring));
        Tell("expire");
        GatewayClient.Inst.Send(new c2gs_get_mail_items { mail_ids = { OnServer(static session => session.Of<Mailbox>().Mails[^1].id) } });
        Wait(0.2);
        AssertIsHeld();

        Tell($"give {Ring} {Needed}");
        Tell($"give {Stone} 5");
        QieGe.SendNpcOptMsg(NpcOperation.SynthesizeOnce, $"{Recipe}");
        Wait(0.2);
        AssertIsHeld();

        void AssertIsHeld() => Assert.Equal((1, 3), (Held(Ring), ItemManager.instance.GetPackageItemByID(piece.id)?.EquipStart));
    }

    [Fact]
    public void A_lot_keeps_its_prices_and_is_taken_down_or_sold()
    {
        EnterHouse(SampleRole.Taoist);
        int item = Choose(), held = Held(item);
        Type($"{House}/numberInput/field", "2");
        Type($"{House}/m_Consigunit/field", "500");
        Press($"{House}/putUp");
        Assert.Contains("一口价必须大于竞拍价", Tips);
        Type($"{House}/yikoujiaMoney/field", "900");
        Tell($"give {item} 1");
        Press($"{House}/putUp");
        var sent = Assert.Single(Sent<c2gs_auction_up>());
        Assert.Equal((2, 500, 900, held - 1), (sent.num, sent.price, sent.buy_price, Held(item)));

        Press($"{House}/tab#4");
        Press($"{House}/takeDown");
        Agree();
        Assert.Equal((held + 1, 0), (Held(item), Shown.Count));
        Choose();
        Press($"{House}/putUp");
        Tell("sold");
        Assert.Equal((0, (Purse.Gold, 101)), (Data.RoleAuctionInfoList.Count, LastMail()));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void What_was_put_up_or_bid_for_as_the_line_broke_is_in_his_lists(bool isSale)
    {
        EnterHouse(SampleRole.Taoist);
        Tell($"late {gs2c_auction_up.Id} 5000");
        Tell($"late {gs2c_auction_buy.Id} 5000");
        if (isSale)
        {
            Choose();
            Press($"{House}/putUp");
        }
        else
        {
            Press($"{House}/装备");
            Press($"{House}/buyBtn");
            Press("JingpaiPanel/buy");
        }
        LoseConnection();
        Press($"{House}/tab#{(isSale ? 4 : 3)}");
        Assert.Single(Shown);
    }

    [Fact]
    public void A_player_without_vip_cannot_sell_and_a_listing_without_a_row_is_left_out()
    {
        EnterHouse(SampleRole.New);
        auction_info unknown = new() { id = 1, item = new() { item_id = 7777 } }, potion = new() { id = 2, item = new() { item_id = 20001 } };
        Push(new gs2c_auction_flip { page = 1, auctions = { unknown, potion } });
        Wait(0.2);
        Assert.Equal(2, Assert.Single(Shown).ID);
        Assert.Single(Lines, line => line.Contains("7777, which has no row"));
        Choose();
        Press($"{House}/putUp");
        Assert.Contains("VIP1及以上才能寄售物品", Dump("UICommonHint"));
        Assert.Empty(Sent<c2gs_auction_up>());
    }

    [Fact]
    public void The_sale_market_keeps_its_lists_and_asks_again_for_one_that_empties()
    {
        Enter(SampleRole.Taoist);
        UAuctionData.C2S_IniteSells(1);
        UAuctionData.C2S_RequirSell(2, 10, "", 1, 100);
        UAuctionData.C2S_CheckSellRole(1);
        Wait(0.2);
        Tell("market");
        Assert.Equal((1, 500, true), (Data.allSellRoles.Count, Data.myMoneyCount, ItemActions.instance.IsViewingRoleForSale));
        UAuctionData.C2S_CallBackRollOrMonney(2, Assert.Single(Data.mySellMoneys).item_id, 0);
        Wait(0.5);
        Assert.Equal([1, 4], Sent<c2gs_initi_sales>().Select(request => request.type));
    }

    [Fact]
    public void A_guild_bid_never_goes_below_the_highest()
    {
        Enter(SampleRole.Taoist);
        Command($"silent {nameof(c2gs_league_auction)}");
        BiddingPanel.OnEventBiddingPanel(new(new() { id = 1, item_data_id = 10216, num = 1, price = 1000, my_price = 200 }), isActive: true);
        Wait(0.5);
        Type("BiddingPanel/field", "500");
        Press("BiddingPanel/sure");
        Assert.Contains("不能低于当前最高价", Tips);
        Press("BiddingPanel/plus");
        DoubleClick("BiddingPanel/sure");
        Assert.Equal(802, Assert.Single(Sent<c2gs_league_auction>()).add_price);
    }

    void EnterHouse(SampleRole role)
    {
        Enter(role);
        Tell("task none");
        Open<UIAuctionHouse>();
    }

    void LoseConnection()
    {
        long key = ChoiceRoleData.instance.useKey;
        Server.Command("drop 0");
        Server.Invoke(() => Server.HoldsRequests = false);
        Until(() => ChoiceRoleData.instance.useKey != key && ClientSession.State == SessionState.Playing, 40);
        Settle();
    }

    /// <summary>Picks the first item of the bag, and returns its id.</summary>
    int Choose()
    {
        Press($"{House}/tab#2");
        Press($"{House}/bagCell");
        return Find($"{House}/form").Get<AuctionForm>()!.m_CurrentItem!.ItemID;
    }

    (int Item, int Count) LastMail() => OnServer(session => session.Of<Mailbox>().Mails[^1].items.Select(item => (item.item_data_id, item.num)).Single());

    void AssertShows(c2gs_auction_search search, int page)
    {
        var expected = OnServer(session => session.Of<AuctionBook>().Matching(search, search.sort_type));
        Assert.NotEmpty(Shown);
        Assert.Equal(expected.Chunk(10).ElementAt(page - 1).Select(listing => listing.id), Shown.Select(listing => listing.ID));
        Assert.Equal($"{page}/{(expected.Count + 9) / 10}", Read($"{House}/GoodNum"));
    }

    [Fact]
    public void Loot_leaves_a_half_typed_count_and_a_late_answer_the_next_item()
    {
        EnterHouse(SampleRole.Taoist);
        Choose();
        Type($"{House}/numberInput/field", "");
        Tell("give 20001 1");
        Fake.Type("20");
        Wait(0.1);
        Server.Invoke(() => Server.HoldsRequests = true);
        Press($"{House}/putUp");
        Press($"{House}/bagCell#2");
        Type($"{House}/m_Consigunit/field", "500");
        string next = Read($"{House}/form");
        Server.Invoke(() => Server.HoldsRequests = false);
        Wait(0.5);
        Assert.Equal(20, Assert.Single(Data.RoleAuctionInfoList).AuctionItem.Number);
        Assert.Equal(next, Read($"{House}/form"));
    }
}
