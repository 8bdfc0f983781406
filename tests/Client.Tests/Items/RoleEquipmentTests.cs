using Willowgate.PracticeServer;

namespace Willowgate.Tests.Items;

public sealed class RoleEquipmentTests : InGame
{
    PlayerModel Figure => Find("UICharacter/m_ModelTran").Below<PlayerModel>()!;

    [Fact]
    public void Wearing_a_weapon_changes_podium_world_and_attributes()
    {
        Enter();
        Open<UICharacter>();
        Assert.True(Figure.m_strongLevel > Weapon.LEVEL);
        Press("UICharacter/attributeTab");
        Assert.False(IsOpen<UIPlayerBag>());
        string before = Read("UICharacter/attributePanel/row#3");
        Press("UICharacter/attributeTab");

        Press("UIPlayerBag/装备");
        Press("UIPlayerBag/m_EquipItem#1");
        Assert.True(Sees("UIGoodsTips/worn"));
        Press("UIGoodsTips/tip/装备");
        Assert.Equal((10213, 10213), (Figure.m_weaponId, Hero.m_info.m_weaponConfigID));
        // The better weapon is offered again, in plain sight above the full-screen window.
        Press("UIEquipmentTips/close");
        Press("UICharacter/attributeTab");
        Assert.Matches(@"^攻击\|\d+-\d+$", Read("UICharacter/attributePanel/row#3"));
        Assert.NotEqual(before, Read("UICharacter/attributePanel/row#3"));

        Press("UICharacter/attributePanel/back");
        Press("UICharacter/close");
        Assert.False(IsOpen<UIPlayerBag>());
    }

    [Fact]
    public void The_warehouse_covers_the_role_window_and_leaves_it_the_bag()
    {
        Enter();
        Open<UICharacter>();
        Press("UIPlayerBag/storage");
        Assert.False(Sees("UICharacter/title"));
        Press("UIPlayerBag/ownFrame/close");
        Assert.Equal((false, true, true), (Sees("UIPlayerBag/m_warehouse"), Sees("UICharacter/title"), IsOpen<UIPlayerBag>()));
    }

    [Fact]
    public void A_dress_in_the_bag_leads_to_the_page_where_it_is_put_on()
    {
        const int Dress = 40101;
        Enter(SampleRole.New);
        Command($"give {Dress}");
        Open<UIPlayerBag>();
        Press("UIPlayerBag/tabs/道具");
        Press("UIPlayerBag/m_EquipItem");
        Press("UIGoodsTips/装备");
        Assert.Equal("时装", Read("UICharacter/title"));
    }

    [Fact]
    public void The_head_of_the_role_page_follows_the_role()
    {
        Enter();
        Open<UICharacter>();
        foreach (var (type, value, label, text) in ((Property_Type, int, string, string)[])
            [(Property_Type.VipLevel, 9, "vipSp", "vip9"), (Property_Type.Pk, 77, "pkVal", "PK值 77"), (Property_Type.LeagueId, 0, "nameLab", "秦破岳")])
        {
            Push(new gs2c_player_single_property { type = (int)type, value = value });
            Settle();
            Assert.Equal(text, Read($"UICharacter/{label}"));
        }
    }

    /// <summary>The answer may come after he has left the page of the stars.</summary>
    [Fact]
    public void A_weapon_that_loses_its_stars_glows_no_more()
    {
        const int FirstStar = 20101;
        Enter();
        Open<UICharacter>();
        var weapon = EquipMents.instance.GetEquipMentItem(EquipPart.Weapon)!;
        Push(new gs2c_equip_star { equip_id = weapon.ID, star_id = FirstStar });
        Settle();
        Assert.Equal((1, "+1"), (Figure.m_strongLevel, Read("UICharacter/weapon/level")));
    }

    [Fact]
    public void A_piece_adds_the_power_that_its_tip_names()
    {
        Enter(SampleRole.New);
        int others = Power() - OfCoat();
        OnServer(session => session.Of<WornItems>().Wear(Bag.NewItem(new(10113))));
        Wait(0.5);
        Assert.Equal(others, Power() - OfCoat());

        static int Power() => Hero.m_info.m_fightIngcapacity;
        static int OfCoat() => EquipMents.instance.GetEquipMentItem(EquipPart.Clothe)?.Fighting ?? 0;
    }

    /// <summary>Half points of several pieces can make one more.</summary>
    [Fact]
    public void No_tip_names_another_power_than_its_piece_gives()
    {
        Enter(SampleRole.New);
        string wrong = OnServer(static session => string.Join('\n', EquipmentDefManager.data.Keys.Select(id =>
        {
            var worn = session.Of<WornItems>();
            var piece = Bag.NewItem(new(id));
            worn.TakeOff(ItemDefManager.GetDataByID(id)!.m_equipment);
            int before = session.Of<PracticeServer.Progress>().Power;
            worn.Wear(piece);
            int gain = session.Of<PracticeServer.Progress>().Power - before, named = new Item(id).Fighting;
            worn.TakeOff(piece.index);
            return gain - named is 0 or 1 ? "" : $"{id} names {named} and gives {gain}";
        }).Where(static line => line.Length > 0)));
        Assert.True(wrong.Length == 0, wrong);
    }

