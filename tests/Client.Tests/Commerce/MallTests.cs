namespace Willowgate.Tests.Commerce;

public sealed class MallTests : ShopTest
{
    const int Token = 90001, Shoe = 40000004, Fragment = 20102, Ticket = 40000201, Trader = 90001;

    [Fact]
    public void The_mall_sells_counts_its_limits_and_stays_shut_on_the_next_map()
    {
        Enter();
        Press("UIMain/mall");
        foreach (string tab in (string[])["道具", "材料", "特惠", "热卖"])
        {
            Press($"UIMall/{tab}");
            Assert.NotEmpty(FindAll("UIMall/card"));
        }
        int gold = Gold;
        Press("UIMall/card");
        Type("UIMallInfo/field", "3");
        Press("UIMallInfo/m_buy");
        Assert.Equal((3, gold - 30), (Held(Token), Gold));

        Press("UIMall/card#2");
        Press("UIMallInfo/m_buy");
        Assert.Equal("今日剩余 2", Read("UIMall/card#2/m_dayModeLimit"));
        Press("UIMall/card#2");
        Press("UIMallInfo/most");
        Press("UIMallInfo/m_buy");
        Press("UIMall/card#2");
        Assert.Contains("剩余数量不足", Tips);
        NextDay();
        Assert.Equal("今日剩余 3", Read("UIMall/card#2/m_dayModeLimit"));

        UIManager.instance.CloseAllUI();
        Tell("map 1002");
        Wait(2);
        Push(new gs2c_get_shop_items());
        Wait(0.5);
        Assert.False(IsOpen<UIMall>());
    }

    [Theory]
    [InlineData("商城有售", 1, 4)]
    [InlineData("杂货铺", 5, 7)]
    public void What_an_items_text_says_is_sold_in_a_shop_is_on_its_shelves(string words, int firstTab, int lastTab)
    {
        Enter();
        Open<UIMall>();
        var sold = MallManager.instance.m_AllData.Values.Where(entry => entry.m_mallType >= firstTab && entry.m_mallType <= lastTab)
            .Select(static entry => entry.m_itemID);
        var named = ItemDefManager.data.Values.Where(item => item.m_description.Contains(words, StringComparison.Ordinal))
            .Select(static item => item.m_id).ToList();
        Assert.NotEmpty(named);
        Assert.Empty(named.Except(sold));
    }

    /// <summary>A second title or holy pet of a kind is of no use.</summary>
    [Fact]
    public void The_mall_sells_no_title_or_holy_pet_that_the_story_gives_to_everybody()
    {
        Enter();
        Open<UIMall>();
        var given = TaskDefManager.data.Values.SelectMany(static task => PropData.Parse(task.m_awardItems)).Select(static prize => prize.id)
            .Where(static item => (ItemUse_Type)ItemDefManager.data[item].m_usetype is ItemUse_Type.Title or ItemUse_Type.HolyPet).ToList();
        Assert.NotEmpty(given);
        Assert.Empty(MallManager.instance.m_AllData.Values.Select(static entry => entry.m_itemID).Intersect(given));
    }

    [Fact]
    public void A_typed_count_replaces_the_one_that_stands_there_and_survives_a_slip()
    {
        Enter();
        Open<UIMall>();
        Press("UIMall/热卖");
        int held = Held(Token);
        Press("UIMall/card");
        Press("UIMallInfo/field");
        foreach (string typed in (string[])["4", "a", "5"])
        {
            Fake.Type(typed);
            Step();
        }
        Press("UIMallInfo/m_buy");
        Assert.Equal(held + 45, Held(Token));
    }

    [Fact]
    public void An_emptied_count_buys_nothing_and_full_width_digits_are_a_number()
    {
        Enter();
        Open<UIMall>();
        Press("UIMall/热卖");
        int held = Held(Token);
        Press("UIMall/card");
        Type("UIMallInfo/field", "");
        Press("UIMallInfo/m_buy");
        Assert.Equal((held, true), (Held(Token), Tips.Contains("请输入正确的数量", StringComparison.Ordinal)));
        Type("UIMallInfo/field", "１2");
        Press("UIMallInfo/m_buy");
        Assert.Equal(held + 12, Held(Token));
    }

