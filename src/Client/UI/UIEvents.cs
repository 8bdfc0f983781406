namespace Willowgate;

public static partial class UIEventEnum
{
    /// A full-screen window is about to open.
    public static readonly UIEvent FullScreenOpens = new(10003);

    /// The dialog has something new to say.
    public static readonly UIEvent HintChanged = new(10008);

    /// A line for the side list, from anybody; the same on its way there.
    public static readonly UIEvent<string> SideTip = new(60023);
    public static readonly UIEvent<string> SideTipShown = new(60021);

    /// int item, for the first, and int item, int position: the bag.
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
