namespace Willowgate.Tests.Config;

/// <summary>What managers find beyond a row by its id.</summary>
public sealed class TableSearchTests : ClientTest
{
    [Fact]
    public void Star_levels_are_found_by_type()
    {
        Equip_starDefManager.Load(
            new() { m_id = 101, m_type = 2, m_lever = 1 },
            new() { m_id = 102, m_type = 2, m_lever = 2 },
            new() { m_id = 103, m_type = 2, m_lever = 2 });

        Assert.Equal(102, Equip_starDefManager.getDataByType(2, 2)?.m_id);
        Assert.Equal(102, Equip_starDefManager.GetMaxDataByType(2)?.m_id);
        Assert.Null(Equip_starDefManager.GetMaxDataByType(5));
    }

    [Fact]
    public void Of_growth_rows_with_the_same_level_the_last_wins()
    {
        Attribute_summaryDefManager.Load(
            [.. new[] { 0, 1, 2, 1 }.Select((level, index) => new Attribute_summaryDef { m_id = 70 + index, m_tipy = 7, m_level = level })]);

        Assert.Equal(73, Attribute_summaryDefManager.GetInitData(7)?.m_id);
        Assert.Equal(73, Attribute_summaryDefManager.GetData(7, 1)?.m_id);
        Assert.Equal(72, Attribute_summaryDefManager.GetMaxDataByType(7)?.m_id);
    }

    [Theory]
    [InlineData(99, 0)]
    [InlineData(100, 1)]
    [InlineData(599, 2)]
    [InlineData(600, 2)]
    public void A_blessing_value_maps_to_its_level(int blessing, int level)
    {
        LuckupgradeDefManager.Load(new() { m_id = 2, m_blessing = 600 }, new() { m_id = 0, m_blessing = 100 }, new() { m_id = 1, m_blessing = 300 });

        Assert.Equal(level, LuckupgradeDefManager.GetDataByExp(blessing)?.m_id);
    }

    [Fact]
    public void No_levels_give_no_level()
    {
        LuckupgradeDefManager.Load();

        Assert.Null(LuckupgradeDefManager.GetDataByExp(1));
    }

    [Fact]
    public void Costs_keep_count_and_binding_of_each_item()
    {
        AllowErrors("is left out");
        var cost = new Equip_starDef { m_cost_item1 = "5001,3,1;5002,9;5002,1,0;" }.GetCost();

        Assert.Equal([(5001, (3, 1)), (5002, (10, 0))], cost.Select(item => (item.Key, item.Value)));
        Assert.Equal([5001, Cells.BrokenCostItem], Cells.Cost("5001,3;5002,x").Keys);
    }

    [Fact]
    public void An_unknown_item_is_named_by_its_id()
    {
        ItemDefManager.Load(new ItemDef { m_id = 5, m_name = "铁剑" });

        Assert.Equal(("铁剑", "6"), (ItemDefManager.NameOf(5), ItemDefManager.NameOf(6)));
    }

    [Fact]
    public void Groups_keep_the_order_of_the_file()
    {
        Equip_recoverDefManager.Load(new() { m_iD = 11, m_type1 = 1 }, new() { m_iD = 12, m_type1 = 2 }, new() { m_iD = 13, m_type1 = 1 });
        SynthesisDefManager.Load(
            new() { m_id = 1, m_synthesis_type = 1, m_tdetail_type = 4, m_xianshi_num = 3 },
            new() { m_id = 2, m_synthesis_type = 1, m_tdetail_type = 4, m_xianshi_num = 1 },
            new() { m_id = 3, m_synthesis_type = 1, m_tdetail_type = 2 });
        var (layout, tab) = (7, 7);

        Assert.Equal([11, 13], Equip_recoverDefManager.itemDropItem[1]);
        Assert.Equal([4, 2], SynthesisDefManager.types[1]);
        Assert.Empty(SynthesisDefManager.GetItemsbyType(9, ref layout, ref tab));
        Assert.Equal((7, 7), (layout, tab));
        Assert.Equal([1, 2], SynthesisDefManager.GetItemsbyType(4, ref layout, ref tab).Select(row => row.m_id));
        Assert.Equal((1, 0), (layout, tab));
    }

    [Fact]
    public void Monster_NPC_and_door_positions_are_found_by_map()
    {
        AllowErrors("is left out");
        MonsterrefreshDefManager.Load(
            new() { m_id = 1, m_map_id = 5, m_monster_id = 9, m_bornx = 1, m_borny = 2 },
            new() { m_id = 2, m_map_id = 5, m_monster_id = 9, m_bornx = 10, m_borny = 20, m_random = 1 },
            new() { m_id = 3, m_map_id = 5, m_monster_id = 9, m_bornx = 30, m_borny = 40, m_random = 1 });
        NpcDefManager.Load(
            new() { m_id = 1, m_des = "5,x,7", m_body_id = "a" },
            new() { m_id = 2, m_des = "5,6,7", m_body_id = "a" },
            new() { m_id = 3, m_des = "5,8,9" });
        TransdoorsDefManager.Load(new() { m_id = 4, m_srcMapId = 5, m_pos = "3,4,1" }, new() { m_id = 3, m_srcMapId = 5 });

        Assert.Equal(new(10, 20), Assert.Single(MonsterrefreshDefManager.GetMonsterInfo(5)).Value);
        Assert.Equal(new(2, new Cell(6, 7)), Assert.Single(NpcDefManager.GetNpcInfo(5)));
        Assert.Equal(new(4, new Cell(3, 4)), Assert.Single(TransdoorsDefManager.GetTransdoorsInfo(5)));
        Assert.Equal([4, 3], TransdoorsDefManager.mapDoors[5].Select(door => door.m_id));
        Assert.Empty(NpcDefManager.GetNpcInfo(6));
    }

