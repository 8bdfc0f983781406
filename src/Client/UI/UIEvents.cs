namespace Willowgate;

public static partial class UIEventEnum
{
    /// <summary>A full-screen window is about to open.</summary>
    public static readonly UIEvent FullScreenOpens = new(10003);

    /// <summary>The dialog's content has changed.</summary>
    public static readonly UIEvent HintChanged = new(10008);

    /// <summary>A request for a line in the side list.</summary>
    public static readonly UIEvent<string> SideTip = new(60023);

    /// <summary>A line for the side list, forwarded from `SideTip`.</summary>
    public static readonly UIEvent<string> SideTipShown = new(60021);

    /// <summary>Item id.</summary>
    public static readonly UIEvent<int> ItemAdded = new(60008);

    /// <summary>Item id and slot.</summary>
    public static readonly UIEvent<int, int> ItemLeft = new(60010);

    /// <summary>Item id and slot.</summary>
    public static readonly UIEvent<int, int> ItemChanged = new(60011);

    /// <summary>The main screen shows again while its lower menu is open.</summary>
    public static readonly UIEvent MainScreenBack = new(80001);

    /// <summary>The button of a group that was chosen.</summary>
    public static readonly UIEvent<int> GroupButtonChosen = new(11001);

    /// <summary>The hero's new level.</summary>
    public static readonly UIEvent<int> HeroLevel = new(40003);
    public static readonly UIEvent RebirthChanged = new(21004);
}
