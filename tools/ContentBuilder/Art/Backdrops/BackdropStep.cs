/*
 * Paints the login, village, night, podium and world pictures and the two emblems, and writes them
 * below `pictures/`. Make collects the files the painters depend on and hands them to Build.Once
 * together with the painting itself. The local Paint gives a painter a scaled canvas, then encodes
 * and writes the result. Login composes its picture from Night and Terrace, with a pagoda rendered
 * by Tower in between.
 */
using SkiaSharp;
using Willowgate.ContentBuilder.Art.Props;
using static Willowgate.ContentBuilder.Art.Brush;

namespace Willowgate.ContentBuilder.Art.Backdrops;

/// <summary>Pictures that fill a screen or the back of a window.</summary>
static class BackdropStep
{
    public static void Make(Build build, string words)
    {
        string art = Path.Combine(build.Source, "art"), meadow = Path.Combine(art, "lands", "meadow.txt"), night = Path.Combine(art, "lands", "night.txt");
        string people = Path.Combine(art, "figures", "people"), list = Path.Combine(art, "figures", "colours.txt");
        string court = Path.Combine(art, "places", "village.txt");
        var props = new PropLibrary(Path.Combine(art, "props"), words, Village.Scale);
        // Only the three careers stand on the terrace: a new NPC does not cause a repaint.
        string[] careers = ["warrior_*", "mage_*", "taoist_*"];
        var figures = careers.SelectMany(career => Directory.GetFiles(people, career)).SelectMany(file => new Recipe(file).Files);
        // A file that a painter reads must be listed here, or a change to it would not cause a
        // repaint.
        build.Once("art/backdrops", [.. props.Files, list, meadow, night, court, .. figures], () =>
        {
            var tokens = Tokens.Read(words);
            var village = new Village(Path.GetDirectoryName(court)!, props);
            Paint("login.jpg", 1920, 1080, 1, c => Login(c, props, new(props, people, new(list, tokens))));
            Paint("village.jpg", 1920, 1080, 1, c => village.Paint(c, new(meadow, tokens)));
            Paint("night.jpg", 1920, 1080, 1, c => village.Paint(c, new(night, tokens)));
            // At scale 2 the painter still works in 464 by 600 units, while the file has 928 by
            // 1200 pixels.
            Paint("podium.jpg", Podium.Width, Podium.Height, 2, Podium.Paint);
            Paint("world.jpg", WorldMap.Width, WorldMap.Height, 1, new WorldMap(props, tokens).Paint);
            Paint("emblem.png", Emblem.Width, Emblem.Height, 1, c => Emblem.Paint(c, tokens));
            Paint("window_icon.png", Emblem.IconSize, Emblem.IconSize, 1, c => Emblem.PaintIcon(c, tokens));
        }, "Art", "Art/Backdrops", "Art/Figures", "Art/Ground", "Art/Props");

        void Paint(string name, int width, int height, int scale, Action<SKCanvas> paint)
        {
            using var surface = SKSurface.Create(new SKImageInfo(width * scale, height * scale, SKColorType.Rgba8888, SKAlphaType.Premul));
            surface.Canvas.Scale(scale);
            paint(surface.Canvas);
            using var picture = surface.Snapshot();
            // The file name's ending picks the format. JPEG has no transparency, so a picture with
            // a clear background, such as the emblem, needs a name in `.png`.
            using var data = picture.Encode(name.EndsWith(".png", StringComparison.Ordinal) ? SKEncodedImageFormat.Png : SKEncodedImageFormat.Jpeg, 92);
            build.Write("pictures/" + name, data.AsSpan());
        }
    }

    static void Login(SKCanvas c, PropLibrary props, Terrace terrace)
    {
        var night = new Night(c);
        night.Sky();
        using (var tower = Tower(props))
            night.Land(tower);
        night.Lanterns();
        // This must come before the glows below: painting the terrace is what fills Lamps and sets
        // Staff.
        terrace.Paint(c);
        foreach (var lamp in terrace.Lamps)
        {
            night.Light(lamp.X, lamp.Y, 260, 0xff8a3a, .42f);
            night.Light(lamp.X, lamp.Y, 80, 0xffb860, .42f);
            c.Save();
            // The glow becomes a pool of light on the floor: moved to the lamp first and then
            // flattened, its radius of 330 is about 73 pixels high.
            c.Translate(lamp.X, 905);
            c.Scale(1, .22f);
            night.Light(0, 0, 330, 0xff9a4a, .42f);
            c.Restore();
        }
        night.Light(terrace.Staff.X, terrace.Staff.Y, 120, 0x3f9cff, .62f);
        night.Light(terrace.Staff.X, terrace.Staff.Y, 34, 0xa0e0ff, .5f);
        night.Mist(1040, 60, 0xc8ccf4, .16f, 9);
        night.Willow(-30, -20, 11, 3, 330);
        night.Willow(1690, -20, 8, 8, 190);
        c.DrawRect(0, 880, 1920, 200, Across(new(0, 880), new(0, 1080), (0, Hex(0x0f1030, 0)), (1, Hex(0x0f1030, .72f))));
    }

    static SKBitmap Tower(PropLibrary props)
    {
        // 728 / 4.6 pixels per unit make the picture 4.6 units high. It has twice the width and
        // height at which Night.Land draws it, 273 by 364, so keep the proportions equal when
        // changing either.
        var stage = new Rasterizer(546, 728, 728 / 4.6f, new(0, 1.85f, 0), 8, 24)
        {
            Outline = .018f,
            Light = Art.Light.Day with { Colour = new(.46f, .50f, .80f), Shade = new(.5f, .5f, .74f) },
        };
        stage.Put(props.Shape("pagoda", 0), Matrix4x4.Identity);
        return stage.Draw();
    }
}
