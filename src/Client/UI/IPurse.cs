namespace Willowgate;

/// Ways to get money, for a player who lacks it. Commerce implements it.
public interface IPurse
{
    static IPurse? Current { get; set; }

    /// The message shown when the player has too little gold.
    string UIRechargeStr { get; }

    /// Opens the silver exchange for the missing amount.
    void Exchange(long missing);
    void Recharge();

    /// One suggestion of the table: its level limits and its window. True when a window was opened.
    bool Suggest(int level, int rebirth, string window);
}
