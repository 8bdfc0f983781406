using Willowgate.PracticeServer;

namespace Willowgate.Tests.Items;

public sealed class BagWindowTests : InGame
{
    const int Potion = 20001, Ore = 20113, Fields = 1002, Town = 1001;
    const string Ok = "UICommonHint/确定";

    static ItemManager Bags => ItemManager.instance;

    static string CellOf(Item item) => $"UIPlayerBag/m_EquipItem#{item.PackagePos + 1}";

    static Item Stack(int itemId) => Bags.GetPackageIDItem(itemId)[0];

    static Item? Worn(EquipPart part) => EquipMents.instance.GetEquipMentItem(part);

    void OpenBag(SampleRole role, string tab)
    {
        Enter(role);
        Open<UIPlayerBag>();
        Press($"UIPlayerBag/tabs/{tab}");
    }

    [Fact]
    public void A_drag_swaps_fills_and_clears_a_quick_slot_and_stores()
    {
        OpenBag(SampleRole.Warrior, "道具");
        Item first = Bags.GetItem(0)!, second = Bags.GetItem(1)!;
        Drag(CellOf(first), CellOf(second));
        Assert.Equal((second.ID, first.ID), (Bags.GetItem(0)!.ID, Bags.GetItem(1)!.ID));

        Drag("UIMain/slot1", "UIPlayerBag/m_EquipItem#49");
        Assert.Null(Bags.GetItem(Helpers.MaxPackage));
        Drag(CellOf(Stack(Potion)), "UIMain/slot1");
        Assert.Equal(Potion, Bags.GetItem(Helpers.MaxPackage)?.ItemID);

        Press("UIPlayerBag/storage");
        Drag(CellOf(Bags.GetItem(1)!), "UIPlayerBag/m_warehouse/cell#25");
        Assert.Contains(Bags.WarehouseItems, item => item.ItemID == first.ItemID);
        DoubleClick("UIPlayerBag/m_warehouse/cell#1");
        Assert.Equal(first.Number, Bags.GetPackageIDItemNum(first.ItemID));
    }

    [Fact]
    public void A_chest_can_be_carried_by_its_eye()
    {
        const int Chest = 20201;
        OpenBag(SampleRole.Warrior, "道具");
        int target = Stack(Chest).PackagePos == 0 ? 1 : 0;
        Drag($"{CellOf(Stack(Chest))}/chest", $"UIPlayerBag/m_EquipItem#{target + 1}");
        Assert.Equal((target, false), (Stack(Chest).PackagePos, IsOpen<UIBaoxiangInfo>()));
    }

    [Fact]
    public void Between_two_quick_slots_nothing_is_thrown_away_and_no_press_reaches_the_ground()
    {
        OpenBag(SampleRole.Warrior, "道具");
        Command($"map {Fields} 62 30");
        Open<UIPlayerBag>();
        var gap = (UiQuery.CentreOf(Find("UIMain/slot1")) + UiQuery.CentreOf(Find("UIMain/slot2"))) / 2;
        Drag(CellOf(Stack(Ore)), $"@{gap.X},{Screen.Height - gap.Y}");
        Assert.Empty(Sent<c2gs_exchang_special_item>());
        Assert.NotNull(Ui.Top(gap));
    }

    [Fact]
    public void A_calm_double_click_stores_an_item()
    {
        OpenBag(SampleRole.Warrior, "道具");
        Press("UIPlayerBag/storage");
        var item = Bags.GetItem(0)!;
        DoubleClick(CellOf(item), between: () => Wait(0.07));
        Assert.Contains(Bags.WarehouseItems, stored => stored.ItemID == item.ItemID);
    }

    [Fact]
    public void A_double_click_in_a_list_that_closes_up_takes_nothing_else_out()
    {
        OpenBag(SampleRole.Warrior, "装备");
        Press("UIPlayerBag/storage");
        foreach (var item in Bags.Equipment.Items.Take(3).ToArray())
        {
            ItemActions.Store(item);
            Settle();
        }
        var cells = FindAll("UIPlayerBag/m_warehouse/cell").Select(cell => cell.Get<ItemCell>()!.Item!).Take(3).ToArray();
        DoubleClick("UIPlayerBag/m_warehouse/cell#2", between: () => Bags.RemoveWhouseItem(cells[0].PackagePos));
        Assert.Empty(Sent<c2gs_warehouse_to_bag>());
        Assert.Contains(cells[1].Name, Read(nameof(UIGoodsTips)), StringComparison.Ordinal);
    }

