namespace Willowgate.Tests.Combat;

public sealed class RecyclingTests : InGame
{
    const string Panel = "UIPlayerBag/hangUpSetting";
    const int OldSword = 10213;

    static List<Item> Gear => [.. ItemManager.instance.Equipment.Items.Where(item => Equip_recoverDefManager.GetDataByID(item.ItemID) is not null)];

    void OpenPanel(SampleRole role = SampleRole.Warrior, string button = "recycle")
    {
        Enter(role);
        Open<UIPlayerBag>();
        Press($"UIPlayerBag/buttons/{button}");
    }

    [Fact]
    public void The_button_pays_the_shown_sum_for_the_same_items_even_if_the_bag_is_sorted_meanwhile()
    {
        OpenPanel();
        Assert.Equal("0", Read($"{Panel}/money1"));
        Press($"{Panel}/白绿装备/selected");
        int whole = int.Parse(Read($"{Panel}/money1"));
        Press("UIPlayerBag/cells/m_EquipItem#11/choose");
        int shown = int.Parse(Read($"{Panel}/money1")), coins = Helpers.playerData.m_coin;
        Assert.InRange(shown, 1, whole - 1);
        long[] kept = [.. Gear.Except(Recycling.Choose(SystemSettingManager.instance.dic_autoResyc)).Select(item => item.ID).Order()];

        Press($"{Panel}/sell");
        Assert.Empty(Sent<c2gs_bag_sell_items>());
        ItemActions.Sort(BagType.Equipment);
        Wait(0.2);
        Press("UICommonHint/确定");
        Assert.Equal(coins + shown, Helpers.playerData.m_coin);
        Assert.Equal(kept, Gear.Select(item => item.ID).Order());
    }

    [Fact]
    public void Automatic_recycling_keeps_starred_and_better_gear()
    {
        const int BetterSword = 10216;
        OpenPanel();
        Command($"give {BetterSword}");
        foreach (string type in (string[])["白绿装备", "蓝紫装备", "橙色装备", "金红装备"])
            Press($"{Panel}/{type}/selected");
        int starred = Gear.Count(item => item.EquipStart > 0);
        Press($"{Panel}/isOpenAutoResyscle");
        Until(() => Gear.Count == starred + 1, 11);
        Assert.Equal(BetterSword, Assert.Single(Gear, item => item.EquipStart == 0).ItemID);
        Assert.False(IsOpen<UICommonHint>());
    }

    /// <summary>A piece that is taken off comes into the bag before the answer that the other one is worn.</summary>
    [Fact]
    public void Automatic_recycling_does_not_bother_the_player_who_changes_his_sword()
    {
        Enter(SampleRole.Warrior);
        Command("fillbag");
        var sword = EquipMents.instance.GetEquipMentItem(EquipPart.Weapon)!;
        ItemActions.Equip(ItemManager.instance.GetPackageIDItem(OldSword)[0]);
        Wait(0.5);
        SystemSettingManager.instance.dic_autoResyc.Add(OldSword);
        Recycling.IsAutomatic = true;
        ItemActions.Equip(sword);
        Wait(0.5);
        Assert.DoesNotContain("请稍候", Tips);
        Until(() => ItemManager.instance.GetPackageIDItemNum(OldSword) == 0, 11);
    }

    /// <summary>He has changed his sword as the line broke. Until the bag has come again, the good one seems to be worn and the old one in its place.</summary>
    [Fact]
    public void Automatic_recycling_waits_for_the_bag_after_a_lost_connection()
    {
        Enter(SampleRole.Warrior);
        Command("fillbag");
        var worn = EquipMents.instance.GetEquipMentItem(EquipPart.Weapon)!;
        Server.Command("late 0 600000");
        Server.Command($"late {c2gs_equip_item.Id} 0");
        ItemActions.Equip(ItemManager.instance.GetPackageIDItem(OldSword)[0]);
        Until(() => Server.Record.Count(c2gs_equip_item.Id) > 0);
        Server.Command("clear");
        Server.Command("late 0 1000");
        Server.Command("drop 0");
        Until(() => Server.Record.Count(c2gs_reconnect.Id) > 0, 10);
        SystemSettingManager.instance.dic_autoResyc.Add(OldSword);
        Recycling.IsAutomatic = true;
        Upkeep.instance.SellForRoom();
        Until(() => !ClientSession.IsRestoring, 10);
        Wait(2);
        Assert.NotNull(ItemManager.instance.GetPackageItemByID(worn.ID));
    }

    [Fact]
    public void Without_VIP_the_switch_offers_it_and_stays_off()
    {
        OpenPanel(SampleRole.New);
        LocallySaveFile.instance.IsOpenAutoResyscleStr = $"1{Helpers.PlayerInfo.m_ID},1";
        Press($"{Panel}/isOpenAutoResyscle");
        Assert.Contains("VIP", Read("UICommonHint"));
        Assert.False(Recycling.IsAutomatic);
        Press("UICommonHint/确定");
        Press("UIVipPrepaid/close");
        Assert.True(IsOpen<UIPlayerBag>());
    }

    [Fact]
    public void Decomposing_gives_materials_and_the_marks_are_saved()
    {
        const int Ore = 20113;
        OpenPanel(button: "decompose");
        int ore = ItemManager.instance.GetPackageIDItemNum(Ore);
        Press($"{Panel}/白绿装备/selected");
        Press($"{Panel}/split");
        Press("UICommonHint/确定");
        Assert.True(ItemManager.instance.GetPackageIDItemNum(Ore) > ore);

        OpenPanel(button: "decompose");
        Assert.True(Find($"{Panel}/白绿装备/selected").Get<Toggle>()!.Value);
    }

    [Theory]
    [InlineData("取消", true)]
    [InlineData("确定", false)]
    public void Starred_gear_is_decomposed_only_with_the_players_consent(string answer, bool isKept)
    {
        OpenPanel(button: "decompose");
        foreach (string type in (string[])["白绿装备", "蓝紫装备", "橙色装备", "金红装备"])
            Press($"{Panel}/{type}/selected");
        long[] starred = [.. Gear.Where(item => item.EquipStart > 0).Select(item => item.ID)];
        Assert.NotEmpty(starred);

        Press($"{Panel}/split");
        Assert.Empty(Sent<c2gs_equip_decompose>());
        Press($"UICommonHint/{answer}");
        Assert.Equal(isKept ? starred : [], Gear.Select(item => item.ID));
    }

    /// <summary>In a wide window the menu stays free beside the bag.</summary>
    [Fact]
    public void The_bag_marks_for_recycling_also_after_a_look_at_what_is_picked_up()
    {
        Resize(1720, 720);
        OpenPanel();
        Press("UIMain/菜单");
        Wait(0.5);
        Press("UIMain/设置");
        Press("UISetting/拾取");
        Press("UISetting/close");
        Press("UIPlayerBag/cells/m_EquipItem#11/choose");
        Assert.Single(SystemSettingManager.instance.dic_autoResyc);
        Assert.Empty(SystemSettingManager.instance.dic_noAutoPickup);
    }
}