    [Fact]
    public void The_trader_and_the_quick_buys_sell_what_is_missing()
    {
        Enter();
        Until(() => NpcManager.instance.Find(Trader) is not null);
        NpcManager.instance.Find(Trader)!.OnClick();
        Until(() => IsOpen<UIMall>());
        Wait(0.5);
        Assert.Equal(("杂货铺", 10), (Read("UIMall/title/caption"), FindAll("UIMall/card").Count));
        // A warrior is told before he pays that a staff is not for him.
        Press("UIMall/装备");
        Press("UIMall/card#2");
        Assert.Equal("使用等级 1级 · 法师", Read("UIMallInfo/m_level"));
        Assert.Contains("[FF0202]", Find("UIMallInfo/m_level").Get<Label>()!.Text);
        Press("UIMallInfo/close");
        // Nor is a dress.
        UIManager.instance.CloseAllUI();
        Open<UIMall>();
        Press("UIMall/道具");
        Press("UIMall/桃夭霓裳");
        Assert.EndsWith("[FF0202]女性[-]", Find("UIMallInfo/m_level").Get<Label>()!.Text, StringComparison.Ordinal);
        Press("UIMallInfo/close");

        var before = (Shoes: Held(Shoe), Fragments: Held(Fragment));
        Travel.Buy!(Shoe);
        Wait(0.5);
        Press("UIBuy/m_buy");
        Open<UIEquipUpStar>();
        Press("UIEquipUpStar/buyButton");
        Type("UIEquipUpStarBuyPanel/field", "1234");
        Press("UIEquipUpStarBuyPanel/m_buy");
        Assert.Equal((before.Shoes + 1, before.Fragments + 999), (Held(Shoe), Held(Fragment)));
    }

    [Fact]
    public void Missing_money_leads_to_more_of_it()
    {
        Enter();
        Tell("money 5 0");
        Open<UIMall>();
        Press("UIMall/特惠");
        Press("UIMall/card");
        Press("UIMallInfo/m_buy");
        Agree("兑换");
        string Price() => $"{Find("UIMallInfo/m_totalPrice/amount").Get<Label>()!.Color}";
        string red = Price();
        Press("UIDuihuanPanel/m_buy");
        Assert.Equal(200, Helpers.playerData.m_yinliang);
        Assert.NotEqual(red, Price());
        Tell("money 5 100000");
        Press("UIMallInfo/most");
        Assert.NotEqual("1", Read("UIMallInfo/field"));
        Press("UIMallInfo/close");

        // One piece of gold where two are needed.
        Tell("money 5 0");
        Tell("money 2 1");
        Press("UIMall/card");
        Press("UIMallInfo/m_buy");
        Agree("兑换");
        Assert.Equal("2", Read("UIDuihuanPanel/field"));
        Press("UIDuihuanPanel/most");
        Assert.Equal("1", Read("UIDuihuanPanel/field"));
        Press("UIDuihuanPanel/close");
        Press("UIMallInfo/close");

        Tell("money 2 0");
        Press("UIMall/热卖");
        Press("UIMall/card");
        Press("UIMallInfo/m_buy");
        Agree();
        Assert.True(IsOpen<UIRecharge>() && !IsOpen<UIMallInfo>());

        LackCoins();
        Assert.True(IsOpen<UIMall>());
        Enter(SampleRole.New);
        Tell("task none");
        LackCoins();
        Assert.True(IsOpen<UIFirstRushVal>());

        void LackCoins()
        {
            UIHelper.ShowNoMoney(Currency_Type.Coin, 1);
            Wait(0.5);
            Agree();
        }
    }

