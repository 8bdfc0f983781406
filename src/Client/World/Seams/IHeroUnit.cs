namespace Willowgate;

/// What the world needs to know of the hero.
public interface IHeroUnit
{
    static IHeroUnit Current { get; set; } = new NoHero();

    /// Null while there is none.
    CharacterBase? Unit { get; }

    /// 0 while there is none.
    long Id => Unit?.m_info.m_ID ?? 0;

    bool IsAutoFighting => false;

    /// The end of the route on which he travels; null while he is on none.
    Cell? RouteGoal => null;

    bool IsInDeadState => false;

    /// The caster whose cast shows the trap that it lays; 0 = none.
    long releaseTrapRoleID => 0;

    /// Stops the hero and ends an automatic route.
    void Stop();

    /// Makes the hero die if his health is zero.
    void RoleDeadState();
}

/// The default while there is no hero.
public sealed class NoHero : IHeroUnit
{
    public CharacterBase? Unit => null;
    public void Stop() { }
    public void RoleDeadState() { }
}
