namespace Willowgate;

/// <summary>A skill's effect that is stationary, or travels in a straight line.</summary>
public class DirEffect : ParticleSystemBase
{
    const float Seconds = 4, IceStormSeconds = 2;
    const int MagicBottomId = 8, MagicTopId = 9;

    Vector3 m_pos, m_dir;
    float m_curspeed;
    long _wallOwner;

    /// <summary>`cell` is the aimed cell of a ground skill.</summary>
    public void Init(SkillDef row, long role, Vector3 start, Vector3 direction, Cell? cell = null)
    {
        bool isWall = row.Family == SkillFamily.FireWall;
        m_pos = start with { Y = 0 };
        m_dir = Maths.Normal(direction with { Y = 0 });
        m_curspeed = row.m_moveSpeed;
        Owner.Position = m_pos;
        if (m_dir != default && row.RangeType != CommonRangeType.HotWall)
            Owner.Rotation = Maths.Look(m_dir);
        AutoRemoveActive();
        AutoRemoveByTime(isWall ? WallSeconds(row) : row.Family == SkillFamily.IceStorm ? IceStormSeconds : Seconds, isWall ? cell : null);
        // The game shows a wall by the server's traps. Only a script plays it whole, and then that role's traps are skipped.
        if (isWall && MainCharacter.instance?.controller is { } hero)
            hero.releaseTrapRoleID = _wallOwner = role;
    }

    static float WallSeconds(SkillDef row)
    {
        int drawn = Cells.Numbers(row.m_add_attack_random) is [_, [var least, var most, ..], ..] ? Maths.Random(least, most) : 0;
        int spread = Helpers.playerData.GetByBaseDataId(MagicTopId) - Helpers.playerData.GetByBaseDataId(MagicBottomId);
        return drawn + 10 / Math.Max(row.m_max_lv + 1, 1) * (row.m_level + 1) + spread / 2;
    }

    protected override void Move()
    {
        if (m_curspeed != 0)
            Owner.Position = m_pos + m_dir * (m_curspeed * ElapsedSeconds);
    }

    protected override void OnRemoved()
    {
        base.OnRemoved();
        if (MainCharacter.instance?.controller is { } hero && hero.releaseTrapRoleID == _wallOwner)
            hero.releaseTrapRoleID = 0;
        (_wallOwner, m_curspeed) = (0, 0);
    }

    /// <summary>Shows the next colour of an effect that alternates between green and red poison.</summary>
    public void IsPoisoning() => Owner.Below<SwitchEffect>()?.SwitchEffectStar();
}

/// <summary>Starts at the caster and points along the cast.</summary>
public class DirEffectEX : DirEffect;

/// <summary>Stands at the target or at the caster.</summary>
public sealed class PosEffect : DirEffectEX;

/// <summary>A missile. It follows its target, and reports its arrival unless the target has left the world.</summary>
public sealed class TargetEffect : ParticleSystemBase
{
    /// <summary>World units a second, for rows that give no speed.</summary>
    const float DefaultSpeed = 8;

    CharacterBase? m_target;
    float m_speed;
    Action? _arrived;

    public void Init(Vector3 start, CharacterBase target, float speed, Action arrived)
    {
        m_target = target;
        m_speed = speed > 0 ? speed : DefaultSpeed;
        _arrived = arrived;
        Owner.Position = start;
        Owner.LookAt(Goal(target));
    }

    static Vector3 Goal(CharacterBase target) => (target.MeshController.Live()?.m_hitBone ?? target.Owner).WorldPosition;

    protected override void Move()
    {
        if (m_target.Live() is not { } target)
        {
            Remove();
            return;
        }
        var goal = Goal(target);
        Owner.Position = Maths.Towards(Owner.Position, goal, m_speed * Clock.Delta);
        if (Owner.Position != goal)
        {
            Owner.LookAt(goal);
            return;
        }
        var arrived = _arrived;
        Remove();
        arrived?.Invoke();
    }

    protected override void OnRemoved() => (m_target, _arrived) = (null, null);
}
