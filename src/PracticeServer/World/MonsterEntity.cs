namespace Willowgate.PracticeServer;

/// An entity that the client sees as a monster.
abstract class MonsterEntity(Population world, int map, Cell at, MonsterPropertyDef row) : Entity(world, map, at)
{
    readonly gs2c_monster_move_info _move = new() { pos_infos = new() };

    public MonsterPropertyDef Row => row;

    public override IMessage Appearance()
    {
        var look = new gs2c_look_info_monster
        {
            id = Id, monster_data_id = row.m_id, hp = Health, hpmax = MaxHealth, move_speed = Speed, x = Ground.Wire(At.X), y = Ground.Wire(At.Z),
        };
        look.posinfos.AddRange(Path(Next));
        return look;
    }

    protected override IMessage Step(Cell from, Cell to, double begins, double ends)
    {
        (_move.id, _move.pos_x, _move.pos_y) = (Id, Ground.Wire(from.X), Ground.Wire(from.Z));
        (_move.pos_infos.x, _move.pos_infos.y) = (Ground.Wire(to.X), Ground.Wire(to.Z));
        return _move;
    }
}

/// A monster of the spawn table: it roams, attacks roles that come near, and gives up far from home.
sealed class WildMonster : MonsterEntity
{
    const double FlinchSeconds = 0.5, CorpseSeconds = 4;
    const int MaxMissileRange = 5;

    static readonly Random s_random = new(7);

    readonly double _respawnSeconds;
    double _nextAttackTime;
    bool _isChasing;

    public WildMonster(Population world, int map, Cell at, MonsterPropertyDef row, double respawnSeconds) : base(world, map, at, row) =>
        (_respawnSeconds, Speed) = (respawnSeconds, row.m_speed);

    static int Range(SkillDef skill) => skill.m_distance_grid > 1 ? Math.Min(skill.m_distance_grid, MaxMissileRange) : 1;

    protected override IEnumerable<double> Behave()
    {
        while (Health > 0)
        {
            FinishStep();
            if (FindTarget() is not { } target)
                yield return Roam();
            else if (SkillDefManager.GetDataByID(Row.m_skillid) is { } skill && Ground.Steps(At, target.Of<RoleLocation>().At) <= Range(skill))
            {
                if (World.Now < _nextAttackTime)
                {
                    yield return 0.1;
                    continue;
                }
                _nextAttackTime = World.Now + skill.m_cd / 1000.0;
                long time = World.Timestamp(World.Now);
                World.Broadcast(this, new gs2c_use_skill { casterid = Id, skillid = skill.m_id, targetid = target.Role, time = time });
                // The hit lands after the skill's delay and a missile's flight.
                double flight = skill.m_moveSpeed > 0 ? Ground.Length(Map, At, target.Of<RoleLocation>().At) / skill.m_moveSpeed : 0;
                yield return skill.m_delay_hurt / 1000.0 + flight;
                if (Health > 0)
                    World.Hurt(target, this, skill, s_random.Next(Row.m_phy_attack_bottom, Row.m_phy_attack_top + 1), time);
                yield return Math.Max(skill.m_animatingCD - skill.m_delay_hurt, 100) / 1000.0;
            }
            else
                yield return Ground.Toward(Map, At, target.Of<RoleLocation>().At) is { } next ? GoTo(next) : 0.5;
        }
        yield return CorpseSeconds;
        IsVisible = false;
        yield return Math.Max(_respawnSeconds - CorpseSeconds, 1);
        TakeNewId();
        (Health, At, IsVisible) = (MaxHealth, Home, true);
    }

    /// The nearest living role in range. A chase goes on until the monster is too far from home.
    Session? FindTarget()
    {
        bool isFar = Ground.Steps(At, Home) > Row.m_follow_radius;
        var target = Row.m_active == 0 || isFar ? null : World.NearestRole(Map, At, _isChasing ? Row.m_follow_radius : Row.m_watch_radius);
        _isChasing = target is not null;
        return target;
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

    /// The id of the player who struck it first, and so owns it; 0 = nobody.
    public long FirstAttacker { get; set; }

    /// A monster that survives the hit flinches.
    public void TakeHit(int damage, long by, int skill)
    {
        if (Health <= 0)
            return;
        FinishStep();
        Health = Math.Max(Health - damage, 0);
        FirstAttacker = Health == 0 ? 0 : FirstAttacker == 0 ? by : FirstAttacker;
        World.Broadcast(this, new gs2c_player_single_property_sync { player_id = Id, type = 6, value = Health });
        World.BroadcastHit(this, Id, by, skill, World.Timestamp(World.Now), damage, Health > 0 ? 3 : 5);
        Interrupt(World.Now, Health > 0 ? FlinchSeconds : 0);
    }
}
