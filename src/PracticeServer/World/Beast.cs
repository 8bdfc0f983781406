namespace Willowgate.PracticeServer;

/// Somebody who looks and moves like a monster.
abstract class Animal(Population world, int map, Cell at, MonsterPropertyDef row) : Being(world, map, at)
{
    readonly gs2c_monster_move_info _move = new() { pos_infos = new() };

    public MonsterPropertyDef Row => row;

    public override IMessage Look()
    {
        var look = new gs2c_look_info_monster
        {
            id = Id, monster_data_id = row.m_id, hp = Health, hpmax = MostHealth, move_speed = Speed, x = Ground.Wire(At.X), y = Ground.Wire(At.Z),
        };
        look.posinfos.AddRange(Way(Next));
        return look;
    }

    protected override IMessage Step(Cell from, Cell to, double begins, double ends)
    {
        (_move.id, _move.pos_x, _move.pos_y) = (Id, Ground.Wire(from.X), Ground.Wire(from.Z));
        (_move.pos_infos.x, _move.pos_infos.y) = (Ground.Wire(to.X), Ground.Wire(to.Z));
        return _move;
    }
}

/// A monster, as its rows have it: roams about its home, goes for whoever comes near, and gives up far from home.
sealed class Beast : Animal
{
    const double Reeling = 0.5, LiesFor = 4;
    const int LastMissileReach = 5;

    static readonly Random s_random = new(7);

    readonly double _returns;
    double _ready;
    bool _hunts;

    public Beast(Population world, int map, Cell at, MonsterPropertyDef row, double returns) : base(world, map, at, row) =>
        (_returns, Speed) = (returns, row.m_speed);

    static int Reach(SkillDef skill) => skill.m_distance_grid > 1 ? Math.Min(skill.m_distance_grid, LastMissileReach) : 1;

    protected override IEnumerable<double> Live()
    {
        while (Health > 0)
        {
            Land();
            if (Prey() is not { } prey)
                yield return Roam();
            else if (SkillDefManager.GetDataByID(Row.m_skillid) is { } skill && Ground.Steps(At, prey.Place.At) <= Reach(skill))
            {
                if (World.Now < _ready)
                {
                    yield return 0.1;
                    continue;
                }
                _ready = World.Now + skill.m_cd / 1000.0;
                long time = World.Stamp(World.Now);
                World.Tell(this, new gs2c_use_skill { casterid = Id, skillid = skill.m_id, targetid = prey.Session.Role, time = time });
                // A blow falls when its moment has come; what is thrown must still fly.
                yield return skill.m_delay_hurt / 1000.0 + (skill.m_moveSpeed > 0 ? Ground.Length(Map, At, prey.Place.At) / skill.m_moveSpeed : 0);
                if (Health > 0)
                    World.Hurt(prey, this, skill, s_random.Next(Row.m_phy_attack_bottom, Row.m_phy_attack_top + 1), time);
                yield return Math.Max(skill.m_animatingCD - skill.m_delay_hurt, 100) / 1000.0;
            }
            else
                yield return Ground.Toward(Map, At, prey.Place.At) is { } next ? GoTo(next) : 0.5;
        }
        yield return LiesFor;
        IsIn = false;
        yield return Math.Max(_returns - LiesFor, 1);
        Rename();
        (Health, At, IsIn) = (MostHealth, Home, true);
    }

    /// The nearest of the living whom it has noticed. It goes on after him until it is too far from home.
    Visitor? Prey()
    {
        bool isFar = Ground.Steps(At, Home) > Row.m_follow_radius;
        var prey = Row.m_active == 0 || isFar ? null : World.Near(Map, At, _hunts ? Row.m_follow_radius : Row.m_watch_radius);
        _hunts = prey is not null;
        return prey;
    }

    double Roam()
    {
        if (Row.m_patrol_radius == 0)
            return 1;
        bool isAstray = Ground.Steps(At, Home) > Row.m_patrol_radius;
        if (!isAstray && s_random.Next(3) > 0)
            return 0.5 + s_random.NextDouble();
        var to = isAstray ? Home : new Cell(At.X + s_random.Next(-1, 2), At.Z + s_random.Next(-1, 2));
        return Ground.Toward(Map, At, to) is { } next ? GoTo(next) : 0.5;
    }

    /// A blow. Who lives on reels for a moment.
    public void Suffer(int damage, long by, int skill)
    {
        if (Health <= 0)
            return;
        Land();
        Health = Math.Max(Health - damage, 0);
        World.Tell(this, new gs2c_player_single_property_sync { player_id = Id, type = 6, value = Health });
        World.TellHit(this, Id, by, skill, World.Stamp(World.Now), damage, Health > 0 ? 3 : 5);
        Interrupt(World.Now, Health > 0 ? Reeling : 0);
    }
}
