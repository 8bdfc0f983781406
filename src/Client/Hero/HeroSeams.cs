namespace Willowgate;

/// What walking needs to know of the hero's skills.
public interface IHeroCasts
{
    static IHeroCasts Current { get; set; } = new NoCasts();

    /// Called when a step ends. True when a cast has begun on that cell.
    bool AtCell();

    /// The skill slot that waits for a ground target; 0 = none.
    int WaitingSlot { get; }

    /// The skill's range in cells; 0 when its row gives none.
    int Reach(int slot);
}

public sealed class NoCasts : IHeroCasts
{
    public bool AtCell() => false;
    public int WaitingSlot => 0;
    public int Reach(int slot) => 0;
}

/// What the hero does by himself besides walking. Combat fills it.
public sealed class AutoSteps : SingleInstance<AutoSteps>
{
    /// Each frame of auto-fight: chooses loot, target and skill.
    public Action? Decide { get; set; }

    /// Each frame: potions and the bag.
    public Action? Upkeep { get; set; }
}

/// Gives `World` access to the hero.
sealed class HeroUnit : IHeroUnit
{
    public CharacterBase? Unit => MainCharacter.instance?.controller;
    public bool IsAutoFighting => AutoRealize.instance.AutoFightState;
    public bool IsInDeadState => MainCharacter.instance?.controller.FsmMachine.Is(CharacterStateType.DEAD_STATE) ?? false;
    public long releaseTrapRoleID => MainCharacter.instance?.controller.releaseTrapRoleID ?? 0;
    public void Stop() => MainCharacter.instance?.controller.Stop(-1, -1);

    public void RoleDeadState()
    {
        if (MainCharacter.instance?.controller is { m_info.m_HP: <= 0 } hero)
            hero.OnAnimationDead(0);
    }
}
