namespace Willowgate;

/// <summary>Who wants a cast, the lowest rank first.</summary>
public enum CastSource { AutoFight, Automatic, Hand }

/// <summary>What the hero is about to cast. Without a unit or a cell it goes for the selected target.</summary>
public readonly record struct CastOrder(int Slot, CastSource Source, MessageCharacterController? Unit = null, Cell? Cell = null);

/// <summary>A unit at which a cast may be aimed.</summary>
public readonly record struct CastTarget(long Id, Cell Cell);

/// <summary>All that decides what becomes of an order.</summary>
public readonly record struct CastSituation
{
    public required SkillDef Row { get; init; }

    /// <summary>The hero, on the cell where the server has him.</summary>
    public CastTarget Hero { get; init; }
    public bool IsWarrior { get; init; }

    /// <summary>He lives, and neither mana, the map nor the server forbids the skill.</summary>
    public bool IsAllowed { get; init; }
    public float CooldownLeft { get; init; }

    /// <summary>Seconds left of the cast that he is in.</summary>
    public float CastLeft { get; init; }

    /// <summary>In a cast, a flinch or a push, or held by a condition.</summary>
    public bool IsBusy { get; init; }
    public bool IsMounted { get; init; }

    public CastTarget? Enemy { get; init; }
    public CastTarget? Teammate { get; init; }
    public Cell? Tapped { get; init; }
}

public enum CastStep { Refuse, Wait, Dismount, NoTarget, Approach, Cast }

/// <summary>What an order comes to now. `Aim` is the target of the request, and the cell to face or to get within `Reach` of.</summary>
public readonly record struct CastPlan(CastStep Step, CastTarget Aim = default, int Reach = 0)
{
    /// <summary>A skill that is ready this soon after the running cast is waited for.</summary>
    public const float ReadySlackSeconds = 0.05f;

    public static CastPlan For(in CastSituation now)
    {
        if (!now.IsAllowed || now.CooldownLeft > now.CastLeft + ReadySlackSeconds)
            return new(CastStep.Refuse);
        if (now.IsBusy || now.CooldownLeft > 0)
            return new(CastStep.Wait);
        if (now.IsMounted)
            return new(CastStep.Dismount);
        return now.Row.TargetType switch
        {
            CommonTargetType.NoTarget or CommonTargetType.UseItOnYourSelf => new(CastStep.Cast, now.Hero),
            CommonTargetType.UseItOnYourSelfOrATarget => new(CastStep.Cast, now.Teammate ?? now.Hero),
            CommonTargetType.UseOnATarget => now.Enemy is { } enemy ? AtEnemy(now, enemy) : new(CastStep.NoTarget),
            CommonTargetType.MapUseAtSomePoint => (now.Tapped ?? now.Enemy?.Cell) is { } cell ? AtCell(now, cell) : new(CastStep.NoTarget),
            _ => new(CastStep.Refuse),
        };
    }

    /// <summary>A warrior's blows need a line or a diagonal, and nobody strikes from the enemy's own cell.</summary>
    static CastPlan AtEnemy(in CastSituation now, CastTarget enemy)
    {
        int reach = Math.Max(now.Row.m_distance_grid, 1), steps = AttackSpot.Steps(now.Hero.Cell, enemy.Cell);
        bool isInReach = steps >= 1 && steps <= reach && (!now.IsWarrior || AttackSpot.IsInLine(now.Hero.Cell, enemy.Cell));
        return new(isInReach ? CastStep.Cast : CastStep.Approach, enemy, reach);
    }

    static CastPlan AtCell(in CastSituation now, Cell cell)
    {
        int reach = ClickCheck.GroundReach(now.Row.m_distance);
        return new(AttackSpot.Steps(now.Hero.Cell, cell) <= reach ? CastStep.Cast : CastStep.Approach, new(SkillRows.TargetOf(cell), cell),
            reach);
    }
}
