namespace Willowgate;

/// All characters around the hero, by the server's ids.
public sealed class CharacterManager : SingleInstance<CharacterManager>
{
    /// The caster's id goes with a death.
    public event Action<CharacterBase, long>? Died;

    /// Before it goes.
    public event Action<CharacterBase>? Removed;

    /// It stands somewhere else at once.
    public event Action<CharacterBase>? Teleported;

    /// The hero himself included.
    public CharacterBase? GetCharacter(long id) => IHeroUnit.Current is { Unit: { } hero } && hero.m_info.m_ID == id ? hero : null;

    public void DelCharacterUnit(long id) { }

    /// The hero has left their sight: a change of map, the end of his role.
    public void Clear() { }

    internal void TellDied(CharacterBase unit, long caster) => Died?.Invoke(unit, caster);
    internal void TellRemoved(CharacterBase unit) => Removed?.Invoke(unit);
    internal void TellTeleported(CharacterBase unit) => Teleported?.Invoke(unit);
}
