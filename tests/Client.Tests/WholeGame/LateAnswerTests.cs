using Willowgate.PracticeServer;

namespace Willowgate.Tests.WholeGame;

/// <summary>Answers that come after the time-out, twice, or when the player has gone on.</summary>
public sealed class LateAnswerTests : InGame
{
    const double TooLong = SentRequests.TimeoutSeconds + 1;

    static readonly Dictionary<string, Action> s_questions = new()
    {
        ["UITeam"] = static () => TeamManager.instance.GetTeamInfos(),
        ["UICharacter"] = static () => Helpers.SeePlayer(TeamManager.instance.m_nearPlayers[0].m_memberID, BeforeSee_Type.Team),
        ["UIMall"] = static () => MallManager.instance.Open(),
        ["UIDicsount"] = DiscountManager.Query,
    };

    public static TheoryData<string> Windows => ["UITeam", "UICharacter", "UIMall", "UIDicsount"];

    [Fact]
    public void The_page_of_an_order_that_was_given_up_is_not_opened_for_the_next_one()
    {
        HasBrowser = true;
        Enter(SampleRole.Taoist);
        Hold(true);
        Order("UIRecharge/card#1");
        Until(() => Tips.Contains("支付暂不可用"));
        Order("UIRecharge/card#2");
        Hold(false);
        Wait(0.5);
        Assert.Contains("order_id=2", Assert.Single(OpenedPages));
        Assert.Equal([1, 2], Sent<c2gs_rushval>().Select(order => order.rushval_id));

        void Order(string option)
        {
            UIManager.instance.CloseAllUI();
            Open<UIRecharge>();
            Press(option);
            Press("BuyTypePanel/confirm");
        }
    }

    [Fact]
    public void A_list_of_teams_is_not_taken_for_an_inviter_s_team()
    {
        Enter();
        var store = TeamManager.instance;
        store.GetTeamInfos();
        Wait(0.5);
        int teams = store.GetNearTeamInfos().Count;
        List<gs2c_team_info> seen = [];
        EventDeleManager.instance.gs2CTeamInfoEvent += seen.AddRange;
        Hold(true);
        store.GetTeamInfos();
        Wait(TooLong, 0.1);
        store.GetTeamOf(store.GetNearTeamInfos()[0].leaderId);
        store.GetTeamInfos();
        Hold(false);
        Wait(0.5);
        Assert.Equal((teams, 1), (store.GetNearTeamInfos().Count, seen.Count));
        Assert.True(teams > 1);
    }

    [Fact]
    public void The_finder_shows_the_guilds_of_its_last_filter()
    {
        Enter(SampleRole.Taoist);
        Open<UIGuild>();
        Hold(true);
        UIGuildFindTypeButton.Choose(GuildButtonType.Recommend);
        Wait(TooLong, 0.1);
        UIGuildFindTypeButton.Choose(GuildButtonType.ALL);
        Hold(false);
        Wait(0.5);
        string late = Names();
        GuildFindInfoManager.instance.SendFindGuild();
        Wait(0.5);
        Assert.Equal(Names(), late);

        static string Names() => string.Join(' ', GuildFindInfoManager.instance.m_findInfo.Values.Select(guild => guild.m_name));
    }

    [Fact]
    public void The_auction_shows_the_page_that_was_asked_for_last()
    {
        Enter(SampleRole.Taoist);
        Open<UIAuctionHouse>();
        var house = UAuctionData.instance;
        house.SendGetActionInfoMsg(2);
        Wait(0.5);
        string second = Ids();
        Hold(true);
        house.SendSearch();
        Wait(TooLong, 0.1);
        UAuctionData.SendAuctionOpenMsg();
        house.SendGetActionInfoMsg(3);
        house.SendGetActionInfoMsg(2);
        Hold(false);
        Wait(0.5);
        Assert.Equal((2, second), (house.m_page, Ids()));

        // Twice, and in another order.
        house.SendGetActionInfoMsg(3);
        house.SendGetActionInfoMsg(2);
        Push(new gs2c_auction_flip { page = 3 }, new gs2c_auction_flip { page = 3 });
        Wait(0.5);
        Assert.Equal((2, second), (house.m_page, Ids()));

        // The copy of an answer comes when the player has gone on.
        Command("twice");
        foreach (var ask in (Action[])[UAuctionData.SendAuctionOpenMsg, () => Search(1), () => Search(2), () => house.SendGetActionInfoMsg(2)])
        {
            ask();
            Wait(0.1);
        }
        string shown = Ids();
        Assert.NotEqual(second, shown);
        for (int i = 0; i < 30; i++)
        {
            Step();
            Assert.Equal((2, shown), (house.m_page, Ids()));
        }

        // Two searches find nothing. The copy of what lies between them comes after the second, or instead of its answer.
        foreach (bool isSlow in (bool[])[false, true])
        {
            foreach (int detail in (int[])[(int)Auction_Detail_Type.zhuyin, 0, (int)Auction_Detail_Type.fuyin])
            {
                house.CurrentDetailType = detail;
                Hold(isSlow && detail == (int)Auction_Detail_Type.fuyin);
                Search(1);
                Wait(detail == 0 ? 0.25 : 0.1);
            }
            Wait(0.3);
            Hold(false);
            Wait(1);
            Assert.Equal("", Ids());
        }

        void Search(int type)
        {
            house.CurrentType = type;
            house.SendSearch();
        }

        static string Ids() => string.Join(' ', UAuctionData.instance.AuctionInfoList.Select(listing => listing.ID));
    }

