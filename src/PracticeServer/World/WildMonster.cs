namespace Willowgate.PracticeServer;

/// <summary>A monster that roams, attacks roles that come near or strike it, and gives up far from home. Without a
/// respawn time it does not respawn.</summary>
sealed class WildMonster : MonsterEntity
{
    const double FlinchSeconds = 0.3, FlinchPauseSeconds = 1.5, CorpseSeconds = 4;

    /// <summary>The pause between its last step and its attack: a client plays no attack of a
    /// monster that it still shows walking.</summary>
    const double ArrivalSeconds = 0.15;
    const int MaxMissileRange = 5;

    readonly double _respawnSeconds;
    double _nextAttackTime, _nextFlinchTime;
    bool _isChasing, _isAttacking;

    public WildMonster(Population world, int map, Cell at, MonsterPropertyDef row, double respawnSeconds) : base(world, map, at, row)
    {
        (_respawnSeconds, Speed) = (respawnSeconds, row.m_speed);
        Health = MaxHealth = row.m_hp;
    }

    /// <summary>The id of the player who struck it first, and so owns it and its loot; 0 = nobody.</summary>
    public long FirstAttacker { get; set; }

    /// <summary>Silver for whoever defeats it.</summary>
    public int Bounty { get; init; }

    public override bool CanBeFought => Health > 0;
    public override int Defence => Row.m_phy_defence_bottom;
    public override bool CanBePushed => Row.m_is_can_push_move == 1;

    static int Range(SkillDef skill) => skill.m_distance_grid > 1 ? Math.Min(skill.m_distance_grid, MaxMissileRange) : 1;

    protected override IEnumerable<double> Behave()
    {
        while (Health > 0)
        {
            FinishStep();
            if (Has(ConditionBit.Stunned))
                yield return 0.1;
            else if (FindTarget() is not { } target)
                yield return Roam();
            else if (World.HasMonsterOn(Map, At, except: this) && CellBeside(target.Of<RoleLocation>().At) is { } own)
                yield return GoTo(own);
            else if (SkillDefManager.GetDataByID(Row.m_skillid) is not { } skill
                || Ground.Steps(At, target.Of<RoleLocation>().At) > Range(skill))
            {
                double seconds = StepToward(target.Of<RoleLocation>().At);
                _nextAttackTime = Math.Max(_nextAttackTime, World.Now + seconds + ArrivalSeconds);
                yield return seconds;
            }
            else if (World.Now < _nextAttackTime)
                yield return 0.1;
            else
                foreach (double seconds in Attack(target, skill))
                    yield return seconds;
        }
        yield return CorpseSeconds;
        IsVisible = false;
        if (_respawnSeconds <= 0)
        {
            World.RemoveLater(this);
            yield return double.PositiveInfinity;
        }
        yield return Math.Max(_respawnSeconds - CorpseSeconds, 1);
        TakeNewId();
        (Conditions, _isChasing, FirstAttacker) = (0, false, 0);
        (At, Health, IsVisible) = (World.RoomNear(Map, Home), MaxHealth, true);
    }

    /// <summary>The hit lands after the skill's delay and a missile's flight.</summary>
    IEnumerable<double> Attack(Session target, SkillDef skill)
    {
        _nextAttackTime = World.Now + skill.m_cd / 1000.0;
        _isAttacking = true;
        long time = World.Timestamp(World.Now);
        World.Broadcast(this, new gs2c_use_skill { casterid = Id, skillid = skill.m_id, targetid = target.Role, time = time });
        double flight = skill.m_moveSpeed > 0 ? Ground.Length(Map, At, target.Of<RoleLocation>().At) / skill.m_moveSpeed : 0;
        yield return skill.m_delay_hurt / 1000.0 + flight;
        _isAttacking = false;
        if (Health <= 0)
            yield break;
        World.Fights.Hurt(target, this, skill, World.Random.Next(Row.m_phy_attack_bottom, Row.m_phy_attack_top + 1), time);
        yield return Math.Max(skill.m_animatingCD - skill.m_delay_hurt, 100) / 1000.0;
    }

    /// <summary>The nearest living role in range. A chase goes on until the monster is too far from home.</summary>
    Session? FindTarget()
    {
        bool isFar = Ground.Steps(At, Home) > Row.m_follow_radius;
        bool seeks = Row.m_skillid != 0 && !isFar && (_isChasing || Row.m_active != 0);
        var target = seeks ? World.NearestRole(Map, At, _isChasing ? Row.m_follow_radius : Row.m_watch_radius) : null;
        _isChasing = target is not null;
        return target;
    }

    double Roam()
    {
        if (Row.m_patrol_radius == 0)
            return 1;
        bool isAstray = Ground.Steps(At, Home) > Row.m_patrol_radius;
        if (!isAstray && World.Random.Next(3) > 0)
            return 0.5 + World.Random.NextDouble();
        return StepToward(isAstray ? Home : new Cell(At.X + World.Random.Next(-1, 2), At.Z + World.Random.Next(-1, 2)));
    }

    /// <summary>A push has put it into another: the neighbouring cell from which it goes on fighting; null when there is none.</summary>
    Cell? CellBeside(Cell prey)
    {
        var own = MapGrids.FreeCellNear(Map, At, minSteps: 1, cell => cell != prey && !World.HasMonsterOn(Map, cell));
        return Ground.Steps(At, own) == 1 ? own : null;
    }

    /// <summary>A pack spreads out: none steps onto the cell of another.</summary>
    double StepToward(Cell goal)
    {
        var next = Ground.Toward(Map, At, goal, cell => !World.HasMonsterOn(Map, cell));
        return next is { } cell ? GoTo(cell) : 0.5;
    }

    /// <summary>It gives chase to the nearest role. Repeated hits do not keep it stunned, and no hit interrupts its own attack.</summary>
    public override bool OnStruck(Session by, bool mayFlinch)
    {
        _isChasing = true;
        if (FirstAttacker == 0)
            FirstAttacker = by.Role;
        if (Health > 0 && (!mayFlinch || _isAttacking || World.Now < _nextFlinchTime))
            return false;
        _nextFlinchTime = World.Now + FlinchPauseSeconds;
        FinishStep();
        Interrupt(World.Now, Health > 0 ? FlinchSeconds : 0);
        return true;
    }
}
