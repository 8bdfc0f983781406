/*
 * Paints the world map in layers: tinted paper, hills, river and road as flat shapes, then the
 * props as one rendered 3D scene with shadows, and last the faded paper edges. The flat shapes and
 * the table of things both use the picture's pixels. Paint converts the pixels of a thing into
 * scene units, so that its feet meet the painted ground. Colours come from the tokens, apart from
 * those of the hills.
 */
using SkiaSharp;
using Willowgate.ContentBuilder.Art.Props;
using static Willowgate.ContentBuilder.Art.Brush;

namespace Willowgate.ContentBuilder.Art.Backdrops;

/// <summary>The scroll of the world: each map is a small landscape of its own props, on painted paper.</summary>
sealed class WorldMap(PropLibrary props, Tokens t)
{
    public const int Width = 1280, Height = 576;

    /// <summary>Pixels for a scene unit.</summary>
    const float Scale = 34;

    const string River = "M470 -10 Q400 110 452 220 Q520 340 400 410 Q300 460 -10 440";

    /// <summary>Whose feet stand on which pixels. The markers of the maps cover (240, 264), (610, 218), (1050, 192) and (830, 394).</summary>
    static readonly (string Name, float X, float Y, float Size)[] s_things =
    [
        // the town
        ("pagoda", 84, 212, 1.2f), ("wide_house", 196, 168, .85f), ("house", 318, 188, .85f), ("cherry", 140, 262, 1),
        ("house", 58, 318, .85f),
        ("cherry", 372, 262, .9f), ("shop", 356, 352, .85f), ("willow", 128, 396, 1), ("boat", 300, 446, 1),
        // the meadows
        ("willow", 520, 170, 1.25f), ("cottage", 640, 120, .8f), ("willow", 722, 196, 1.1f), ("haystack", 716, 278, 1),
        ("oak", 540, 322, 1),
        ("farmhouse", 590, 424, .8f), ("willow", 490, 424, 1), ("cart", 676, 414, .9f), ("pine", 790, 132, 1), ("pine", 824, 156, .9f),
        // the arena
        ("red_stands", 1050, 96, .95f), ("banner", 952, 170, 1.4f), ("banner", 1148, 170, 1.4f), ("tent", 1178, 250, 1.1f),
        ("drum", 936, 236, 1.3f),
        ("maple", 1222, 168, 1.1f), ("maple", 886, 212, 1),
        // the wastes
        ("crag", 1010, 424, 1.5f), ("crag", 1066, 404, 1.2f), ("dead_tree", 744, 470, 1.2f), ("ribs", 966, 476, 1.3f),
        ("dead_tree", 1096, 450, 1.1f),
        ("mesa", 1168, 400, 2), ("bones", 1086, 484, 1.5f), ("crag", 1226, 478, 1.6f), ("ruined_wall", 692, 494, .9f),
    ];

    static readonly (string Line, uint Colour)[] s_hills =
    [
        ("M-10 140 Q40 20 96 80 Q150 -18 214 74 Q262 30 320 104 Q380 60 430 140 Z", 0x9dbfae),
        ("M500 112 Q560 10 620 70 Q690 -34 770 64 Q830 24 900 112 Z", 0xa9c4a4),
        ("M880 104 Q940 14 1000 60 Q1080 -26 1160 58 Q1230 10 1290 90 V122 Z", 0xd3b48c),
    ];

    public void Paint(SKCanvas c)
    {
        var all = new SKRect(0, 0, Width, Height);
        // Outlines take a mix of the text and leather colours, so they match the paper.
        uint ink = Tint.Mix(t["text"], t["leather"], .35f);
        c.DrawRect(all, Fill(t["letter"]));
        foreach (var (x, y, radius, colour) in new[]
            { (230f, 280f, 380f, t["green"]), (620, 240, 340, t["green"]), (1070, 180, 300, t["orange"]), (930, 450, 330, t["stone"]) })
            c.DrawRect(all, Glow(x, y, radius, colour, .62f));
        foreach (var (line, colour) in s_hills)
        {
            // The fill fades out between 20 and 116, so a hill has no visible lower edge.
            c.Shape(line, Across(new(0, 20), new(0, 116), (0, Hex(colour)), (1, Hex(colour, 0))));
            using var hill = Trace(line);
            c.Save();
            // The outlines close along a base between 112 and 140; cutting at 104 hides that line.
            c.ClipRect(new(0, 0, Width, 104));
            c.Shape(hill, Pen(ink, 2.5f, .55f));
            c.Restore();
        }
        // Three strokes on one path: 35 wide in ink leaves a bank of 2.5 on both sides of the 30
        // wide water, and a darker streak of 12 runs down the middle.
        c.Shape(River, Pen(ink, 35, .7f));
        c.Shape(River, Pen(t["glass"], 30));
        c.Shape(River, Pen(Tint.Shade(t["glass"], -.12f), 12, .45f));
        var road = Pen(t["leather"], 6, .85f);
        road.PathEffect = SKPathEffect.CreateDash([11, 14], 0);
        // The road runs through the four marker positions noted at s_things; if a marker moves,
        // these numbers must follow.
        c.Shape("M240 264 Q420 320 610 218 Q840 270 1050 192 M610 218 Q660 360 830 394", road);

        var stage = new Rasterizer(Width, Height, Scale, Vector3.Zero, PropLibrary.Pitch) { Outline = .045f };
        foreach (var (name, x, y, size) in s_things)
            stage.Put(props.Shape(name, 0), Matrix4x4.CreateScale(size)
                * Matrix4x4.CreateTranslation((x - Width / 2) / Scale, 0, (y - Height / 2) / Scale / PropLibrary.Foreshortening));
        // Shadows are taken once the whole table is in the stage and are drawn first, so that they
        // lie under the things.
        using (var shadows = stage.Shadows(new(.4f, -.9f, -.05f)))
        using (var tint = new SKPaint { ColorFilter = SKColorFilter.CreateBlendMode(Hex(t["text"], .3f), SKBlendMode.SrcIn) })
            c.DrawBitmap(shadows, 0, 0, SKSamplingOptions.Default, tint);
        using var things = stage.Draw();
        c.DrawBitmap(things, 0, 0, SKSamplingOptions.Default);

        // The paper's edges stay bare: the hint stands on the lower one.
        uint paper = t["parchment"];
        // The lower edge is clear at 490, nine tenths paper at about 543 and plain paper at 576.
        c.DrawRect(all, Across(new(0, 490), new(0, Height), (0, Hex(paper, 0)), (.62f, Hex(paper, .9f)), (1, Hex(paper))));
        c.DrawRect(new(0, 0, Width, 40), Across(new(0, 0), new(0, 40), (0, Hex(paper, .8f)), (1, Hex(paper, 0))));
    }
}