    [Theory]
    [InlineData("道具", "m_warehouse/cell", -2)]
    [InlineData("药品", "m_EquipItem", 2)]
    public void Two_double_clicks_in_a_list_that_closes_up_move_two_items(string tab, string cell, int change)
    {
        OpenBag(SampleRole.Warrior, tab);
        Press("UIPlayerBag/storage");
        Wait(1);
        int before = Bags.WarehouseItems.Count;
        foreach (double pause in (double[])[0.1, 0.4, 0.1, 0.4])
        {
            ClickShortly($"UIPlayerBag/{cell}");
            Wait(pause);
        }
        Assert.Equal(before + change, Bags.WarehouseItems.Count);
    }

    [Fact]
    public void An_open_tip_counts_with_the_bag_and_goes_with_the_last_piece()
    {
        OpenBag(SampleRole.Warrior, "道具");
        var item = Stack(Ore);
        int count = item.Number;
        Press(CellOf(item));
        Until(IsOpen<UIGoodsTips>);
        ItemActions.Sell(item, 1);
        Settle();
        Assert.Equal($"{count - 1}", Read("UIGoodsTips/tip/cell"));
        Press("UIGoodsTips/拆分");
        // He is about to type another number.
        Type("UIGoodsTips/picker/field", "");
        ItemActions.Sell(item, 1);
        Settle();
        Assert.Contains($" {count - 2} ", Read("UIGoodsTips/countName"), StringComparison.Ordinal);
        Assert.Equal("", Read("UIGoodsTips/picker/field"));
        Press("UIGoodsTips/no");
        ItemActions.Sell(item, count - 2);
        Settle();
        Assert.False(IsOpen<UIGoodsTips>());
    }

    [Theory]
    [InlineData(Town, false)]
    [InlineData(Fields, true)]
    public void Things_are_thrown_away_only_outside_safe_areas(int map, bool isThrown)
    {
        Enter();
        if (map != Town)
            Command($"map {map} 62 30");
        Open<UIPlayerBag>();
        var item = Bags.Equipment.Items.First(item => item.Bind == 0);
        Drag(CellOf(item), "@330,360");
        Assert.Equal(isThrown, Sent<c2gs_exchang_special_item>().Count == 1);
    }

    [Fact]
    public void An_item_that_is_carried_when_the_window_loses_the_focus_stays()
    {
        Enter();
        Command($"map {Fields} 62 30");
        Open<UIPlayerBag>();
        var item = Bags.Equipment.Items.First(item => item.Bind == 0);
        Fake.Press(UiQuery.CentreOf(Find(CellOf(item))));
        Step();
        Fake.Move(new(330, 360));
        Step();
        LosePointer();
        Fake.Release();
        Settle();
        Assert.Empty(Sent<c2gs_exchang_special_item>());
    }

    [Theory]
    [InlineData(0, 1)]
    [InlineData(1, 0)]
    public void Thrown_away_a_free_item_lies_on_the_ground_and_a_bound_one_is_gone(int bind, int lying)
    {
        Enter(SampleRole.New);
        Command($"map {Fields} 62 30");
        OnServer(session => Assert.True(session.Give(new Goods(Ore, 1, bind))));
        ItemActions.ThrowAway(Stack(Ore));
        Settle();
        Assert.Equal(0, Bags.GetPackageIDItemNum(Ore));
        Assert.Equal(lying, OnServer(session =>
            session.Server.Shared<Population>().Entities.OfType<LootEntity>().Count(piece => piece.Item.item_id == Ore)));
    }

    [Fact]
    public void Arrows_wheel_and_swipe_turn_the_pages()
    {
        OpenBag(SampleRole.Warrior, "装备");
        Press("UIPlayerBag/previous");
        Assert.Equal("3/3", Read("UIPlayerBag/pageNumber"));
        Wheel("UIPlayerBag/m_EquipItem#1", -1);
        Assert.Equal("1/3", Read("UIPlayerBag/pageNumber"));
        Drag("UIPlayerBag/m_EquipItem#49", -100, 0);
        Assert.Equal("2/3", Read("UIPlayerBag/pageNumber"));
    }

