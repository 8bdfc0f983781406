namespace Willowgate;

/// <summary>What the hero was told to do.</summary>
[Flags]
public enum OrderParts
{
    None = 0,
    Cast = 1,

    /// <summary>He goes on attacking after a cast.</summary>
    Repeat = 2,

    /// <summary>A skill waits for its place on the ground.</summary>
    Aim = 4,
    Route = 8,
}

/// <summary>The hero's order. Whoever makes him leave off says why, and that decides what of it goes on. A condition such as a stun ends
/// nothing of it: he goes on when he can.</summary>
public static class HeroOrder
{
    /// <summary>What outlasts each reason.</summary>
    const OrderParts
        BeginOfWalk = OrderParts.Cast | OrderParts.Repeat | OrderParts.Route,
        AnotherOrder = OrderParts.Aim,
        GivingUp = OrderParts.None;

    /// <summary>The player has told him to do something else, or nothing more. With true it lasts: a hunt, or a place where he is to be. A
    /// step or a blow by hand is no order: he goes on after it.</summary>
    public static event Action<bool>? GivenByPlayer;

    static OrderParts Parts =>
        (IHeroCasts.Current?.Parts ?? OrderParts.None) | (AutoRealize.instance.IsAutoMove ? OrderParts.Route : OrderParts.None);

    /// <summary>Whether any of these parts is under way.</summary>
    public static bool Has(OrderParts parts) => (Parts & parts) != 0;

    /// <summary>He begins to walk by himself.</summary>
    internal static void PauseForWalk() => Keep(BeginOfWalk);

    /// <summary>Another order takes its place; `by` is the part that this one consists of.</summary>
    public static void Replace(OrderParts by = OrderParts.None) => Keep(AnotherOrder | by);

    /// <summary>He has fallen, or is elsewhere.</summary>
    internal static void GiveUp() => Keep(GivingUp);

    public static void RaiseGivenByPlayer(bool lasts = true) => GivenByPlayer?.Invoke(lasts);

    static void Keep(OrderParts parts)
    {
        IHeroCasts.Current?.Keep(parts);
        if ((parts & OrderParts.Route) == 0 && AutoRealize.instance.IsAutoMove)
            AutoRealize.instance.StopFindWay(false);
    }
}
