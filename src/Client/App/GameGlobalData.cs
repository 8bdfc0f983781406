namespace Willowgate;

/// What belongs to the role that is logged in. It is destroyed with it; the next use begins afresh.
public sealed partial class GameGlobalData : SingleInstance<GameGlobalData>
{
    public readonly int[] m_expballUseCount = new int[3];

    /// Other players are shown as figures.
    public bool m_isShowPlayerMesh = true;

    public UserData userData { get; } = new();
    public MapData mapData { get; } = new();

    /// The cell on which the hero will stand.
    public void PlaceHero(Vector3 cell) => OnHeroPlaced(cell);

    partial void OnHeroPlaced(Vector3 cell);
}

/// Who the login server says we are.
public sealed class UserData
{
    public long userId { get; set; }
    public string sign { get; set; } = "";
}

/// The map on which the player stands, or to which they are on the way.
public sealed partial class MapData
{
    public int m_mapID;
}
