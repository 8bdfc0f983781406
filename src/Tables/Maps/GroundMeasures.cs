namespace Willowgate.Tables;

/// <summary>Derived map dimensions: how its ground is cut into square tiles.</summary>
public sealed partial class MapFactorDef
{
    /// <summary>How much longer the ground is than the picture of it, since the camera looks down at an angle.</summary>
    public float ScaleZ => (float)Math.Round(1 / Math.Round(Math.Sin((m_cameraAngle + 5) * Math.PI / 180), 5), 2);

    /// <summary>The number of tile columns and rows that cover a map of that many cells.</summary>
    public (int Columns, int Lines) Tiles(int width, int height) => m_isOnRanks == 1
        ? (m_mapLine, m_mapRow)
        : (Tiles(width * m_mapBaseGridX), Tiles(height * m_mapBaseGridZ));

    int Tiles(float points)
    {
        float count = points / m_mapBlockScaleRatio / m_mapBlockBaseSize;
        // A last tile that is almost full gets another one after it, unless tiles are drawn at their native size.
        bool isWhole = m_mapBlockScaleRatio != 1 && count - MathF.Floor(count) > .9f;
        return (int)count + (isWhole ? 2 : 1);
    }
}
