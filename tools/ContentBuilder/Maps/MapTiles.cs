using SkiaSharp;
using Willowgate.ContentBuilder.Art.Ground;
using Willowgate.ContentBuilder.Art.Props;

namespace Willowgate.ContentBuilder.Maps;

/// <summary>The picture of a map's ground, cut into tiles, and its minimap.</summary>
sealed class MapTiles
{
    const int Tile = 512, Small = 64;

    public MapTiles(MapText text, Terrain terrain, Land land, PropLibrary props, MapFactorDef measures)
    {
        var (columns, lines) = measures.Tiles(text.Width, text.Height);
        var points = terrain.CellSize * props.Scale * new Vector2(1, PropLibrary.Foreshortening);
        var painter = new GroundPainter(land, terrain, props);
        // The picture begins at the corner of the first cell, the painter counts from its middle.
        var corner = new SKPointI((int)MathF.Round(-points.X / 2), (int)MathF.Round(-points.Y / 2));

        Tiles = new byte[columns * lines][];
        var small = new SKBitmap[Tiles.Length];
        Parallel.For(0, Tiles.Length, index =>
        {
            using var tile = painter.Paint(SKRectI.Create(corner.X + index % columns * Tile, corner.Y + index / columns * Tile, Tile, Tile));
            using var data = tile.Encode(SKEncodedImageFormat.Jpeg, 88);
            Tiles[index] = data.ToArray();
            small[index] = tile.Resize(new SKSizeI(Small, Small), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
        });
        Minimap = Join(small, columns, new(text.Width * points.X * Small / Tile, text.Height * points.Y * Small / Tile), new(text.Width * 6, text.Height * 4));
    }

    /// <summary>JPEG, line by line.</summary>
    public byte[][] Tiles { get; }

    /// <summary>PNG, 6 × 4 pixels a cell.</summary>
    public byte[] Minimap { get; }

    /// <summary>Pixels of the ground's picture for a unit of the scene.</summary>
    public static float ScaleOf(MapFactorDef measures) =>
        Tile * 100 / (measures.m_mapBlockBaseSize * measures.m_mapBlockScaleRatio * measures.m_mapScaleX);

    static byte[] Join(SKBitmap[] tiles, int columns, SKSize used, SKSizeI size)
    {
        using var whole = SKSurface.Create(new SKImageInfo(columns * Small, tiles.Length / columns * Small));
        for (int index = 0; index < tiles.Length; index++)
        {
            whole.Canvas.DrawBitmap(tiles[index], index % columns * Small, index / columns * Small, SKSamplingOptions.Default);
            tiles[index].Dispose();
        }
        using var picture = whole.Snapshot();
        using var map = SKSurface.Create(new SKImageInfo(size.Width, size.Height, SKColorType.Rgba8888, SKAlphaType.Opaque));
        map.Canvas.DrawImage(picture, new SKRect(0, 0, used.Width, used.Height), new SKRect(0, 0, size.Width, size.Height),
            new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
        using var shrunk = map.Snapshot();
        using var data = shrunk.Encode(SKEncodedImageFormat.Png, 100);
        return data.ToArray();
    }
}
