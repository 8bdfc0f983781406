namespace Willowgate.Tables;

/// <summary>What the checks of cost and condition cells ask of a player.</summary>
public interface IPlayerFacts
{
    /// <summary>How much of a currency (1 to 5) or of an item the player has, bound or not.</summary>
    long Held(int itemOrCurrency);

    /// <summary>Whether a piece of this equipment with at least one star is in the bag.</summary>
    bool HoldsStarred(int item);

    int Level { get; }
    int ReinLevel { get; }
    int VipLevel { get; }
    int ServiceOpenDays { get; }
}
