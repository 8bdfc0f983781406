namespace Willowgate.PracticeServer;

/// Blows that roles take and give.
sealed partial class Population
{
    const int Health = 6, Level = 2, Reels = 3, Dies = 5, Revives = 7;
    const double LiesFor = 5, StunnedFor = 1.5;

    /// The digger's blow throws back, the wolf king's roar stuns.
    const int Dig = 900102, Roar = 900104, ThrownBack = 2, Conditions = 9;
    const long Stunned = 1L << 27;

    readonly List<(double Due, Action Do)> _later = [];

    void After(double seconds, Action action) => _later.Add((Now + seconds, action));

    void DoWhatIsDue()
    {
        double now = Now;
        for (int i = _later.Count - 1; i >= 0; i--)
            if (_later[i] is var (due, action) && due <= now)
            {
                _later.RemoveAt(i);
                action();
            }
    }

    public void Hurt(Visitor visitor, Being by, SkillDef skill, int damage, long time)
    {
        var (session, place) = visitor;
        if (place.Health <= 0)
            return;
        place.Health = Math.Max(place.Health - damage, 0);
        session.Send(new gs2c_player_single_property { type = Health, value = place.Health });
        session.Send(Hit(session.Role, by.Id, skill.m_id, time, damage, place.Health > 0 ? Reels : Dies));
        if (place.Health == 0)
            After(LiesFor, () => Revive(visitor));
        else if (skill.m_id == Dig)
            ThrowBack(visitor, by);
        else if (skill.m_id == Roar)
        {
            session.Send(new gs2c_player_single_property { type = Conditions, value = Stunned });
            After(StunnedFor, () => session.Send(new gs2c_player_single_property { type = Conditions }));
        }
    }

    static void ThrowBack(Visitor visitor, Being by)
    {
        var (session, place) = visitor;
        int x = Math.Sign(place.At.X - by.At.X), z = Math.Sign(place.At.Z - by.At.Z);
        for (int i = 0; i < ThrownBack && new Cell(place.At.X + x, place.At.Z + z) is var next && Ground.IsFree(place.Map, next); i++)
            place.At = next;
        var message = new gs2c_skill_push_role_list { castid = by.Id, skill_id = Dig };
        message.affect_roles.Add(new() { id = session.Role, target_x = place.At.X, target_y = place.At.Z });
        session.Send(message);
    }

    /// Nobody stays dead here.
    static void Revive(Visitor visitor)
    {
        var (session, place) = visitor;
        place.Health = place.MostHealth;
        session.Send(new gs2c_player_single_property { type = Health, value = place.Health });
        session.Send(Hit(session.Role, 0, 0, 0, 0, Revives));
    }

    void Strike(int damage)
    {
        foreach (var visitor in _visitors)
        {
            var (session, place) = visitor;
            if (_beings.OfType<Beast>().Where(beast => beast.Map == place.Map && beast.Health > 0 && place.Seen.Contains(beast.Id))
                .MinBy(beast => Ground.Steps(beast.At, place.At)) is not { } struck)
                continue;
            struck.Suffer(damage, session.Role, 110101);
            if (struck.Health == 0)
                Reward(visitor, struck.Row);
        }
    }

    /// Experience and coins for a kill, and a level when there is enough.
    static void Reward(Visitor visitor, MonsterPropertyDef killed)
    {
        var (session, place) = visitor;
        place.Experience += killed.m_exp;
        place.Coins += killed.m_level * 3;
        bool hasRisen = PlayerExpDefManager.GetDataByID(place.Level) is { } row && place.Experience >= row.m_exp;
        if (hasRisen)
            (place.Experience, place.Level) = (place.Experience - PlayerExpDefManager.GetDataByID(place.Level)!.m_exp, place.Level + 1);
        session.Send(new gs2c_exp_changed { change_reason = 1, value = place.Experience, add_value = killed.m_exp });
        session.Send(new gs2c_money_changed { change_reason = 1, money_type = 1, money_value = place.Coins });
        if (!hasRisen)
            return;
        place.MostHealth += 12;
        session.Send(new gs2c_player_single_property { type = Level, value = place.Level });
        var now = new gs2c_player_fight_property { fight = place.Level * 100 };
        now.element_properity.AddRange([new() { id = 2, value = place.MostHealth }, new() { id = 6, value = 9 + place.Level },
            new() { id = 7, value = 14 + place.Level * 2 }, new() { id = 16, value = 0 }]);
        session.Send(now);
    }
}
