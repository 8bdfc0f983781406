/*
 * Draws the logo from vector shapes around the centre of the canvas. Paint and PaintIcon move the
 * origin to the middle of their own size and share Ring; Paint then lays the clouds over the
 * ring's sides. Both leave the canvas moved, so each call needs a fresh canvas or a saved state.
 */
using SkiaSharp;
using static Willowgate.ContentBuilder.Art.Brush;

namespace Willowgate.ContentBuilder.Art.Backdrops;

/// <summary>The game's logo: a gate under the moon in a gold ring, between two clouds.</summary>
static class Emblem
{
    /// <summary>
    /// The ring with its outline reaches 95 units from the centre, which just fits into half of
    /// IconSize, 96.
    /// </summary>
    public const int Width = 480, Height = 224, IconSize = 192;

    public static void Paint(SKCanvas c, Tokens t)
    {
        c.Translate(Width / 2, Height / 2);
        Ring(c, t);
        Clouds(c, t["ink"]);
    }

    /// <summary>The ring alone, for the window's title bar.</summary>
    public static void PaintIcon(SKCanvas c, Tokens t)
    {
        c.Translate(IconSize / 2, IconSize / 2);
        Ring(c, t);
    }

    static void Ring(SKCanvas c, Tokens t)
    {
        uint ink = t["ink"], gold = t["gold"];
        // The dark stroke covers radii 69 to 95 and the gold one 73.5 to 90.5, which leaves a rim
        // of 4.5 on both sides.
        c.Disc(0, 0, 82, Pen(ink, 26));
        var ring = Down(-90, 90, t["gold.light"], gold, t["gold.dark"]);
        (ring.Style, ring.StrokeWidth) = (SKPaintStyle.Stroke, 17);
        c.Disc(0, 0, 82, ring);
        c.Disc(0, 0, 88, Pen(0xfffbe0, 2, .8f));
        // A square of 140 with corners of 70 is a circle, so the scene is clipped to the ring's
        // opening and hides the innermost unit of the rim.
        c.Within(new(-70, -70, 70, 70), 70, () =>
        {
            c.DrawRect(new(-70, -70, 70, 70), Down(-74, 74, 0x2a5f78, 0x1d3f66));
            c.Shape("M-80 40 Q-30 0 0 26 Q34 -6 80 36 V80 H-80 Z", Fill(0x3f8f85));
            c.Disc(26, -26, 17, Fill(0xfff0c0));
            const string Gate = "M-58 18 Q-30 8 -22 -12 H22 Q30 8 58 18 L50 26 H36 V62 H26 V28 H-26 V62 H-36 V26 H-50 Z";
            c.Shape(Gate, Pen(ink, 7));
            c.Shape(Gate, Down(-12, 60, t["gold.light"], gold));
        });
    }

    static void Clouds(SKCanvas c, uint ink)
    {
        for (int side = -1; side <= 1; side += 2)
        {
            const string Cloud = "M96 10 Q104 -16 130 -10 Q140 -36 170 -26 Q196 -18 188 4 Q214 -6 226 12 Q232 28 212 32 H108 Q92 28 96 10 Z";
            c.Save();
            // The cloud is drawn for the right side; a scale of -1 mirrors it to the left.
            c.Scale(side, 1);
            c.Shape(Cloud, Pen(ink, 11));
            c.Shape(Cloud, Down(-30, 34, 0xfffaf0, 0xf0d9b0, 0xd9a860));
            c.Shape("M128 12 Q134 -4 148 4 Q154 14 144 18 M168 6 Q180 -2 186 10", Pen(0xa8763c, 4));
            c.Restore();
        }
    }
}
