using Willowgate.PracticeServer;

namespace Willowgate.Tests.Items;

public sealed class WorkTests : InGame
{
    static Item Weapon => EquipMents.instance.GetEquipMentItem(EquipPart.Weapon)!;

    static int Owned(int id) => ItemManager.instance.GetPackageIDItemNum(id);

    [Fact]
    public void A_reroll_is_compared_line_by_line_and_replacing_changes_the_item()
    {
        Enter();
        Open<UIForge>();
        Assert.Equal("最大物攻:+15|生命上限:+80|命中:+4", Read("UIForge/next/lines"));
        Assert.True(Sees("UIForge/nextLine#1/jia") && Sees("UIForge/nextLine#2/ping") && Sees("UIForge/nextLine#3/jian"));

        int attack = Helpers.playerData.GetByBaseDataId(7), onWeapon = Weapon.BaseAttribute[7];
        Press("UIForge/changeBtn");
        Assert.Equal(onWeapon + 5, Weapon.BaseAttribute[7]);
        // The sample's devil adds a tenth, rounded.
        Assert.InRange(Helpers.playerData.GetByBaseDataId(7) - attack, 5, 6);
        Assert.Equal("最大物攻:+15|生命上限:+80|命中:+4", Read("UIForge/now/lines"));
        Assert.False(Sees("UIForge/changeBtn"));

        Press("UIForge/tick_1");
        Press("UIForge/work");
        Assert.Equal([20101], Assert.Single(Sent<c2gs_equip_xilian>()).fix_props);
        Assert.Equal(4, FindAll("UIForge/nextLine").Count);
    }

    [Fact]
    public void A_late_reroll_lands_on_its_own_item_while_the_page_is_closed()
    {
        Enter();
        var coat = EquipMents.instance.GetEquipMentItem(EquipPart.Clothe)!;
        Push(new gs2c_equip_xilian { equip_id = coat.ID, show_rand = { new properity { id = 26, value = 250 } } });
        Open<UIForge>();
        Assert.DoesNotContain("暴击率", Read("UIForge/next/lines"));
        Press("UIForge/衣服");
        Assert.Equal("暴击率:+2.5%", Read("UIForge/next/lines"));
    }

    [Theory]
    [InlineData("UIForge", true)]
    [InlineData("UIEquipUpStar", false)]
    public void A_change_of_another_part_keeps_the_selection_only_in_the_forge(string window, bool isKept)
    {
        Enter();
        Open(window);
        Press($"{window}/衣服");
        string chosen = Read($"{window}/pieceName");

        ItemActions.Unequip(EquipMents.instance.GetEquipMentItem(EquipPart.Belt)!);
        Flush();

        Assert.Equal(isKept, Read($"{window}/pieceName") == chosen);
    }

    [Theory]
    [InlineData("UIForge")]
    [InlineData("UIEquipUpStar")]
    public void With_enough_material_but_no_money_the_refusal_names_the_money(string window)
    {
        Enter();
        Command("money 1 0");
        Open(window);
        Press($"{window}/work");
        Assert.Contains("金币不足", Tips);
    }

    [Fact]
    public void Stars_light_and_go_out_and_the_tenth_changes_the_weapon()
    {
        Enter();
        Open<UIEquipUpStar>();
        Command("forge win");
        Press("UIEquipUpStar/work");
        Assert.Equal((10, 10), (LitStars(), Hero.m_info.m_weaponStart));
        Until(() => Hero.Owner.Below<Willowgate.Weapon>() is { IsPrecious: true });

        Command("forge lose");
        Press("UIEquipUpStar/work");
        Assert.Equal(9, LitStars());
        Assert.Contains("升星失败", Tips);

        Command("forge win");
        for (int star = 10; star <= 12; star++)
            Press("UIEquipUpStar/work");
        Assert.True(Sees("UIEquipUpStar/atTop") && !Sees("UIEquipUpStar/work"));

        static int LitStars() => FindAll("UIEquipUpStar/star").Count(star => star.Get<Sprite>()!.Picture == "star");
    }

    [Theory]
    [InlineData(0)]
    [InlineData(20101)]
    public void A_piece_that_has_fallen_below_its_first_star_is_offered_it_again(int next)
    {
        const int Fallen = 20100;
        Enter();
        Equip_starDefManager.Load([.. Equip_starDefManager.data.Values, new() { m_id = Fallen, m_type = 1, m_next_id = next }]);
        Push(new gs2c_equip_star { equip_id = Weapon.ID, star_id = Fallen });
        Open<UIEquipUpStar>();
        Press("UIEquipUpStar/武器");
        Assert.Equal(("攻击:0-0", true), (Read("UIEquipUpStar/now/lines").Split('|')[0], Sees("UIEquipUpStar/work")));
    }

