using SkiaSharp;
using static Willowgate.ContentBuilder.Art.Brush;

namespace Willowgate.ContentBuilder.Art;

/// <summary>Buttons, tabs and item cells.</summary>
static class ButtonSprites
{
    /// <summary>Item qualities from common to rare, by the tokens that colour them.</summary>
    public static readonly string[] Grades =
        ["quality.white", "quality.green", "quality.blue", "quality.purple", "quality.gold", "quality.high", "quality.red"];

    public static void Paint(Sheet sheet, Tokens t)
    {
        foreach (var (name, colour) in new[] { ("primary", t["jade"]), ("secondary", t["pale"]), ("warm", t["warm"]), ("danger", t["danger"]) })
        {
            Button(sheet, name, colour, t, t.Measure("lip"));
            Button(sheet, name + ".pressed", Tint.Shade(colour, -.09f), t, 1);
        }
        Button(sheet, "disabled", t["off"], t, t.Measure("lip"));

        Tab(sheet, "tab", t, (c, r) =>
        {
            c.Round(r, 12, Down(r.Top, r.Bottom, Tint.Mix(t["lacquer"], t["lacquer.light"], .48f), Tint.Mix(t["lacquer"], t["lacquer.light"], .19f)));
            c.Round(r.Inset(1.5f), 11, Pen(t["lacquer.light"], 1.6f, .6f));
        });
        Tab(sheet, "tab.on", t, (c, r) =>
        {
            c.Round(r, 12, Fill(t["gold.dark"]));
            r.Bottom -= 4;
            c.Round(r, 12, Down(r.Top, r.Bottom, t["gold.light"], t["gold"]));
            c.Round(r.Inset(1.5f), 11, Pen(0xfffbe0, 1.8f, .9f));
        });

        uint sunk = t["line"];
        Cell(sheet, "slot", Tint.Shade(sunk, -.07f), 1, (c, r) =>
        {
            c.Round(r, 12, Down(r.Top, r.Bottom, Tint.Mix(sunk, t["well"], .25f), Tint.Mix(sunk, t["well"], .8f)));
            c.Round(r.Inset(1), 11, Pen(Tint.Shade(sunk, -.19f), 2, .5f));
        });
        Cell(sheet, "slot.dark", t["ink"], .9f, (c, r) =>
        {
            c.Round(r, 12, Fill(Tint.Shade(t["tip"], .05f), .92f));
            c.Round(r.Inset(1), 11, Pen(t["gold"], 1.6f, .5f));
        });
        Cell(sheet, "slot.locked", Tint.Shade(sunk, -.05f), .8f, (c, r) => c.Round(r, 12, Fill(Tint.Mix(sunk, t["stone"], .2f))));

        for (int grade = 0; grade < Grades.Length; grade++)
            Quality(sheet, "quality" + grade, grade == 0 ? Tint.Shade(t[Grades[0]], -.10f) : t[Grades[grade]], t["ink"]);
        sheet.Paint("choice", 112, 112, Edges.All(34), (c, r) =>
        {
            uint ring = Tint.Shade(t["gold"], .12f);
            r = r.Inset(9);
            c.Round(r, 17, Pen(ring, 9, .8f).Soft(4));
            c.Round(r, 17, Pen(t["ink"], 7));
            c.Round(r, 17, Pen(ring, 4));
            c.Round(r, 17, Pen(White, 1.4f));
        });
    }

    // Dark outline, darker lip below, lighter band above. A pressed tile has hardly a lip and lies lower.
    static void Button(Sheet sheet, string name, uint colour, Tokens t, float lip) => sheet.Paint(name, 100, 72, new(34, 30, 34, 34), (c, _) =>
    {
        var r = new SKRect(4, 2, 96, 66);
        uint light = Tint.Shade(colour, lip > 3 ? .19f : .08f);
        if (lip > 3)
            c.Shadow(r, 18, t["shadow"], 3, .40f, 3);
        else
            r.Top += 3;
        c.Round(r, 18, Fill(t["ink"]));
        r = r.Inset(3);
        c.Round(r, 15, Fill(Tint.Shade(colour, -.20f)));
        r.Bottom -= lip;
        c.Round(r, 15, Down(r.Top, r.Bottom, Tint.Mix(colour, light, .55f), colour));
        c.Within(r, 15, () => c.DrawRect(new(r.Left, r.Top, r.Right, r.Top + r.Height * .46f), Fill(light, .30f)));
        c.Round(r.Inset(1), 14, Pen(Tint.Mix(light, White, .35f), 2, .75f));
        if (name != "disabled")
            c.Round(r.Inset(5.5f), 10, Pen(Tint.Shade(colour, .28f), 1.6f, .8f));
    });

    static void Tab(Sheet sheet, string name, Tokens t, Action<SKCanvas, SKRect> face) => sheet.Paint(name, 84, 64, Edges.All(26), (c, r) =>
    {
        c.Round(r.Inset(3), 14, Fill(t["ink"]));
        face(c, r.Inset(5.5f));
    });

    static void Cell(Sheet sheet, string name, uint edge, float alpha, Action<SKCanvas, SKRect> ground) =>
        sheet.Paint(name, 100, 100, Edges.All(24), (c, r) =>
        {
            c.Round(r.Inset(3), 15, Fill(edge, alpha));
            ground(c, r.Inset(6));
        });

    // A frame in the quality's colour, around a dark background that glows in that colour.
    public static void Quality(Sheet sheet, string name, uint colour, uint ink) => sheet.Paint(name, 100, 100, Edges.All(24), (c, r) =>
    {
        c.Round(r.Inset(2), 16, Fill(ink));
        r = r.Inset(5);
        c.Round(r, 13, Down(r.Top, r.Bottom, Tint.Mix(colour, White, .55f), colour, Tint.Mix(colour, ink, .30f)));
        // The violet ink would dull yellow and orange to olive and brown.
        if (IsYellow(colour))
            ink = Tint.Mix(colour, 0, .62f);
        c.Round(r.Inset(4.5f), 9, Fill(Tint.Mix(colour, ink, .72f)));
        r = r.Inset(6);
        c.Within(r, 8, () =>
        {
            c.DrawRect(r, Down(r.Top, r.Bottom, Tint.Mix(colour, ink, .74f), Tint.Mix(colour, ink, .50f)));
            c.DrawRect(r, Glow(50, 56, 46, Tint.Mix(colour, White, .35f), .62f));
        });
    });

    static bool IsYellow(uint colour) => Math.Min(colour >> 16, colour >> 8 & 255) > (colour & 255) + 80;
}
