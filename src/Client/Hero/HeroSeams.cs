namespace Willowgate;

/// Spells of the hero, as far as his walk must know of them.
public interface IHeroCasts
{
    static IHeroCasts Current { get; set; } = new NoCasts();

    /// He has come to a cell. True: a cast has begun there.
    bool AtCell();

    /// The skill that waits for its place on the ground; 0 = none.
    int WaitingSlot { get; }

    /// Cells that a skill reaches; 0 when its row does not say.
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

/// The hero as the world sees him.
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
