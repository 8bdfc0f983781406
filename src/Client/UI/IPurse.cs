namespace Willowgate;

/// Ways to get money, for a player who lacks it. Commerce implements it.
public interface IPurse
{
    static IPurse? Current { get; set; }

    /// What a player is told whose gold is short.
    string UIRechargeStr { get; }

    /// Opens the exchange of silver for what is missing.
    void Exchange(long missing);
    void Recharge();

    /// One suggestion of the table: levels up to which it counts, and its window. True: something was opened.
    bool Suggest(int level, int rebirth, string window);
}
