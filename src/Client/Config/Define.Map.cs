namespace Willowgate;

/// <summary>Dimensions of the ground, of figures and of the view on the current map, in world units.</summary>
public static partial class Define
{
    /// <summary>A cell has one size on all maps: movement depends on that.</summary>
    public const float MapGridX = 0.48f;
    public const float MapGridXTimes = 480;
    public const float MapGridZTimes = 556.8f;

    static MapFactorDef s_map = new()
    {
        m_mapBaseGridX = 48,
        m_mapBaseGridZ = 32,
        m_mapBlockBaseSize = 512,
        m_mapBlockScaleRatio = 0.65f,
        m_mapScaleX = 1,
        m_roleScaleRatio = 0.44f,
        m_npcScaleRatio = 0.45f,
        m_petScaleRatio = 0.45f,
        m_cameraAngle = 30,
        m_cameraMinSize = 3,
        m_cameraMaxSize = 4.5f,
        m_cameraSizeRatio = 0.5f,
        m_skillEffectScale = 1,
        m_cameraSkewingY = 2,
    };

    public static float MapBaseGridX => s_map.m_mapBaseGridX;
    public static float MapBaseGridZ => s_map.m_mapBaseGridZ;
    public static float MapBlockBaseSize => s_map.m_mapBlockBaseSize;
    public static float MapBlockScaleRatio => s_map.m_mapBlockScaleRatio;
    public static float MapScaleX => s_map.m_mapScaleX;

    /// <summary>How much longer the ground is than the picture of it, since the camera looks down at an angle.</summary>
    public static float MapScaleZ { get; private set; } = s_map.ScaleZ;

    public static float MapGridZ => MapBaseGridZ / 100 * MapScaleZ;
    public static float MapBlockSizeX => MapBlockBaseSize / 100 * MapScaleX * MapBlockScaleRatio;
    public static float MapBlockSizeZ => MapBlockBaseSize / 100 * MapScaleZ * MapBlockScaleRatio;

    /// <summary>Length of a diagonal step: milliseconds at speed 1.</summary>
    public static float MapBaseGridBevelEdge { get; private set; } = Diagonal();

    public static float CameraAngle => s_map.m_cameraAngle;
    public static float minSize => s_map.m_cameraMinSize;
    public static float maxSize => s_map.m_cameraMaxSize;
    public static float cameraSkewingY => s_map.m_cameraSkewingY;

    public static float _roleScale => s_map.m_roleScaleRatio;
    public static float _npcScale => s_map.m_npcScaleRatio;
    public static float _petScale => s_map.m_petScaleRatio;
    public static float skillEffectScale => s_map.m_skillEffectScale;

    /// <summary>Height of the feet of all overhead signs.</summary>
    public static Vector3 modelUIHeight => Space.Up * s_map.m_modelUIHeight;

    // Above it, the height of the names by the kind of unit.
    public static Vector3 rolelUINameHeight => Space.Up * s_map.m_roleUINameHeight;
    public static Vector3 npcUINameHeight => Space.Up * s_map.m_npcUINameHeight;
    public static Vector3 petUINameHeight => Space.Up * s_map.m_petUINameHeight;
    public static Vector3 babyUINameHeight => Space.Up * s_map.m_babyUINameHeight;

    /// <summary>Whether the map has a fixed number of tiles, `mapLine` × `mapRow`.</summary>
    public static bool IsOnRanks => s_map.m_isOnRanks == 1;
    public static int mapLine => s_map.m_mapLine;
    public static int mapRow => s_map.m_mapRow;

    /// <summary>The number of tile columns and rows that cover a map of that many cells.</summary>
    public static (int Columns, int Lines) MapTiles(int width, int height) => s_map.Tiles(width, height);

    /// <summary>Applies the dimensions of a map, or those of row 1 if it has none of its own. Returns the zoom it is meant for.</summary>
    public static float MapFactorInit(int mapId)
    {
        if ((MapFactorDefManager.GetDataByID(mapId) ?? MapFactorDefManager.GetDataByID(1)) is { } row)
        {
            s_map = row;
            MapScaleZ = row.ScaleZ;
            MapBaseGridBevelEdge = Diagonal();
        }
        else
            Log.Error($"Map {mapId} has no row in MapFactorDef, nor is there a row 1; the measures stay");
        return s_map.m_cameraSizeRatio;
    }

    /// <summary>The middle of a cell.</summary>
    public static Vector3 CellToWorld(Cell cell) => new(cell.X * MapGridX, 0, cell.Z * MapGridZ);
    public static Cell WorldToCell(Vector3 point) => new((int)MathF.Round(point.X / MapGridX), (int)MathF.Round(point.Z / MapGridZ));

    static float Diagonal() => MathF.Round(new Vector2(MapGridX * 100, MapGridZ * 100).Length(), 1) * 10;
}
