/*
 * Paints a still scene from back to front: sky, morning glow, hills, a light on the ground, the
 * round stone and a soft shadow on top of it. Shapes and colours come from the two tables, whose
 * order is the order of painting. Nested Save and Restore pairs keep each shift or squeeze to its
 * own part.
 */
using SkiaSharp;
using static Willowgate.ContentBuilder.Art.Brush;

namespace Willowgate.ContentBuilder.Art.Backdrops;

/// <summary>The background of a window's character preview: a round stone before hills in the morning.</summary>
static class Podium
{
    public const int Width = 464, Height = 600;

    static readonly (string Line, uint Colour, float Alpha)[] s_hills =
    [
        ("M0 420 Q60 300 120 380 Q170 220 240 350 Q300 270 350 370 Q420 250 492 400 V570 H0 Z", 0x8fbfb8, .6f),
        ("M0 470 Q90 390 170 450 Q260 380 340 450 Q420 400 492 460 V570 H0 Z", 0x6fa58f, .7f),
    ];

    /// <summary>
    /// The first two ellipses have the same size, 14 apart in height, so the lower one shows as the
    /// stone's side. The later ones form the top.
    /// </summary>
    static readonly (float Wide, float Deep, float Low, uint Colour)[] s_stone =
        [(176, 46, 0, 0x8a6a48), (176, 46, -14, 0xcdb48c), (160, 40, -18, 0xf2e4c4), (118, 28, -18, 0xe2cda2)];

    public static void Paint(SKCanvas c)
    {
        var all = new SKRect(0, 0, Width, Height);
        c.DrawRect(all, Down(54, 624, 0x9fd6d8, 0xd8ecd0, 0xf6e6bc));
        c.Disc(234, 274, 250, Glow(234, 274, 250, 0xfffbe0, .95f));
        c.Save();
        // The hills are 492 wide; moved by -12 they cover the width of 464 on both sides.
        c.Translate(-12, 34);
        foreach (var (line, colour, alpha) in s_hills)
            c.Shape(line, Fill(colour, alpha));
        c.Restore();
        c.Save();
        c.Translate(234, 544);
        c.Save();
        c.Scale(1, .38f);
        c.Disc(0, 0, 330, Glow(0, 0, 330, 0xfffaf0, .9f));
        c.Restore();
        foreach (var (wide, deep, low, colour) in s_stone)
        {
            using var fill = Fill(colour);
            c.DrawOval(0, low, wide, deep, fill);
        }
        using (var shadow = Fill(0x5a4030, .35f))
            c.DrawOval(18, -22, 88, 19, shadow);
        c.Restore();
    }
}
