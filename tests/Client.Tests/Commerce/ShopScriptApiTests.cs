namespace Willowgate.Tests.Commerce;

/// <summary>What the shops offer to scripts alone: no window of ours calls it.</summary>
public sealed class ShopScriptApiTests : ShopTest
{
    const int Shoe = 40000004, ShoeEntry = 90201;

    [Fact]
    public void The_buy_dialog_sells_by_shop_id_or_hands_its_count_to_a_callback()
    {
        Enter(SampleRole.Taoist);
        int shoes = Held(Shoe), counted = 0;
        Tell("money 2 5");
        BuyManager.instance.Buy(Shoe, 2, ShoeEntry, maxButton: true);
        Wait(0.5);
        Press("UIBuy/most");
        Press("UIBuy/m_buy");
        Assert.Equal((shoes + 2, 1), (Held(Shoe), Gold));
        BuyManager.instance.Buy(Shoe, 2, ShoeEntry, maxButton: true);
        Wait(0.5);
        Press("UIBuy/m_buy");
        Agree("充值");
        Assert.True(IsOpen<UIRecharge>() && !IsOpen<UIBuy>());

        BuyManager.instance.Buy(Shoe, 7, null, count => counted = count, maxButton: true);
        UIManager.instance.GetUI<UIBuy>()!.BuyButton(false);
        Wait(0.5);
        Assert.False(Find("UIBuy/m_buy").Get<Button>()!.Usable);
        UIManager.instance.GetUI<UIBuy>()!.BuyButton(true);
        Press("UIBuy/most");
        Press("UIBuy/m_buy");
        Assert.Equal((7, 0, 1), (counted, BuyManager.instance.price, Sent<c2gs_shop_buy>().Count));
    }

    [Theory]
    [InlineData(20001, 90501, 1, 20)]
    [InlineData(20021, 90405, 5, 120)]
    public void The_buy_dialog_sells_as_many_as_the_entry_s_own_currency_pays_for(int item, int entry, int currency, int price)
    {
        Enter(SampleRole.Taoist);
        int held = Held(item);
        Tell("money 2 0");
        Tell($"money {currency} {3 * price}");
        BuyManager.instance.Buy(item, price, entry, maxButton: true);
        Wait(0.5);
        Press("UIBuy/most");
        Press("UIBuy/m_buy");
        Assert.Equal((held + 3, false), (Held(item), IsOpen<UICommonHint>()));
        BuyManager.instance.Buy(item, price, entry, maxButton: true);
        Wait(0.5);
        Press("UIBuy/m_buy");
        Assert.Contains(currency == 1 ? "金币" : "银两", Dump("UICommonHint"));
    }

    [Fact]
    public void Flash_sale_level_rewards_and_state_values_are_kept()
    {
        Enter(SampleRole.Taoist);
        Tell("flash");
        Assert.Equal([1, 0, 0, 0], FlashSaleManager.instance.flashSaleList.Select(offer => offer.readyallquota));
        Tell("activity 53 close");
        Assert.False(FlashSaleManager.BFlashSaleIsOpen);

        GatewayClient.Inst.Send(new c2gs_get_vip_award { type = 1, vip_level = 1 });
        GatewayClient.Inst.Send(new c2gs_distinguished_guest { type = 2 });
        OnServer(session =>
        {
            session.Of<PracticeServer.PlayerValues>().Set((PlayerValue)39, 3);
            session.Server.Values.Set((ServerValue)29, 4);
            session.Server.Values.Set((ServerValue)9, 5);
        });
        Wait(0.2);
        var (vip, mall) = (VIPHelper.instance, MallManager.instance);
        Assert.Equal((VipAwardState_Type.IsGet, VipAwardState_Type.DayilyCanGet, 2), (vip.Datas[1].state, vip.Datas[1].dailyState, vip.guestState));
        Assert.Equal((3, 4, 5, 0), (mall.m_boughtCount[8], mall.m_mallTotals[8], mall.m_time, VIPHelper.BuyMoney(99)));

        Open<UIVipPrepaid>();
        vip.DailyGet = true;
        UIVipPrepaidBroadcastEvent.instance.OnEvent(VIPBroadcast.VipLvChange, 7);
        Assert.Equal("7/20", Read("UIVipPrepaid/progress"));
    }

    [Fact]
    public void Listings_can_be_sorted_searched_by_name_and_bought_without_a_question()
    {
        Enter(SampleRole.Taoist);
        Open<UIAuctionHouse>();
        var listings = UAuctionData.instance.AuctionInfoList;
        var cheapest = listings[0];
        Find("UIAuctionHouse/browse").Get<BrowsePanel>()!.BuyBtnCallBack();
        Wait(0.2);
        var sent = Assert.Single(Sent<c2gs_auction_buy>());
        Assert.Equal((cheapest.ID, cheapest.Price, 0), (sent.id, sent.price, sent.type));
        UAuctionData.instance.UnitSort(0, isDescending: true);
        Assert.Equal(listings.Max(listing => listing.Price), listings[0].Price);

        var row = AuctionDefManager.GetDataByID(cheapest.AuctionItem.ItemID)!;
        ItemSearching.instance.AddNode("长刀", row);
        Assert.Equal([row], ItemSearching.instance.SearchItem("刀"));
    }
}
