namespace Willowgate;

/// <summary>What movement needs from the hero's skills.</summary>
public interface IHeroCasts
{
    static IHeroCasts? Current { get; set; }

    /// <summary>The skill slot that waits for a ground target; 0 = none.</summary>
    int WaitingSlot { get; }

    /// <summary>Seconds left of the hero's magic shield.</summary>
    float ShieldSeconds { get; }

    /// <summary>The skill's range in cells; 0 when its row gives none.</summary>
    int Reach(int slot);

    /// <summary>Evaluates the pending cast. Called each tick before the state machine switches, and when a step ends.</summary>
    void Tick(MainCharacterController hero);

    /// <summary>What of the hero's order is a matter of his skills.</summary>
    OrderParts Parts { get; }

    /// <summary>Ends what is not among these parts.</summary>
    void Keep(OrderParts parts);
}

/// <summary>The hero's automatic actions besides walking. Set by Combat and Tasks.</summary>
public sealed class AutoSteps : SingleInstance<AutoSteps>
{
    /// <summary>Each frame of auto-fight: chooses loot, target and skill.</summary>
    public Action? Decide { get; set; }

    /// <summary>Each frame, with or without auto-fight: potions, the bag, loot and tasks.</summary>
    public Action? Upkeep { get; set; }
}

/// <summary>Gives `World` access to the hero.</summary>
sealed class HeroUnit : IHeroUnit
{
    public CharacterBase? Unit => MainCharacter.instance?.controller;
    public bool IsAutoFighting => AutoRealize.instance.AutoFightState;
    public Cell? RouteGoal => AutoRealize.instance is { IsAutoMove: true, GetPathPosList: [var goal, ..] } ? goal : null;
    public bool IsInDeadState => MainCharacter.instance?.controller.FsmMachine.Is(CharacterStateType.DEAD_STATE) ?? false;
    public long releaseTrapRoleID => MainCharacter.instance?.controller.releaseTrapRoleID ?? 0;
    public void Stop() => MainCharacter.instance?.controller.Stop(-1, -1);

    public void RoleDeadState()
    {
        if (MainCharacter.instance?.controller is { m_info.m_HP: <= 0 } hero)
            hero.OnAnimationDead(0);
    }
}
