namespace Willowgate;

/// Ways to get money, for a player who lacks it. Commerce implements it.
public interface IPurse
{
    static IPurse Current { get; set; } = new NoPurse();

    /// Opens the exchange of silver for what is missing.
    void Exchange(long missing);
    void Recharge();

    /// One suggestion of the table: levels up to which it counts, and its window. True: something was opened.
    bool Suggest(int level, int rebirth, string window);
}

/// Stands in where nothing is sold.
sealed class NoPurse : IPurse
{
    public void Exchange(long missing) { }
    public void Recharge() { }
    public bool Suggest(int level, int rebirth, string window) => false;
}
