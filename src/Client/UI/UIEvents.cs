namespace Willowgate;

public static partial class UIEventEnum
{
    /// A full-screen window is about to open.
    public const int FullScreenOpens = 10003;

    /// The dialog has something new to say.
    public const int HintChanged = 10008;

    /// string: a line for the middle of the screen; for the side list, from anybody; the same on its way there.
    public const int CentreTip = 60020;
    public const int SideTip = 60023;
    public const int SideTipShown = 60021;

    /// int item, for the first, and int item, int position: the bag.
    public const int ItemAdded = 60008;
    public const int ItemLeft = 60010;
    public const int ItemChanged = 60011;

    /// int: the hero's new level.
    public const int HeroLevelChanged = 40003;
    public const int RebirthChanged = 21004;

    /// The server is a day older.
    public const int OpenDaysChanged = 32020;
}
