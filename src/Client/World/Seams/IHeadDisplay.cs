namespace Willowgate;

/// Name, guild, titles and health over a unit's head.
public interface IHeadDisplay
{
    /// Creates the display when a unit's model has loaded.
    static Func<CharacterBase, IHeadDisplay> Make { get; set; } = static _ => new NoHeadDisplay();

    /// The unit's record has changed; only what differs is redrawn.
    void Refresh();

    /// Shows a dodge, a critical hit, poison and the like as a floating word with its number.
    void ShowHitNum(Effect_Type kind, int amount);

    /// Shows plain damage.
    void ShowHitNum(int amount, bool isHero);

    /// Shows healing.
    void AddHp(int amount);

    /// Sets the guild (empty for none) and the rank in it: 1 elder, 2 leader.
    void ChangeLeague(string name, int role);

    /// The flat shadow on the ground.
    void SetShadow(bool on);

    void SetActive(bool on);
    void Remove();
}

/// The default: shows nothing.
public sealed class NoHeadDisplay : IHeadDisplay
{
    public void Refresh() { }
    public void ShowHitNum(Effect_Type kind, int amount) { }
    public void ShowHitNum(int amount, bool isHero) { }
    public void AddHp(int amount) { }
    public void ChangeLeague(string name, int role) { }
    public void SetShadow(bool on) { }
    public void SetActive(bool on) { }
    public void Remove() { }
}
