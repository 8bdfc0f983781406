namespace Willowgate.PracticeServer;

/// <summary>What sample roles and neighbours have grown.</summary>
sealed class SampleGrowth : IServerFeature
{
    const int FirstFunction = 26, FirstMaterial = 40001, Materials = 15, MaterialCount = 900, Clothes = 40101, Weapon = 40105;

    /// <summary>Functions 26 to 50: lines not begun, midway and at the top.</summary>
    static readonly int[] s_levels = [4, 10, 5, 2, 0, 3, 0, 10, 1, 4, 5, 2, 2, 1, 0, 0, 0, 0, 10, 10, 10, 5, 0, 10, 2];

    /// <summary>The materials of mounts, wings and blessing, the paralysis ring, and a suit to activate.</summary>
    static readonly Goods[] s_others = [new(40, 300), new(45, 300), new(66, 60), new(459), new(40108)];

    public void Register(Server server)
    {
        server.Furnishing += Furnish;
        server.Entering += (_, _) =>
        {
            foreach (var neighbour in server.Neighbours.Where(neighbour => neighbour.Of<GrowthState>().Rows.Count == 0))
                Furnish(neighbour);
        };
    }

    static void Furnish(Session session, SampleRole sample)
    {
        if (sample == SampleRole.New)
            return;
        var state = session.Of<GrowthState>();
        for (int i = 0; i < s_levels.Length; i++)
            state.SetLevel(FirstFunction + i, s_levels[i]);
        state.SetLevel(Clothes, 1);
        state.SetLevel(Weapon, 2);
        state.Rebirth = sample == SampleRole.Warrior ? 1 : 0;
        (state.Rank, state.Blessing, state.WornTitle) = (2, 1250, 1);
        state.Wings = state.ShownWings = session.Of<Role>().Wings;
        state.Mount = 1013;
        state.Titles.UnionWith([1, 2]);
        ((int[])[3, 0, 10, 1, 5]).CopyTo(state.DevilLevels, 0);
        state.DevilProgress[0] = 4000;
        GrowthState.Recount(session);

        Goods[] goods = [.. Enumerable.Range(FirstMaterial, Materials).Select(id => new Goods(id, MaterialCount)), .. s_others];
        session.Of<Bag>().OpenCells = Bag.FirstQuickSlot;
        session.Give(goods);
    }

    /// <summary>The higher his level, the further he has come.</summary>
    static void Furnish(Neighbour neighbour)
    {
        var state = neighbour.Of<GrowthState>();
        int reach = neighbour.Level / 10;
        for (int i = 0; i < s_levels.Length; i++)
            state.SetLevel(FirstFunction + i, (i + neighbour.Index) % (reach + 1));
        state.SetLevel(Clothes + neighbour.Index % 3, 1 + neighbour.Index % 2);
        (state.Rebirth, state.Rank, state.Blessing) = (Math.Max(reach - 8, 0), reach / 2, neighbour.Level * 30);
        state.Wings = state.ShownWings = neighbour.Wings;
        state.Titles.UnionWith([1, 2]);
        state.WornTitle = neighbour.Index % 5 == 1 ? 2 : 0;
        state.Companion = neighbour.Index switch { 0 => 40021, 3 => 40023, 4 => 40024, _ => 0 };
        for (int i = 0; i < GrowthState.Devils; i++)
            state.DevilLevels[i] = Math.Max(reach - i, 0);
    }
}
