namespace Willowgate;

/// All characters around the hero, by the server's ids.
public sealed class CharacterManager : SingleInstance<CharacterManager>
{
    /// In lookup order.
    readonly List<IUnits> _kinds = [PlayerManager.instance, MonsterManager.instance, NpcManager.instance];

    /// With the killer's id; 0 when there is none.
    public event Action<CharacterBase, long>? Died;

    /// Raised before the unit is destroyed.
    public event Action<CharacterBase>? Removed;

    public event Action<CharacterBase>? Teleported;

    /// The hero is still dead after a reconnect: revival must be offered again.
    public event Action? HeroStillDead;

    public CharacterManager() => WorldReset.Register(ResetStep.Units, Clear);

    /// Adds a registry, such as that of pets; it is searched before the NPCs.
    public void Add(IUnits kind) => _kinds.Insert(_kinds.Count - 1, kind);

    /// Also finds the hero.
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

    /// Removes all units, at a map change or logout.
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

    /// All characters within that many cells of a point.
    public List<MessageCharacterController> GetNearCharacters(Vector3 point, float range) =>
        [.. GetMonstaerAll().Where(unit => Vector3.Distance(unit.m_info.m_pos, point) <= range)];

    public List<MessageCharacterController> GetMonstaerAll() => [.. _kinds.SelectMany(kind => kind.Everyone)];
}

/// A dot of the minimap: 1 another player, 2 a monster, 3 an NPC.
public readonly record struct MiniPosInfo(Vector3 pos, byte type)
{
    internal static MiniPosInfo At(Vector3 cell, byte type) => new(CharacterMovePath.World(cell) with { Y = cell.Y }, type);
}
