namespace Willowgate;

/// <summary>Ways to get money, for a player who lacks it. Commerce implements it.</summary>
public interface IPurse
{
    static IPurse? Current { get; set; }

    /// <summary>The message shown when the player has too little gold.</summary>
    string UIRechargeStr { get; }

    /// <summary>Opens the silver exchange for the missing amount.</summary>
    void Exchange(long missing);
    void Recharge();

    /// <summary>One suggestion of the table: its level limits and its window. True when a window was opened.</summary>
    bool Suggest(int level, int rebirth, string window);
}
