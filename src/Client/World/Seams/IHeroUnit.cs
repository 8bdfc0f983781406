namespace Willowgate;

/// What the world needs to know of the hero.
public interface IHeroUnit
{
    static IHeroUnit Current { get; set; } = new NoHero();

    /// Null while there is none.
    CharacterBase? Unit { get; }

    /// 0 while there is none.
    long Id => Unit?.m_info.m_ID ?? 0;

    /// He fights by himself.
    bool IsAutoFighting => false;

    /// He has fallen and not risen again.
    bool IsInDeadState => false;

    /// Whose cast shows the trap that it lays; 0 = nobody's.
    long releaseTrapRoleID => 0;

    /// Ends whatever he does by himself.
    void Stop();

    /// Without health he falls, if he has not yet.
    void RoleDeadState();
}

/// Stands in while nobody walks the world.
public sealed class NoHero : IHeroUnit
{
    public CharacterBase? Unit => null;
    public void Stop() { }
    public void RoleDeadState() { }
}
