namespace Willowgate;

public static partial class UIEventEnum
{
    /// A full-screen window is about to open.
    public static readonly UIEvent FullScreenOpens = new(10003);

    /// The dialog's content has changed.
    public static readonly UIEvent HintChanged = new(10008);

    /// A request for a line in the side list, and the same line forwarded to that list.
    public static readonly UIEvent<string> SideTip = new(60023);
    public static readonly UIEvent<string> SideTipShown = new(60021);

    /// Bag events. The first carries int item; the others int item, int position.
    public static readonly UIEvent<int> ItemAdded = new(60008);
    public static readonly UIEvent<int, int> ItemLeft = new(60010);
    public static readonly UIEvent<int, int> ItemChanged = new(60011);

    /// The main screen shows again while its lower menu is open.
    public static readonly UIEvent MainScreenBack = new(80001);

    /// The button of a group that was chosen.
    public static readonly UIEvent<int> GroupButtonChosen = new(11001);

    /// The hero's new level.
    public static readonly UIEvent<int> HeroLevel = new(40003);
    public static readonly UIEvent RebirthChanged = new(21004);
}