    [Fact]
    public void Who_recharges_comes_back_to_what_he_could_not_pay()
    {
        Enter();
        Tell("money 2 0");
        Press("UIMain/mall");
        Press("UIMall/材料");
        Press("UIMall/card#2");
        Press("UIMallInfo/m_buy");
        LeadsBackTo("UIMall/card#2/m_name");
        Press("UIMall/close");

        Open<UIEquipUpStar>();
        Press("UIEquipUpStar/衣服");
        Press("UIEquipUpStar/buyButton");
        Press("UIEquipUpStarBuyPanel/m_buy");
        LeadsBackTo("UIEquipUpStar/pieceName");
        Press("UIEquipUpStar/close");

        Press("UIMain/OpenServiceActivity");
        Press("UIRewardActivity/row/plainButton");
        LeadsBackTo("UIRewardActivity/row");
        Press("UIRewardActivity/close");

        Press("UIMain/UIAuctionHouse");
        Press("UIAuctionHouse/材料");
        Press("UIAuctionHouse/browse/right");
        Press("UIAuctionHouse/buy1Btn");
        Press("yikoujiaPanel/buy");
        LeadsBackTo("UIAuctionHouse/browse");
        Press("UIAuctionHouse/close");
        Assert.True(IsOpen<UIMain>());

        Tell("money 1 0");
        Press("UIMain/bottom/skill");
        Press("UISkill/被动");
        Press("UISkill/raise#2");
        LeadsBackTo("UISkill/curSkillName", from: "UIMall");
        Open<UIBinghun>();
        Press("UIBinghun/寒戟");
        Press("UIBinghun/升级");
        Press("UIBinghun/action");
        LeadsBackTo("UIBinghun/nowCaption", from: "UIMall");
        Open<UIZijue>();
        Press("UIZijue/双字诀");
        Press("UIZijue/action");
        LeadsBackTo("UIZijue/heading", from: "UIMall");
        UICharacter.OpenOwn(CharacterDetailPanelType.fashionPanel);
        Press("UICharacter/兵器");
        Press("UICharacter/action");
        LeadsBackTo("UICharacter/heading", from: "UIMall");
        Open<UIWorldBoss>();
        Press("UIWorldBoss/bossRow#2");
        Press("UIWorldBoss/m_enterBtn");
        LeadsBackTo("UIWorldBoss/m_infoFace", from: "UIMall");

        void LeadsBackTo(string place, string from = "UIRecharge")
        {
            string before = Read(place);
            Press(from == "UIRecharge" ? "UICommonHint/right" : "UICommonHint/确定");
            Press($"{from}/close");
            Assert.Equal(before, Read(place));
        }
    }

    [Fact]
    public void A_large_catalogue_makes_cells_for_one_tab_and_an_unknown_item_is_left_out()
    {
        Enter(SampleRole.Taoist);
        var catalogue = new gs2c_get_shop_items();
        catalogue.shop_items.AddRange(Enumerable.Range(0, 2000).Select(id =>
            new shop_item { shop_id = id, item_data_id = id == 3 ? 7777 : Shoe, item_type = id < 9 ? 1 : 2, price_type = 2, sell_price = 1, count = 1 }));
        MallManager.instance.Init(catalogue);
        Push(new gs2c_discount_shop_buy { index = 9 }, new gs2c_flash_sale_shop_refresh { index = 0 });
        List<UIMallNode> cells = [];
        Open<UIMall>().Owner.AllBelow(cells);
        Assert.Equal(8, cells.Count);
        Assert.All((string[])["==== 7777", "shop has no offer 9", "sale has no offer 0"], text => Assert.Single(Lines, line => line.Contains(text)));
    }

    [Fact]
    public void The_discount_shop_follows_its_activity_and_refreshes_three_ways()
    {
        Enter();
        Tell("activity 42 close");
        Assert.False(Sees("UIMain/UIDiscountBtnRemind"));
        Tell("activity 42 open");
        Wait(0.5);
        Press("UIMain/UIDiscountBtnRemind");
        Press("UIDicsount/card");
        Press("UIDiscountInfo/m_buy");
        Assert.Single(FindAll("UIDicsount/m_bought"));
        Press("UIDicsount/card");
        Assert.Contains("此商品已购买过", Tips);

        Press("UIDicsount/refresh");
        Assert.Equal((1, false), (Held(Ticket), Sees("UIDicsount/m_bought")));
        Press("UIDicsount/refresh");
        int gold = Gold;
        Press("UIDicsount/refresh");
        Assert.Equal(gold, Gold);
        Agree();
        Assert.Equal(gold - DiscountManager.money, Gold);

        ClearSent();
        Tell("clock 11:01");
        Wait(2);
        Assert.Single(Sent<c2gs_discount_shop_op>());

        // A server that keeps answering with a time in the past is asked once.
        Command($"refuse {nameof(c2gs_discount_shop_op)} 1");
        ClearSent();
        for (int answer = 0; answer < 3; answer++)
        {
            Push(new gs2c_discount_shop_op { type = 1, refresh_time = 1 });
            Wait(0.5);
        }
        Assert.Single(Sent<c2gs_discount_shop_op>());

        Push(new gs2c_discount_shop_op { type = 2, refresh_time = 1, items = { new() { index = 1, item_data_id = Shoe, num = 1, new_price = 15_040 } } });
        Wait(0.2);
        Assert.Equal("15040", Read("UIDicsount/card/price/amount"));
    }