    [Fact]
    public void Without_an_answer_star_up_is_sent_once_and_works_again_after_five_seconds()
    {
        Enter();
        Open<UIEquipUpStar>();
        Command($"silent {nameof(c2gs_equip_star)}");
        DoubleClick("UIEquipUpStar/work");
        Press("UIEquipUpStar/work");
        Assert.Single(Sent<c2gs_equip_star>());
        Wait(5);
        Press("UIEquipUpStar/work");
        Assert.Equal(2, Sent<c2gs_equip_star>().Count);
    }

    [Fact]
    public void Synthesis_works_once_and_ten_times_and_names_what_is_missing()
    {
        Enter(SampleRole.New);
        Command("task none");
        Command("money 1 100000");
        Command("give 20104 34");
        Open<UIZhongjiHecheng>();
        DoubleClick("UIZhongjiHecheng/listRecipe#1/once");
        Assert.Equal((31, 1), (Owned(20104), Owned(20105)));
        Wait(1);
        Press("UIZhongjiHecheng/listRecipe#1/ten");
        Assert.Equal((1, 11), (Owned(20104), Owned(20105)));

        ClearSent();
        Press("UIZhongjiHecheng/listRecipe#2/once");
        Assert.Contains("一级碧水石", Tips);
        Assert.Empty(Sent<c2gs_npc_operator>());

        Command("give 20114 2");
        Press("UIZhongjiHecheng/丹药器物");
        Press("UIZhongjiHecheng/珍宝");
        Press("UIZhongjiHecheng/rowRecipe#1/once");
        Assert.Equal(2, Owned(20101));
        Assert.Equal("需要等级100", Read("UIZhongjiHecheng/rowRecipe#3/condition"));
        Assert.False(Sees("UIZhongjiHecheng/rowRecipe#3/once"));
    }

    [Fact]
    public void Synthesis_asks_before_it_may_use_starred_equipment()
    {
        Enter();
        Open<UIZhongjiHecheng>().SetCommand("5");
        ClearSent();
        Wait(1);
        ClearSent();
        Press("UIZhongjiHecheng/rowRecipe#1/once");
        Assert.Empty(Sent<c2gs_npc_operator>());
        int helmets = Owned(21300);
        Press("UICommonHint/确定");
        Assert.Equal(helmets + 1, Owned(21300));
    }

    [Theory]
    [InlineData(RedDotType.Equip_UpStar, "give 20102 1")]
    [InlineData(RedDotType.Equip_Forge, "give 20101 1")]
    [InlineData(RedDotType.Hechengcheng, "give 20104 3")]
    public void A_red_dot_follows_materials_money_and_level(RedDotType type, string gift)
    {
        Enter(SampleRole.New);
        Command("task none");
        OnServer(session => session.Of<WornItems>().Wear(Bag.NewItem(new(10213))));
        var badge = new SceneObject("badge") { Active = false }.Add<RedDotItem>();
        badge.redDotTypes = [type];
        badge.Owner.Active = true;
        (string Command, bool IsRed)[] steps =
            [(gift, false), ("money 1 2000", false), ("level 16", true), ("money 1 0", false), ("money 1 2000", true)];
        foreach (var (command, isRed) in steps)
        {
            Command(command);
            Wait(1.5);
            Assert.Equal((command, isRed), (command, badge.IsShown));
        }
    }

    [Fact]
    public void A_revival_in_town_recommends_what_the_level_allows()
    {
        Enter(SampleRole.New);
        Command("task none");
        Command("level 12");
        Helpers.instance.backCityRebirth = true;
        Command("give 50");
        ItemActions.Use(ItemManager.instance.GetPackageItemByConID(50)!);
        Until(() => Sees("RebirthAddFightTip/icons"));
        Assert.Equal("升星|洗炼|换装", Read("RebirthAddFightTip/icons"));
        Press("RebirthAddFightTip/洗炼");
        Assert.True(IsOpen<UIForge>() && !IsOpen<RebirthAddFightTip>());

        Open<RebirthAddFightTip>();
        Press("RebirthAddFightTip/换装");
        Assert.True(Sees("UICharacter/pages/equipment") && Sees("UIPlayerBag/m_EquipItem"));
    }
}
