namespace Willowgate;

/// <summary>An effect that starts at an anchor, and ends when that is gone or hidden.</summary>
public abstract class EffectBase : ParticleSystemBase
{
    SceneObject? _anchor;
    Vector3 _velocity;
    bool _follows;

    /// <summary>A bound effect is a child of the anchor. Another starts at `offset` from it, and may follow it or fly.</summary>
    protected void Begin(SceneObject anchor, bool isBound, Vector3 offset = default, bool follows = false, Vector3 velocity = default)
    {
        _anchor = anchor;
        _follows = follows && !isBound;
        _velocity = velocity;
        if (isBound)
            LockMesh(anchor);
        else
            (Owner.Position, Owner.Rotation) = (anchor.ToWorld(offset), anchor.WorldRotation);
    }

    protected override void Move()
    {
        if (_anchor.Live() is not { Active: true } anchor)
            Remove();
        else if (_follows)
            (Owner.Position, Owner.Rotation) = (anchor.WorldPosition, anchor.WorldRotation);
        else
            Owner.WorldPosition += _velocity * Clock.Delta;
    }
}

/// <summary>Stays at the anchor's initial position, as long as the anchor exists.</summary>
public sealed class EffectGroup0 : EffectBase
{
    public void Action(SceneObject anchor, bool isBound) => Begin(anchor, isBound);
}

/// <summary>Follows the anchor.</summary>
public sealed class EffectGroup1 : EffectBase
{
    public void Action(SceneObject anchor, bool isBound)
    {
        Begin(anchor, isBound, follows: true);
        AutoRemoveActive();
    }
}

/// <summary>Stands ahead of the anchor.</summary>
public sealed class EffectGroup2 : EffectBase
{
    public void Action(SceneObject anchor, float distance, bool isBound)
    {
        Begin(anchor, isBound, new(0, 0, distance));
        AutoRemoveActive();
    }
}

/// <summary>Flies from the anchor towards a point.</summary>
public sealed class EffectGroup3 : EffectBase
{
    public void Action(SceneObject anchor, Vector3 point, float speed, bool isBound)
    {
        Begin(anchor, isBound, velocity: Maths.Normal(point - anchor.WorldPosition) * (speed > 0 ? speed : 1));
        Owner.LookAt(point);
        AutoRemoveActive();
    }
}

public static class SkillEffect
{
    /// <summary>Plays a skill's caster or recipient effect at an anchor, in the group that its effect type names.</summary>
    public static void Play(SceneObject? anchor, int skill, SceneObject? target, bool isCaster)
    {
        if (anchor is null)
            return;
        if (SkillDefManager.GetDataByID(skill) is not { } row)
        {
            DebugHelper.Log(DebugTypeEnum.OtherLog, $"技能ID{skill}不存在");
            return;
        }
        var effects = EffectManager.instance;
        switch (row.EffectKind)
        {
            case SkillEffectKind.Missile:
                effects.Play<EffectGroup1>(isCaster ? row.m_casterRes : row.m_recipientRes)?.Action(anchor, false);
                break;
            case SkillEffectKind.Directed:
                effects.Play<EffectGroup2>(row.m_casterRes)?.Action(anchor, row.m_distance_grid, false);
                break;
            case SkillEffectKind.AtTarget:
                effects.Play<EffectGroup3>(row.m_casterRes)
                    ?.Action(anchor, anchor.ToWorld(new(0, 0, row.m_distance_grid)), row.m_moveSpeed, false);
                break;
            case SkillEffectKind.AtCaster when target is null:
                DebugHelper.Log(DebugTypeEnum.OtherLog, $"技能ID{skill}选择的目标为NULL");
                break;
            case SkillEffectKind.AtCaster:
                effects.Play<EffectGroup3>(row.m_casterRes)?.Action(anchor, target.WorldPosition, row.m_moveSpeed, false);
                break;
        }
    }
}

/// <summary>Preloads the effects of the first career's default skills, one every tenth of a second.</summary>
public sealed class SkillEffectMgr : Component
{
    const float IntervalSeconds = 0.1f;

    protected override void OnStart()
    {
        int count = 0;
        foreach (int[] entry in Cells.Numbers(DefaultSkillDefManager.GetDataByID(1)?.m_actively ?? ""))
            if (SkillDefManager.GetDataByID(entry[0]) is { } row)
                After(count++ * IntervalSeconds, () => UnitEffects.Preload(row));
    }
}
