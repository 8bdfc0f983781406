namespace Willowgate.PracticeServer;

/// Each kind says what the deed's `Id` is.
public enum DeedKind
{
    /// A monster's row.
    Killed,

    /// The row of the herb or ore.
    Gathered,

    /// An item.
    PickedUp,

    /// An item.
    Wore,

    /// An item.
    Used,

    /// An item; `Detail` is the shop.
    Bought,

    /// An item or currency that the role has paid.
    Spent,

    /// A recharge option; `Count` is its price.
    Paid,

    /// The new level.
    Levelled,

    /// What was raised (a skill, wings, a rank), as its feature numbers it; `Detail` is the new step.
    Raised,

    /// The equipment's item id.
    Rerolled,

    /// The equipment's item id; `Detail` is its stars afterwards.
    Starred,

    /// The item made.
    Synthesized,

    /// A guild.
    Joined,

    /// An arena opponent; `Detail` is 1 for a win.
    Duelled,

    /// A camp of the night battle.
    JoinedCamp,

    /// Has taken part in the castle war.
    FoughtForCastle,
}

/// A role's action, `Count` times or in that amount.
public sealed record Deed(Session Session, DeedKind Kind, long Id, long Count, int Detail);
