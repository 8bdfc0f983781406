using SkiaSharp;
using static Willowgate.ContentBuilder.Art.Brush;

namespace Willowgate.ContentBuilder.Art;

/// <summary>Window backgrounds: the lacquer board of a window with its title, sunken wells, dark panels over the world.</summary>
static class PanelSprites
{
    const string Fitting = "M-4 12 Q-5 -5 12 -4 L44 -3 Q56 -2 56 8 Q55 17 46 15 Q41 13 43 8 Q34 9 34 18 Q33 25 25 25 "
        + "Q26 33 18 34 Q9 34 8 43 Q13 41 15 46 Q17 55 8 56 Q-2 56 -3 44 Z";
    const string Ribbon = "M34 46 Q14 40 10 24 Q26 22 40 32 L60 18 L60 74 L40 60 Q26 70 10 68 Q14 52 34 46 Z";

    public static void Paint(Sheet sheet, Tokens t)
    {
        uint ink = t["ink"], gold = t["gold"], light = t["gold.light"], dark = t["gold.dark"];
        sheet.Paint("frame", 200, 200, Edges.All(80), (c, _) => Frame(c, new(14, 10, 186, 182), t));
        sheet.Paint("title", 420, 92, new(150, 0, 150, 0), (c, _) => Title(c, new(48, 6, 372, 80), t));
        sheet.Paint("well", 64, 64, Edges.All(20), (c, r) =>
        {
            c.Round(r.Inset(1), 12, Fill(t["line"]));
            c.Round(r.Inset(3), 10, Fill(t["well"]));
            c.Round(r.Inset(3), 10, Pen(Tint.Shade(t["line"], -.08f), 2, .35f));
        });
        sheet.Paint("paper", 64, 64, Edges.All(20), (c, r) =>
        {
            c.Round(r.Inset(1), 12, Fill(t["line"], .7f));
            c.Round(r.Inset(3), 10, Fill(t["paper"]));
        });
        // Lies over a picture in an inset panel and rounds its corners.
        sheet.Paint("pane", 64, 64, Edges.All(20), (c, r) =>
        {
            using var hole = new SKRoundRect(r.Inset(4), 16, 16);
            c.Save();
            c.ClipRoundRect(hole, SKClipOperation.Difference, true);
            c.DrawRect(r, Fill(t["well"]));
            c.Restore();
            c.Round(r.Inset(4), 16, Pen(t["line"], 3));
        });
        sheet.Paint("stamp", 64, 52, Edges.All(18), (c, r) =>
        {
            c.Round(r.Inset(2), 10, Fill(t["danger"], .12f));
            c.Round(r.Inset(3), 10, Pen(t["danger"], 3.5f));
            c.Round(r.Inset(7.5f), 6, Pen(t["danger"], 1.4f, .8f));
        });
        // Rows of a list: even, odd and selected.
        foreach (var (name, ground, edge) in new[] { ("row", t["paper"], t["line"]), ("row.other", Tint.Mix(t["paper"], t["well"], .45f), t["line"]),
            ("row.on", Tint.Mix(t["paper"], t["gold"], .45f), t["gold.dark"]) })
            sheet.Paint(name, 64, 64, Edges.All(20), (c, r) =>
            {
                c.Round(r.Inset(1), 12, Fill(edge, name == "row.on" ? 1 : .7f));
                c.Round(r.Inset(3), 10, Fill(ground));
            });
        sheet.Paint("hud", 64, 64, Edges.All(22), (c, r) =>
        {
            c.Round(r.Inset(3), 14, Fill(t["night"], .8f));
            c.Round(r.Inset(3), 14, Pen(ink, 2.5f, .75f));
            c.Round(r.Inset(5.4f), 12, Pen(gold, 1.3f, .45f));
        });
        sheet.Paint("veil", 64, 40, new(30, 12, 30, 12), (c, r) =>
            c.DrawRect(r, Across(new(0, 0), new(64, 0), (0, Hex(ink, 0)), (.45f, Hex(ink, .62f)), (.55f, Hex(ink, .62f)), (1, Hex(ink, 0)))));
        sheet.Paint("tip", 96, 96, Edges.All(34), (c, _) =>
        {
            var r = new SKRect(8, 6, 88, 86);
            c.Shadow(r, 14, t["shadow"], 5, .5f, 4);
            c.Round(r, 14, Fill(ink));
            c.Round(r.Inset(2.5f), 12, Fill(dark));
            c.Round(r.Inset(5), 10, Fill(t["tip"]));
        });
        // The gradient behind a tooltip's header is painted white: the widget's colour gives it the item's quality.
        sheet.Paint("tip.head", 220, 65, (c, r) => c.Within(r, 5, () =>
            c.DrawRect(r, Across(new(0, 0), new(220, 43), (0, Hex(White, .85f)), (.5f, Hex(0x8c8890, .55f)), (1, Hex(White, 0))))));
        // A thin gold line that fades at its ends, between the parts of a tip or a list on dark ground.
        sheet.Paint("rule", 128, 2, new(60, 0, 60, 0), (c, r) =>
            c.DrawRect(r, Across(new(0, 0), new(128, 0), (0, Hex(gold, 0)), (.5f, Hex(gold, .7f)), (1, Hex(gold, 0)))));
        sheet.Paint("white", 8, 8, Edges.All(3), (c, _) => c.Clear(SKColors.White));
    }

