using SkiaSharp;
using static Willowgate.ContentBuilder.Art.Brush;

namespace Willowgate.ContentBuilder.Art;

/// <summary>The small brass and paper parts of windows: bars, fields, ticks, dots, rings and signs.</summary>
static class WidgetSprites
{
    public static void Paint(Sheet sheet, Tokens t)
    {
        Bars(sheet, t);
        Fields(sheet, t);
        Rounds(sheet, t);
        Signs(sheet, t);
    }

    static void Bars(Sheet sheet, Tokens t)
    {
        uint ink = t["ink"];
        sheet.Paint("trough", 60, 28, new(14, 0, 14, 0), (c, r) =>
        {
            c.Round(r.Inset(1), 13, Fill(ink));
            r = r.Inset(3.6f);
            c.Round(r, 10, Fill(t["trough"]));
            c.Round(new(r.Left, r.Top, r.Right, r.Top + 8), 8, Fill(ink, .45f));
        });
        foreach (string kind in new[] { "health", "mana", "exp", "friend" })
            Bar("fill." + kind, t[kind]);
        Bar("fill.ghost", t["cream.soft"]);
        // Scroll bars: the track and the thumb.
        sheet.Paint("groove", 16, 40, new(0, 10, 0, 10), (c, r) =>
        {
            c.Round(r.Inset(2), 6, Fill(t["line"]));
            c.Round(r.Inset(3.5f), 5, Fill(Tint.Shade(t["line"], -.08f)));
        });
        sheet.Paint("runner", 16, 40, new(0, 12, 0, 12), (c, r) =>
        {
            c.Round(r, 8, Fill(ink));
            c.Round(r.Inset(2.5f), 6, Across(new(0, 0), new(16, 0), (0, Hex(t["gold.light"])), (1, Hex(t["gold"]))));
        });

        void Bar(string name, uint colour) => sheet.Paint(name, 40, 20, new(10, 0, 10, 0), (c, r) =>
        {
            c.Round(r, 9, Down(0, 20, Tint.Mix(colour, White, .30f), colour, Tint.Mix(colour, ink, .25f)));
            c.Round(new(4, 3, 36, 8), 2.5f, Fill(White, .42f));
        });
    }

    static void Fields(Sheet sheet, Tokens t)
    {
        uint rim = Tint.Shade(t["line"], -.01f);
        sheet.Paint("field", 80, 68, Edges.All(24), (c, r) =>
        {
            Sunk(c, r, 15);
            r = r.Inset(7);
            c.Round(new(r.Left, r.Top, r.Right, r.Top + 9), 9, Fill(t["gold.dark"], .22f));
        });
        sheet.Paint("box", 44, 44, (c, r) => Sunk(c, r, 11));
        sheet.Paint("tick", 52, 48, (c, _) =>
        {
            const string Tick = "M9 25 L21 37 L43 9";
            c.Shape(Tick, Pen(t["ink"], 13));
            c.Shape(Tick, Pen(t["jade"], 7.5f));
            c.Translate(-.6f, -1.6f);
            c.Shape(Tick, Pen(Tint.Shade(t["jade"], .24f), 2));
        });

        void Sunk(SKCanvas c, SKRect r, float corner)
        {
            c.Round(r.Inset(2), corner, Fill(t["ink"]));
            c.Round(r.Inset(4.5f), corner - 2, Fill(rim));
            c.Round(r.Inset(7), corner - 4, Fill(t["paper"]));
        }
    }

    static void Rounds(Sheet sheet, Tokens t)
    {
        uint ink = t["ink"], light = t["gold.light"], gold = t["gold"], dark = t["gold.dark"];
        sheet.Paint("dot", 30, 30, (c, _) =>
        {
            c.Disc(15, 15, 13, Fill(ink));
            c.Disc(15, 15, 11, Fill(t["cream"]));
            c.Disc(15, 15, 8.8f, Down(5, 25, Tint.Shade(t["danger"], .12f), t["danger"]));
            c.Disc(12, 11.4f, 2.4f, Fill(White, .8f));
        });
        sheet.Paint("close", 72, 72, (c, _) =>
        {
            const string Cross = "M28 27 L44 43 M44 27 L28 43";
            c.Disc(36, 40, 30, Fill(ink, .35f));
            c.Disc(36, 35, 31, Fill(ink));
            c.Disc(36, 35, 27.5f, Down(6, 64, light, gold, dark));
            c.Disc(36, 35, 22, Fill(ink));
            c.Disc(36, 35, 20, Down(14, 56, Tint.Shade(t["danger"], .10f), Tint.Shade(t["danger"], -.08f)));
            c.Shape(Cross, Pen(Tint.Shade(t["danger"], -.25f), 9));
            c.Shape(Cross, Pen(t["cream"], 5.5f));
        });
        Ring("round", 96, 1);
        Ring("round.big", 196, 1.5f);

        void Ring(string name, float size, float thick) => sheet.Paint(name, size, size, (c, _) =>
        {
            float m = size / 2;
            c.Disc(m, m + 3 * thick, m - 4, Fill(ink, .35f));
            c.Disc(m, m, m - 4, Fill(ink));
            c.Disc(m, m, m - 4 - 2.8f * thick, Down(0, size, light, gold, Tint.Shade(dark, -.03f)));
            c.Disc(m, m, m - 4 - 7.5f * thick, Fill(ink));
        });
    }

