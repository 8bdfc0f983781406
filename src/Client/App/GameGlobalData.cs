namespace Willowgate;

/// <summary>Data of the logged-in role. It is destroyed when the role leaves and recreated on next use.</summary>
public sealed partial class GameGlobalData : SingleInstance<GameGlobalData>
{
    public readonly int[] m_expballUseCount = new int[3];

    /// <summary>Other players are shown as figures.</summary>
    public bool m_isShowPlayerMesh = true;

    public UserData userData { get; } = new();
    public MapData mapData { get; } = new();

    /// <summary>The cell on which the hero will stand.</summary>
    public void PlaceHero(Vector3 cell) => OnHeroPlaced(cell);

    partial void OnHeroPlaced(Vector3 cell);
}

/// <summary>The account's identity, as returned by the login server.</summary>
public sealed class UserData
{
    public long userId { get; set; }
    public string sign { get; set; } = "";
}

/// <summary>The current map, or the one being loaded.</summary>
public sealed partial class MapData
{
    public int m_mapID;
}
