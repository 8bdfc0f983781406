namespace Willowgate;

/// <summary>All characters around the hero, by the server's ids.</summary>
public sealed class CharacterManager : SingleInstance<CharacterManager>
{
    /// <summary>In lookup order.</summary>
    readonly List<IUnits> _kinds = [PlayerManager.instance, MonsterManager.instance, NpcManager.instance];

    /// <summary>With the killer's id; 0 when there is none.</summary>
    public event Action<CharacterBase, long>? Died;

    /// <summary>Raised before the unit is destroyed.</summary>
    public event Action<CharacterBase>? Removed;

    public event Action<CharacterBase>? Teleported;

    /// <summary>The hero is still dead after a reconnect: revival must be offered again.</summary>
    public event Action? HeroStillDead;

    public CharacterManager() => WorldReset.Register(ResetStep.Units, Clear);

    /// <summary>Adds a registry, such as that of pets; it is searched before the NPCs.</summary>
    public void Add(IUnits kind) => _kinds.Insert(_kinds.Count - 1, kind);

    /// <summary>Also finds the hero.</summary>
    public CharacterBase? GetCharacter(long id)
    {
        if (IHeroUnit.Current.Unit is { } hero && hero.m_info.m_ID == id)
            return hero;
        foreach (var kind in _kinds)
            if (kind.Find(id) is { } unit)
                return unit;
        return null;
    }

    public void DelCharacterUnit(long id)
    {
        foreach (var kind in _kinds)
            if (kind.Del(id))
                return;
    }

    /// <summary>Removes all units, at a map change or logout.</summary>
    public void Clear()
    {
        foreach (var kind in _kinds)
            kind.Clear();
    }

    internal void RaiseDied(CharacterBase unit, long caster) => Died?.Invoke(unit, caster);
    internal void RaiseRemoved(CharacterBase unit) => Removed?.Invoke(unit);
    internal void RaiseTeleported(CharacterBase unit) => Teleported?.Invoke(unit);
    internal void RaiseHeroStillDead() => HeroStillDead?.Invoke();

    // For scripts

    /// <summary>All characters within that many cells of a point.</summary>
    public List<MessageCharacterController> GetNearCharacters(Vector3 point, float range) =>
        [.. GetMonstaerAll().Where(unit => Vector3.Distance(unit.m_info.m_pos, point) <= range)];

    public List<MessageCharacterController> GetMonstaerAll() => [.. _kinds.SelectMany(kind => kind.Everyone)];
}

/// <summary>A dot of the minimap: 1 another player, 2 a monster, 3 an NPC.</summary>
public readonly record struct MiniPosInfo(Vector3 pos, byte type)
{
    internal static MiniPosInfo At(Vector3 cell, byte type) => new(CharacterMovePath.World(cell) with { Y = cell.Y }, type);
}
