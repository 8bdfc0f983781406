using System.Globalization;
using System.Numerics;
using System.Text;

namespace Engine;

/// <summary>The markup tags: [RRGGBB] and [-], [u] and [/u], [url=...] and [/url]. Other brackets are plain text.</summary>
public static class Markup
{
    /// <summary>The placeholder character for an inline picture.</summary>
    internal const char Picture = '\ufffc';

    static readonly StringBuilder s_plain = new();
    static readonly Stack<uint?> s_colors = new();
    static readonly Stack<string?> s_links = new();

    static readonly Dictionary<uint, (Vector3 OnLight, Vector3 OnDark)> s_shades = [];

    enum Tag { None, Color, ColorEnd, Underline, UnderlineEnd, Link, LinkEnd }

    /// <summary>The plain text, without tags.</summary>
    public static string Strip(string text)
    {
        var plain = new StringBuilder(text.Length);
        for (int at = 0; at < text.Length; at++)
            if (TagAt(text, at, out int length, out _) != Tag.None)
                at += length - 1;
            else if (text[at] != CharacterRules.ZeroWidth)
                plain.Append(text[at]);
        return plain.ToString();
    }

    /// <summary>Escapes player-written text for use inside markup.</summary>
    public static string Literal(string text)
    {
        // An invisible character after the bracket keeps it from being read as a tag.
        string parted = text.Replace("[", "[" + CharacterRules.ZeroWidth, StringComparison.Ordinal);
        return parted.Length > 0 && MayContinueTag(parted[0]) ? CharacterRules.ZeroWidth + parted : parted;
    }

    /// <summary>Remaps a colour that many texts use: to one colour on light backgrounds, and to another on
    /// dark ones (see `Label.IsOnDark`).</summary>
    public static void Shade(string digits, Vector4 onLight, Vector4 onDark) =>
        s_shades[Convert.ToUInt32(digits, 16)] = (new(onLight.X, onLight.Y, onLight.Z), new(onDark.X, onDark.Y, onDark.Z));

    internal static Vector3 Shade(uint color, bool onDark) =>
        s_shades.TryGetValue(color, out var shades) ? onDark ? shades.OnDark : shades.OnLight
        : new Vector3(color >> 16, color >> 8 & 0xff, color & 0xff) / 255;

    static bool MayContinueTag(char c) => char.IsAsciiHexDigit(c) || c is '-' or 'u' or '/';

    /// <summary>Parses markup into plain text and style runs; pictures of the atlas replace their names.</summary>
    internal static string Read(string text, bool marked, Atlas? symbols, List<StyleRun> into)
    {
        into.Clear();
        if ((!marked || !text.Contains('[', StringComparison.Ordinal)) && symbols is null)
            return text;
        s_plain.Clear();
        s_colors.Clear();
        s_links.Clear();
        var look = new StyleRun(0);
        int underlines = 0;
        for (int at = 0; at < text.Length; at++)
        {
            var tag = marked ? TagAt(text, at, out int length, out var value) : NoTag(out length, out value);
            switch (tag)
            {
                case Tag.None:
                    if (symbols?.Starting(text.AsSpan(at)) is { } symbol)
                    {
                        Begin(look with { Symbol = symbol }, into);
                        s_plain.Append(Picture);
                        Begin(look, into);
                        at += symbol.Name.Length - 1;
                    }
                    else
                        s_plain.Append(text[at]);
                    continue;
                case Tag.Color:
                    s_colors.Push(look.Color);
                    look.Color = uint.Parse(value, NumberStyles.HexNumber, CultureInfo.InvariantCulture);
                    break;
                case Tag.ColorEnd:
                    if (s_colors.TryPop(out var before))
                        look.Color = before;
                    break;
                case Tag.Underline: underlines++; break;
                case Tag.UnderlineEnd: underlines = Math.Max(underlines - 1, 0); break;
                case Tag.Link:
                    s_links.Push(look.Link);
                    look.Link = value.ToString();
                    break;
                case Tag.LinkEnd:
                    if (s_links.TryPop(out string? outer))
                        look.Link = outer;
                    break;
            }
            look.Underlined = underlines > 0;
            Begin(look, into);
            at += length - 1;
        }
        return s_plain.ToString();
    }

    static void Begin(StyleRun look, List<StyleRun> into)
    {
        look.At = s_plain.Length;
        if (into.Count > 0 && into[^1].At == look.At)
            into.RemoveAt(into.Count - 1);
        into.Add(look);
    }

    static Tag NoTag(out int length, out ReadOnlySpan<char> value)
    {
        length = 0;
        value = default;
        return Tag.None;
    }

    static Tag TagAt(string text, int at, out int length, out ReadOnlySpan<char> value)
    {
        if (text[at] != '[' || text.IndexOf(']', at) is not (> 0 and var end))
            return NoTag(out length, out value);
        length = end - at + 1;
        value = text.AsSpan(at + 1, length - 2);
        switch (value)
        {
            case "-": return Tag.ColorEnd;
            case "u": return Tag.Underline;
            case "/u": return Tag.UnderlineEnd;
            case "/url": return Tag.LinkEnd;
        }
        if (value.StartsWith("url="))
        {
            value = value["url=".Length..];
            return Tag.Link;
        }
        return value.Length == 6 && !value.ContainsAnyExcept("0123456789abcdefABCDEF") ? Tag.Color : Tag.None;
    }
}