    [Fact]
    public void What_is_sold_is_the_chosen_item_although_it_moved_during_the_question()
    {
        OpenBag(SampleRole.Warrior, "装备");
        Item chosen = Bags.GetEquip(0)!, other = Bags.GetEquip(1)!;
        Press(CellOf(chosen));
        Press("UIGoodsTips/出售");
        ItemActions.Move(chosen, 1);
        Settle();
        Press(Ok);
        Assert.Equal((false, true), (Bags.IsMyItem(chosen.ID), Bags.IsMyItem(other.ID)));
    }

    [Fact]
    public void A_sale_takes_no_more_of_a_stack_than_the_question_named()
    {
        const int Ore = 20113;
        OpenBag(SampleRole.Warrior, "道具");
        var stack = Stack(Ore);
        int asked = stack.Number;
        Press(CellOf(stack));
        Press("UIGoodsTips/出售");
        Assert.Contains($"*{asked}？", Read(nameof(UICommonHint)), StringComparison.Ordinal);
        Command($"give {Ore} 20");
        Assert.Equal(asked + 20, Stack(Ore).Number);
        Press(Ok);
        Assert.Equal(20, Bags.GetPackageIDItemNum(Ore));
    }

    [Fact]
    public void A_split_leaves_at_least_one_and_a_batch_uses_the_chosen_count()
    {
        OpenBag(SampleRole.Warrior, "道具");
        int chests = Bags.GetPackageIDItemNum(20201);
        Press(CellOf(Stack(20201)));
        Press("UIGoodsTips/批量使用");
        Type("UIGoodsTips/picker/field", "");
        Press("UIGoodsTips/yes");
        Assert.Equal(chests, Bags.GetPackageIDItemNum(20201));
        Type("UIGoodsTips/picker/field", "2");
        Press("UIGoodsTips/yes");
        Assert.Equal(chests - 2, Bags.GetPackageIDItemNum(20201));

        int ore = Stack(20113).Number;
        Press(CellOf(Stack(20113)));
        Press("UIGoodsTips/拆分");
        Type("UIGoodsTips/picker/field", "9999");
        Press("UIGoodsTips/yes");
        Assert.Equal([1, ore - 1], Bags.GetPackageIDItem(20113).Select(stack => stack.Number).Order());
    }

    [Fact]
    public void After_recycling_the_bag_shows_the_former_tab_unless_another_was_chosen()
    {
        OpenBag(SampleRole.Warrior, "药品");
        Press("UIPlayerBag/recycle");
        Assert.True(characterEquipPanel.IsShow(ITEM_TYPE.EQUIP_ITEM));
        Press("UIPlayerBag/storage");
        Assert.True(characterEquipPanel.IsShow(ITEM_TYPE.DRUG_ITEM));

        Press("UIPlayerBag/recycle");
        Press("UIPlayerBag/tabs/道具");
        Press("UIPlayerBag/recycle");
        Assert.True(characterEquipPanel.IsShow(ITEM_TYPE.NORMAL_ITEM));
    }

    [Theory]
    [InlineData("recycle", "UIPlayerBag/hangUpSetting/close")]
    [InlineData("storage", "UIPlayerBag/m_warehouse/close")]
    public void The_bag_stays_where_it_is_when_the_panel_beside_it_closes(string opens, string closes)
    {
        OpenBag(SampleRole.Warrior, "装备");
        Press($"UIPlayerBag/{opens}");
        var close = Find("UIPlayerBag/moveObj/close");
        var place = close.WorldPosition;
        Press(closes);
        Assert.Equal(place, close.WorldPosition);
    }

    [Fact]
    public void Decomposing_too_shows_the_equipment_and_then_the_former_tab()
    {
        OpenBag(SampleRole.Warrior, "药品");
        Press("UIPlayerBag/decompose");
        Assert.True(characterEquipPanel.IsShow(ITEM_TYPE.EQUIP_ITEM));
        Press("UIPlayerBag/storage");
        Assert.True(characterEquipPanel.IsShow(ITEM_TYPE.DRUG_ITEM));
    }

