using Willowgate.PracticeServer;
using GameBag = Willowgate.PracticeServer.Bag;
using RoleProgress = Willowgate.PracticeServer.Progress;

namespace Willowgate.Tests.Items;

/// <summary>Whoever needs a potion has it: on the quick bar, at the first press, and from the ground.</summary>
public sealed class PotionSupplyTests : InGame
{
    const int Small = 20001, Title = 40201, HolyPet = 40303, BlessingOil = 66, ExperiencePill = 20204, Fields = 1002;
    const double LongFrame = 0.1;

    static ItemManager Bags => ItemManager.instance;

    static Item? OnBar => Bags.GetItem(Helpers.MaxPackage);

    /// <summary>A shaking hand moves the mouse by more than a click may.</summary>
    void Slip(string path) => Drag(path, 9, 0);

    [Fact]
    public void Automatic_potions_come_from_the_bag_as_long_as_it_has_some()
    {
        Enter(SampleRole.New);
        Command("task none");
        int kept = OnBar!.Number;
        OnServer(session => session.Of<GameBag>().Put(BagKind.Materials, 0, GameBag.NewItem(new(Small, 2, 1))));
        for (int drunk = 1; drunk <= 3; drunk++)
        {
            int held = Bags.GetPackageIDItemNum(Small);
            Until(() => !MainCharacterBuffs.instance.HaveBuff(OnBar!.Param1));
            Command("health 30%");
            Until(() => Bags.GetPackageIDItemNum(Small) == held - 1);
            Assert.Equal(kept - Math.Max(drunk - 2, 0), OnBar!.Number);
        }
    }

    [Fact]
    public void A_press_that_slips_within_its_cell_still_counts()
    {
        Enter(SampleRole.New);
        Command("task none");
        int held = OnBar!.Number;
        Slip("UIMain/slot1");
        Assert.Equal(held - 1, OnBar!.Number);
        Slip("UIMain/slot2");
        Assert.Contains("快捷栏是空的", Tips, StringComparison.Ordinal);
        Open<UIPlayerBag>();
        Press("UIPlayerBag/tabs/药品");
        Drag("UIMain/slot1", "UIPlayerBag/m_EquipItem#2");
        Assert.False(IsOpen<UIGoodsTips>());
        Wait(Ui.DoubleClickSeconds);
        Slip("UIPlayerBag/m_EquipItem#1");
        Assert.True(IsOpen<UIGoodsTips>());
    }

    /// <summary>The second title or holy pet of a kind, blessing above the highest level, experience at the top level.</summary>
    [Theory]
    [InlineData(Title, 5, 1)]
    [InlineData(HolyPet, 5, 1)]
    [InlineData(BlessingOil, 100, 77)]
    [InlineData(ExperiencePill, 900, 194)]
    public void A_batch_uses_no_more_than_he_can_profit_from(int item, int held, int used)
    {
        Enter(SampleRole.New);
        Command("task none");
        Command("level 99");
        Command($"give {item} {held}");
        ItemActions.Use(Bags.GetPackageIDItem(item)[0], held);
        Settle();
        Assert.Equal(held - used, Bags.GetPackageIDItemNum(item));
    }

    [Fact]
    public void At_the_top_level_a_full_bead_is_refused_in_words_and_kept()
    {
        const int Bead = 20206;
        Enter(SampleRole.New);
        Command("task none");
        Command("level 100");
        Command($"give {Bead}");
        OnServer(static session => session.Of<GameBag>()[BagKind.Materials].Values.Single(static item => item.item_id == Bead).lucky = 100);
        ItemUse.Use(Bags.GetPackageItemByConID(Bead)!);
        Settle();
        Assert.Contains("等级已达上限", Tips);
        Assert.Equal(1, Bags.GetPackageIDItemNum(Bead));
    }

    [Fact]
    public void In_a_full_bag_loot_joins_a_stack_that_is_bound()
    {
        Enter(SampleRole.New);
        Command("task none");
        OnServer(session =>
        {
            session.Of<GameBag>().TakeOut(BagKind.Materials, GameBag.FirstQuickSlot);
            session.Give(new Goods(Small, 1, 1));
        });
        Command("fillbag");
        Command($"loot {Small} 3");
        Command($"teleport {Hero.At.X + 2} {Hero.At.Z}");
        Wait(2);
        Assert.Equal(4, Bags.GetPackageIDItemNum(Small));
    }

    /// <summary>The client hides what it asks for, so a piece that the server refuses is lost to him.</summary>
    [Fact]
    public void Five_minutes_of_hunting_with_a_full_bag_lose_no_loot_and_leave_potions_on_the_quick_bar()
    {
        const int Minutes = 5, SecondsPerWound = 8;
        Enter(SampleRole.New);
        Command("task none");
        Command($"map {Fields}");
        OnServer(static session =>
        {
            var dropped = MonsterdropDefManager.data.Values.SelectMany(static row => Cells.Numbers(row.m_item)).Select(static entry => entry[0]);
            foreach (int id in dropped.Distinct().Where(static id => !Purse.IsCurrency(id) && GameBag.KindOf(id) == BagKind.Materials))
                session.Give(new Goods(id, id == Small ? 40 : 1, 1));
        });
        Command("fillbag");
        AutoRealize.instance.Start();
        for (int second = 1; second <= Minutes * 60; second++)
        {
            Wait(1, LongFrame);
            if (second % SecondsPerWound == 0)
                OnServer(static session => Fights.HurtWithoutCaster(session, Effect_Type.Hit, session.Of<RoleProgress>().MaxHealth / 3));
            Assert.Empty(OnServer(NearLoot).Where(static piece => DropItemManager.instance.Get(piece.Id) is null).Select(static piece => piece.Item));
        }
        Assert.True(Sent<c2gs_pick_up_item>().Count > 10 * Minutes);
        Assert.InRange(OnBar?.Number ?? 0, 10, 99);
    }

    (long Id, int Item)[] NearLoot(Session session)
    {
        const int Near = 5;
        var place = session.Of<RoleLocation>();
        return
        [
            .. Server.Shared<Population>().Entities.OfType<LootEntity>()
                .Where(piece => piece.Map == place.Map && Ground.Steps(piece.At, place.At) <= Near)
                .Select(static piece => (piece.Id, piece.Item.item_id)),
        ];
    }
}
