namespace Willowgate;

/// <summary>What the world needs to know of the hero.</summary>
public interface IHeroUnit
{
    static IHeroUnit Current { get; set; } = new NoHero();

    /// <summary>Null while there is none.</summary>
    CharacterBase? Unit { get; }

    /// <summary>0 while there is none.</summary>
    long Id => Unit?.m_info.m_ID ?? 0;

    bool IsAutoFighting => false;

    /// <summary>The end of the route on which he travels; null while he is on none.</summary>
    Cell? RouteGoal => null;

    bool IsInDeadState => false;

    /// <summary>The caster whose cast shows the trap that it lays; 0 = none.</summary>
    long releaseTrapRoleID => 0;

    /// <summary>Stops the hero and ends an automatic route.</summary>
    void Stop();

    /// <summary>Makes the hero die if his health is zero.</summary>
    void RoleDeadState();
}

/// <summary>The default while there is no hero.</summary>
public sealed class NoHero : IHeroUnit
{
    public CharacterBase? Unit => null;
    public void Stop() { }
    public void RoleDeadState() { }
}
