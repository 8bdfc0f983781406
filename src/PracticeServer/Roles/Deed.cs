namespace Willowgate.PracticeServer;

/// <summary>Each kind says what the deed's `Id` is.</summary>
public enum DeedKind
{
    /// <summary>A monster's row.</summary>
    Killed,

    /// <summary>The row of the herb or ore.</summary>
    Gathered,

    /// <summary>An item.</summary>
    PickedUp,

    /// <summary>An item.</summary>
    Wore,

    /// <summary>An item.</summary>
    Used,

    /// <summary>An item; `Detail` is the shop.</summary>
    Bought,

    /// <summary>An item or currency that the role has paid.</summary>
    Spent,

    /// <summary>A recharge option; `Count` is its price.</summary>
    Paid,

    /// <summary>The new level.</summary>
    Levelled,

    /// <summary>What was raised (a skill, wings, a rank), as its feature numbers it; `Detail` is the new step.</summary>
    Raised,

    /// <summary>The equipment's item id.</summary>
    Rerolled,

    /// <summary>The equipment's item id; `Detail` is its stars afterwards.</summary>
    Starred,

    /// <summary>The item made.</summary>
    Synthesized,

    /// <summary>A guild.</summary>
    Joined,

    /// <summary>An arena opponent; `Detail` is 1 for a win.</summary>
    Duelled,

    /// <summary>A camp of the night battle.</summary>
    JoinedCamp,

    /// <summary>Has taken part in the castle war.</summary>
    FoughtForCastle,
}

/// <summary>A role's action, `Count` times or in that amount.</summary>
public sealed record Deed(Session Session, DeedKind Kind, long Id, long Count, int Detail);
