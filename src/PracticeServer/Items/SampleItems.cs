namespace Willowgate.PracticeServer;

/// <summary>What the sample roles wear and carry.</summary>
sealed class SampleItems : IServerFeature
{
    const int WornTier = 5, WeaponStars = 9, SmallPotion = 20001;

    const string Supplies =
        "20001,200;20002,200;20003,200;20011,200;20012,200;20013,200;20021,200;20022,200;50,20;51,20;52,20;40000004,20;" +
        "20101,150;20102,300;20103,200;20104,95;20105,30;20106,2;20107,95;20108,12;20109,1;20110,40;" +
        "20111,2;20112,1;20113,150;20114,90;20115,60;" +
        "20201,5;20202,3,1;20203,2;20204,10;20205,6,1;20206,1;20207,3;20208,2;20209,1;20210,4";

    static readonly int[] s_plainParts = [0, 2, 3, 4, 9, 10, 11, 12];
    static readonly int[] s_specialParts = [6, .. Enumerable.Range(13, 16), 32, .. Enumerable.Range(36, 12)];
    static readonly int[] s_quickBar = [20003, 20013, 20022, 50, 51];

    /// <summary>After the bag has got its cells, and before other features add their things.</summary>
    public int Order => -8;

    public void Register(Server server) => server.Furnishing += Furnish;

    static int Coat(int career, int tier) => 10_100 + career * 10 + tier;
    static int Weapon(int career, int tier) => 10_200 + career * 10 + tier;
    static int Piece(int part, int tier) => 21_000 + tier * 100 + part;
    static int Special(int part) => 22_000 + part;

    static item_info Make(int id, int stars = 0, int bind = 0)
    {
        var item = Bag.NewItem(new(id, 1, bind));
        item.rise_star = WornItems.StarRow(item, stars)?.m_id ?? 0;
        return item;
    }

    static void Furnish(Session session, SampleRole sample)
    {
        var worn = session.Of<WornItems>();
        int career = session.Of<Role>().Career;
        worn.IsFurnished = true;
        if (sample == SampleRole.New)
        {
            worn.Wear(Make(Coat(career, 1)));
            worn.Wear(Make(Weapon(career, 1)));
            session.Give(new Goods(SmallPotion, 10));
            FillQuickBar(session.Of<Bag>(), [SmallPotion]);
            return;
        }
        worn.Wear(Make(Coat(career, WornTier), stars: 7, bind: 1));
        worn.Wear(RerolledWeapon(session.Of<Role>()));
        foreach (var (index, part) in s_plainParts.Index())
            worn.Wear(Make(Piece(part, WornTier), stars: 3 + index % 6, bind: 1));
        foreach (int part in s_specialParts)
            worn.Wear(Make(Special(part), bind: 1));
        FillBags(session, career);
    }

    static void FillQuickBar(Bag bag, int[] items)
    {
        foreach (var (index, id) in items.Index())
            bag.Swap(BagKind.Materials, bag[BagKind.Materials].Values.First(item => item.item_id == id).index, Bag.FirstQuickSlot + index);
    }

    /// <summary>It has a reroll waiting with a better, an equal and a worse line.</summary>
    static item_info RerolledWeapon(Role role)
    {
        const int Health = (int)Attribute_Type.Max_Health, Hit = (int)Attribute_Type.Hit_Rate;
        int attack = 5 + 2 * role.Career;
        var weapon = Make(Weapon(role.Career, WornTier), WeaponStars, bind: 1);
        weapon.rand.AddRange([new() { id = attack, value = 10 }, new() { id = Health, value = 80 }, new() { id = Hit, value = 9 }]);
        weapon.show_rand.AddRange([new() { id = attack, value = 15 }, new() { id = Health, value = 80 }, new() { id = Hit, value = 4 }]);
        weapon.player_name = role.Name;
        weapon.map_id = Travel.Town;
        WornItems.RecountBase(weapon);
        return weapon;
    }

    /// <summary>Nothing in the bag is better than what is worn, so no offer interrupts whoever tries another feature.</summary>
    static void FillBags(Session session, int career)
    {
        var bag = session.Of<Bag>();
        int second = career % 3 + 1, third = second % 3 + 1;
        int[] carried =
        [
            Weapon(career, 3), Weapon(career, 4), Coat(career, 4), Coat(career, 2), Weapon(second, 7), Coat(second, 6), Weapon(third, 6),
            Coat(third, 5), Weapon(second, 2), Coat(third, 1), Piece(0, 2), Piece(0, 2), Piece(0, 2), Piece(4, 3),
            .. s_plainParts.Select((part, index) => Piece(part, 4 - index % 2)),
            .. s_plainParts.Select((part, index) => Piece(part, 1 + index % 2)),
        ];
        foreach (var (slot, id) in carried.Index())
            bag.Put(BagKind.Equipment, slot, Make(id, stars: slot % 5 == 1 ? 2 + slot % 3 : 0, bind: slot % 7 == 3 ? 1 : 0));

        session.Give(Supplies);
        FillQuickBar(bag, s_quickBar);
        bag.Sort(BagKind.Materials);

        Goods[] stored =
            [.. s_plainParts.Select(part => new Goods(Piece(part, 3))), .. Enumerable.Range(20104, 12).Select(id => new Goods(id, 5))];
        foreach (var (slot, goods) in stored.Index())
            bag.Put(BagKind.Warehouse, slot, Bag.NewItem(goods));
    }
}
