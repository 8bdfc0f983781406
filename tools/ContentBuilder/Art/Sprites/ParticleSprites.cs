using SkiaSharp;
using static Willowgate.ContentBuilder.Art.Brush;

namespace Willowgate.ContentBuilder.Art;

/// <summary>Particle textures. All but the talisman are painted white: the particles give them their colour.</summary>
static class ParticleSprites
{
    public static void Paint(Sheet sheet, Tokens t)
    {
        uint ink = t["ink"];
        sheet.Paint("glow", 64, 64, (c, r) => c.DrawRect(r, Glow(32, 32, 31, White, 1)));
        sheet.Paint("spark", 64, 64, (c, _) =>
        {
            c.Disc(32, 32, 14, Glow(32, 32, 14, White, .7f));
            c.Shape("M32 2 Q33.5 30.5 62 32 Q33.5 33.5 32 62 Q30.5 33.5 2 32 Q30.5 30.5 32 2 Z", Fill(White));
        });
        sheet.Paint("streak", 96, 16, (c, r) =>
        {
            c.Scale(1, 1 / 6f);
            c.DrawRect(new(0, 0, 96, 96), Glow(48, 48, 47, White, 1));
        });
        Crescent(sheet, "crescent", "M-104 30 Q-80 -98 22 -98 Q104 -90 106 34 Q84 -50 20 -58 Q-56 -60 -104 30 Z");
        // Lies on a crescent of the same size, in a paler colour.
        Crescent(sheet, "crescent.core", "M-84 0 Q-58 -88 24 -88 Q94 -80 102 14 Q78 -62 20 -69 Q-44 -70 -84 0 Z");
        sheet.Paint("ring", 96, 96, (c, _) =>
        {
            c.Disc(48, 48, 38, Pen(White, 10, .5f).Soft(4));
            c.Disc(48, 48, 38, Pen(White, 3.5f));
        });
        sheet.Paint("portal", 192, 192, (c, _) =>
        {
            const string Arch = "M50 182 Q40 120 42 76 Q46 14 96 12 Q146 14 150 76 Q152 120 142 182";
            c.Shape(Arch, Around(new(96, 104), 96, (0, Hex(White, .1f)), (1, Hex(White, .6f))));
            c.Shape(Arch, Pen(White, 12, .7f).Soft(4));
            c.Shape(Arch, Pen(White, 5));
            c.Shape("M96 104 Q110 98 102 82 Q88 68 76 90 Q68 126 98 134 Q128 132 126 90 Q120 46 88 48", Pen(White, 3.5f, .7f).Soft(1));
        });
        sheet.Paint("rays", 128, 128, (c, _) =>
        {
            c.Translate(64, 64);
            for (int i = 0; i < 12; i++)
            {
                float half = i % 3 == 0 ? 5 : i % 3 == 1 ? 2.5f : 3.5f, far = i % 2 == 0 ? 62 : 48;
                c.Shape(FormattableString.Invariant($"M0 -6 L{half} -{far} H-{half} Z"),
                    Around(new(0, 0), far, (0, Hex(White)), (.3f, Hex(White, .8f)), (1, Hex(White, 0))));
                c.RotateDegrees(30);
            }
        });
        sheet.Paint("star", 64, 64, (c, _) =>
        {
            const string Star = "M32 4 L39.5 22.5 L59 24 L44 37 L49 56 L32 45.5 L15 56 L20 37 L5 24 L24.5 22.5 Z";
            c.Scale(.86f, .86f, 32, 32);
            c.Shape(Star, Pen(White, 6, .5f).Soft(3));
            c.Shape(Star, Fill(White));
        });
        sheet.Paint("heart", 64, 64, (c, _) =>
        {
            const string Heart = "M32 57 Q4 36 6 21 Q8 8 19 8 Q28 8 32 17 Q36 8 45 8 Q56 8 58 21 Q60 36 32 57 Z";
            c.Shape(Heart, Pen(ink, 4, .7f));
            c.Shape(Heart, Fill(White));
        });
        sheet.Paint("puff", 64, 64, (c, _) =>
        {
            foreach (var (x, y, r) in new[] { (24f, 38f, 17f), (40f, 40f, 16f), (31f, 25f, 17f), (44f, 27f, 12f), (18f, 26f, 11f) })
                c.Disc(x, y, r, Fill(Tint.Mix(White, ink, .10f)));
            foreach (var (x, y, r) in new[] { (22f, 34f, 14f), (38f, 36f, 13f), (29f, 22f, 14f), (43f, 24f, 9f) })
                c.Disc(x, y, r, Fill(White));
        });
        sheet.Paint("leaf", 32, 32, (c, _) =>
        {
            c.Shape("M4 20 Q12 4 28 10 Q22 28 4 20 Z", Pen(Tint.Mix(White, ink, .45f), 2.4f, .55f));
            c.Shape("M4 20 Q12 4 28 10 Q22 28 4 20 Z", Fill(White));
        });
        sheet.Paint("shard", 32, 48, (c, _) =>
        {
            c.Shape("M16 2 L27 20 L18 46 L5 24 Z", Pen(Tint.Mix(White, ink, .6f), 3));
            c.Shape("M16 2 L27 20 L18 46 L5 24 Z", Fill(Tint.Mix(White, ink, .18f)));
            c.Shape("M16 2 L18 46 L5 24 Z", Fill(White));
        });
        sheet.Paint("bone", 64, 32, (c, _) =>
        {
            const string Bone = "M16 12 Q11 3 6 9 Q1 13 7 16 Q1 19 6 24 Q11 29 16 20 L48 20 Q53 29 58 24 Q63 19 57 16 Q63 13 58 9 Q53 3 48 12 Z";
            c.Shape(Bone, Pen(ink, 4));
            c.Shape(Bone, Fill(White));
        });
        sheet.Paint("talisman", 40, 56, (c, _) =>
        {
            var paper = new SKRect(7, 4, 33, 52);
            c.Round(paper, 2, Pen(ink, 5));
            c.Round(paper, 2, Fill(t["yellow"]));
            c.Shape("M12 10 H28 M20 10 V20 M14 17 H26 M13 25 Q28 24 26 31 Q25 35 15 34 Q13 43 27 43", Pen(t["red"], 3));
        });
        Circles(sheet, t);
        SkillSprites.Paint(sheet, t);
    }

