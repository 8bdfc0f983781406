namespace Willowgate;

public static partial class UIEventEnum
{
    /// A full-screen window is about to open.
    public const int FullScreenOpens = 10003;

    /// The dialog has something new to say.
    public const int HintChanged = 10008;

    /// string: a line for the side list, from anybody; the same on its way there.
    public const int SideTip = 60023;
    public const int SideTipShown = 60021;

    /// int item, for the first, and int item, int position: the bag.
    public const int ItemAdded = 60008;
    public const int ItemLeft = 60010;
    public const int ItemChanged = 60011;

    /// The main screen shows again while its lower menu is open.
    public const int MainScreenBack = 80001;

    /// int: the button of a group that was chosen.
    public const int GroupButtonChosen = 11001;

    /// int: the hero's new level.
    public const int HeroLevelChanged = 40003;
    public const int RebirthChanged = 21004;
}
