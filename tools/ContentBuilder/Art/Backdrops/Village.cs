using SkiaSharp;
using Willowgate.ContentBuilder.Art.Ground;
using Willowgate.ContentBuilder.Art.Props;

namespace Willowgate.ContentBuilder.Art.Backdrops;

/// The court before a village gate, as the game's camera sees it: shown while the game loads.
static class Village
{
    public const float Scale = 144;
    public const int MapSize = 412;

    static readonly Vector2 s_cell = new(.48f, .5568f);

    static readonly Standing[] s_things =
    [
        new("court", .1f, .35f), new("gate", .1f, -3.2f),
        new("wall", -3.4f, -3.3f), new("wall", 3.6f, -3.3f), new("wall", -6.6f, -3.3f), new("wall", 6.8f, -3.3f),
        new("house", -5.4f, -5.4f), new("house", 5.8f, -5.3f),
        new("willow", -5, -1.7f, 1, 30), new("cherry", 5.7f, -1.5f, 1), new("tree", -7.8f, 2.6f, 2), new("tree", 6.8f, 1.2f, 3),
        new("cherry", -3.1f, -4.6f, 4), new("tree", 3.3f, -4.7f, 5),
        new("stall", -2.8f, -2.3f, 0, 8), new("jars", -1.75f, -2.5f), new("lamp_post", -3.65f, .3f), new("banner", -4, -2.95f),
        new("rocks", 6.2f, 2.9f, 1), new("rocks", -4.3f, .9f, 3), new("fence", -5.7f, 1.75f, 0, 13),
        new("bush", 6, -.1f, 1), new("flower_bush", -4.1f, 3.6f, 2), new("flower_bush", 1.9f, 3.8f, 3),
    ];

    // Paths, from point to point: from the gate over the court to both sides.
    static readonly Vector2[][] s_paths =
    [
        [new(.1f, -9), new(.1f, -1.4f), new(-.6f, 1.4f), new(-3.6f, 2.4f), new(-6.6f, 3.2f), new(-9.2f, 4.4f)],
        [new(.1f, -.6f), new(1.4f, .9f), new(4.8f, 1.5f), new(7, 1.3f), new(9.2f, .8f)],
    ];

    public static void Paint(SKCanvas canvas, Land land, PropShelf props)
    {
        const int Width = 1920, Height = 1080;
        float flat = MathF.Sin(PropShelf.Pitch * MathF.PI / 180);
        var painter = new GroundPainter(land, props, 7, SoilAt, s_things, s_cell, Scale, flat);
        // The camera looks at a point half a unit above the ground.
        int middle = (int)(-.5f * Scale * MathF.Cos(PropShelf.Pitch * MathF.PI / 180));
        using var court = painter.Paint(SKRectI.Create(-Width / 2, middle - Height / 2, Width, Height));
        canvas.DrawBitmap(court, 0, 0, SKSamplingOptions.Default);
    }

    /// The court from above, with its roofs: what the small round map shows.
    public static void PaintMap(SKCanvas canvas, Land land, PropShelf props)
    {
        const float Unit = 50;
        var painter = new GroundPainter(land, props, 7, SoilAt, [s_things[0]], s_cell, Unit, 1);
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

    static Soil SoilAt(int x, int z) => OnPath(new Vector2(x, z) * s_cell) ? Soil.Earth : Soil.Meadow;

    static bool OnPath(Vector2 place)
    {
        foreach (var path in s_paths)
            for (int i = 1; i < path.Length; i++)
            {
                var (from, way) = (path[i - 1], path[i] - path[i - 1]);
                float along = Math.Clamp(Vector2.Dot(place - from, way) / way.LengthSquared(), 0, 1);
                if (Vector2.Distance(place, from + way * along) < .62f)
                    return true;
            }
        return false;
    }
}
