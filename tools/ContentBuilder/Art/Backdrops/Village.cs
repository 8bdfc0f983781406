using SkiaSharp;
using Willowgate.ContentBuilder.Art.Ground;
using Willowgate.ContentBuilder.Art.Props;

namespace Willowgate.ContentBuilder.Art.Backdrops;

/// The court before the town gate, as the game's camera sees it: shown while the game loads and behind the role screens.
sealed class Village
{
    public const float Scale = 144;
    public const int MapSize = 412;

    readonly Terrain _terrain;
    readonly PropLibrary _props;

    public Village(string placesFolder, PropLibrary props)
    {
        var layout = new Layout(props, placesFolder);
        layout.Include("village", Vector2.Zero);
        _terrain = new(7, (_, _) => Soil.Natural, Vector2.One, layout);
        _props = props;
    }

    public void Paint(SKCanvas canvas, Land land)
    {
        const int Width = 1920, Height = 1080;
        // The camera looks at a point half a unit above the ground.
        int middle = (int)MathF.Round(-.5f * Scale * PropLibrary.HeightShortening);
        using var court = new GroundPainter(land, _terrain, _props).Paint(SKRectI.Create(-Width / 2, middle - Height / 2, Width, Height));
        canvas.DrawBitmap(court, 0, 0, SKSamplingOptions.Default);
    }

    /// The court as the round minimap shows it.
    public void PaintMap(SKCanvas canvas, Land land)
    {
        const int Side = 1400;
        using var court = new GroundPainter(land, _terrain, _props).Paint(SKRectI.Create(-Side / 2, -Side / 2, Side, Side));
        canvas.DrawBitmap(court, SKRect.Create(MapSize, MapSize), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
    }
}
