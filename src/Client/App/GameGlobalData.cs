namespace Willowgate;

/// Data of the logged-in role. It is destroyed when the role leaves and recreated on next use.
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

/// The account's identity, as returned by the login server.
public sealed class UserData
{
    public long userId { get; set; }
    public string sign { get; set; } = "";
}

/// The current map, or the one being loaded.
public sealed partial class MapData
{
    public int m_mapID;
}
