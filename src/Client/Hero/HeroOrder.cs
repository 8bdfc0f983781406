namespace Willowgate;

/// What the hero was told to do.
[Flags]
public enum OrderParts
{
    None = 0,
    Cast = 1,

    /// He goes on attacking after a cast.
    Repeat = 2,

    /// A skill waits for its place on the ground.
    Aim = 4,
    Route = 8,
}

/// The hero's order. Whoever makes him leave off says why, and that decides what of it goes on. A condition such as a stun ends
/// nothing of it: he goes on when he can.
public static class HeroOrder
{
    /// What outlasts each reason.
    const OrderParts
        BeginOfWalk = OrderParts.Cast | OrderParts.Repeat | OrderParts.Route,
        AnotherOrder = OrderParts.Aim,
        GivingUp = OrderParts.None;

    /// The player has told him to do something else, or nothing more. With true it lasts: a hunt, or a place where he is to be.
    /// A step or a blow by hand is no order: he goes on after it.
    public static event Action<bool>? GivenByPlayer;

    static OrderParts Parts =>
        (IHeroCasts.Current?.Parts ?? OrderParts.None) | (AutoRealize.instance.IsAutoMove ? OrderParts.Route : OrderParts.None);

    /// Whether any of these parts is under way.
    public static bool Has(OrderParts parts) => (Parts & parts) != 0;

    /// He begins to walk by himself.
    internal static void PauseForWalk() => Keep(BeginOfWalk);

    /// Another order takes its place; `by` is the part that this one consists of.
    public static void Replace(OrderParts by = OrderParts.None) => Keep(AnotherOrder | by);

    /// He has fallen, or is elsewhere.
    internal static void GiveUp() => Keep(GivingUp);

    public static void RaiseGivenByPlayer(bool lasts = true) => GivenByPlayer?.Invoke(lasts);

    static void Keep(OrderParts parts)
    {
        IHeroCasts.Current?.Keep(parts);
        if ((parts & OrderParts.Route) == 0 && AutoRealize.instance.IsAutoMove)
            AutoRealize.instance.StopFindWay(false);
    }
}
