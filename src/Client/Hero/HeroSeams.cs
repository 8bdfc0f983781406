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

/// What the hero does by himself besides walking.
public interface IAutoLegs
{
    static IAutoLegs Current { get; set; } = new NoLegs();

    /// Comes within reach of the target.
    void Approach();

    /// Chooses loot, target and skill.
    void Decide();

    /// Potions and the bag.
    void Upkeep();
}

public sealed class NoLegs : IAutoLegs
{
    public void Approach() { }
    public void Decide() { }
    public void Upkeep() { }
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