    [Fact]
    public void A_full_bag_is_reminded_of_after_a_login_too_until_cells_open()
    {
        Enter();
        Command("fillbag");
        Assert.True(IsReminded());
        Open<UIPlayerBag>();
        Press("UIPlayerBag/整理");
        Settle();
        Assert.False(IsReminded());
        Enter();
        Until(IsReminded, 3);
        Push(new gs2c_open_bag { add_grids = 7 });
        Wait(0.1);
        Assert.False(IsReminded());

        static bool IsReminded() => ReminderStore.instance.Due.Contains(BottomRemindType.Bag);
    }

    [Fact]
    public void An_empty_bag_that_comes_before_the_number_of_its_cells_is_not_full()
    {
        Enter(SampleRole.New);
        Bags.CurGridNum = 0;
        Push(new gs2c_bag_items { type = BagType.Equipment });
        Assert.DoesNotContain(BottomRemindType.Bag, ReminderStore.instance.Due);
    }

    [Fact]
    public void An_open_tip_follows_what_is_worn()
    {
        const int BetterSword = 10216;
        Enter();
        var before = Worn(EquipPart.Weapon)!;
        Command($"give {BetterSword}");
        Press("UIEquipmentTips/close");
        Open<UIPlayerBag>();
        Press(CellOf(Stack(BetterSword)));
        Assert.Contains(before.Name, Read("UIGoodsTips/worn"), StringComparison.Ordinal);
        ItemActions.Unequip(before);
        Settle();
        Assert.False(Sees("UIGoodsTips/worn"));

        ItemActions.Equip(Stack(BetterSword));
        Settle();
        Assert.False(IsOpen<UIGoodsTips>());
        UIGoodsTips.Open(Worn(EquipPart.Weapon)!, ShowGoodTipsType.SHOW_EQUIP);
        ItemActions.Equip(before);
        Settle();
        Assert.False(IsOpen<UIGoodsTips>());
    }

    [Fact]
    public void A_price_is_red_only_until_the_money_comes()
    {
        Enter(SampleRole.New);
        BuyManager.instance.Buy(new(Potion, Currency_Type.Gold, 50, static _ => true));
        Settle();
        var before = Find("UIBuy/m_totalPrice/amount").Get<Label>()!.Color;
        Command("money 2 100");
        Assert.NotEqual(before, Find("UIBuy/m_totalPrice/amount").Get<Label>()!.Color);
    }

    [Fact]
    public void Only_a_locked_cell_offers_a_purchase()
    {
        OpenBag(SampleRole.New, "装备");
        Command("money 2 1000");
        Press("UIPlayerBag/m_EquipItem#43");
        Press(Ok);
        Assert.Equal(49, Bags.CurGridNum);

        Press("UIPlayerBag/storage");
        Press("UIPlayerBag/m_warehouse/cell#30");
        Assert.False(IsOpen<UICommonHint>());
        Press("UIPlayerBag/m_warehouse/cell#31");
        Press(Ok);
        Assert.Equal(40, Bags.CurBoxNum);
    }

    [Fact]
    public void Chests_and_books_that_the_hero_can_read_carry_a_mark()
    {
        const int Chest = 20201, Book = 30011, BookForMages = 30014;
        Enter(SampleRole.New);
        Command("task none");
        Command("level 30");
        foreach (int item in (int[])[Chest, Book, BookForMages])
            Command($"give {item}");
        Open<UIPlayerBag>();
        Press("UIPlayerBag/tabs/道具");
        Assert.Equal((true, true, false), (IsMarked(Chest), IsMarked(Book), IsMarked(BookForMages)));

        static bool IsMarked(int item) => Sees($"{CellOf(Stack(item))}/usable");
    }

    [Fact]
    public void Better_equipment_is_worn_after_ten_seconds_and_chests_open_with_one_press()
    {
        Enter(SampleRole.New);
        Command("task none");
        Command("level 10");
        Command("give 21200");
        Wait(8, frame: 0.1);
        Assert.Null(EquipMents.instance.GetEquipMentItem(EquipPart.Head));
        Wait(2, frame: 0.1);
        Assert.Equal(21200, EquipMents.instance.GetEquipMentItem(EquipPart.Head)?.ItemID);

        Command("give 20201 3");
        Press("UISkillTips/accept");
        Assert.Equal(0, Bags.GetPackageIDItemNum(20201));
    }

