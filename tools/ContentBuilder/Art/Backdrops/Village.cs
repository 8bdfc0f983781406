using SkiaSharp;
using Willowgate.ContentBuilder.Art.Ground;
using Willowgate.ContentBuilder.Art.Props;

namespace Willowgate.ContentBuilder.Art.Backdrops;

/// <summary>The court before the town gate, as the game's camera sees it: shown while the game loads and behind the role screens.</summary>
sealed class Village
{
    public const float Scale = 144;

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
}
