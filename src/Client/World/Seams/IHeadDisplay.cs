namespace Willowgate;

/// <summary>Name, guild, titles and health over a unit's head.</summary>
public interface IHeadDisplay
{
    /// <summary>Creates the display when a unit's model has loaded.</summary>
    static Func<CharacterBase, IHeadDisplay> Make { get; set; } = static _ => new NoHeadDisplay();

    /// <summary>The unit's record has changed; only what differs is redrawn.</summary>
    void Refresh();

    /// <summary>Shows a dodge, a critical hit, poison and the like as a floating word with its number.</summary>
    void ShowHitNum(Effect_Type kind, int amount);

    /// <summary>Shows plain damage.</summary>
    void ShowHitNum(int amount, bool isHero);

    /// <summary>Shows healing.</summary>
    void AddHp(int amount);

    /// <summary>Sets the guild (empty for none) and the rank in it: 1 elder, 2 leader.</summary>
    void ChangeLeague(string name, int role);

    /// <summary>The flat shadow on the ground.</summary>
    void SetShadow(bool on);

    void SetActive(bool on);
    void Remove();
}

/// <summary>The default: shows nothing.</summary>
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