    [Fact]
    public void No_offer_replaces_a_piece_by_itself_that_stars_or_a_reroll_make_stronger()
    {
        const int PlainSword = 10216, PlainHelmet = 21600, PlainBoots = 21609, BetterHelmet = 21700;
        Enter();
        var worn = EquipMents.instance.GetEquipMentItem(EquipPart.Weapon)!;
        Assert.True(worn.EquipStart > 0);
        Command($"give {PlainSword}");
        Command($"give {PlainBoots}");
        Assert.Contains(Stack(PlainSword).Name, Read(nameof(UIEquipmentTips)), StringComparison.Ordinal);
        Until(() => Read(nameof(UIEquipmentTips)).Contains(Stack(PlainBoots).Name, StringComparison.Ordinal), 11);
        // He meant the sword, whose time has just run out.
        Press("UIEquipmentTips/close");
        Assert.Contains(Stack(PlainBoots).Name, Read(nameof(UIEquipmentTips)), StringComparison.Ordinal);
        Wait(10.5, frame: 0.1);
        Assert.False(IsOpen<UIEquipmentTips>());
        Assert.Empty(Sent<c2gs_equip_item>());

        // What he has let pass does not come back with the next gain. The worn helmet has only three stars.
        Command($"give {PlainHelmet}");
        Wait(10.5, frame: 0.1);
        Assert.Equal((worn.ItemID, PlainHelmet), (Worn(EquipPart.Weapon)?.ItemID, Worn(EquipPart.Head)?.ItemID));
        Assert.False(IsOpen<UIEquipmentTips>());

        Worn(EquipPart.Head)!.ChangeRandAttribute([new() { id = (int)Attribute_Type.Max_Health, value = 400 }]);
        Assert.False(EquipMents.instance.GetEquipMent(EquipPart.Head)!.MayChangeByItself(new(BetterHelmet)));
    }

    [Fact]
    public void An_offer_does_not_cover_the_tip_that_the_player_reads()
    {
        Enter();
        Command("give 10216");
        Open<UIPlayerBag>();
        Assert.True(Sees("UIEquipmentTips/accept"));
        Press("UIPlayerBag/m_EquipItem");
        Assert.True(IsOpen<UIGoodsTips>() && !Sees("UIEquipmentTips/accept"));
        UIManager.instance.CloseUI<UIGoodsTips>();
        Wait(0.1);
        Assert.True(Sees("UIEquipmentTips/accept"));
    }

    [Theory]
    [InlineData(21100, "UIEquipmentTips/accept")]
    [InlineData(21100, "UIEquipmentTips/close")]
    [InlineData(20201, "UISkillTips/accept")]
    public void A_press_for_the_ground_does_not_answer_an_offer_that_has_just_come_up_there(int item, string button)
    {
        Enter(SampleRole.New);
        Command("task none");
        Server.Command($"give {item}");
        Until(() => Sees(button));
        Press(button);
        Assert.True(Sees(button));
        Wait(0.5);
        Press(button);
        Assert.False(Sees(button));
    }

    /// <summary>Outside the town the function rows are folded, but not before level 50; books teach the last two skills at the levels 35 and 40.</summary>
    [Theory]
    [InlineData(Fields)]
    [InlineData(Town)]
    public void An_offered_chest_leaves_all_skills_to_be_pressed(int map)
    {
        Enter();
        Command($"map {map}");
        Command("give 20202");
        Assert.True(Sees("UISkillTips/accept"));
        for (int i = 1; i <= 8; i++)
        {
            var slot = Find($"UIMain/SkillBar/slot{i}");
            Assert.Equal(slot, Ui.Top(UiQuery.CentreOf(slot)));
        }
    }

    [Fact]
    public void An_offered_piece_leaves_the_words_below_the_function_buttons_to_be_pressed()
    {
        Enter();
        Command("give 10216");
        Assert.True(Sees("UIEquipmentTips/accept"));
        Assert.Equal(Find("UIMain/Online"), Ui.Top(UiQuery.CentreOf(Find("UIMain/Online/time"))));
    }

