using System.Globalization;

namespace Willowgate.PracticeServer;

/// <summary>The requests of a fight, and the commands that stage one.</summary>
sealed class FightsFeature : IServerFeature
{
    const int MaxSpawn = 50, MaxLagMs = 5000;

    public void Register(Server server)
    {
        var fights = server.Shared<Fights>();
        var world = server.Shared<Population>();
        fights.Start(server);
        server.On<c2gs_use_skill>(fights.Cast);
        server.On<c2gs_skill_effect_req>(fights.Announce);
        server.On<c2gs_player_action_play>((session, request) =>
        {
            var gesture = new gs2c_player_action_play
            {
                player_id = session.Role, other_role_id = request.other_role_id, action_type = request.action_type,
                action_id = request.action_id,
            };
            session.Send(gesture);
            fights.SendToOthers(session, gesture);
        });

        server.Command("strike", "the hero hits the nearest monster", (Session session, int damage = 40) =>
            Strike(fights, world, session, damage));
        server.Command("spawn", "so many monsters of a row appear beside the hero", (Session session, int monster, int count = 1) =>
            Spawn(world, session, monster, count));
        server.Command("health", "sets the hero's health, to a number or a percentage such as 25%",
            static (Session session, string value) =>
            Set(session, Property_Type.Hp, value, session.Of<Progress>().MaxHealth));
        server.Command("mana", "sets the hero's mana, to a number or a percentage", static (Session session, string value) =>
            Set(session, Property_Type.Mp, value, session.Of<Progress>().MaxMana));
        server.Command("die", "the hero falls", Kill);
        server.Command("hit", "the hero takes an effect of that type without a caster, such as 12, poison",
            static (Session session, int type, int amount) =>
            Fights.HurtWithoutCaster(session, (Effect_Type)type, amount));
        server.Command("lag", "the hero's blows land so many milliseconds late", (int milliseconds) =>
        {
            CommandException.ThrowIfOutside(milliseconds, 0, MaxLagMs);
            fights.LagSeconds = milliseconds / 1000.0;
        });
        server.Command("duel", "another player appears and attacks the hero", (Session session) =>
        {
            var place = session.Of<RoleLocation>();
            if (Fights.IsSafe(place.Map, place.At))
                throw new CommandException("nobody may fight in this safe area; \"map 1002\" leads to the field");
            Visit(world, session, isSameSex: true, isHostile: true);
        });
        server.Command("partner", "another player stands beside the hero: of the \"other\" sex, or the \"same\"",
            (Session session, string sex = "other") => Visit(world, session, sex == "same", isHostile: false));
    }

    static void Kill(Session session) => Fights.HurtWithoutCaster(session, Effect_Type.Hit, session.Of<Progress>().Health);

    static void Set(Session session, Property_Type property, string text, int most)
    {
        if (!int.TryParse(text.TrimEnd('%'), NumberStyles.None, null, out int number))
            throw new CommandException($"{text} is neither a number nor a percentage");
        if (session.Of<Progress>().Health <= 0)
            throw new CommandException("the hero is dead");
        long value = text.EndsWith('%') ? (long)most * number / 100 : number;
        BuffsFeature.PauseRecovery(session);
        if (property == Property_Type.Hp && value == 0)
            Kill(session);
        else
            session.Of<Progress>().Set(property, value);
    }

    static void Strike(Fights fights, Population world, Session session, int damage)
    {
        CommandException.ThrowIfOutside(damage, 0, int.MaxValue);
        var place = session.Of<RoleLocation>();
        var target = world.Entities.OfType<WildMonster>()
            .Where(monster => monster.Health > 0 && place.Seen.Contains(monster.Id))
            .MinBy(monster => Ground.Steps(monster.At, place.At)) ?? throw new CommandException("no monster is in sight");
        fights.Strike(session, target, damage);
    }

    /// <summary>The free cells around the hero, the nearest first, beginning at his right.</summary>
    static IEnumerable<Cell> CellsAround(RoleLocation place) =>
        from x in Enumerable.Range(-4, 9)
        from z in Enumerable.Range(-4, 9)
        let cell = new Cell(place.At.X + x, place.At.Z + z)
        where cell != place.At && Ground.IsFree(place.Map, cell)
        orderby Ground.Steps(cell, place.At), -x, Math.Abs(z)
        select cell;

    static void Spawn(Population world, Session session, int monster, int count)
    {
        CommandException.ThrowIfOutside(count, 1, MaxSpawn);
        var row = MonsterPropertyDefManager.GetDataByID(monster)
            ?? throw new CommandException($"there is no monster {monster}; "
                + $"there are {string.Join(", ", MonsterPropertyDefManager.data.Keys)}");
        var place = session.Of<RoleLocation>();
        foreach (var cell in CellsAround(place).Where(cell => !world.HasMonsterOn(place.Map, cell)).Take(count).ToArray())
            world.Add(new WildMonster(world, place.Map, cell, row, respawnSeconds: 0));
        world.UpdateVisibility();
    }

    /// <summary>A visitor takes the place of the one before. He is a warrior who is offline otherwise.</summary>
    static void Visit(Population world, Session session, bool isSameSex, bool isHostile)
    {
        foreach (var earlier in world.Entities.OfType<Visitor>().ToArray())
            world.Remove(earlier);
        // The next one may be the same player.
        world.UpdateVisibility();
        var place = session.Of<RoleLocation>();
        var neighbour = session.Server.Neighbours.Last(other => other.Career == 1 && other.Sex == session.Of<Role>().Sex == isSameSex);
        FriendsFeature.ShowPresence(session, neighbour, isOnline: true);
        world.Add(new Visitor(world, neighbour, place.Map, CellsAround(place).FirstOrDefault(place.At), isHostile ? session : null));
        world.UpdateVisibility();
    }
}

/// <summary>A neighbour who stands beside a role, or attacks him.</summary>
sealed class Visitor : NeighbourEntity
{
    public Visitor(Population world, Neighbour neighbour, int map, Cell at, Session? victim)
        : base(world, neighbour, map, at, neighbour.Strength)
    {
        Id = neighbour.Id;
        if (victim is not null)
            Attack(victim);
    }

    protected override IEnumerable<double> Rest() => [double.PositiveInfinity];
}
