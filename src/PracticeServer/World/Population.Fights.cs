namespace Willowgate.PracticeServer;

/// Hits that roles take and deal.
sealed partial class Population
{
    const int Flinches = 3, Dies = 5, Revives = 7, BasicAttack = 110101, CoinsPerMonsterLevel = 3;
    const double ReviveSeconds = 5, StunSeconds = 1.5;

    /// The digger's attack knocks back, the wolf king's roar stuns.
    const int Dig = 900102, Roar = 900104, KnockBackCells = 2;
    const long Stunned = 1L << 27;

    public void Hurt(Session session, Entity by, SkillDef skill, int damage, long time)
    {
        var progress = session.Of<Progress>();
        if (progress.Health <= 0 || !session.Of<RoleLocation>().IsOnMap)
            return;
        progress.Gain(RoleProperty.Health, -damage);
        session.Send(Hit(session.Role, by.Id, skill.m_id, time, damage, progress.Health > 0 ? Flinches : Dies));
        if (progress.Health == 0)
            session.After(ReviveSeconds, Revive);
        else if (skill.m_id == Dig)
            KnockBack(session, by);
        else if (skill.m_id == Roar)
        {
            progress.Set(RoleProperty.Conditions, Stunned);
            session.After(StunSeconds, _ => progress.Set(RoleProperty.Conditions, 0));
        }
    }

    static void KnockBack(Session session, Entity by)
    {
        var place = session.Of<RoleLocation>();
        int x = Math.Sign(place.At.X - by.At.X), z = Math.Sign(place.At.Z - by.At.Z);
        for (int i = 0; i < KnockBackCells && new Cell(place.At.X + x, place.At.Z + z) is var next && Ground.IsFree(place.Map, next); i++)
            place.At = next;
        var message = new gs2c_skill_push_role_list { castid = by.Id, skill_id = Dig };
        message.affect_roles.Add(new() { id = session.Role, target_x = place.At.X, target_y = place.At.Z });
        session.Send(message);
    }

    static void Revive(Session session)
    {
        var progress = session.Of<Progress>();
        progress.Set(RoleProperty.Health, progress.MaxHealth);
        session.Send(Hit(session.Role, 0, 0, 0, 0, Revives));
    }

    void Strike(Session session, int damage = 40)
    {
        CommandException.ThrowIfOutside(damage, 0, int.MaxValue);
        var place = session.Of<RoleLocation>();
        var target = _entities.OfType<WildMonster>()
            .Where(monster => monster.Health > 0 && place.Seen.Contains(monster.Id))
            .MinBy(monster => Ground.Steps(monster.At, place.At)) ?? throw new CommandException("no monster is in sight");
        target.TakeHit(damage, session.Role, BasicAttack);
        if (target.Health == 0)
            RewardKill(session, target.Row);
    }

    static void RewardKill(Session session, MonsterPropertyDef killed)
    {
        session.Of<Progress>().GainExperience(killed.m_exp);
        session.Of<Purse>().Gain(Purse.Coin, killed.m_level * CoinsPerMonsterLevel);
        session.Did(DeedKind.Killed, killed.m_id);
    }
}
