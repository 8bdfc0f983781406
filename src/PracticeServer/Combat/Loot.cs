namespace Willowgate.PracticeServer;

/// <summary>An item on the ground. For a while only its owner may take it; in the end it vanishes.</summary>
sealed class LootEntity : Entity
{
    const double LifeSeconds = 120;

    /// <summary>The high bits of an id give the kind of unit.</summary>
    const long Kind = 6L << 47;

    readonly long _owner;
    readonly double _freeAt;

    public LootEntity(Population world, int map, Cell at, item_info item, long owner, double protectionSeconds) : base(world, map, at)
    {
        Id |= Kind;
        Item = item;
        _owner = owner;
        _freeAt = world.Now + protectionSeconds;
    }

    public item_info Item { get; }

    /// <summary>A client's countdown may end a moment before the server's.</summary>
    public bool IsFreeFor(long role) => _owner == 0 || _owner == role || World.Now >= _freeAt - 1;

    public override IMessage Appearance() => new gs2c_look_info_item
    {
        id = Id, item_data_id = Item.item_id, owner_id = _owner, x = Ground.Wire(At.X), y = Ground.Wire(At.Z),
        number = (int)Math.Ceiling(Math.Max(_freeAt - World.Now - 0.001, 0)),
    };

    protected override IEnumerable<double> Behave()
    {
        yield return LifeSeconds;
        World.Remove(this);
        yield return LifeSeconds;
    }
}

/// <summary>Lays loot on the ground. Other features reach it by `server.Shared`.</summary>
sealed class Loot
{
    public const int ProtectionSeconds = 30;

    const int MaxSpread = 20;

    Server _server = null!;

    Population World => _server.Shared<Population>();

    public void Start(Server server) => _server = server;

    public void Drop(int map, Cell cell, int item, int count, long owner) => Drop(map, cell, [Bag.NewItem(new(item, count))], owner);

    /// <summary>Each piece gets a free cell of its own, as near to the centre as can be.</summary>
    public void Drop(int map, Cell centre, IEnumerable<item_info> items, long owner, double protectionSeconds = ProtectionSeconds)
    {
        var taken = World.Entities.OfType<LootEntity>().Where(loot => loot.Map == map).Select(loot => loot.At).ToHashSet();
        using var cells = Around(centre).Where(cell => Ground.IsFree(map, cell) && !taken.Contains(cell)).GetEnumerator();
        foreach (var item in items)
            World.AddAndShow(new LootEntity(World, map, cells.MoveNext() ? cells.Current : centre, item, owner, protectionSeconds));
    }

    /// <summary>In growing squares.</summary>
    static IEnumerable<Cell> Around(Cell centre)
    {
        for (int steps = 0; steps <= MaxSpread; steps++)
            for (int z = -steps; z <= steps; z++)
                for (int x = -steps; x <= steps; x += Math.Abs(z) == steps ? 1 : 2 * steps)
                    yield return new(centre.X + x, centre.Z + z);
    }
}
