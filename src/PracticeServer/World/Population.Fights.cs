namespace Willowgate.PracticeServer;

/// Blows that roles take and give.
sealed partial class Population
{
    const int Health = 6, Level = 2, Reels = 3, Dies = 5, Revives = 7;
    const double LiesFor = 5;

    public void Hurt(Visitor visitor, Being by, SkillDef skill, int damage, long time)
    {
        var (session, place) = visitor;
        if (place.Health <= 0)
            return;
        place.Health = Math.Max(place.Health - damage, 0);
        session.Send(new gs2c_player_single_property { type = Health, value = place.Health });
        session.Send(Hit(session.Role, by.Id, skill.m_id, time, damage, place.Health > 0 ? Reels : Dies));
        if (place.Health == 0)
            _fallen.Add((visitor, Now + LiesFor));
    }

    readonly List<(Visitor Visitor, double Rises)> _fallen = [];

    /// Nobody stays dead here.
    void Revive()
    {
        foreach (var ((session, place), _) in _fallen.Where(fallen => fallen.Rises <= Now))
        {
            place.Health = place.MostHealth;
            session.Send(new gs2c_player_single_property { type = Health, value = place.Health });
            session.Send(Hit(session.Role, 0, 0, 0, 0, Revives));
        }
        _fallen.RemoveAll(fallen => fallen.Rises <= Now);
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
        now.element_properity.AddRange([new() { id = 2, value = place.MostHealth }, new() { id = 6, value = 9 + place.Level }, new() { id = 7, value = 14 + place.Level * 2 }, new() { id = 16, value = 0 }]);
        session.Send(now);
    }
}
