namespace Willowgate.PracticeServer;

/// <summary>The bosses of one guild.</summary>
sealed class GuildBosses
{
    public const int Open = 1, Killed = 2;

    public Dictionary<int, int> States { get; } = LeaguebossDefManager.data.Keys.ToDictionary(id => id, _ => 0);

    /// <summary>The boss that was entered last.</summary>
    public int Entered { get; set; }

    /// <summary>The monster of the boss that was entered last, while it lives.</summary>
    public WildMonster? Monster { get; set; }

    /// <summary>Null while none is open.</summary>
    public int? OpenBoss => States.Where(boss => boss.Value == Open).Select(boss => (int?)boss.Key).FirstOrDefault();
    public int Damage => Monster is { } monster ? monster.MaxHealth - monster.Health : 0;
}

/// <summary>Opening a guild boss, the way into its cave, and the damage done to it.</summary>
sealed class GuildBossesFeature : IServerFeature
{
    const int FightSeconds = 30 * 60, FirstMonster = 70000, CellsAhead = 8;
    const double ReportSeconds = 0.5;

    public void Register(Server server)
    {
        server.ReplyGuild<c2gs_open_copy_league>(States);
        server.OnGuild<c2gs_copy_league>(GuildRank.ViceLeader, static (session, guild, request) => Open(session, guild, request.id));
        server.OnGuild<c2gs_pre_enter_league>(GuildRank.Member, static (session, guild, request) => Enter(session, guild, request.id));
        server.On<c2gs_enter_league>(static (session, _) => Arrive(session));
        server.Entered += static session =>
        {
            if (session.Of<Membership>().Guild is { Bosses.OpenBoss: not null } guild)
                session.Send(States(session, guild));
        };
    }

    public static string? Open(Session session, Guild guild, int id)
    {
        if (LeaguebossDefManager.GetDataByID(id) is not { } row || guild.Level < row.m_opencopy_level || guild.Bosses.States[id] != 0)
            return "这位首领现在不能开启";
        if (guild.Fund < row.m_copy_needcoin)
            return "帮会资金不足";
        guild.Fund -= row.m_copy_needcoin;
        guild.Bosses.States[id] = GuildBosses.Open;
        guild.Send(new gs2c_copy_league
        {
            copy = new() { id = id, state = GuildBosses.Open }, end_time = session.Server.NowSeconds + FightSeconds, fund = guild.Fund,
        });
        return null;
    }

    public static string? Enter(Session session, Guild guild, int id)
    {
        if (guild.Bosses.States.GetValueOrDefault(id) != GuildBosses.Open)
            return "这位首领尚未开启";
        int map = LeaguebossDefManager.GetDataByID(id)!.m_map_data_id;
        guild.Bosses.Entered = guild.Bosses.Monster is null ? id : guild.Bosses.Entered;
        session.Of<Travel>().Announce(TravelKind.Guild, map,
            announcement: cell => new gs2c_pre_enter_league { map_data_id = map, x = Ground.Wire(cell.X), y = Ground.Wire(cell.Z) });
        return null;
    }

    public static void Kill(Guild guild, int id)
    {
        guild.Bosses.Monster?.Health = 0;
        guild.Bosses.Monster = null;
        guild.Bosses.States[id] = GuildBosses.Killed;
        guild.Send(new gs2c_copy_league { copy = new() { id = id, state = GuildBosses.Killed }, fund = (int)GuildFund.Unchanged });
    }

    static IMessage States(Session session, Guild guild)
    {
        var reply = new gs2c_open_copy_league();
        reply.copys.AddRange(guild.Bosses.States.Select(boss => new league_copy_info { id = boss.Key, state = boss.Value }));
        return reply;
    }

    static void Arrive(Session session)
    {
        session.Of<Travel>().Complete(TravelKind.Guild);
        var (place, guild) = (session.Of<RoleLocation>(), session.Of<Membership>().Guild);
        session.Send(new gs2c_enter_league { damage = guild?.Bosses.Damage ?? 0 });
        if (guild?.Bosses is not { Monster: null } bosses || bosses.States.GetValueOrDefault(bosses.Entered) != GuildBosses.Open)
            return;
        var world = session.Server.Shared<Population>();
        var lair = MapGrids.FreeCellNear(place.Map, new(place.At.X, place.At.Z - CellsAhead));
        bosses.Monster =
            new(world, place.Map, lair, MonsterPropertyDefManager.GetDataByID(FirstMonster + bosses.Entered)!, respawnSeconds: 0);
        world.Add(bosses.Monster);
        Report(session.Server, guild, told: 0);
    }

    /// <summary>Tells the damage whenever it has grown, until the boss is dead.</summary>
    static void Report(Server server, Guild guild, int told)
    {
        if (guild.Bosses.Monster is not { } monster)
            return;
        int damage = guild.Bosses.Damage;
        if (damage != told)
            guild.Send(new gs2c_player_single_property { type = (int)Property_Type.CopyMapDamage, value = damage });
        if (monster.Health == 0)
            Kill(guild, guild.Bosses.Entered);
        else
            server.After(ReportSeconds, () => Report(server, guild, damage));
    }
}
