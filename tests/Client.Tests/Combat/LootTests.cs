namespace Willowgate.Tests.Combat;

public sealed class LootTests : InGame
{
    const int Sword = 10212, Potion = 20001;

    static DropItemManager Loot => DropItemManager.instance;

    static int Held(int item) => ItemManager.instance.GetPackageIDItemNum(item);

    /// <summary>The sample roles reach further, by their pets.</summary>
    void EnterWithShortRange()
    {
        Enter(SampleRole.New);
        Command("task none");
        Assert.Equal(1, Loot.curPickVal);
    }

    void StandBesideLoot(int cells = 2) => Command($"teleport {Hero.At.X + cells} {Hero.At.Z}");

    [Fact]
    public void Own_loot_is_taken_from_beside_it_and_protected_loot_after_its_countdown()
    {
        EnterWithShortRange();
        int before = Held(Sword);
        Command($"loot {Sword}");
        Command($"loot {Sword} theirs 5");
        Wait(1);
        Assert.Equal(before, Held(Sword));

        StandBesideLoot();
        Until(() => Held(Sword) == before + 1, 1);
        var waiting = Assert.Single(Loot.Dic.Values);
        Assert.Matches("^[1-3]s$", Read(waiting.View!.Owner).Split('|')[0]);
        Until(() => Held(Sword) == before + 2, 5);
    }

    [Fact]
    public void The_range_is_one_cell_without_its_attribute_and_a_wider_one_picks_up_at_once()
    {
        const int RangeAttribute = 48;
        EnterWithShortRange();
        Helpers.playerData.baseAttr.Remove(RangeAttribute);
        Assert.Equal(1, Loot.curPickVal);
        Command($"loot {Sword}");
        Wait(1);
        Assert.Empty(Sent<c2gs_pick_up_item>());

        Helpers.playerData.baseAttr[RangeAttribute] = 5;
        Wait(0.1);
        Assert.Single(Sent<c2gs_pick_up_item>());
    }

    [Fact]
    public void All_that_monsters_drop_has_a_ground_icon_and_can_be_unticked()
    {
        Enter();
        var dropped = MonsterdropDefManager.data.Values.SelectMany(row => Cells.Numbers(row.m_item)).Select(entry => entry[0]).Distinct();
        Assert.DoesNotContain(dropped, item => RecoveryDefManager.GetDataByID(item) is null || ItemDefManager.data[item].m_dropicon.Length == 0);
    }

    /// <summary>A boss drops its skill book each time.</summary>
    [Fact]
    public void An_evening_of_hunting_leaves_no_bag_full_of_what_cannot_be_recycled()
    {
        Enter();
        var dropped = MonsterdropDefManager.data.Values.SelectMany(row => Cells.Numbers(row.m_item)).Select(entry => entry[0]).Distinct();
        Assert.DoesNotContain(dropped, static item => ItemDefManager.data[item].m_overlaycnt == 1 && Equip_recoverDefManager.GetDataByID(item) is null);
    }

    [Fact]
    public void For_each_place_of_the_role_window_some_piece_is_dropped_or_sold()
    {
        Enter();
        var supplied = Dropped().Concat(ShopDefManager.data.Values.Select(static row => row.m_itemId)).ToHashSet();
        var pieces = ItemDefManager.data.Values.Where(static item => item.m_type == (int)ITEM_TYPE.EQUIP_ITEM)
            .ToLookup(static item => item.m_equipment);
        Assert.True(pieces.Count > 40);
        Assert.Empty(pieces.Where(part => !part.Any(item => supplied.Contains(item.m_id))).Select(static part => part.Key));
    }

    [Fact]
    public void Skill_books_and_the_gear_after_a_rebirth_are_won_by_playing()
    {
        Enter();
        var prizes = TaskDefManager.data.Values
            .SelectMany(static task => Cells.Numbers($"{task.m_zhanshiawarditems};{task.m_fashiawarditems};{task.m_daoshiawarditems}"));
        var won = Dropped().Concat(prizes.Select(static entry => entry[0])).ToHashSet();
        Assert.Empty(ItemDefManager.data.Values.Where(static item => item.Use == ItemUse_Type.SkillBook || item.m_equip_level > 0)
            .Select(static item => item.m_id).Except(won));
    }

    /// <summary>But for the first dress and the like, which are themselves the price of their first step.</summary>
    [Fact]
    public void What_a_hero_grows_with_is_won_by_hunting()
    {
        Enter();
        IEnumerable<string> costs =
        [
            .. Attribute_summaryDefManager.data.Values.Select(static row => row.m_consume),
            .. ChibangDefManager.data.Values.Select(static row => row.m_cost_item),
            .. OfficialtitleDefManager.data.Values.Select(static row => row.m_consume),
            GlobalVariableDefManager.GetDataByID(1)!.m_ghost,
        ];
        Assert.Empty(costs.SelectMany(static cost => Cells.Numbers(cost)).Select(static entry => entry[0])
            .Except(Dropped()).Except(Fashion_costDefManager.data.Keys));
    }