    [Theory]
    [MemberData(nameof(Windows))]
    public void A_late_answer_leaves_the_window_that_was_opened_since(string window)
    {
        Enter();
        TeamManager.instance.GetNearPlayers();
        Wait(0.5);
        UIManager.instance.CloseAllUI();
        s_questions[window]();
        Wait(0.5);
        Assert.Contains(window, OpenWindows);

        UIManager.instance.CloseAllUI();
        Hold(true);
        s_questions[window]();
        Wait(0.5);
        Open<UISkill>();
        Hold(false);
        Wait(0.5);
        Assert.True(IsOpen<UISkill>());
        Assert.DoesNotContain(window, OpenWindows);
    }

    [Theory]
    [MemberData(nameof(Windows))]
    public void What_was_asked_when_the_line_was_lost_is_asked_again(string window)
    {
        Enter();
        TeamManager.instance.GetNearPlayers();
        Wait(0.5);
        UIManager.instance.CloseAllUI();
        Hold(true);
        s_questions[window]();
        Wait(0.5);
        Server.Command("drop 0");
        Wait(0.5);
        Hold(false);
        Until(() => IsInWorld && OpenWindows.Contains(window));
    }

    [Fact]
    public void The_finder_lists_the_guilds_that_it_was_asking_for_when_the_line_was_lost()
    {
        Enter(SampleRole.Taoist);
        Hold(true);
        Open<UIGuild>();
        Server.Command("drop 0");
        Hold(false);
        Until(() => IsInWorld && FindAll("UIGuild/Finder/row").Count == 10);
    }

    /// <summary>The server may have done it before the line was lost.</summary>
    [Fact]
    public void An_item_that_was_being_used_when_the_line_was_lost_is_not_used_again()
    {
        const int Potion = 20001;
        Enter();
        Command($"give {Potion} 5");
        Server.Command("late 0 2000");
        var potion = ItemManager.instance.GetPackageIDItem(Potion)[0];
        GatewayClient.Inst.Send(new c2gs_use_item { index = potion.PackagePos, num = 1 });
        Until(() => Sent<c2gs_use_item>().Count == 1);
        Server.Command("drop 0");
        Server.Command("clear");
        Until(() => IsInWorld);
        Wait(2);
        Assert.Single(Sent<c2gs_use_item>());
    }

    /// <summary>Requests name a place. Until the answer has come, the player sees what lay there before.</summary>
    [Fact]
    public void What_is_being_moved_is_neither_sold_nor_used_nor_bought()
    {
        const int Sword = 10233;
        Enter(SampleRole.Taoist);
        DiscountManager.Query();
        Wait(0.5);
        var item = ItemManager.instance.GetPackageIDItem(Blessing.ItemId)[0];
        var sword = ItemManager.instance.Equipment.Items.First(gear => gear.ItemID == Sword);
        int slot = sword.PackagePos;
        Check<c2gs_bag_sell_items>(() => ItemActions.Equip(sword), () => ItemActions.Sell([ItemManager.instance.GetEquip(slot)!]));
        Check<c2gs_bag_sell_items>(() => ItemActions.Move(item, 0), () => ItemActions.Sell(item, 1));
        var potion = ItemManager.instance.Materials.CellItems.First(static stack => stack.CanQuickUse == 1);
        Check<c2gs_bag_sell_items>(() => ItemActions.PutOnQuickBar(potion, 0), () => ItemActions.Sell(potion, 1));
        Check<c2gs_use_item>(() => ItemActions.Sort(BagType.Materials), Blessing.instance.Bless);
        Check<c2gs_discount_shop_buy>(DiscountManager.instance.Refresh, () =>
            DiscountManager.instance.Buy(DiscountManager.instance.discountList[0]));

        void Check<TDeed>(Action move, Action deed) where TDeed : IMessage
        {
            ClearSent();
            Hold(true);
            move();
            // Loot that comes meanwhile is no answer, nor is another bag.
            Push(new gs2c_item_change { temp = BagType.Materials, index = Helpers.MaxPackage - 1 },
                new gs2c_bag_items { type = BagType.Warehouse });
            Wait(0.2);
            deed();
            Hold(false);
            Wait(0.5);
            Assert.Empty(Sent<TDeed>());
            deed();
            Wait(0.5);
            Assert.Single(Sent<TDeed>());
        }
    }

    void Hold(bool isHeld) => Server.Invoke(() => Server.HoldsRequests = isHeld);
}
