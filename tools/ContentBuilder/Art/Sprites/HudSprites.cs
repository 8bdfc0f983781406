using SkiaSharp;
using static Willowgate.ContentBuilder.Art.Brush;

namespace Willowgate.ContentBuilder.Art;

/// <summary>Sprites of the main screen: the joystick, cooldowns, the minimap's arrow, marks over heads.</summary>
static class HudSprites
{
    public static void Paint(Sheet sheet, Tokens t)
    {
        uint ink = t["ink"], cream = t["cream"];
        sheet.Paint("stick.ground", 260, 260, (c, _) =>
        {
            c.Translate(130, 130);
            c.Disc(0, 0, 128, Fill(ink, .30f));
            c.Disc(0, 0, 124, Pen(cream, 3, .55f));
            c.Disc(0, 0, 84, Pen(cream, 2, .25f));
            for (int side = 0; side < 4; side++)
            {
                c.Shape("M0 -112 L13 -95 H-13 Z", Fill(cream, .6f));
                c.RotateDegrees(90);
            }
        });
        // Lies over the ground's own arrow while the stick points there.
        sheet.Paint("stick.arrow", 28, 20, (c, _) => c.Shape("M14 1 L27 18 H1 Z", Fill(cream)));
        sheet.Paint("stick", 112, 112, (c, _) =>
        {
            c.Disc(56, 59, 52, Fill(ink, .35f));
            c.Disc(56, 56, 52, Fill(ink));
            c.Disc(56, 56, 49, Down(0, 112, t["gold.light"], t["gold"], t["gold.dark"]));
            c.Disc(56, 56, 44, Down(12, 100, cream, Tint.Mix(t["well"], t["line"], .25f)));
            c.Disc(56, 56, 26, Pen(t["gold.dark"], 3, .7f));
        });
        sheet.Paint("wait", 96, 96, (c, _) => c.Disc(48, 48, 48, Fill(White)));
        sheet.Paint("hand", 36, 40, (c, _) =>
        {
            const string Hand = "M18 5 L29 32 L18 25 L7 32 Z";
            c.Shape(Hand, Pen(ink, 5));
            c.Shape(Hand, Fill(White));
        });
        sheet.Paint("key", 28, 28, Edges.All(10), (c, r) =>
        {
            c.Round(r, 8, Fill(ink, .9f));
            c.Round(r.Inset(2), 6, Fill(Tint.Shade(t["tip"], .05f), .92f));
            c.Round(r.Inset(2.6f), 5.5f, Pen(t["gold"], 1.2f, .5f));
        });
        sheet.Paint("track", 64, 18, new(4, 0, 4, 0), (c, r) =>
        {
            c.DrawRect(r, Fill(ink, .92f));
            c.DrawRect(new(0, 0, 64, 1.5f), Fill(t["gold"], .8f));
        });
        sheet.Paint("track.fill", 64, 12, new(4, 0, 4, 0), (c, r) =>
        {
            c.DrawRect(r, Down(0, 12, Tint.Shade(t["exp"], .13f), t["exp"], Tint.Shade(t["exp"], -.18f)));
            c.DrawRect(new(0, 1, 64, 4), Fill(White, .35f));
        });
        sheet.Paint("battery", 40, 22, (c, _) =>
        {
            const string Case = "M3 3 H33 V8 H37 V14 H33 V19 H3 Z";
            c.Shape(Case, Pen(ink, 5));
            c.Shape(Case, Fill(ink));
            c.Shape(Case, Pen(cream, 1.6f));
        });
        // Stretched over the whole screen and tinted: clear in the middle.
        sheet.Paint("danger.edge", 128, 128, (c, r) =>
        {
            using var fade = SKShader.CreateRadialGradient(new(64, 64), 90, [SKColors.White.WithAlpha(0), SKColors.White], [0.55f, 1], SKShaderTileMode.Clamp);
            using var paint = new SKPaint { Shader = fade };
            c.DrawRect(r, paint);
        });
        sheet.Paint("roller", 44, 96, new(0, 36, 0, 36), (c, _) =>
        {
            c.Round(new(10, 1, 34, 95), 10, Fill(ink));
            c.Round(new(12.5f, 3.5f, 31.5f, 92.5f), 8, Fill(t["brass"]));
            c.Round(new(1, 16, 43, 80), 8, Fill(ink));
            c.Round(new(3.5f, 18.5f, 40.5f, 77.5f), 6, Fill(t["lacquer"]));
            c.DrawRect(new(10, 22, 16, 74), Fill(White, .2f));
        });
        Mark("task.new", "M27.5 9 L28.5 9 L28 32 Z M28 43 V43.5", t["gold"]);
        Mark("task.done", "M18 17 Q18 8 27.5 8 Q37 8 37 16.5 Q37 22 31 25.5 Q27.5 28 27.5 33 M27.5 43 V43.5", t["gold"]);
        Mark("task.open", "M18 17 Q18 8 27.5 8 Q37 8 37 16.5 Q37 22 31 25.5 Q27.5 28 27.5 33 M27.5 43 V43.5", t["off"]);

        // An overhead mark: thick outlined strokes, in a glow of their colour.
        void Mark(string name, string strokes, uint colour) => sheet.Paint(name, 56, 56, (c, r) =>
        {
            c.DrawRect(r, Glow(28, 26, 27, Tint.Shade(colour, .08f), .6f));
            c.Shape(strokes, Pen(ink, 14));
            var light = Down(6, 52, Tint.Shade(colour, .12f), colour);
            light.Style = SKPaintStyle.Stroke;
            light.StrokeWidth = 7.5f;
            light.StrokeCap = SKStrokeCap.Round;
            light.StrokeJoin = SKStrokeJoin.Round;
            c.Shape(strokes, light);
        });
    }
}
