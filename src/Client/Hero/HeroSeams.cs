namespace Willowgate;

/// What movement needs from the hero's skills.
public interface IHeroCasts
{
    static IHeroCasts? Current { get; set; }

    /// The skill slot that waits for a ground target; 0 = none.
    int WaitingSlot { get; }

    /// Seconds left of the hero's magic shield.
    float ShieldSeconds { get; }

    /// The skill's range in cells; 0 when its row gives none.
    int Reach(int slot);

    /// Evaluates the pending cast. Called each tick before the state machine switches, and when a step ends.
    void Tick(MainCharacterController hero);

    /// What of the hero's order is a matter of his skills.
    OrderParts Parts { get; }

    /// Ends what is not among these parts.
    void Keep(OrderParts parts);
}

/// The hero's automatic actions besides walking. Set by Combat and Tasks.
public sealed class AutoSteps : SingleInstance<AutoSteps>
{
    /// Each frame of auto-fight: chooses loot, target and skill.
    public Action? Decide { get; set; }

    /// Each frame, with or without auto-fight: potions, the bag, loot and tasks.
    public Action? Upkeep { get; set; }
}

/// Gives `World` access to the hero.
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
