namespace Willowgate;

/// Name, guild, titles and health over a unit's head.
public interface IHeadDisplay
{
    /// Makes the display of a unit whose figure has come.
    static Func<CharacterBase, IHeadDisplay> Make { get; set; } = static _ => new NoHeadDisplay();

    /// The unit's record has changed; only what differs is redrawn.
    void Refresh();

    /// A number rises; the kinds are those of the effects in the casts' results, 0 plain damage.
    void ShowHitNum(int kind, int amount);

    /// So much health has come back.
    void AddHp(int amount);

    /// The unit is in that guild now, 1 its second, 2 its head; an empty name for none.
    void ChangeLeague(string name, int role);

    /// The flat shadow on the ground.
    void SetShadow(bool on);

    void SetActive(bool on);
    void Remove();
}

/// Stands in where nothing is written over heads.
public sealed class NoHeadDisplay : IHeadDisplay
{
    public void Refresh() { }
    public void ShowHitNum(int kind, int amount) { }
    public void AddHp(int amount) { }
    public void ChangeLeague(string name, int role) { }
    public void SetShadow(bool on) { }
    public void SetActive(bool on) { }
    public void Remove() { }
}
