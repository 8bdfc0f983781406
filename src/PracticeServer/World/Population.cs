namespace Willowgate.PracticeServer;

/// <summary>The entities on the maps, and which role sees which. Other features reach it by `server.Shared`.</summary>
sealed partial class Population
{
    const double TickSeconds = 0.02, VisibilitySeconds = 0.2;

    /// <summary>Cells within which an entity comes into sight, and beyond which it leaves it.</summary>
    const int SightRange = 20, LoseSightRange = 23;

    readonly List<Entity> _entities = [];

    /// <summary>The sessions whose role was on a map at the last visibility update.</summary>
    readonly List<Session> _viewers = [];
    Server _server = null!;
    bool _hasSpawned;

    /// <summary>The server's uptime in seconds.</summary>
    public double Now => _server.Uptime;

    public IReadOnlyList<Entity> Entities => _entities;

    /// <summary>The server time of such a moment, as messages carry it.</summary>
    public long Timestamp(double seconds) => _server.TimestampAt(seconds);

    public void Start(Server server)
    {
        _server = server;
        server.Every(TickSeconds, Tick);
        server.Every(VisibilitySeconds, UpdateVisibility);
        server.Command("crowd", "so many players, monsters and NPCs appear, whom nobody can fight; or they \"stand\" or \"walk\"",
            CrowdCommand);
        server.Command("stranger", "a player comes to the town who does all that players can do, one thing after another",
            () => AddAndShow(new Stranger(this)));
    }

    /// <summary>Clients learn of an added or removed entity at the next visibility update.</summary>
    public void Add(Entity entity) => _entities.Add(entity);

    /// <summary>Adds it and shows it to nearby roles at once.</summary>
    public void AddAndShow(Entity entity)
    {
        Add(entity);
        foreach (var session in _viewers)
            if (session.Of<RoleLocation>() is var place && place.Map == entity.Map && Ground.Steps(entity.At, place.At) <= SightRange
                && place.Seen.Add(entity.Id))
                session.Send(entity.Appearance());
    }

    public void Remove(Entity entity) => _entities.Remove(entity);

    /// <summary>For an entity's own behaviour, which runs while the list is being iterated.</summary>
    public void RemoveLater(Entity entity) => _server.After(0, () => Remove(entity));

    public Fights Fights => _server.Shared<Fights>();

    public bool HasMonsterOn(int map, Cell cell, Entity? except = null) => _entities.Exists(entity =>
        entity.Map == map && (entity.Next ?? entity.At) == cell && entity is WildMonster { Health: > 0 } && entity != except);

    /// <summary>The nearest cell on which a monster can appear without standing in another.</summary>
    public Cell RoomNear(int map, Cell cell) => MapGrids.FreeCellNear(map, cell, suits: next => !HasMonsterOn(map, next));

    void Tick()
    {
        if (_viewers.Count == 0)
            return;
        double now = Now;
        for (int i = 0; i < _entities.Count; i++)
            _entities[i].Advance(now);
    }

    /// <summary>Sends each role the entities that have come into sight and those that have left it.</summary>
    public void UpdateVisibility()
    {
        _viewers.Clear();
        _viewers.AddRange(_server.Playing.Where(session => session.Of<RoleLocation>().IsOnMap));
        if (_viewers.Count > 0 && !_hasSpawned)
            SpawnAll();
        foreach (var session in _viewers)
        {
            var place = session.Of<RoleLocation>();
            var gone = new gs2c_actor_disapearlist();
            foreach (var entity in _entities)
            {
                bool sees = place.Seen.Contains(entity.Id);
                int steps = entity.Map == place.Map && entity.IsVisible ? Ground.Steps(entity.At, place.At) : int.MaxValue;
                // After a reconnect a client would let a corpse stand up, or die once more.
                if (!sees && steps <= SightRange && entity is not WildMonster { Health: <= 0 })
                {
                    place.Seen.Add(entity.Id);
                    session.Send(entity.Appearance());
                }
                else if (sees && steps > LoseSightRange)
                    gone.id_list.Add(entity.Id);
            }
            // Entities that were removed, or have respawned under another id.
            if (place.Seen.Count > _entities.Count(entity => place.Seen.Contains(entity.Id)))
                gone.id_list.AddRange(place.Seen.Except(_entities.Select(entity => entity.Id)));
            place.Seen.ExceptWith(gone.id_list);
            if (gone.id_list.Count > 0)
                session.Send(gone);
        }
    }

    void SpawnAll()
    {
        _hasSpawned = true;
        Ground.EnsureTables();
        foreach (var spot in MonsterrefreshDefManager.data.Values)
            for (int i = 0; i < spot.m_number; i++)
                if (MonsterPropertyDefManager.GetDataByID(spot.m_monster_id) is { } row)
                    Add(new WildMonster(this, spot.m_map_id, RoomNear(spot.m_map_id, new(spot.m_bornx, spot.m_borny)), row,
                        spot.m_interval));
        foreach (var row in NpcDefManager.data.Values)
            if (row.Place is var (_, cell))
                Add(new NpcEntity(this, row.m_map, cell, row.m_id));
        foreach (var neighbour in _server.Neighbours.Where(neighbour => neighbour.IsOnline))
            Add(new NeighbourEntity(this, neighbour));
    }

    /// <summary>Sends a message to every role that sees the entity.</summary>
    public void Broadcast(Entity about, IMessage message)
    {
        foreach (var session in _viewers)
            if (session.Of<RoleLocation>().Seen.Contains(about.Id))
                session.Send(message);
    }

    /// <summary>A skill has hit: its damage, and the target's reaction.</summary>
    public void BroadcastHit(Entity about, long target, long caster, int skill, long time, int damage, int reaction) =>
        Broadcast(about, Hit(target, caster, skill, time, damage, reaction));

    static gs2c_skill_effect Hit(long target, long caster, int skill, long time, int damage, int reaction)
    {
        const int Damage = 2;
        var hit = new skill_effect { targetid = target };
        if (damage > 0)
            hit.effects.Add(new() { effect_type = Damage, data = damage });
        hit.effects.Add(new() { effect_type = reaction });
        return new gs2c_skill_effect { casterid = caster, time = time, skillid = skill, effectList = { hit } };
    }

    /// <summary>The nearest living, visible role within so many steps.</summary>
    public Session? NearestRole(int map, Cell at, int steps) =>
        _viewers.Where(session => IsInReach(session, map, at, steps))
            .MinBy(session => Ground.Steps(session.Of<RoleLocation>().At, at));

    /// <summary>The role is there, alive and visible, and within so many steps.</summary>
    public static bool IsInReach(Session session, int map, Cell at, int steps) =>
        session.Of<RoleLocation>() is { IsOnMap: true } place && place.Map == map && Ground.Steps(place.At, at) <= steps
        && session.Of<Progress>().Health > 0 && !session.Of<Buffs>().HasCondition(ConditionBit.Invisible);
}

sealed class PopulationFeature : IServerFeature
{
    public void Register(Server server) => server.Shared<Population>().Start(server);
}