    [Theory]
    [InlineData("zodiacTab", "pig", EquipPart.zhu)]
    [InlineData("innerPowerTab", "needle", EquipPart.SilverNeedle)]
    [InlineData("pageTabs/godEquipment", "mask", EquipPart.SurfaceMai)]
    public void A_special_piece_is_taken_off_on_its_page(string tab, string slot, EquipPart part)
    {
        Enter();
        Open<UICharacter>();
        Press($"UICharacter/{tab}");
        Press($"UICharacter/{slot}");
        Press("UIGoodsTips/卸下");
        Assert.Null(Find($"UICharacter/{slot}").Get<ItemCell>()!.Item);
        Assert.Equal(1, ItemManager.instance.GetPackageIDItemNum(22000 + (int)part));
        Assert.False(IsOpen<UIEquipmentTips>());
        Assert.Equal(part == EquipPart.SurfaceMai, Sees("UICharacter/noGMLev"));
    }

    [Fact]
    public void Another_player_is_shown_without_the_bag_and_cannot_be_undressed()
    {
        Enter();
        LookedAtPlayer.Record = new()
        {
            name = "[ff0000]甲", level = 35, reinLev = 2, career = 2, player_equip_item = { Bag.NewItem(new(10223)) },
            player_propertys = { new properity { id = 26, value = 1250 } },
        };
        Open<UICharacter>();
        Assert.Equal(("[ff0000]甲", "2转35级", 10223), (Read("UICharacter/nameLab"), Read("UICharacter/levLab"), Figure.m_weaponId));
        Assert.Contains("暴击率|12.5%", Read("UICharacter/attributePanel"));
        Assert.False(IsOpen<UIPlayerBag>());
        Press("UICharacter/slots/weapon");
        Assert.True(IsOpen<UIGoodsTips>() && !Sees("UIGoodsTips/卸下"));
    }

    [Fact]
    public void Luck_binding_stored_value_and_a_strangers_clothes_follow_the_server()
    {
        Enter(SampleRole.New);
        Command("task none");
        Array.ForEach(["itemluck 7", "gem", "give 20206"], Command);
        var weapon = EquipMents.instance.GetEquipMentItem(EquipPart.Weapon)!;
        Assert.Equal((7, 1), (weapon.LuckValue, weapon.Bind));

        // A bead gains by kills, and nothing by being looked at.
        Assert.Equal((0, 0), (LookAtBead(), LookAtBead()));
        OnServer(session => session.Did(DeedKind.Killed, 2001));
        Assert.Equal((1, 1), (LookAtBead(), LookAtBead()));

        Command("stranger");
        long stranger = OnServer(session => session.Server.Shared<Population>().Entities.OfType<Stranger>().Single().Id);
        Until(() => CharacterManager.instance.GetCharacter(stranger) is not null);
        Command("dress");
        var seen = CharacterManager.instance.GetCharacter(stranger)!.m_info;
        Assert.Equal((10117, 10213), (seen.m_configID, seen.m_weaponConfigID));

        int LookAtBead()
        {
            Open<UIPlayerBag>();
            int stored = ItemManager.instance.GetPackageItemByConID(20206)!.LuckValue;
            UIManager.instance.CloseUI<UIPlayerBag>();
            return stored;
        }
    }

    [Fact]
    public void Podium_and_bag_allocate_nothing_while_nothing_changes()
    {
        Enter();
        Open<UICharacter>();
        Wait(5);
        // Straight through the engine, so that the server stands still and sends nothing.
        int allocatingFrames = Enumerable.Range(0, 1200).Count(_ =>
        {
            long before = GC.GetAllocatedBytesForCurrentThread();
            App.Step();
            return GC.GetAllocatedBytesForCurrentThread() != before;
        });
        // In these twenty seconds a few heartbeats are sent, and somebody in the town takes his last steps.
        Assert.InRange(allocatingFrames, 0, 12);
    }

    [Fact]
    public void Levels_open_each_free_row_once_although_the_answer_is_late()
    {
        Enter(SampleRole.New);
        Command("task none");
        Command("money 2 500");
        Server.Invoke(() => Server.HoldsRequests = true);
        foreach (int level in (int[])[30, 31, 35])
        {
            Server.Invoke(() => Server.Playing[0].Of<PracticeServer.Progress>().Set(Property_Type.Level, level));
            while (Helpers.level != level)
                Step();
        }
        Server.Invoke(() => Server.HoldsRequests = false);
        Settle();
        Assert.Equal((56, 500), (ItemManager.instance.CurGridNum, Helpers.playerData.m_gold));
    }

    [Fact]
    public void The_random_scroll_moves_the_hero_and_a_horn_calls_its_boss_for_gold_and_a_bounty()
    {
        Enter();
        ItemActions.Use(ItemManager.instance.GetPackageItemByConID(52)!);
        Until(() => GameGlobalData.instance.mapData.m_mapID == 1002 && !SceneHelper.bIsChangeScene);
        Settle();
        var from = Hero.At;
        ItemActions.Use(ItemManager.instance.GetPackageItemByConID(51)!);
        Until(() => Hero.At != from);

        int gold = Helpers.playerData.m_gold, bosses = Bosses();
        ItemUse.Use(ItemManager.instance.GetPackageItemByConID(20207)!);
        Press("UICommonHint/确定");
        Assert.Equal((gold - 20, bosses + 1), (Helpers.playerData.m_gold, Bosses()));

        int silver = Helpers.playerData.m_yinliang;
        OnServer(session => session.Server.Shared<Fights>().Strike(session, session.Server.Shared<Population>().Entities
            .Last(entity => entity is WildMonster { Row.m_id: 2006 }), 1_000_000));
        Assert.Equal(silver + 200, Helpers.playerData.m_yinliang);

        int Bosses() => OnServer(session => session.Server.Shared<Population>().Entities.Count(entity => entity is MonsterEntity { Row.m_id: 2006 }));
    }
}