    [Fact]
    public void Equipment_that_the_player_has_refused_is_not_offered_again_at_the_next_gain()
    {
        const int PlainSword = 10216, PlainHelmet = 21600;
        Enter();
        Command($"give {PlainSword}");
        Press("UIEquipmentTips/close");
        Command($"give {Potion}");
        Assert.False(IsOpen<UIEquipmentTips>());
        Command($"give {PlainHelmet}");
        Assert.Contains(Stack(PlainHelmet).Name, Read(nameof(UIEquipmentTips)), StringComparison.Ordinal);
        Press("UIEquipmentTips/close");
        Assert.False(IsOpen<UIEquipmentTips>());
    }

    [Fact]
    public void A_refused_piece_is_offered_again_when_that_part_has_changed()
    {
        const int PlainHelmet = 21600;
        Enter();
        Command($"give {PlainHelmet}");
        Press("UIEquipmentTips/close");
        Assert.False(IsOpen<UIEquipmentTips>());
        ItemActions.Unequip(Worn(EquipPart.Head)!);
        Settle();
        Assert.Contains(Stack(PlainHelmet).Name, Read(nameof(UIEquipmentTips)), StringComparison.Ordinal);
    }

    [Fact]
    public void A_slot_that_the_player_has_emptied_stays_empty_until_he_fills_it()
    {
        const int Cap = 21200, BetterCap = 21300;
        Enter(SampleRole.New);
        Command("task none");
        Command("level 25");
        Command($"give {Cap}");
        Press("UIEquipmentTips/accept");
        ItemActions.Unequip(Worn()!);
        Settle();
        Command($"give {Cap}");
        Assert.Equal("", Read("UIEquipmentTips/timeCount"));
        Wait(21, frame: 0.1);
        Assert.Null(Worn());

        ItemActions.Equip(Stack(Cap));
        Settle();
        Command($"give {BetterCap}");
        Assert.Equal("(10)", Read("UIEquipmentTips/timeCount"));
        Wait(11, frame: 0.1);
        Assert.Equal(BetterCap, Worn()?.ItemID);

        static Item? Worn() => EquipMents.instance.GetEquipMentItem(EquipPart.Head);
    }

    [Fact]
    public void A_stack_that_grows_while_it_is_offered_is_used_whole()
    {
        const int Chest = 20201;
        Enter(SampleRole.New);
        Command("task none");
        Command($"give {Chest} 3");
        OnServer(session =>
        {
            var stack = session.Of<Bag>()[BagKind.Materials].Values.Single(item => item.item_id == Chest);
            stack.count = 8;
            session.Of<Bag>().Put(BagKind.Materials, stack.index, stack);
        });
        Settle();
        Press("UISkillTips/accept");
        Assert.Equal(0, Bags.GetPackageIDItemNum(Chest));
    }

    [Fact]
    public void An_offer_is_withdrawn_when_something_better_is_worn_meanwhile()
    {
        Enter(SampleRole.New);
        Command("task none");
        Command("level 10");
        Command("give 21300");
        Command("give 21200");
        Command("level 25");
        Assert.True(IsOpen<UIEquipmentTips>());
        ItemActions.Equip(Stack(21300));
        Wait(11, frame: 0.1);
        Assert.Equal(21300, EquipMents.instance.GetEquipMentItem(EquipPart.Head)?.ItemID);
    }

    [Fact]
    public void Two_quick_presses_on_the_town_scroll_cost_one()
    {
        Enter();
        Command($"map {Fields}");
        int scrolls = Bags.GetPackageIDItemNum(50);
        DoubleClick($"UIMain/slot{Bags.GetPackageIDItem(50)[^1].PackagePos - Helpers.MaxPackage + 1}");
        Assert.Equal((Town, scrolls - 1), (GameGlobalData.instance.mapData.m_mapID, Bags.GetPackageIDItemNum(50)));
    }