    [Fact]
    public void Safe_areas_are_polygons()
    {
        AllowErrors("is left out");
        MapDefManager.Load(
            new() { m_id = 1, m_safearea2 = "0,0,10,0,10,10,0,0;1,2,3;1,x" },
            new() { m_id = 2, m_safearea2 = "0" });

        Assert.Equal([new(0, 0), new(10, 0), new(10, 10)], Assert.Single(MapDefManager.GetSafeAreaInfoByID(1)!).safeArea);
        Assert.Null(MapDefManager.GetSafeAreaInfoByID(2));
    }

    [Fact]
    public void Ranks_are_found_by_map_and_parts_by_level()
    {
        OfficialtitleDefManager.Load(new() { m_level = 3, m_map1 = 10 }, new() { m_level = 5, m_map1 = 10 }, new() { m_level = 4, m_map1 = 20 });
        PartRiseDefManager.Load(new() { m_id = 1, m_part = 2, m_level = 1 }, new() { m_id = 2, m_part = 2, m_level = 1 });

        Assert.Equal((5, 3), (OfficialtitleDefManager.GetLastIdByMap(10), OfficialtitleDefManager.GetIniteIdByMap(10)));
        Assert.Equal((0, 0), (OfficialtitleDefManager.GetLastIdByMap(30), OfficialtitleDefManager.GetIniteIdByMap(30)));
        Assert.Equal([1, 2], PartRiseDefManager.GetDataListByPart(2).Select(static row => row.m_id));
        Assert.Equal((1, null), (PartRiseDefManager.GetDtataByPartLev(2, 1)?.m_id, PartRiseDefManager.GetDtataByPartLev(2, 0)));
        Assert.Equal(["[FF3BC3]卓越", "[FFD028]完美", "[62FF3B]良好"],
            new[] { 11, 10, 7 }.Select(static value => PartRiseDefManager.GetQuaByAttr(10, 20, value)));
    }

    [Theory]
    [InlineData("12;;15", 12, 15, 0)]
    [InlineData("", 0, 0, 0)]
    public void Skills_sound_at_cast_effect_and_hit(string sounds, int cast, int effect, int hit)
    {
        SkillDefManager.Load(new SkillDef { m_id = 1, m_musicID = sounds });

        Assert.Equal((cast, effect, hit),
            (SkillDefManager.AttackEffectAudioStar(1), SkillDefManager.AttackEffectAudioEnter(1), SkillDefManager.AttackEffectAudioEed(1)));
        Assert.Equal(0, SkillDefManager.AttackEffectAudioStar(2));
    }

    [Theory]
    [InlineData("5,150,100", "", false, "攻击 +1.5")]
    [InlineData("5,150,100", "09E127", false, "攻击 [09E127]+1.5")]
    [InlineData("6,7,100", "", false, "暴击 +7%")]
    [InlineData("6,150,100", "", true, "暴击 +0%")]
    [InlineData("5,1.5,1", "", false, "攻击 +1.5")]
    [InlineData("5,3,0.5", "", false, "攻击 +6")]
    [InlineData("5,150,0", "", false, "攻击 +0")]
    [InlineData("9,150,100", "", false, "")]
    public void Attributes_read_as_text(string entry, string colour, bool zero, string text)
    {
        AttributeDefManager.Load(new() { m_id = 5, m_name = "攻击", m_xianshi = 2 }, new() { m_id = 6, m_name = "暴击", m_type2 = 1, m_xianshi = 1 },
            new() { m_id = 7 });

        Assert.Equal(text, AttributeDefManager.GetAttributeDes(entry, colour, zero));
        Assert.Equal(("1250", "12.5%", ""), (AttributeDefManager.GetPlayerAttributeVal(5, 1250),
            AttributeDefManager.GetPlayerAttributeVal(6, 1250), AttributeDefManager.GetPlayerAttributeVal(9, 1)));
        Assert.Equal([6, 5], AttributeDefManager.GetShowAttrList().Select(row => row.m_id));
    }

    [Theory]
    [InlineData("", 0u)]
    [InlineData("123456789", 0xCBF43926u)]
    [InlineData("柳", 0xF69F01E3u)]
    public void Checksums_match_standard_CRC32(string text, uint sum) => Assert.Equal(sum, Crc32.GetCrc32(text));
}