    [Fact]
    public void Excluded_loot_has_no_name_and_takes_a_double_click_from_its_cell()
    {
        EnterWithShortRange();
        int before = Held(Sword);
        Command($"loot {Sword}");
        SystemSettingManager.instance.AddItemInNoPick(Sword, SystemSettingManager.NoPickup);
        StandBesideLoot(3);
        Wait(2);
        var piece = Assert.Single(Loot.Dic.Values);
        Assert.Equal("", Read(piece.View!.Owner));

        Command($"refuse {nameof(c2gs_pick_up_item)} 1");
        PressWorld(Define.CellToWorld(piece.Pos));
        PressWorld(Define.CellToWorld(piece.Pos));
        Wait(0.5);
        Assert.Same(piece, Assert.Single(Loot.Dic.Values));
        Command("clear");
        ClearSent();

        PressWorld(Define.CellToWorld(piece.Pos));
        Assert.Empty(Sent<c2gs_pick_up_item>());
        PressWorld(Define.CellToWorld(piece.Pos));
        Until(() => Held(Sword) == before + 1, 1);
        Assert.Single(Sent<c2gs_pick_up_item>());
    }

    [Fact]
    public void A_red_name_shows_at_once_on_loot_that_lies_there()
    {
        EnterWithShortRange();
        Command($"loot {Sword}");
        List<Label> labels = [];
        Assert.Single(Loot.Dic.Values).View!.Owner.AllBelow(labels);
        Open("UISetting");
        Press("UISetting/拾取");
        int type = SystemSettingManager.TypesOf(SystemSettingManager.NoPickup)
            .First(type => SystemSettingManager.ItemsOf(type, SystemSettingManager.NoPickup)!.Contains(Sword));
        foreach (bool isRed in (bool[])[true, false])
        {
            Press($"UISetting/{AutoDropType.NameOf(type)}/slectedRedName");
            Assert.Equal(isRed, labels.Exists(static label => label.Text.Contains("[DC143C]", StringComparison.Ordinal)));
        }
    }

    [Fact]
    public void No_piece_is_asked_for_twice_and_loot_without_a_row_is_logged_once()
    {
        Enter();
        Command($"refuse {nameof(c2gs_pick_up_item)} 1");
        Command($"loot {Potion} 500");
        Command("loot 987654 3");
        for (int i = 0; i < 4; i++)
        {
            StandBesideLoot(1);
            Wait(0.6);
        }
        long[] asked = [.. Sent<c2gs_pick_up_item>().SelectMany(request => request.item_id)];
        Assert.True(asked.Length >= 15, $"{asked.Length} pieces were asked for");
        Assert.Equal(asked.Length, asked.Distinct().Count());
        Assert.Single(Lines, line => line.Contains("987654 has no item row"));
    }

    [Fact]
    public void The_switch_in_the_bag_stops_picking_up_and_holds_after_a_new_login()
    {
        Enter();
        Open<UIPlayerBag>();
        Press("UIPlayerBag/关闭拾取");
        Assert.True(Sees("UIPlayerBag/开启拾取"));

        Enter(SampleRole.Mage);
        Assert.True(Loot.AutoPick);
        Enter(SampleRole.Warrior);
        Command($"loot {Sword}");
        StandBesideLoot();
        Wait(1);
        Assert.Single(Loot.Dic);
    }

    [Fact]
    public void Only_as_many_pieces_are_chosen_as_each_bag_has_room_for()
    {
        int[] items = [Sword, Sword, Potion, 20113, 1];
        var loot = items.Index().ToDictionary(piece => (long)piece.Index, piece => new DropItem(piece.Index, new(1, 1), piece.Item, 0));
        List<DropItem> chosen = [];
        PickUp.Choose(loot, new(0, 0), 1, (row, cells) => row.m_id == 1 || cells <= 1, chosen);
        Assert.Equal([Sword, Potion, 1], chosen.Select(piece => piece.ItemID));
    }

    [Fact]
    public void Gathering_takes_three_seconds_a_step_cancels_it_and_it_repeats_when_automatic()
    {
        Enter(SampleRole.New);
        Command($"silent {nameof(c2gs_do_gather_task)}");
        NpcServices.instance.GatheringTask = _ => 41;
        var herbs = NpcManager.instance.All.First(npc => npc.Service == NpcServices_Type.Npc_Gather);
        herbs.OnClick();
        Wait(2.9);
        Assert.True(Sees("UIMain/采集中"));
        Assert.Empty(Sent<c2gs_do_gather_task>());
        Wait(0.3);
        Assert.Single(Sent<c2gs_do_gather_task>());
        Assert.False(Sees("UIMain/采集中"));

        herbs.OnClick();
        Wait(1);
        AutoRealize.instance.WalkTo(new(1001, Hero.At with { X = Hero.At.X + 1 }));
        Wait(3);
        Assert.Single(Sent<c2gs_do_gather_task>());

        AutoPick.instance.Start();
        Until(() => Sent<c2gs_do_gather_task>().Count == 3, 8);
        Wait(1);
        AutoPick.instance.Stop();
        Wait(5);
        Assert.Equal(3, Sent<c2gs_do_gather_task>().Count);
    }

    static IEnumerable<int> Dropped() =>
        MonsterPropertyDefManager.data.Values.SelectMany(static row => Cells.Numbers(row.m_drop_rule))
            .SelectMany(static ids => ids).Distinct()
            .SelectMany(static id => Cells.Numbers(MonsterdropDefManager.GetDataByID(id)?.m_item ?? "")).Select(static entry => entry[0]);
}
