namespace Willowgate.Tests.Items;

/// <summary>What only scripts, or tables other than ours, bring about.</summary>
public sealed class RareItemUsesTests : InGame
{
    const int Potion = 20001;

    static Item Potions => ItemManager.instance.GetPackageIDItem(Potion)[0];

    [Theory]
    [InlineData(ITEM_TYPE.DRUG_ITEM, ShowGoodTipsType.SHOW_PACKAGE, "使用,拆分")]
    [InlineData(ITEM_TYPE.HONOR_ITEM, ShowGoodTipsType.SHOW_PACKAGE, "装备")]
    [InlineData(ITEM_TYPE.DRUG_ITEM, ShowGoodTipsType.SHOW_TRADE, "拆分")]
    [InlineData(ITEM_TYPE.YUANBAO_ITEM, ShowGoodTipsType.SHOW_TRADE, "")]
    public void The_kind_decides_the_buttons_of_a_tip(ITEM_TYPE kind, ShowGoodTipsType mode, string buttons)
    {
        Enter();
        var row = ItemDefManager.GetDataByID(Potion)!;
        int before = row.m_type;
        var column = typeof(ItemDef).GetProperty(nameof(ItemDef.m_type))!;
        try
        {
            column.SetValue(row, (int)kind);
            UIGoodsTips.Open(new(new item_info { item_id = Potion, type = (int)kind, count = 5, player_name = "" }), mode);
            Settle();
            Assert.Equal(buttons, string.Join(',', ((string[])["装备", "使用", "拆分"]).Where(caption => Sees($"UIGoodsTips/buttons/{caption}"))));
        }
        finally
        {
            column.SetValue(row, before);
        }
    }

    [Fact]
    public void A_click_in_a_bag_that_serves_the_chat_makes_a_link()
    {
        Enter(SampleRole.Warrior);
        Open<UIPlayerBag>();
        Press("UIPlayerBag/tabs/道具");
        Helpers.instance.CurrentPackageleft = PackageLeftMenu.Menu_Chat;
        long linked = 0;
        UIEventEnum.InsertItemLink.Subscribe((_, _, id) => linked = id);

        Press("UIPlayerBag/m_EquipItem#1");

        Assert.Equal(ItemManager.instance.GetItem(0)!.ID, linked);
    }

    [Fact]
    public void Sockets_reroll_grades_and_sources_can_be_read()
    {
        Enter();
        var weapon = EquipMents.instance.GetEquipMentItem(EquipPart.Weapon)!;
        int[][] ranges = Cells.Numbers(weapon.RandRanges(7));
        Assert.Equal(ranges.Length - 1, weapon.GetRandAttLevel(7, ranges[^1][1]));
        Assert.Equal(-1, weapon.GetRandAttLevel(7, ranges[^1][1] + 1));

        var gem = StoneDefManager.data.First();
        weapon.GetStone_Item_Info.Add(new(1, 0, (int)gem.Key, 0));
        Assert.Equal(gem.Value.m_desc, weapon.GetStone_Item_Info[^1].desc);
        weapon.RecastItemStone(1, 0);
        Assert.Equal("", weapon.GetStone_Item_Info[^1].icon);

        Assert.True(new EquipMent { m_Item = weapon }.IsCanStartUp);
        Assert.True(weapon.CompareTo(Potions) > 0);
        var path = GetpathDefManager.data.Values.First();
        Assert.Contains(path, GetPathManger.instance.GetStrongInfoList(path.m_itemId));
    }
}
