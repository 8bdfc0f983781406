namespace Willowgate.PracticeServer;

/// <summary>The world bosses, which die and return, and the summon. Other features reach it by `server.Shared`.</summary>
sealed class WorldBosses
{
    const int ReturnSeconds = 120, FirstReturnSeconds = 30 * 60, ArrivalCells = 4, SummonedBoss = 80003;

    sealed class Boss(WorldBossDef row)
    {
        public WorldBossDef Row => row;
        public WildMonster? Monster { get; set; }
        public double ReturnTime { get; set; }
    }

    /// <summary>How often a role has flown to each boss today.</summary>
    sealed class Challenges : Dictionary<int, int>;

    Server _server = null!;
    double _summonEnd;

    Population World => _server.Shared<Population>();

    /// <summary>Those that are announced begin dead, so that no notice greets a login.</summary>
    Dictionary<int, Boss> All => field ??= WorldBossDefManager.data.Values.ToDictionary(
        row => row.m_id, row => row.m_boss_tips > 0 ? new(row) { ReturnTime = _server.Uptime + FirstReturnSeconds } : Spawn(new(row)));

    public void Start(Server server)
    {
        _server = server;
        server.Every(1, ReturnDue);
    }

    public void SendAll(Session session)
    {
        SendChallenges(session);
        var states = new gs2c_all_boss_info();
        states.boss_infos.AddRange(All.Values.Select(StateOf));
        session.Send(states);
        if (_summonEnd > _server.Uptime)
            session.Send(SummonMessage());
    }

    /// <summary>False for an id that is no world boss.</summary>
    public bool Set(int id, bool isAlive)
    {
        if (!All.TryGetValue(id, out var boss))
            return false;
        // One that was killed lies there for a while and leaves by itself.
        if (boss.Monster is { Health: > 0 } living)
            World.Remove(living);
        (boss.Monster, boss.ReturnTime) = (null, _server.Uptime + ReturnSeconds);
        if (isAlive)
            Spawn(boss);
        SendToAll(new gs2c_boss_info_update { boss_info = StateOf(boss) });
        return true;
    }

    public void OnDeed(Deed deed)
    {
        if (deed.Kind == DeedKind.Killed && All.GetValueOrDefault((int)deed.Id) is { Monster.Health: 0 })
            Set((int)deed.Id, isAlive: false);
    }

    /// <summary>0 ends the summon.</summary>
    public void Summon(int seconds)
    {
        _summonEnd = _server.Uptime + seconds;
        if (seconds > 0 && All[SummonedBoss].Monster is null)
            Set(SummonedBoss, isAlive: true);
        SendToAll(seconds > 0 ? SummonMessage() : new());
    }

    /// <summary>The cost is taken at the arrival. The flight counts as a challenge only if the boss is there.</summary>
    public bool TryTravel(Session session, int id)
    {
        if (All.GetValueOrDefault(id)?.Row is not { } row || !session.Of<Travel>().MayEnter(row.m_mapID))
            return false;
        string? refusal = session.Today<Challenges>().GetValueOrDefault(id) >= row.m_kuaijie_number ? "今日挑战次数已用完"
            : session.Of<Progress>()[Property_Type.VipLevel] < row.m_vip ? "VIP等级不足"
            : session.CanPay(session.PriceOf(row.m_boss)) ? null : "消耗不足";
        if (refusal is not null)
        {
            session.Tip(refusal);
            return false;
        }
        session.Of<Travel>().Announce(TravelKind.Shoes, row.m_mapID, new Cell(row.m_posX, row.m_posY + ArrivalCells),
            arrived: () => Charge(session, id));
        return true;
    }

    void Charge(Session session, int id)
    {
        session.TryPay(All[id].Row.m_boss);
        if (All[id].Monster is null)
            return;
        var used = session.Today<Challenges>();
        used[id] = used.GetValueOrDefault(id) + 1;
        SendChallenges(session);
    }

    public void SendChallenges(Session session)
    {
        var message = new gs2c_challenge_boss_times();
        message.times.AddRange(All.Keys.Select(id => new properity { id = id, value = session.Today<Challenges>().GetValueOrDefault(id) }));
        session.Send(message);
    }

    void ReturnDue()
    {
        if (!_server.Playing.Any())
            return;
        foreach (var (id, boss) in All)
            if (boss.Monster is null && boss.ReturnTime <= _server.Uptime)
                Set(id, isAlive: true);
    }

    Boss Spawn(Boss boss)
    {
        var row = boss.Row;
        World.Add(boss.Monster = new(World, row.m_mapID, new(row.m_posX, row.m_posY), MonsterPropertyDefManager.GetDataByID(row.m_id)!,
            respawnSeconds: 0));
        return boss;
    }

    boss_info StateOf(Boss boss) => boss.Monster is null
        ? new() { monster_data_id = boss.Row.m_id, state = 1, next_time = (int)Math.Ceiling(boss.ReturnTime - _server.Uptime) }
        : new() { monster_data_id = boss.Row.m_id, line_id = 1 };

    gs2c_call_boss_info SummonMessage()
    {
        var row = All[SummonedBoss].Row;
        return new()
        {
            monster_id = row.m_id, type = 1, left_time = (int)Math.Ceiling(_summonEnd - _server.Uptime), map_data_id = row.m_mapID,
            line_id = 1, x = row.m_posX, y = row.m_posY + ArrivalCells,
        };
    }

    void SendToAll(IMessage message)
    {
        foreach (var session in _server.Playing)
            session.Send(message);
    }
}

sealed class WorldBossesFeature : IServerFeature
{
    enum BossState { Alive, Dead }

    public void Register(Server server)
    {
        var bosses = server.Shared<WorldBosses>();
        bosses.Start(server);
        server.Entered += bosses.SendAll;
        server.TimeChanged += bosses.SendChallenges;
        server.Deed += bosses.OnDeed;
        server.Command("boss", "a world boss returns or dies", (int id, BossState state) =>
        {
            if (!bosses.Set(id, state == BossState.Alive))
                throw new CommandException($"there is no world boss {id}; there are {string.Join(", ", WorldBossDefManager.data.Keys)}");
        });
        server.Command("callboss", "a boss is summoned for so many seconds; 0 ends it", (int seconds) => bosses.Summon(seconds));
    }
}
