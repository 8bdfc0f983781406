using SkiaSharp;
using static Willowgate.ContentBuilder.Art.Brush;

namespace Willowgate.ContentBuilder.Art;

/// <summary>Animated quality frames: ten frames per colour, in which a glint runs once around the edge.</summary>
static class QualityFrames
{
    // The frame fills two thirds of its picture; the glow needs the rest.
    const float Whole = 150, Edge = 25;

    static readonly (string Name, string Colour)[] s_series =
    [
        ("kuang_green", "quality.green"), ("kuang_blue", "quality.blue"), ("kuang_zise", "quality.purple"),
        ("kuang_gold", "quality.gold"), ("kuang_cheng", "quality.high"), ("kuang_red", "quality.red"),
    ];

    public static void Paint(Sheet sheet, Tokens t)
    {
        foreach (var (name, colour) in s_series)
            for (int i = 1; i <= 10; i++)
                sheet.Paint($"{name}_{i:00}", Whole, Whole, (c, r) => Frame(c, r.Inset(Edge), t[colour], t["ink"], (i - 1) / 10f));
        ButtonSprites.Quality(sheet, "wupin_kuang_2", Tint.Shade(t["quality.white"], -.10f), t["ink"]);
    }

    static void Frame(SKCanvas c, SKRect cell, uint colour, uint ink, float turn)
    {
        uint pale = Tint.Mix(colour, White, .55f);
        // Inside the frame only the corners are tinted, so that the icon stays clear.
        var inner = cell.Inset(9);
        c.Within(inner, 9, () => c.DrawRect(inner, Around(new(cell.MidX, cell.MidY), 58, (0, Hex(colour, 0)), (.55f, Hex(colour, 0)), (1, Hex(colour, .55f)))));
        var ring = cell.Inset(6.5f);
        c.Round(ring, 12, Pen(ink, 9));
        var light = Down(cell.Top, cell.Bottom, pale, colour, Tint.Mix(colour, ink, .30f));
        light.Style = SKPaintStyle.Stroke;
        light.StrokeWidth = 4.5f;
        c.Round(ring, 12, light);

        using var way = new SKRoundRect(ring, 12, 12);
        using var builder = new SKPathBuilder();
        builder.AddRoundRect(way);
        using var path = builder.Detach();
        using var measure = new SKPathMeasure(path);
        // A tail of growing light, then the glint itself.
        for (int i = 0; i < 12; i++)
        {
            measure.GetPosition((turn + 1 - (12 - i) * .011f) % 1 * measure.Length, out var at);
            c.Disc(at.X, at.Y, 1.2f + i * .16f, Fill(White, .08f + i * .06f));
        }
        measure.GetPosition(turn * measure.Length, out var glint);
        c.Disc(glint.X, glint.Y, 20, Glow(glint.X, glint.Y, 20, pale, .85f));
        c.Translate(glint.X, glint.Y);
        c.Shape("M0 -13 Q1.2 -1.2 13 0 Q1.2 1.2 0 13 Q-1.2 1.2 -13 0 Q-1.2 -1.2 0 -13 Z", Fill(White));
    }
}
