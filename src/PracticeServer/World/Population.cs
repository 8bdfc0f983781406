namespace Willowgate.PracticeServer;

/// A role that plays, and where it stands.
sealed record Visitor(Session Session, Whereabouts Place);

/// Who lives on the maps, and who sees whom.
sealed partial class Population : IServerFeature
{
    const double Tick = 0.02, Look = 0.2;

    /// Cells from which somebody comes into sight, and beyond which he leaves it.
    const int Sight = 20, LastSight = 23;

    readonly List<Being> _beings = [];
    readonly List<Visitor> _visitors = [];
    Server _server = null!;
    bool _isPeopled;

    /// Seconds on the server's clock.
    public double Now => _server.Now / 1000.0;

    public long Stamp(double seconds) => (long)Math.Round(seconds * 1000);

    public void Register(Server server)
    {
        _server = server;
        server.Entering += static (session, property) => property.equips.AddRange(
            [new() { id = 1, item_id = session.Of<Role>().Coat }, new() { id = 2, item_id = session.Of<Role>().Weapon }]);
        server.Every(Tick, Live);
        server.Every(Look, LookAround);
        server.Command("crowd", "NUMBER | stand | walk: people, monsters and NPCs around the hero", Crowd);
        server.Command("strike", "[DAMAGE]: the hero's blow falls on the nearest monster", words => Strike(words.Length > 0 ? int.Parse(words[0], null) : 40));
    }

    void Live()
    {
        if (_visitors.Count == 0)
            return;
        double now = Now;
        DoWhatIsDue();
        for (int i = 0; i < _beings.Count; i++)
            _beings[i].Advance(now);
    }

    /// Tells each role who has come near and who has gone. Whoever arrives sees all at once.
    void LookAround()
    {
        _visitors.Clear();
        foreach (var session in _server.Sessions)
            if (session.IsGame && session.Of<Whereabouts>() is { IsIn: true } place)
                _visitors.Add(new(session, place));
        if (_visitors.Count > 0 && !_isPeopled)
            People();
        foreach (var (session, place) in _visitors)
        {
            var gone = new gs2c_actor_disapearlist();
            foreach (var being in _beings)
            {
                bool sees = place.Seen.Contains(being.Id);
                int steps = being.Map == place.Map && being.IsIn ? Ground.Steps(being.At, place.At) : int.MaxValue;
                if (!sees && steps <= Sight)
                {
                    place.Seen.Add(being.Id);
                    session.Send(being.Look());
                }
                else if (sees && steps > LastSight)
                    gone.id_list.Add(being.Id);
            }
            Forget(place, gone);
            if (gone.id_list.Count > 0)
                session.Send(gone);
        }
    }

    /// Those who live no more, or under another id.
    void Forget(Whereabouts place, gs2c_actor_disapearlist gone)
    {
        if (place.Seen.Count > _beings.Count(being => place.Seen.Contains(being.Id)))
            gone.id_list.AddRange(place.Seen.Except(_beings.Select(being => being.Id)));
        place.Seen.ExceptWith(gone.id_list);
    }

    /// The tables say who lives where.
    void People()
    {
        _isPeopled = true;
        Ground.NeedTables();
        foreach (var spot in MonsterrefreshDefManager.data.Values)
            for (int i = 0; i < spot.m_number; i++)
                if (MonsterPropertyDefManager.GetDataByID(spot.m_monster_id) is { } row)
                    _beings.Add(new Beast(this, spot.m_map_id, new(spot.m_bornx, spot.m_borny), row,
                        spot.m_interval) { MostHealth = row.m_hp, Health = row.m_hp });
        foreach (var row in NpcDefManager.data.Values)
            if (Cells.Numbers(row.m_des, least: 3) is [[_, var x, var z], ..])
                _beings.Add(new Keeper(this, row.m_map, new(x, z), row.m_id));
        _beings.Add(new Stranger(this));
    }

    public void Tell(Being about, IMessage message)
    {
        foreach (var (session, place) in _visitors)
            if (place.Seen.Contains(about.Id))
                session.Send(message);
    }

    /// A cast has met somebody: damage, and what becomes of him.
    public void TellHit(Being about, long target, long caster, int skill, long time, int damage, int then) =>
        Tell(about, Hit(target, caster, skill, time, damage, then));

    static gs2c_skill_effect Hit(long target, long caster, int skill, long time, int damage, int then)
    {
        var met = new skill_effect { targetid = target };
        if (damage > 0)
            met.effects.Add(new() { effect_type = 2, data = damage });
        met.effects.Add(new() { effect_type = then });
        var message = new gs2c_skill_effect { casterid = caster, time = time, skillid = skill };
        message.effectList.Add(met);
        return message;
    }

    /// The nearest living role within so many steps.
    public Visitor? Near(int map, Cell at, int steps) => _visitors
        .Where(visitor => visitor.Place.Map == map && visitor.Place.Health > 0 && Ground.Steps(visitor.Place.At, at) <= steps)
        .MinBy(visitor => Ground.Steps(visitor.Place.At, at));
}