    // A lacquer board with a gold inlay and cloud fittings at the corners, parchment inside.
    static void Frame(SKCanvas c, SKRect board, Tokens t)
    {
        uint ink = t["ink"], lacquer = t["lacquer"];
        c.Shadow(board, 22, t["shadow"], 7, .55f, 5);
        c.Round(board, 22, Fill(ink));
        var r = board.Inset(3.5f);
        c.Round(r, 19, Down(r.Top, r.Bottom, Tint.Shade(lacquer, .11f), lacquer, t["lacquer.dark"]));
        c.Round(r.Inset(1.5f), 18, Pen(Tint.Shade(lacquer, .29f), 2, .6f));
        r = r.Inset(9);
        c.Round(r, 13, Pen(ink, 7, .55f));
        c.Round(r, 13, Pen(t["gold"], 4));
        c.Round(r, 13, Pen(t["gold.light"], 1.4f));
        c.Round(r.Inset(5), 9, Fill(ink));
        r = r.Inset(7.5f);
        c.Round(r, 7, Fill(t["parchment"]));
        c.Within(r, 7, () => c.Round(r, 7, Pen(t["gold.dark"], 12, .30f).Soft(6)));
        for (int corner = 0; corner < 4; corner++)
        {
            c.Save();
            c.Translate(corner % 2 == 0 ? board.Left : board.Right, corner < 2 ? board.Top : board.Bottom);
            c.Scale(corner % 2 == 0 ? 1 : -1, corner < 2 ? 1 : -1);
            CloudFitting(c, t);
            c.Restore();
        }
    }

    static void CloudFitting(SKCanvas c, Tokens t)
    {
        using var cloud = Trace(Fitting);
        c.Shape(cloud, Pen(t["ink"], 6));
        c.Shape(cloud, Down(-4, 56, t["gold.light"], t["gold"], Tint.Shade(t["gold"], -.11f)));
        c.Save();
        c.ClipPath(cloud, SKClipOperation.Intersect, true);
        c.Translate(-1.5f, -1.5f);
        c.Shape(cloud, Pen(t["gold.dark"], 4, .8f));
        c.Restore();
        c.Shape("M2 30 Q1 4 8 2 Q14 1 38 2", Pen(0xfff4c8, 1.6f, .9f));
        c.Disc(17, 17, 7.2f, Fill(t["ink"]));
        c.Disc(17, 17, 5, Fill(t["jade"]));
        c.Disc(15.3f, 15.3f, 1.6f, Fill(Tint.Shade(t["jade"], .32f)));
    }

    // The board that hangs over a window's upper edge, on a gold ribbon.
    static void Title(SKCanvas c, SKRect board, Tokens t)
    {
        uint ink = t["ink"], lacquer = t["lacquer"];
        for (int side = 0; side < 2; side++)
        {
            c.Save();
            if (side == 1)
                c.Scale(-1, 1, 210, 0);
            c.Shape(Ribbon, Pen(ink, 7));
            c.Shape(Ribbon, Down(18, 74, t["gold.light"], t["gold"], t["gold.dark"]));
            c.Restore();
        }
        c.Shadow(board, 20, t["shadow"], 5, .5f, 4);
        c.Round(board, 20, Fill(ink));
        var r = board.Inset(3.5f);
        c.Round(r, 17, Fill(t["gold.dark"]));
        r.Bottom -= 4;
        c.Round(r, 17, Down(r.Top, r.Bottom, t["gold.light"], t["gold"]));
        c.Round(r.Inset(6), 12, Fill(ink));
        r = r.Inset(8.5f);
        c.Round(r, 10, Down(r.Top, r.Bottom, Tint.Shade(lacquer, .075f), lacquer, Tint.Shade(lacquer, -.075f)));
        c.Round(new(r.Left + 4, r.Top + 3, r.Right - 4, r.Top + 16), 7, Fill(0xffb08a, .20f));
    }
}
