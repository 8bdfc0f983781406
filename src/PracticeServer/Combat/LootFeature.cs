namespace Willowgate.PracticeServer;

/// <summary>What monsters drop, picking it up, and the two NPC operations of the bag's switches.</summary>
sealed class LootFeature : IServerFeature
{
    public const int RangeAttribute = (int)Attribute_Type.Pick_Radius;

    const int SampleBonus = 1500, AllChances = 10_000;

    /// <summary>A role id that nobody has.</summary>
    const long Somebody = 1;

    readonly Random _random = new(19);
    readonly HashSet<long> _lootedCorpses = [];

    public void Register(Server server)
    {
        var loot = server.Shared<Loot>();
        loot.Start(server);
        server.Furnishing += Furnish;
        server.Entering += static (session, _) => session.Of<PlayerValues>().SetIfAbsent(PlayerValue.AutoPick, 1);
        server.Deed += DropForKill;
        server.ItemThrownAway += (session, item) =>
        {
            // Beyond the pick-up range, or it would be back in the bag at once.
            var place = session.Of<RoleLocation>();
            loot.Drop(place.Map, MapGrids.FreeCellNear(place.Map, place.At, minSteps: RangeOf(session) + 2), [item], owner: 0);
        };
        server.OnDeed<c2gs_pick_up_item>(static (session, request) => request.item_id.ForEach(id =>
            session.Send(new gs2c_pick_up_item { item_id = id, ret_code = PickUp(session, id) ? 0 : 1 })));
        server.OnNpcOperation(NpcOperation.AskRecyclingBonus, static (session, _) =>
            session.AnswerNpc(NpcValue.RecyclingBonus,
                session.Of<Progress>().Attributes.GetValueOrDefault(BagFeature.RecycleBonusAttribute) / 100));
        server.OnNpcOperation(NpcOperation.SetAutoPick, static (session, content) =>
            session.Of<PlayerValues>().Set(PlayerValue.AutoPick, content == "1" ? 1 : 0));
        server.Command("loot", "ITEM [PIECES] [theirs SECONDS]: loot lies three cells from the hero", DropByCommand);
        server.Command("teleport", "the hero is moved to a cell of his map", Teleport);
    }

    static void Furnish(Session session, SampleRole sample)
    {
        if (sample == SampleRole.New)
            return;
        session.Of<Progress>().SetBonus("recycling", (BagFeature.RecycleBonusAttribute, SampleBonus));
    }

    static int RangeOf(Session session) => Math.Max(session.Of<Progress>().Attributes.GetValueOrDefault(RangeAttribute) - 2, 0);

    void DropForKill(Deed deed)
    {
        if (deed.Kind != DeedKind.Killed)
            return;
        var server = deed.Session.Server;
        var corpses = server.Shared<Population>().Entities.OfType<MonsterEntity>().Where(monster => monster.Health <= 0).ToList();
        _lootedCorpses.IntersectWith(corpses.Select(corpse => corpse.Id));
        if (corpses.Find(corpse => corpse.Row.m_id == deed.Id && _lootedCorpses.Add(corpse.Id)) is not { } killed)
            return;
        var items = Cells.Numbers(killed.Row.m_drop_rule).SelectMany(ids => ids)
            .SelectMany(id => Cells.Numbers(MonsterdropDefManager.GetDataByID(id)?.m_item ?? "", least: 3))
            .Where(entry => _random.Next(AllChances) < entry[2] * (100 + deed.Session.Of<Buffs>().PercentOf(Buffs.Luck)) / 100)
            .Select(entry => Bag.NewItem(new(entry[0], entry[1])));
        long owner = killed is WildMonster { FirstAttacker: not 0 } wild ? wild.FirstAttacker : deed.Session.Role;
        server.Shared<Loot>().Drop(killed.Map, killed.At, items, owner);
    }

    static bool PickUp(Session session, long id)
    {
        var world = session.Server.Shared<Population>();
        var place = session.Of<RoleLocation>();
        if (world.Entities.FirstOrDefault(entity => entity.Id == id) is not LootEntity piece || piece.Map != place.Map
            || Ground.Steps(piece.At, place.At) > RangeOf(session) + 1 || !piece.IsFreeFor(session.Role) || !Give(session, piece.Item))
            return false;
        world.Remove(piece);
        session.Did(DeedKind.PickedUp, piece.Item.item_id, piece.Item.count);
        return true;
    }

    /// <summary>In a full bag it joins a bound stack: the client sees room there.</summary>
    static bool Give(Session session, item_info item) => session.Give(item)
        || (Bag.KindOf(item.item_id) != BagKind.Equipment && session.Give(new Goods(item.item_id, item.count, Bind: 1)));

    static void DropByCommand(Session session, int item, string[] rest)
    {
        var (pieces, seconds) = rest switch
        {
            [] => ("1", null),
            [var count] => (count, null),
            ["theirs", var time] => ("1", time),
            [var count, "theirs", var time] => (count, (string?)time),
            _ => throw new CommandException("usage: loot ITEM [PIECES] [theirs SECONDS]"),
        };
        var place = session.Of<RoleLocation>();
        var items = Enumerable.Range(0, Number(pieces)).Select(_ => Bag.NewItem(new(item)));
        session.Server.Shared<Loot>()
            .Drop(place.Map, place.At with { X = place.At.X + 3 }, items, seconds is null ? session.Role : Somebody,
            seconds is null ? Loot.ProtectionSeconds : Number(seconds));

        static int Number(string word) =>
            int.TryParse(word, out int number) && number is >= 1 and <= 1000
                ? number
                : throw new CommandException($"\"{word}\" is not between 1 and 1000");
    }

    static void Teleport(Session session, int x, int z)
    {
        var place = session.Of<RoleLocation>();
        if (!Ground.IsFree(place.Map, new(x, z)))
            throw new CommandException($"nobody can stand on {x},{z}");
        place.Put(new(x, z), session.Server.Uptime);
        session.Send(new gs2c_teleport { id = session.Role, pos_x = Ground.Wire(x), pos_y = Ground.Wire(z) });
    }
}