    // Single-colour symbols are painted white and take the widget's colour.
    static void Signs(Sheet sheet, Tokens t)
    {
        uint ink = t["ink"];
        Plain("down", 28, 20, "M4 5 L14 15 L24 5", 5);
        Plain("left", 20, 28, "M15 4 L5 14 L15 24", 5);
        Plain("right", 20, 28, "M5 4 L15 14 L5 24", 5);
        Plain("plus", 28, 28, "M14 4 V24 M4 14 H24", 5.5f);
        Plain("minus", 28, 28, "M4 14 H24", 5.5f);
        sheet.Paint("eye", 44, 28, (c, _) =>
        {
            c.Shape("M3 14 Q22 -4 41 14 Q22 32 3 14 Z", Pen(White, 4));
            c.Disc(22, 14, 6, Fill(White));
        });
        sheet.Paint("up", 20, 18, (c, _) => c.Shape("M10 2 L18 16 H2 Z", Fill(White)));
        sheet.Paint("fall", 20, 18, (c, _) => c.Shape("M10 16 L18 2 H2 Z", Fill(White)));
        sheet.Paint("bead", 24, 24, (c, _) =>
        {
            c.Disc(12, 12, 12, Fill(ink));
            c.Disc(12, 12, 9, Fill(White));
        });
        foreach (var (name, colour) in new[] { ("better", t["gain"]), ("better.later", t["off"]) })
            sheet.Paint(name, 30, 30, (c, _) =>
            {
                const string Arrow = "M15 4 L26 17 H20 V26 H10 V17 H4 Z";
                c.Shape(Arrow, Pen(ink, 5));
                c.Shape(Arrow, Down(4, 26, Tint.Mix(colour, White, .45f), Tint.Shade(colour, -.15f)));
            });
        sheet.Paint("bound", 18, 18, (c, _) =>
        {
            c.Disc(9, 9, 4.5f, Pen(ink, 6));
            c.Disc(9, 9, 4.5f, Pen(Tint.Shade(t["gold"], .08f), 3));
        });
        foreach (var (name, colour) in new[] { ("star", t["gold"]), ("star.off", Tint.Mix(t["ink"], t["off"], .45f)) })
            sheet.Paint(name, 28, 28, (c, _) =>
            {
                const string Star = "M14 3 L17.4 10.2 L25.2 11.2 L19.5 16.6 L20.9 24.4 L14 20.6 L7.1 24.4 L8.5 16.6 L2.8 11.2 L10.6 10.2 Z";
                c.Shape(Star, Pen(ink, 4));
                c.Shape(Star, Down(3, 25, Tint.Shade(colour, .13f), colour));
            });
        sheet.Paint("lock", 44, 48, (c, _) =>
        {
            c.Shape("M13 22 V15 Q13 5 22 5 Q31 5 31 15 V22", Pen(ink, 11));
            c.Shape("M13 22 V15 Q13 5 22 5 Q31 5 31 15 V22", Pen(t["steel"], 5));
            var body = new SKRect(6, 20, 38, 44);
            c.Round(body, 6, Pen(ink, 6));
            c.Round(body, 6, Down(20, 44, t["gold.light"], t["gold"], t["gold.dark"]));
            c.Disc(22, 30, 4, Fill(ink));
            c.Shape("M22 30 V37", Pen(ink, 3.5f));
        });
        sheet.Paint("wrong", 44, 44, (c, _) =>
        {
            const string Cross = "M11 11 L33 33 M33 11 L11 33";
            c.Shape(Cross, Pen(ink, 13));
            c.Shape(Cross, Pen(t["danger"], 7.5f));
            c.Translate(-.6f, -1.4f);
            c.Shape(Cross, Pen(Tint.Mix(t["danger"], White, .5f), 1.8f));
        });
        Plain("net.bars", 36, 28, "M6 23 V20 M14 23 V15 M22 23 V10 M30 23 V5", 5.5f);
        Plain("net.wifi", 36, 28, "M4 11 Q18 -2 32 11 M10 17 Q18 9.5 26 17 M18 23 V23.3", 5);
        Plain("horn", 36, 28, "M5 10 V18 H11 L20 24 V4 L11 10 Z M26 9 Q29.5 14 26 19 M30.5 5 Q36 14 30.5 23", 3.6f);
        sheet.Paint("shade", 128, 128, (c, r) => c.DrawRect(r, Glow(64, 64, 62, ink, .62f)));

        void Plain(string name, float width, float height, string line, float thick) =>
            sheet.Paint(name, width, height, (c, _) => c.Shape(line, Pen(White, thick)));
    }
}
