namespace Willowgate;

/// All characters around the hero, by the server's ids.
public sealed class CharacterManager : SingleInstance<CharacterManager>
{
    /// In the order in which they are asked.
    readonly List<IUnits> _kinds = [PlayerManager.instance, MonsterManager.instance, NpcManager.instance];

    /// The killer's id goes with a death; 0 when nobody is to blame.
    public event Action<CharacterBase, long>? Died;

    /// Before it goes.
    public event Action<CharacterBase>? Removed;

    /// It stands somewhere else at once.
    public event Action<CharacterBase>? Teleported;

    /// The hero is back after a lost connection and still dead: whoever offers him revival does so again.
    public event Action? HeroStillDead;

    public CharacterManager() => WorldReset.Register(ResetStep.Units, Clear);

    /// Pets and companions have registries of their own; they are asked before the NPCs.
    public void Add(IUnits kind) => _kinds.Insert(_kinds.Count - 1, kind);

    /// The hero himself included.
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

    /// The hero has left their sight: a change of map, the end of his role.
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

    /// All whose cells lie within so many cells of a point.
    public List<MessageCharacterController> GetNearCharacters(Vector3 point, float range) =>
        [.. GetMonstaerAll().Where(unit => Vector3.Distance(unit.m_info.m_pos, point) <= range)];

    public List<MessageCharacterController> GetMonstaerAll() =>
        [.. PlayerManager.instance.All, .. MonsterManager.instance.All, .. NpcManager.instance.All];
}

/// A dot of the small map: 1 another player, 2 a monster, 3 an NPC.
public readonly record struct MiniPosInfo(Vector3 pos, byte type)
{
    internal static MiniPosInfo At(Vector3 cell, byte type) => new(CharacterMovePath.World(cell) with { Y = cell.Y }, type);
}
