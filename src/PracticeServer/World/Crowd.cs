namespace Willowgate.PracticeServer;

/// <summary>A player of the `crowd` command. It stays near the cell where it appeared.</summary>
sealed class CrowdPlayer(Population world, int map, Cell at, int number) : PlayerEntity(world, map, at)
{
    const int Range = 3;

    static readonly string[] s_names = ["青衣客", "竹影", "听雨", "南山", "小满", "白露", "长风", "阿宁"];

    public override IMessage Appearance()
    {
        int career = number % 3 + 1;
        (Record.name, Record.level) = ($"{s_names[number % s_names.Length]}{number}", 1 + number % 40);
        Record.value_flags = career | (number / 3 % 2) << 2;
        Record.coat = 10100 + career * 10 + 1 + number / 6 % 2;
        Record.weapon = 10200 + career * 10 + 1 + number % 3;
        Record.wing = number % 9 == 0 ? 101 : 0;
        return base.Appearance();
    }

    protected override IEnumerable<double> Behave()
    {
        Speed = 300 + number * 37 % 300;
        yield return number % 10 / 10.0;
        while (true)
        {
            if (!World.CrowdWalks)
                yield return 0.5;
            else
                foreach (double seconds in Go(NearHome(World.Random, Range), number % 4 == 0 ? 1 : 2))
                    yield return seconds;
            // A goal that is blocked, or the present cell, takes no time.
            yield return 0.02;
        }
    }
}

/// <summary>A monster of the `crowd` command. It attacks nobody.</summary>
sealed class CrowdMonster(Population world, int map, Cell at, MonsterPropertyDef row, int number) : MonsterEntity(world, map, at, row)
{
    const int Range = 2;

    protected override IEnumerable<double> Behave()
    {
        Speed = 150 + number * 41 % 200;
        yield return number % 10 / 10.0;
        while (true)
        {
            if (World.CrowdWalks)
                foreach (double seconds in Walk(NearHome(World.Random, Range)))
                    yield return seconds;
            yield return World.CrowdWalks ? 0.02 : 0.5;
        }
    }
}

/// <summary>The `crowd` command.</summary>
sealed partial class Population
{
    const int Players = 130, Monsters = 60, All = 200, Across = 10, Down = 8, MaxCrowd = 2000;

    readonly List<Entity> _crowd = [];

    /// <summary>Seeded for each server, so that a run does not depend on the servers that ran before it in this process.</summary>
    public Random Random { get; } = new(7);

    public bool CrowdWalks { get; private set; } = true;

    public Entity? Find(int rowId) => _entities.Find(entity => entity is WildMonster monster && monster.Row.m_id == rowId);

    void CrowdCommand(string count)
    {
        if (count is "stand" or "walk")
            CrowdWalks = count == "walk";
        else if (int.TryParse(count, null, out int number) && number is >= 0 and <= MaxCrowd)
            SpawnCrowd(number);
        else
            throw new CommandException($"a crowd is a number up to {MaxCrowd}, \"stand\" or \"walk\"");
    }

    /// <summary>A client that has not entered the world yet is put into the middle of the town.</summary>
    void SpawnCrowd(int count)
    {
        _entities.RemoveAll(_crowd.Contains);
        _crowd.Clear();
        foreach (var session in _server.Sessions)
            if (session.IsGame && session.Of<RoleLocation>() is { IsOnMap: false } place)
                place.Arrive(Travel.Town, new(50, 50));
        UpdateVisibility();
        if (_viewers is not [var first, ..])
            return;
        var hero = first.Of<RoleLocation>();
        MonsterPropertyDef[] rows =
            [.. MonsterPropertyDefManager.data.Values.Where(row => row.m_monster_type < 6 && row.m_patrol_radius > 0)];
        var random = new Random(5);
        for (int i = 0; i < count; i++)
        {
            int kind = i * All / Math.Max(count, 1);
            var at = RandomFreeCell(hero, random);
            _crowd.Add(kind < Players ? new CrowdPlayer(this, hero.Map, at, i)
                : kind < Players + Monsters && rows.Length > 0 ? new CrowdMonster(this, hero.Map, at, rows[i % rows.Length], i)
                : new NpcEntity(this, hero.Map, at, 3003));
        }
        _entities.AddRange(_crowd);
        UpdateVisibility();
    }

    static Cell RandomFreeCell(RoleLocation around, Random random)
    {
        for (int trial = 0; trial < 50; trial++)
        {
            var cell = new Cell(around.At.X + random.Next(-Across, Across + 1), around.At.Z + random.Next(-Down, Down + 1));
            if (Ground.IsFree(around.Map, cell))
                return cell;
        }
        return around.At;
    }
}
