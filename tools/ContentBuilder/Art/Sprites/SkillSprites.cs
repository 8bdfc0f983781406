using SkiaSharp;
using static Willowgate.ContentBuilder.Art.Brush;

namespace Willowgate.ContentBuilder.Art;

/// <summary>The pictures of skill effects. Like the particles they are white. The lance points to the right, the flame up.</summary>
static class SkillSprites
{
    static readonly (string Name, int Width, int Height, string Path)[] s_shapes =
    [
        ("flame", 64, 64, "M33 3 Q35 17 46 28 Q56 40 49 52 Q43 61 32 61 Q20 61 15 51 Q10 40 20 29 Q21 37 26 38 Q21 19 33 3 Z"),
        ("drop", 32, 32, "M16 2 Q26 20 22 26 Q16 33 10 26 Q6 20 16 2 Z"),
        ("cross", 32, 32, "M12 3 H20 V12 H29 V20 H20 V29 H12 V20 H3 V12 H12 Z"),
        ("bolt", 64, 192, "M30 2 H46 L34 48 L54 54 L30 104 L48 110 L31 190 L34 120 L14 112 L34 64 L14 58 Z"),
        ("crack", 192, 64, "M3 32 L30 26 L44 32 L62 20 L58 6 L72 20 L92 26 L118 16 L134 24 L152 8 L146 26 L189 32 L150 38 L160 56 L136 40 L116 34 "
            + "L98 44 L102 58 L86 42 L66 36 L44 42 L28 34 Z"),
    ];

    public static void Paint(Sheet sheet, Tokens t)
    {
        uint ink = t["ink"];
        foreach (var (name, width, height, path) in s_shapes)
            sheet.Paint(name, width, height, (c, _) => c.Shape(path, Fill(White)));
        sheet.Paint("orb", 64, 64, (c, _) => c.Disc(32, 32, 28, Fill(White).Soft(1.5f)));
        sheet.Paint("lance", 128, 32, (c, _) =>
            c.Shape("M2 16 Q70 10 96 2 L126 16 L96 30 Q70 22 2 16 Z",
                Across(new(0, 16), new(128, 16), (0, Hex(White, 0)), (.5f, Hex(White)), (1, Hex(White)))));
        sheet.Paint("shield", 64, 72, (c, _) =>
        {
            const string Shield = "M32 4 L58 13 V36 Q55 58 32 68 Q9 58 6 36 V13 Z";
            c.Shape(Shield, Pen(ink, 5));
            c.Shape(Shield, Fill(Tint.Mix(White, ink, .25f)));
            c.Shape("M32 4 V68 Q9 58 6 36 V13 Z", Fill(White));
            c.Disc(32, 33, 7, Fill(t["gold"]));
        });
        sheet.Paint("cell", 64, 64, (c, _) =>
        {
            c.Round(new(4, 4, 60, 60), 8, Fill(White, .4f));
            c.Round(new(4, 4, 60, 60), 8, Pen(White, 3));
        });
        sheet.Paint("range", 256, 256, (c, _) =>
        {
            c.Disc(128, 128, 125, Around(new(128, 128), 125, (0, Hex(White, 0)), (.7f, Hex(White, .06f)), (1, Hex(White, .34f))));
            c.Disc(128, 128, 125, Pen(White, 2));
        });
        sheet.Paint("trigrams", 192, 192, (c, _) => Trigrams(c));
    }

    static void Trigrams(SKCanvas c)
    {
        c.Translate(96, 96);
        c.Disc(0, 0, 92, Pen(White, 3));
        c.Disc(0, 0, 42, Pen(White, 3));
        c.Shape("M0 -42 A42 42 0 0 1 0 42 A21 21 0 0 1 0 0 A21 21 0 0 0 0 -42 Z", Fill(White));
        c.Disc(0, -21, 6, Fill(White));
        for (int trigram = 0; trigram < 8; trigram++)
        {
            for (int line = 0; line < 3; line++)
            {
                float top = -62 - line * 11, gap = (trigram >> line & 1) * 3;
                c.DrawRect(new(-17, top, -gap, top + 7), Fill(White));
                c.DrawRect(new(gap, top, 17, top + 7), Fill(White));
            }
            c.RotateDegrees(45);
        }
    }
}
