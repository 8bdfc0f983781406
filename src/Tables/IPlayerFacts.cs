namespace Willowgate.Tables;

/// What the checks of cost and condition cells ask of a player.
public interface IPlayerFacts
{
    /// How much of a currency (1 to 5) or of an item the player has, bound or not.
    long Held(int itemOrCurrency);

    /// Whether a piece of this equipment with at least one star is in the bag.
    bool HoldsStarred(int item);

    int Level { get; }
    int ReinLevel { get; }
    int VipLevel { get; }
    int ServiceOpenDays { get; }
}
