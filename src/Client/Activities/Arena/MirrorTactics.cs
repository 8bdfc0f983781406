namespace Willowgate;

public enum MirrorAction { None, Move, Stop, Cast }

/// <summary>Decides what the mirror does: it tries its skills in turn, runs at the hero until the chosen
/// one reaches him, stops, and casts.</summary>
public sealed class MirrorTactics(IReadOnlyList<SkillDef> skills)
{
    const double TickSeconds = 0.5, ChaseSeconds = 0.1;

    readonly double[] _readyAt = new double[skills.Count];

    /// <summary>The place of the skill to try next.</summary>
    int _next;

    /// <summary>The place of the skill that waits for its range.</summary>
    int? _chosen;

    double _nextTick, _nextChase;

    public bool IsRunning { get; private set; }

    /// <summary>Call it each frame in which the mirror is free to act. The skill is set for a cast.</summary>
    public (MirrorAction Action, SkillDef? Skill) Decide(double now, Cell own, Cell hero, int mana)
    {
        if (_chosen is null && now >= _nextTick && skills.Count > 0)
            TryNextSkill(now, mana);
        if (_chosen is not { } chosen)
            return (MirrorAction.None, null);
        var skill = skills[chosen];
        if (Math.Max(Math.Abs(hero.X - own.X), Math.Abs(hero.Z - own.Z)) > Math.Max(skill.m_distance_grid, 1))
            return (Chase(now), null);
        if (IsRunning)
        {
            IsRunning = false;
            return (MirrorAction.Stop, null);
        }
        _chosen = null;
        _readyAt[chosen] = now + skill.m_cd / 1000.0;
        _nextTick = now + TickSeconds;
        return (MirrorAction.Cast, skill);
    }

    void TryNextSkill(double now, int mana)
    {
        if (now >= _readyAt[_next])
        {
            DebugHelper.Log(DebugTypeEnum.RunningLog, "--------------上一个技能----------------");
            _chosen = mana >= skills[_next].m_mp ? _next : null;
        }
        (_next, _nextTick) = ((_next + 1) % skills.Count, now + TickSeconds);
    }

    MirrorAction Chase(double now)
    {
        if (now < _nextChase)
            return MirrorAction.None;
        if (!IsRunning)
            DebugHelper.Log(DebugTypeEnum.RunningLog, "技能距离是否满足");
        (IsRunning, _nextChase) = (true, now + ChaseSeconds);
        return MirrorAction.Move;
    }
}
