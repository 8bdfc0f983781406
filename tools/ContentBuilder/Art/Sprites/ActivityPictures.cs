using SkiaSharp;
using static Willowgate.ContentBuilder.Art.Brush;

namespace Willowgate.ContentBuilder.Art;

/// <summary>The large pictures of activities: the banners of `content/art/banners.txt`, the wheel with its arrow, and the bowl.</summary>
static class ActivityPictures
{
    const int Scale = 2, BannerWidth = 1080, BannerHeight = 160, WheelSize = 560, Slots = 10;

    public static void Make(Build build, string[] tokenFiles, string[] iconLists)
    {
        string banners = Path.Combine(build.Source, "art", "banners.txt");
        build.Once("art/activities", [banners, .. tokenFiles, .. iconLists], () =>
        {
            var tokens = Tokens.Read(tokenFiles);
            var icons = new Icons(iconLists, tokens);
            foreach (var line in FeatureFiles.Lines([banners]))
                if (line.Text.Split(' ') is [var name, var colour, .. var shown] && shown.Length == 3 && shown.All(icons.Names.Contains))
                    Write(name, BannerWidth, BannerHeight, c => Banner(c, tokens, tokens[colour], icons, shown));
                else
                    throw new FormatException($"{line.Place}: a banner is a name, a colour and three icons");
            Write("wheel", WheelSize, WheelSize, c => Wheel(c, tokens));
            Write("wheel_arrow", 240, 240, c => Arrow(c, tokens));
            Write("bowl", 440, 440, c =>
            {
                c.Disc(220, 220, 220, Glow(220, 220, 220, tokens["gold"], .9f));
                icons.Paint(c, "bowl", new(50, 50, 390, 390));
            });
        }, "Art", "Art/Sprites");

        void Write(string name, int width, int height, Action<SKCanvas> paint)
        {
            using var surface = SKSurface.Create(new SKImageInfo(width * Scale, height * Scale, SKColorType.Rgba8888, SKAlphaType.Premul));
            surface.Canvas.Scale(Scale);
            paint(surface.Canvas);
            using var picture = surface.Snapshot();
            using var data = picture.Encode(SKEncodedImageFormat.Png, 100);
            build.Write($"pictures/{name}.png", data.AsSpan());
        }
    }

    /// <summary>Dark at the left, where the texts stand; rays and icons at the right.</summary>
    static void Banner(SKCanvas c, Tokens tokens, uint colour, Icons icons, string[] shown)
    {
        const float X = 940, Y = 84, Corner = 18;
        SKRect box = new(0, 0, BannerWidth, BannerHeight);
        c.Within(box, Corner, () =>
        {
            c.Round(box, 0, Across(new(0, 0), new(BannerWidth, 0), (0, Hex(Tint.Mix(colour, tokens["ink"], .62f))), (1, Hex(colour))));
            for (int ray = 0; ray < 18; ray++)
            {
                c.Save();
                c.Translate(X, Y);
                c.RotateDegrees(ray * 20);
                c.Shape("M0 0 L520 -44 L520 44 Z", Glow(0, 0, 520, tokens["gold.light"], .24f));
                c.Restore();
            }
            c.Disc(X, Y, 170, Glow(X, Y, 170, tokens["gold.light"], .6f));
            icons.Paint(c, shown[0], SKRect.Create(X - 126, Y - 32, 92, 92));
            icons.Paint(c, shown[1], SKRect.Create(X + 34, Y - 32, 92, 92));
            icons.Paint(c, shown[2], SKRect.Create(X - 68, Y - 72, 136, 136));
        });
        c.Round(box.Inset(1.5f), Corner, Pen(tokens["gold"], 3));
    }

    /// <summary>The first slot lies at the top.</summary>
    static void Wheel(SKCanvas c, Tokens tokens)
    {
        const float Radius = WheelSize / 2f, Face = Radius - 30, Turn = 360f / Slots;
        c.Translate(Radius, Radius);
        c.Disc(0, 0, Radius - 2, Down(-Radius, Radius, tokens["gold.light"], tokens["gold.dark"]));
        c.Disc(0, 0, Radius - 7, Down(-Radius, Radius, tokens["danger"], tokens["lacquer"]));
        for (int slot = 0; slot < Slots; slot++)
        {
            using var paint = Fill(tokens[slot % 2 == 0 ? "paper" : "pale"]);
            c.DrawArc(new(-Face, -Face, Face, Face), -90 - Turn / 2, Turn, true, paint);
            c.RotateDegrees(Turn);
        }
        c.Disc(0, 0, Face, Pen(tokens["gold"], 5));
        for (int lamp = 0; lamp < 2 * Slots; lamp++)
        {
            c.Disc(0, 18 - Radius, 14, Glow(0, 18 - Radius, 14, tokens["gold.light"], .8f));
            c.Disc(0, 18 - Radius, 5, Fill(tokens["cream"]));
            c.RotateDegrees(Turn / 2);
        }
    }

    /// <summary>It points up, and turns about the middle of the picture.</summary>
    static void Arrow(SKCanvas c, Tokens tokens)
    {
        const string Needle = "M0 -116 L30 -40 L-30 -40 Z";
        c.Translate(120, 120);
        c.Disc(0, 0, 62, Fill(tokens["shadow"], .35f).Soft(6));
        c.Shape(Needle, Pen(tokens["gold.dark"], 6));
        c.Shape(Needle, Down(-116, -40, tokens["gold.light"], tokens["gold"]));
        c.Disc(0, 0, 56, Down(-56, 56, tokens["gold.light"], tokens["gold.dark"]));
        c.Disc(0, 0, 47, Down(-47, 47, tokens["danger"], tokens["lacquer"]));
        c.Disc(0, 0, 16, Down(-16, 16, tokens["gold.light"], tokens["gold"]));
    }
}
