namespace Willowgate.Tables;

/// What follows from a map's measures: how its ground is cut into square tiles.
public sealed partial class MapFactorDef
{
    /// How much longer the ground is than the picture of it, since the camera looks down aslant.
    public float ScaleZ => (float)Math.Round(1 / Math.Round(Math.Sin((m_cameraAngle + 5) * Math.PI / 180), 5), 2);

    /// How many tiles cover a map of so many cells: a row of them, and rows.
    public (int Columns, int Lines) Tiles(int width, int height) => m_isOnRanks == 1
        ? (m_mapLine, m_mapRow)
        : (Tiles(width * m_mapBaseGridX), Tiles(height * m_mapBaseGridZ));

    int Tiles(float points)
    {
        float count = points / m_mapBlockScaleRatio / m_mapBlockBaseSize;
        // A tile that is all but whole gets another one behind it, unless tiles are drawn in their own size.
        bool isWhole = m_mapBlockScaleRatio != 1 && count - MathF.Floor(count) > .9f;
        return (int)count + (isWhole ? 2 : 1);
    }
}
