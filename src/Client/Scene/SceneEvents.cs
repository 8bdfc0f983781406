namespace Willowgate;

public static partial class UIEventEnum
{
    /// <summary>The hero has arrived on another map.</summary>
    public static readonly UIEvent MapChanged = new(13002);

    /// <summary>Whether the buttons in the upper right corner are shown, which only scripts use. False and true begin the countdown to a
    /// fight in the arena, or to a revival by the ring.</summary>
    public static readonly UIEvent<bool, bool> TopButtonsShown = new(17004);

    /// <summary>Columns, rows and resource name: the map's grid is loaded, or the map is to be redrawn.</summary>
    public static readonly UIEvent<int, int, string> MapDrawn = new(22002);

    /// <summary>A round of the team's tower runs.</summary>
    public static readonly UIEvent<bool> TeamTowerRuns = new(40011);
}

public sealed partial class MapData
{
    /// <summary>The server's number for this instance of the map.</summary>
    public int m_mapServerID;

    /// <summary>The copy (map instance) that was entered last.</summary>
    public int m_copyMapConfigID;

    /// <summary>The destination map of the door that the hero is entering.</summary>
    public int m_nextMapID;

    /// <summary>A change that the server announced is under way.</summary>
    public bool m_isChangingMap;
}
