namespace Willowgate.Gallery;

static class AuctionScenes
{
    [Scene("auction")]
    static void Browse(Driver game)
    {
        game.Enter();
        game.Open<UIAuctionHouse>();
        game.Press("UIAuctionHouse/装备");
    }

    [Scene("auction-empty")]
    static void Empty(Driver game)
    {
        game.Enter(SampleRole.New);
        game.Open<UIAuctionHouse>();
        // There are no red materials.
        game.Press("UIAuctionHouse/材料");
        game.Press("UIAuctionHouse/quality#8");
    }

    [Scene("auction-sell")]
    static void Sell(Driver game)
    {
        game.Enter();
        game.Open<UIAuctionHouse>();
        game.Press("UIAuctionHouse/tab#2");
        game.Press("UIAuctionHouse/bagCell#9");
    }

    [Scene("auction-sell-empty")]
    static void SellEmpty(Driver game)
    {
        game.Enter(SampleRole.New);
        game.Open<UIAuctionHouse>();
        game.Press("UIAuctionHouse/tab#2");
    }

    [Scene("auction-bids")]
    static void Bids(Driver game)
    {
        game.Enter();
        game.Open<UIAuctionHouse>();
        game.Press("UIAuctionHouse/tab#3");
    }

    [Scene("auction-own")]
    static void Own(Driver game)
    {
        game.Enter();
        game.Open<UIAuctionHouse>();
        game.Press("UIAuctionHouse/tab#4");
    }

    [Scene("auction-own-empty")]
    static void OwnEmpty(Driver game)
    {
        game.Enter(SampleRole.New);
        game.Open<UIAuctionHouse>();
        game.Press("UIAuctionHouse/tab#4");
    }

    [Scene("auction-bid")]
    static void Bid(Driver game)
    {
        game.Enter();
        game.Open<UIAuctionHouse>();
        game.Press("UIAuctionHouse/buyBtn");
    }

    [Scene("auction-buy-out")]
    static void BuyOut(Driver game)
    {
        game.Enter();
        game.Open<UIAuctionHouse>();
        game.Press("UIAuctionHouse/buy1Btn");
    }

    [Scene("auction-dialog")]
    static void Dialog(Driver game)
    {
        game.Enter();
        game.Open<ShangjiaPanel>().SetData(ItemManager.instance.GetPackageItemByConID(20105)!);
    }

    [Scene("auction-guild-bid")]
    static void GuildBid(Driver game)
    {
        game.Enter();
        BiddingPanel.OnEventBiddingPanel(new(new() { id = 1, item_data_id = 10216, num = 1, price = 1000, my_price = 200 }), isActive: true);
    }
}
