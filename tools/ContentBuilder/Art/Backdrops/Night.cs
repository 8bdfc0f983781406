/*
 * Paints the layers of a night landscape, 1920 by 1080, onto the canvas it is given. The order of
 * calls is the order of depth: Sky, then Land, then Lanterns, with Mist, Willow and Light added by
 * the caller where needed. Sky, Land and Lanterns draw from the shared _dice, whose fixed seed
 * makes the picture repeatable; one more draw in an early layer therefore moves everything random
 * in the later ones. Ridge, Mist and Willow take seeds of their own and can be changed separately.
 */
using SkiaSharp;
using static Willowgate.ContentBuilder.Art.Brush;

namespace Willowgate.ContentBuilder.Art.Backdrops;

/// <summary>The login picture's landscape at night: moon, peaks in mist, a lake, sky lanterns.</summary>
sealed class Night(SKCanvas c)
{
    /// <summary>
    /// The sky, the reflection on the lake and the space kept free of lanterns all follow this
    /// point.
    /// </summary>
    public const float MoonX = 560, MoonY = 268;
    const float Wide = 1920;

    readonly Random _dice = new(5);

    public void Sky()
    {
        c.DrawRect(0, 0, Wide, 1080, Down(0, 800, 0x141a44, 0x243070, 0x4a5aa8, 0x9a8fc4, 0xe6b6a8));
        for (int i = 0; i < 170; i++)
        {
            // The power crowds the stars towards the top: a draw of .5 gives a height of about 172
            // instead of 260.
            float x = _dice.NextSingle() * Wide, y = MathF.Pow(_dice.NextSingle(), 1.6f) * 520, size = .8f + 1.7f * _dice.NextSingle();
            using var light = Fill(0xfff6e0, .35f + .6f * _dice.NextSingle());
            c.DrawCircle(x, y, size, light);
            // Every 17th star, 10 of the 170, also gets a cross of two thin rays.
            if (i % 17 != 0)
                continue;
            c.DrawOval(x, y, size * 5, .8f, light);
            c.DrawOval(x, y, .8f, size * 5, light);
        }
        Light(MoonX, MoonY, 620, 0x8fa8ff, .40f);
        Light(MoonX, MoonY, 330, 0xffeecb, .50f);
        c.Disc(MoonX, MoonY, 196, Around(new(MoonX - 50, MoonY - 60), 290, (0, Hex(0xfffdf0)), (.6f, Hex(0xfff0c8)), (1, Hex(0xf2d49c))));
        foreach (var (x, y, size) in new[] { (70f, -50f, 36f), (-60f, 60f, 28f), (30f, 90f, 18f), (-96f, -36f, 20f), (110f, 40f, 22f) })
            c.Disc(MoonX + x, MoonY + y, size, Fill(0xe0bd86, .35f));
        // Each cloud is a stack of four bars, 15 pixels apart. They get narrower and fainter
        // downwards, from .85 to .43 of the width, and the odd ones sit 60 pixels further left.
        foreach (var (x, y, wide, alpha) in new[] { (170f, 330f, 330f, .50f), (860f, 210f, 300f, .34f), (1400f, 130f, 420f, .30f), (520f, 420f, 420f, .42f) })
            for (int i = 0; i < 4; i++)
                c.Round(SKRect.Create(x - wide / 2 + i * wide * .16f - i % 2 * 60, y + i * 15, wide * (.85f - i * .14f), 15), 8,
                    Fill(0xdfe2ff, alpha * (.75f - i * .1f)));
    }

