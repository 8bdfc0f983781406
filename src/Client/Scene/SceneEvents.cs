namespace Willowgate;

public static partial class UIEventEnum
{
    /// The hero has arrived on another map.
    public static readonly UIEvent MapChanged = new(13002);

    /// Whether the buttons in the upper right corner are shown, which only scripts use. False and true begin the countdown to a fight in
    /// the arena, or to a revival by the ring.
    public static readonly UIEvent<bool, bool> TopButtonsShown = new(17004);

    /// Columns, rows and resource name: the map's grid is loaded, or the map is to be redrawn.
    public static readonly UIEvent<int, int, string> MapDrawn = new(22002);

    /// A round of the team's tower runs.
    public static readonly UIEvent<bool> TeamTowerRuns = new(40011);
}

public sealed partial class MapData
{
    /// The server's number for this instance of the map.
    public int m_mapServerID;

    /// The copy (map instance) that was entered last.
    public int m_copyMapConfigID;

    /// The destination map of the door that the hero is entering.
    public int m_nextMapID;

    /// A change that the server announced is under way.
    public bool m_isChangingMap;
}
