namespace Willowgate;

public static partial class UIEventEnum
{
    /// The player stands on another map.
    public const int MapChanged = 13002;

    /// bool shown, bool in a fight: the buttons in the upper right corner.
    public const int TopButtonsShown = 17004;

    /// int columns, int rows, string resource: the map's cells are there, or it is to be drawn anew.
    public const int MapDrawn = 22002;

    /// bool: a round of the team's tower runs.
    public const int TeamTowerRuns = 40011;
}

public sealed partial class MapData
{
    /// The server's number for this copy of the map.
    public int m_mapServerID;

    /// The copy on which the player is, or to which they are on the way.
    public int m_copyMapConfigID;

    /// Where the door leads through which the hero wants to go.
    public int m_nextMapID;

    /// A change that the server announced is under way.
    public bool m_isChangingMap;
}