    static void Crescent(Sheet sheet, string name, string shape) => sheet.Paint(name, 128, 96, (c, _) =>
    {
        c.Translate(64, 68);
        c.Scale(.58f);
        c.Shape(shape, Across(new(-104, 20), new(96, -30), (0, Hex(White, 0)), (.42f, Hex(White, .8f)), (1, Hex(White))));
    });

    // These lie on the ground, under the feet of a figure.
    static void Circles(Sheet sheet, Tokens t)
    {
        uint ink = t["ink"];
        sheet.Paint("circle", 192, 192, (c, _) =>
        {
            c.Translate(96, 96);
            c.Scale(96 / 256f);
            c.Disc(0, 0, 250, Glow(0, 0, 250, White, .4f));
            c.Disc(0, 0, 232, Pen(White, 7));
            c.Disc(0, 0, 196, Pen(White, 4, .9f));
            c.Disc(0, 0, 118, Pen(White, 4, .9f));
            c.Shape("M196 0 L0 196 L-196 0 L0 -196 Z M138.6 138.6 H-138.6 V-138.6 H138.6 Z", Pen(White, 4, .9f));
            for (int i = 0; i < 24; i++)
            {
                c.DrawRect(new(-3, -224, 3, i % 3 == 0 ? -204 : -214), Fill(White));
                c.RotateDegrees(15);
            }
        });
        Under("mine", false);
        Under("target", true);

        void Under(string name, bool arrows) => sheet.Paint(name, 128, 128, (c, _) =>
        {
            c.Translate(64, 64);
            c.Scale(.25f);
            c.Disc(0, 0, 214, Around(new(0, 0), 214, (0, Hex(White, 0)), (1, Hex(White, .26f))));
            c.Disc(0, 0, 212, Pen(ink, 18, .45f));
            c.Disc(0, 0, 212, Pen(White, 11, .95f));
            for (int i = 0; arrows && i < 4; i++)
            {
                c.RotateDegrees(i == 0 ? 45 : 90);
                c.Shape("M186 0 L240 -28 L240 28 Z", Pen(ink, 16, .45f));
                c.Shape("M186 0 L240 -28 L240 28 Z", Fill(White));
            }
        });
    }
}
