namespace Willowgate.PracticeServer;

/// One of many who fill the screen. All stay within sight of the place where they came.
sealed class Passer(Population world, int map, Cell at, int number) : Actor(world, map, at)
{
    const int Range = 3;

    static readonly string[] s_names = ["青衣客", "竹影", "听雨", "南山", "小满", "白露", "长风", "阿宁"];
    static readonly Random s_random = new(11);

    public override IMessage Look()
    {
        int career = number % 3 + 1;
        (Record.name, Record.level) = ($"{s_names[number % s_names.Length]}{number}", 1 + number % 40);
        (Record.value_flags, Record.coat, Record.weapon) = (career | (number / 3 % 2) << 2, 10100 + career * 10 + 1 + number / 6 % 2,
            10200 + career * 10 + 1 + number % 3);
        Record.wing = number % 9 == 0 ? 101 : 0;
        return base.Look();
    }

    protected override IEnumerable<double> Live()
    {
        Speed = 300 + number * 37 % 300;
        yield return number % 10 / 10.0;
        while (true)
        {
            if (!World.CrowdWalks)
                yield return 0.5;
            else
                foreach (double seconds in Go(new(Home.X + s_random.Next(-Range, Range + 1), Home.Z + s_random.Next(-Range, Range + 1)),
                    number % 4 == 0 ? 1 : 2))
                    yield return seconds;
            // A goal that is blocked, or the cell on which he stands, takes no time.
            yield return 0.02;
        }
    }
}

/// The same for beasts, which harm nobody.
sealed class Straggler(Population world, int map, Cell at, MonsterPropertyDef row, int number) : Animal(world, map, at, row)
{
    const int Range = 2;

    static readonly Random s_random = new(13);

    protected override IEnumerable<double> Live()
    {
        Speed = 150 + number * 41 % 200;
        yield return number % 10 / 10.0;
        while (true)
        {
            if (World.CrowdWalks)
                foreach (double seconds in Walk(new(Home.X + s_random.Next(-Range, Range + 1), Home.Z + s_random.Next(-Range, Range + 1))))
                    yield return seconds;
            yield return World.CrowdWalks ? 0.02 : 0.5;
        }
    }
}

/// The crowd that a word calls.
sealed partial class Population
{
    const int Players = 130, Monsters = 60, All = 200, Across = 10, Down = 8, Town = 1001;

    readonly List<Being> _crowd = [];

    public bool CrowdWalks { get; private set; } = true;

    public Being? Find(int monster) => _beings.Find(being => being is Beast beast && beast.Row.m_id == monster);

    void Crowd(string[] words)
    {
        switch (words[0])
        {
            case "stand": CrowdWalks = false; break;
            case "walk": CrowdWalks = true; break;
            default: Gather(int.Parse(words[0], null)); break;
        }
    }

    /// Whoever has not entered the world yet is put into the middle of the town.
    void Gather(int count)
    {
        _beings.RemoveAll(_crowd.Contains);
        _crowd.Clear();
        foreach (var session in _server.Sessions)
            if (session.IsGame && session.Of<Whereabouts>() is { IsIn: false } place)
                place.Arrive(Town, new(50, 50));
        LookAround();
        if (_visitors is not [var (_, hero), ..])
            return;
        MonsterPropertyDef[] rows = [.. MonsterPropertyDefManager.data.Values.Where(row => row.m_monster_type < 6 && row.m_patrol_radius > 0)];
        var random = new Random(5);
        for (int i = 0; i < count; i++)
        {
            int kind = i * All / Math.Max(count, 1);
            var at = Free(hero, random);
            _crowd.Add(kind < Players ? new Passer(this, hero.Map, at, i)
                : kind < Players + Monsters && rows.Length > 0 ? new Straggler(this, hero.Map, at, rows[i % rows.Length], i)
                : new Keeper(this, hero.Map, at, 3003));
        }
        _beings.AddRange(_crowd);
        LookAround();
    }

    static Cell Free(Whereabouts around, Random random)
    {
        for (int trial = 0; trial < 50; trial++)
            if (new Cell(around.At.X + random.Next(-Across, Across + 1), around.At.Z + random.Next(-Down, Down + 1)) is var cell
                && Ground.IsFree(around.Map, cell))
                return cell;
        return around.At;
    }
}