    [Fact]
    public void Bad_entries_are_logged_and_a_stack_in_a_full_bag_still_grows()
    {
        Enter();
        var full = new gs2c_bag_items { type = BagType.Materials };
        full.items.AddRange(Enumerable.Range(0, Helpers.MaxPackage).Select(slot => new item_info { id = slot + 1, index = slot, item_id = Potion, count = 1 }));
        full.items[0].item_id = 987654;
        Push(full,
            new gs2c_bag_add_item { type = BagType.Materials, add_item = new() { id = 2, index = 1, item_id = Potion, count = 5 } },
            new gs2c_bag_delete_items { type = BagType.Equipment, indexs = { 140 } },
            new gs2c_sync_equip_event { player_id = Helpers.PlayerInfo.m_ID, part = -1 },
            new gs2c_sync_equip_event { player_id = Helpers.PlayerInfo.m_ID, part = 48 });
        Open<UIPlayerBag>();
        Press("UIPlayerBag/tabs/道具");

        Assert.Equal(150, Bags.GetPackageIDItemNum(Potion));
        Assert.Contains("987654", Assert.Single(TakeErrors()));
        Assert.Equal(3, Lines.Count(line => line.Contains("格子没有物品") || line.Contains("no equipment part")));
    }

    [Fact]
    public void A_hundred_messages_in_a_frame_redraw_the_bag_once()
    {
        OpenBag(SampleRole.Warrior, "道具");
        var panel = UIManager.instance.GetUI<UIPlayerBag>()!.MeshController!;
        int before = panel.DrawCount;
        for (int count = 100; count > 0; count--)
            Bags.ChangeItem(0, BagType.Materials, [new() { type = 1, value = count }]);
        Wait(0.2);
        Assert.Equal(before + 1, panel.DrawCount);
    }

    [Theory]
    [InlineData(SampleRole.New, 20201, "UISkillTips", "cell", "UIGoodsTips/away")]
    [InlineData(SampleRole.New, 20201, "UISkillTips", "cell/chest", "UIBaoxiangInfo/mask")]
    [InlineData(SampleRole.Warrior, 10216, "UIEquipmentTips", "cell", "UIGoodsTips/away")]
    [InlineData(SampleRole.New, 21100, "UIEquipmentTips", "cell", "UIGoodsTips/away")]
    public void An_offer_does_not_run_out_while_he_looks_at_it(SampleRole role, int item, string card, string look, string away)
    {
        Enter(role);
        Command("task none");
        Command($"give {item}");
        Press($"{card}/{look}");
        Wait(12);
        Assert.False(Sees($"{card}/accept"));
        Press(away);
        Wait(9);
        Assert.True(Sees($"{card}/accept"));
        Wait(2);
        Assert.False(Sees($"{card}/accept"));
    }

    [Fact]
    public void An_item_that_is_clicked_and_carried_away_at_once_arrives()
    {
        OpenBag(SampleRole.Warrior, "道具");
        Item first = Bags.GetItem(0)!, second = Bags.GetItem(8)!;
        ClickShortly(CellOf(first));
        Wait(0.2);
        Drag(CellOf(first), CellOf(second));
        Assert.Equal((first.ID, second.ID, false), (Bags.GetItem(8)!.ID, Bags.GetItem(0)!.ID, IsOpen<UIGoodsTips>()));
    }

    [Fact]
    public void A_click_on_an_item_buys_no_cells_when_the_page_turns_at_once()
    {
        OpenBag(SampleRole.New, "道具");
        Command($"give {Ore}");
        ClickShortly(CellOf(Stack(Ore)));
        Fake.Wheel(-1);
        Settle();
        Assert.Equal(("2/3", true, false), (Read("UIPlayerBag/pageNumber"), IsOpen<UIGoodsTips>(), IsOpen<UICommonHint>()));
    }

    /// <summary>It still waits for a second click.</summary>
    void ClickShortly(string path)
    {
        Fake.Press(UiQuery.CentreOf(Find(path)));
        Step();
        Fake.Release();
        Step();
    }

    [Fact]
    public void News_of_a_gain_that_comes_twice_is_told_once()
    {
        Enter(SampleRole.New);
        Command("twice");
        Command($"give {Ore} 3");
        Assert.Contains("*3", Tips, StringComparison.Ordinal);
        Assert.DoesNotContain("*0", Tips, StringComparison.Ordinal);
    }
}
