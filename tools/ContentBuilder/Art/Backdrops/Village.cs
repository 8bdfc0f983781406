using SkiaSharp;
using Willowgate.ContentBuilder.Art.Ground;
using Willowgate.ContentBuilder.Art.Props;

namespace Willowgate.ContentBuilder.Art.Backdrops;

/// The court before a village gate, as the game's camera sees it: shown while the game loads.
sealed class Village(Place place, PropShelf props)
{
    public const float Scale = 144;
    public const int MapSize = 412;

    public void Paint(SKCanvas canvas, Land land)
    {
        const int Width = 1920, Height = 1080;
        float flat = MathF.Sin(PropShelf.Pitch * MathF.PI / 180);
        var painter = Painter(land, place.Things, Scale, flat);
        // The camera looks at a point half a unit above the ground.
        int middle = (int)MathF.Round(-.5f * Scale * MathF.Cos(PropShelf.Pitch * MathF.PI / 180));
        using var court = painter.Paint(SKRectI.Create(-Width / 2, middle - Height / 2, Width, Height));
        canvas.DrawBitmap(court, 0, 0, SKSamplingOptions.Default);
    }

    /// The court from above, with its roofs: what the small round map shows.
    public void PaintMap(SKCanvas canvas, Land land)
    {
        const float Unit = 50;
        var painter = Painter(land, place.Things.FindAll(thing => thing.Name == "court"), Unit, 1);
        using var court = painter.Paint(SKRectI.Create(-MapSize / 2, -MapSize / 2, MapSize, MapSize));
        canvas.DrawBitmap(court, 0, 0, SKSamplingOptions.Default);
        canvas.Translate(MapSize / 2, MapSize / 2);
        canvas.Scale(Unit);
        foreach (var roof in (ReadOnlySpan<SKRect>)[new(-5, -3.55f, -1.8f, -3.05f), new(2, -3.55f, 5.2f, -3.05f), new(-1.1f, -3.65f, 1.3f, -2.75f)])
        {
            canvas.DrawRect(roof, Brush.Pen(0x2b2233, .12f));
            canvas.DrawRect(roof, Brush.Fill(0x3f5f70));
        }
    }

    GroundPainter Painter(Land land, IReadOnlyList<Standing> things, float scale, float flat) =>
        new(land, props, 7, (_, _) => Soil.Meadow, things, Vector2.One, scale, flat, place);
}
