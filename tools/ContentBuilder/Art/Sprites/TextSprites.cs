using SkiaSharp;
using static Willowgate.ContentBuilder.Art.Brush;

namespace Willowgate.ContentBuilder.Art;

/// <summary>Words as pictures, for the places where the game asks for a picture and not for a text.</summary>
static class TextSprites
{
    static readonly string[] s_body = ["Noto Sans CJK SC", "Microsoft YaHei", "PingFang SC"];
    static readonly string[] s_title = ["Noto Serif CJK SC", "Source Han Serif SC", "STSong", "SimSun"];

    /// <summary>Of the fonts that it finds on this machine. Without a Chinese one the words stay blank.</summary>
    public static string[] Families => [Find(s_body)?.FamilyName ?? "", Find(s_title)?.FamilyName ?? ""];

    /// <summary>A heading in gold, as on the title board of a window.</summary>
    public static void Heading(Sheet sheet, string name, string text, Tokens t)
    {
        using var font = Font(s_title, 38);
        float width = font.MeasureText(text);
        sheet.Paint(name, MathF.Ceiling(width + 12), 52, (c, _) =>
        {
            Write(c, text, 6, 40, font, Pen(t["title.edge"], 6));
            Write(c, text, 6, 40, font, Down(8, 42, t["title.top"], t["title.low"]));
        });
    }

    /// <summary>Small text on a tile of one colour: the channel of a line, the state of a server.</summary>
    public static void Tag(Sheet sheet, string name, string text, uint colour, Tokens t)
    {
        using var font = Font(s_body, 20);
        float width = font.MeasureText(text);
        sheet.Paint(name, MathF.Ceiling(width + 16), 30, (c, r) =>
        {
            c.Round(r.Inset(1), 8, Fill(t["ink"]));
            c.Round(r.Inset(2.5f), 6.5f, Down(0, 30, Tint.Shade(colour, .04f), Tint.Shade(colour, -.10f)));
            Write(c, text, 8, 22, font, Pen(Tint.Shade(colour, -.28f), 3.5f, .8f));
            Write(c, text, 8, 22, font, Fill(t["cream"]));
        });
    }

    /// <summary>One large character on enamel, in a gold ring.</summary>
    public static void Emblem(Sheet sheet, string name, string sign, uint colour, Tokens t)
    {
        using var font = Font(s_title, 66);
        float left = 60 - font.MeasureText(sign) / 2;
        sheet.Paint(name, 120, 120, (c, _) =>
        {
            c.Disc(61, 64, 54, Fill(t["shadow"], .35f));
            c.Disc(60, 59, 55, Fill(t["ink"]));
            c.Disc(60, 59, 51, Down(8, 110, t["gold.light"], t["gold"], t["gold.dark"]));
            c.Disc(60, 59, 42, Fill(t["ink"], .85f));
            c.Disc(60, 59, 40, Down(19, 99, Tint.Shade(colour, .06f), Tint.Shade(colour, -.16f)));
            c.Disc(60, 59, 36, Pen(t["cream"], 1.5f, .45f));
            Write(c, sign, left, 83, font, Pen(Tint.Shade(colour, -.38f), 8));
            Write(c, sign, left, 83, font, Down(28, 92, Brush.White, t["title.top"]));
        });
    }

    static void Write(SKCanvas c, string text, float x, float y, SKFont font, SKPaint paint)
    {
        c.DrawText(text, x, y, SKTextAlign.Left, font, paint);
        paint.Dispose();
    }

    static SKFont Font(string[] families, float size) =>
        new(Find(families), size) { Edging = SKFontEdging.Antialias, Subpixel = true, Hinting = SKFontHinting.None };

    static SKTypeface? Find(string[] families) =>
        families.Select(family => SKTypeface.FromFamilyName(family, SKFontStyle.Bold))
            .Zip(families).FirstOrDefault(pair => pair.First.FamilyName == pair.Second).First
        ?? SKFontManager.Default.MatchCharacter(null, SKFontStyle.Bold, null, '中');
}