    /// <summary>From the farthest peaks to the near shore; `tower` stands between the second and the third row.</summary>
    public void Land(SKBitmap tower)
    {
        // The feet of the rows move down from 640 to 700 to 760, and each row covers the one
        // behind it. The mist after a row softens its foot before the next is drawn.
        Ridge(2, 640, 330, 0x6f7fc0, 0xc9b4d0, 210);
        Mist(640, 60, 0xe8d8e8, .34f, 1);
        Ridge(7, 700, 350, 0x4d62a4, 0xa8a4d0, 270);
        Mist(700, 70, 0xd8d4f0, .36f, 2);
        c.DrawBitmap(tower, SKRect.Create(862, 250, 273, 364), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
        Light(998, 470, 170, 0xffa850, .26f);
        Ridge(12, 760, 230, 0x34488a, 0x8088c0, 330);
        Mist(752, 60, 0xc8ccf4, .42f, 3);
        c.DrawRect(0, 762, Wide, 330, Down(760, 960, 0x8f97cc, 0x4a5aa0, 0x2c3a78));
        // The moon's reflection: strips 2.6 pixels high follow one another from 768 down to about
        // 922, each up to 55 pixels off the moon's centre line.
        for (int i = 0; i < 60; i++)
        {
            float wide = 30 + 150 * _dice.NextSingle(), y = 768 + i * 2.6f + _dice.NextSingle() * .4f;
            c.Round(SKRect.Create(MoonX - wide / 2 + (_dice.NextSingle() - .5f) * 110, y, wide, 2.6f), 1.3f,
                Fill(i % 3 == 0 ? 0xffd9a0u : 0xfff4dcu, .18f + .34f * _dice.NextSingle()));
        }
        Mist(790, 50, 0xdfe0ff, .34f, 6);
    }

    /// <summary>Few large ones, many small ones; the title and the board on the right stay clear of them.</summary>
    public void Lanterns()
    {
        for (int i = 0; i < 30; i++)
        {
            // The cube keeps most lanterns small: t = .5 gives a size of about 7.4, while only t
            // near 1 comes close to 24. The same t sets the lean, from -8 to 8 degrees.
            float t = _dice.NextSingle(), x = 80 + _dice.NextSingle() * 1780, y = 90 + 560 * _dice.NextSingle(), size = 5 + 19 * t * t * t;
            // The test comes after all draws of this round, so changing the free areas does not
            // move the remaining lanterns.
            if ((MathF.Abs(x - MoonX) < 330 && y < 420) || (x > 1140 && size > 12))
                continue;
            Lantern(x, y, size, (t - .5f) * 16);
        }
        Lantern(1040, 150, 25, 5);
        Lantern(868, 330, 15, -4);
        Lantern(270, 180, 20, 6);
    }

    /// <summary>
    /// Hangs twigs 34 pixels apart, with up to 20 more at random, each between half of `longest`
    /// and all of it. `longest` must not be negative: the leaf loop would step backwards and never
    /// end.
    /// </summary>
    public void Willow(float x, float y, int twigs, int seed, float longest)
    {
        var random = new Random(seed);
        for (int i = 0; i < twigs; i++)
        {
            float from = x + i * 34 + random.NextSingle() * 20, length = longest * (.5f + .5f * random.NextSingle()), sway = 26 * MathF.Sin(i * 1.3f + seed);
            // The sway grows with the square of t, so a twig hangs straight at the top and bends
            // towards its end.
            SKPoint At(float t) => new(from + sway * t * t, y + length * t);
            using var bark = Pen(0x24402f, 3);
            for (float t = 0; t < 1; t += .05f)
                c.DrawLine(At(t), At(t + .05f), bark);
            // The step is 15 pixels measured along the twig's height: for a length of 300 it is
            // .05. Each step places a leaf on both sides, paler towards the tip.
            for (float t = .08f; t < 1.02f; t += 15 / length)
                for (int side = -1; side <= 1; side += 2)
                {
                    c.Save();
                    c.Translate(At(t));
                    c.RotateDegrees(side * (34 + 8 * MathF.Sin(t * 20)));
                    c.Shape("M0 0 Q7 13 0 31 Q-7 13 0 0 Z", Fill(Tint.Mix(0x2f5f44, side > 0 ? 0x7fae62u : 0x3f7850u, .25f + .6f * t)));
                    c.Restore();
                }
        }
    }

    /// <summary>An additive glow.</summary>
    public void Light(float x, float y, float radius, uint colour, float alpha)
    {
        var light = Glow(x, y, radius, colour, alpha);
        // Plus adds to the colours already there, so overlapping glows brighten each other and
        // anything painted later covers them.
        light.BlendMode = SKBlendMode.Plus;
        c.Disc(x, y, radius, light);
    }

    void Lantern(float x, float y, float size, float lean)
    {
        const string Paper = "M-15 -14 Q-14 -25 0 -25 Q14 -25 15 -14 L11 20 Q0 24 -11 20 Z";
        Light(x, y, size * 3.6f, 0xff8a30, .42f);
        c.Save();
        c.Translate(x, y);
        c.RotateDegrees(lean);
        // The paper is drawn for a size of 20, so that size leaves it unscaled.
        c.Scale(size / 20);
        if (size > 14)
            c.Shape(Paper, Pen(0x7a2a1c, 3.4f, .9f));
        c.Shape(Paper, Down(-25, 22, 0xe85f2c, 0xffa844, 0xfff2b0));
        c.Shape("M-5 -24 L-4 21 M5 -24 L4 21", Pen(0xc24a20, 1.3f, .5f));
        using var flame = Fill(0xfffbe0);
        c.DrawOval(0, 18, 8, 3, flame);
        c.Restore();
    }

    // A row of steep rounded peaks, lit by the moon, whose foot fades into mist.
    void Ridge(int seed, float foot, float high, uint top, uint mist, float gap)
    {
        var random = new Random(seed);
        var peaks = new List<(float X, float Wide, float High)>();
        // Peaks start left of the picture and end right of it, so that slopes also run in from
        // outside. The distance varies from .6 to 1.4 of `gap`, which must be positive for the
        // loop to end.
        for (float x = -150; x < 2100; x += gap * (.6f + .8f * random.NextSingle()))
            peaks.Add((x, gap * (.34f + .30f * random.NextSingle()), high * (.45f + .55f * random.NextSingle())));
        using var line = new SKPathBuilder();
        line.MoveTo(-10, foot + 200);
        for (float x = -10; x <= Wide + 10; x += 5)
        {
            float most = 0;
            foreach (var peak in peaks)
                most = MathF.Max(most, peak.High * MathF.Exp(-MathF.Pow(MathF.Abs(x - peak.X) / peak.Wide, 2.6f))
                    * (1 + .03f * MathF.Sin(x * .09f + peak.X) + .018f * MathF.Sin(x * .23f)));
            line.LineTo(x, foot - most);
        }
        line.LineTo(Wide + 10, foot + 200);
        line.Close();
        using var ridge = line.Detach();
        c.Shape(ridge, Down(foot - high, foot + 20, top, Tint.Mix(top, mist, .35f), mist));
        c.Save();
        // The light on the edge and the folds are drawn freely and cut off at the outline.
        c.ClipPath(ridge, SKClipOperation.Intersect, true);
        using (var lit = Edge(ridge, -9, 11))
            if (lit is not null)
                c.Shape(lit, Across(new(0, foot - high), new(0, foot - high * .1f), (0, Hex(0xcfe0ff, .42f)), (1, Hex(0xcfe0ff, 0))));
        foreach (var peak in peaks)
            for (int fold = 0; fold < 3; fold++)
            {
                // The three folds lie at about -.20, .14 and .48 of the peak's width from its
                // middle.
                float x = peak.X + (fold - .6f) * peak.Wide * .34f;
                var shade = Across(new(0, foot - peak.High), new(0, foot - peak.High * .3f), (0, Hex(Tint.Mix(top, 0x0c1030, .5f), .55f)), (1, Hex(top, 0)));
                (shade.Style, shade.StrokeWidth, shade.StrokeCap) = (SKPaintStyle.Stroke, 5, SKStrokeCap.Round);
                // Path data needs a point as decimal sign; a culture that writes a comma would
                // split one number into two.
                c.Shape(FormattableString.Invariant($"M{x} {foot - peak.High * (.86f - fold * .1f)} ")
                    + FormattableString.Invariant($"Q{x + 10 + fold * 8} {foot - peak.High * .6f} {x + fold * 14 - 4} {foot - peak.High * .25f}"), shade);
            }
        c.Restore();
    }

    public void Mist(float y, float high, uint colour, float alpha, int seed)
    {
        var random = new Random(seed);
        for (int i = 0; i < 9; i++)
        {
            float x = i * 240 + random.NextSingle() * 160 - 80, wide = 260 + random.NextSingle() * 240;
            c.Save();
            c.Translate(x, y + (random.NextSingle() - .5f) * high);
            // Squeezes a disc of radius `wide` to a half height of .8 times `high`: 48 pixels for
            // a `high` of 60.
            c.Scale(1, high / wide * .8f);
            c.Disc(0, 0, wide, Glow(0, 0, wide, colour, alpha));
            c.Restore();
        }
    }
}