    [Fact]
    public void Who_recharges_comes_back_to_the_end_of_a_long_list_and_to_the_second_page()
    {
        const string Hall = nameof(UIRewardActivity);
        Enter();
        Tell("money 2 0");
        Press("UIMain/mall");
        Press("UIMall/道具");
        string last = $"UIMall/card#{FindAll("UIMall/card").Count}";
        Wheel("UIMall/card", -9);
        Wait(1);
        Press(last);
        Press("UIMallInfo/m_buy");
        Recharge();
        Press(last);

        ActivityManager.instance.SkipToGiftActivity(Activity_Type.BuyEverDay);
        Wait(0.5);
        Press($"{Hall}/panelBtns#2");
        string packs = Read($"{Hall}/packs");
        Press($"{Hall}/oneKeyBuyBtn");
        Recharge();
        Assert.Equal(packs, Read($"{Hall}/packs"));

        void Recharge()
        {
            Press("UICommonHint/right");
            Press("UIRecharge/close");
        }
    }

    [Fact]
    public void A_list_that_has_become_shorter_during_a_recharge_is_in_view()
    {
        Enter();
        Open<UIMall>();
        Press("UIMall/道具");
        var shorter = new gs2c_get_shop_items();
        shorter.shop_items.AddRange(MallManager.instance.GetMallItem(2)!.Take(3).Select(static entry =>
            new shop_item { shop_id = entry.m_id, item_data_id = entry.m_itemID, item_type = 2, sell_price = 1 }));
        Wheel("UIMall/card", -9);
        Wait(1);
        VipRushManager.OpenUIRecharge<UIRecharge>();
        Push(shorter);
        Press("UIRecharge/close");
        Press("UIMall/card#3");
        Assert.True(IsOpen<UIMallInfo>());
    }

    [Fact]
    public void The_answer_to_a_purchase_leaves_the_next_one_as_it_is()
    {
        Enter();
        Open<UIMall>();
        BuyAndGoOn("UIMall/card#2", "UIMallInfo", "UIMall/card#2", () => Type("UIMallInfo/field", "2"));
        Assert.Equal(("2", true), (Read("UIMallInfo/field"), Read("UIMallInfo/note").Contains('2')));

        DiscountManager.Query();
        Wait(0.5);
        BuyAndGoOn("UIDicsount/card", "UIDiscountInfo", "UIDicsount/card#2");
        Assert.True(Sees("UIDiscountInfo") && Sees("UIDicsount/card/m_bought"));

        void BuyAndGoOn(string first, string dialog, string next, Action? type = null)
        {
            Press(first);
            Server.Invoke(() => Server.HoldsRequests = true);
            Press($"{dialog}/m_buy");
            Press(next);
            type?.Invoke();
            Server.Invoke(() => Server.HoldsRequests = false);
            Wait(0.3);
        }
    }

    [Fact]
    public void The_exchange_takes_gold_that_has_come_since_and_shows_all_of_a_long_number()
    {
        Enter();
        Tell("money 2 0");
        Open<UIDuihuanPanel>();
        Tell("money 2 1234567890");
        Press("UIDuihuanPanel/most");
        Assert.Equal("1234567890", Read("UIDuihuanPanel/field"));
        Type("UIDuihuanPanel/field", "50000000");
        Assert.Equal("50000000", Read("UIDuihuanPanel/field"));
    }

    [Fact]
    public void What_the_exchange_needs_stays_beyond_the_gold_and_the_most_follows_it()
    {
        Enter();
        Tell("money 2 250");
        Open<UIDuihuanPanel>().SetNum(380 * Helpers.instance.MShopBili);
        Tell("money 2 300");
        Assert.Equal("380", Read("UIDuihuanPanel/field"));
        // The press has marked the number, and a coin from the auto-fight leaves it so.
        Press("UIDuihuanPanel/field");
        Tell("money 1 12345");
        Fake.Type("5");
        Wait(0.1);
        Assert.Equal("5", Read("UIDuihuanPanel/field"));
        Press("UIDuihuanPanel/most");
        Assert.Equal("300", Read("UIDuihuanPanel/field"));
    }
}
