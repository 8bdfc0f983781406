using System.Text;
using SkiaSharp;

namespace Engine;

/// <summary>Glyphs from the fonts of this machine. Characters that the face's font lacks fall back to the other fonts.</summary>
sealed class FontGlyphs : IGlyphs
{
    const int CharactersOfOneUnit = 0x10000;

    readonly List<Font> _fonts = [];
    readonly HarfBuzzSharp.Buffer _buffer = new();
    readonly FaceFonts[] _faces;

    /// <summary>The font of a face, its baseline, and which font has which character (one more than
    /// its number; 0 = not yet asked).</summary>
    sealed record FaceFonts(byte Main, float Baseline, byte[] Known);

    FontGlyphs(SKTypeface body, SKTypeface title) => _faces = [Add(body), Add(title)];

    /// <summary>The glyphs of this machine's fonts; placeholder metrics when it has none.</summary>
    public static IGlyphs Find() =>
        Fonts.Find(Face.Body) is { } body ? new FontGlyphs(body, Fonts.Find(Face.Title) ?? body) : new PlainGlyphs();

    FaceFonts Add(SKTypeface typeface)
    {
        byte main = NumberOf(typeface);
        return new(main, 0.5f + _fonts[main].Middle, new byte[CharactersOfOneUnit]);
    }

    byte NumberOf(SKTypeface typeface)
    {
        int known =
            _fonts.FindIndex(font => font.Typeface.FamilyName == typeface.FamilyName && font.Typeface.FontWeight == typeface.FontWeight);
        if (known >= 0)
            return (byte)known;
        _fonts.Add(new(typeface));
        return (byte)(_fonts.Count - 1);
    }

    public float Baseline(Face face) => _faces[(int)face].Baseline;

    public void Shape(ReadOnlySpan<char> text, Face face, List<Glyph> into)
    {
        var fonts = _faces[(int)face];
        int start = 0;
        while (start < text.Length)
        {
            byte font = FontOf(text, start, fonts, out int end);
            while (end < text.Length && FontOf(text, end, fonts, out int next) == font)
                end = next;
            _fonts[font].Shape(_buffer, text, start, end - start, font, into);
            start = end;
        }
    }

    byte FontOf(ReadOnlySpan<char> text, int at, FaceFonts fonts, out int next)
    {
        Rune.DecodeFromUtf16(text[at..], out var rune, out int length);
        next = at + length;
        if (!rune.IsBmp)
            return Seek(rune.Value, fonts.Main);
        ref byte known = ref fonts.Known[rune.Value];
        if (known == 0)
            known = (byte)(Seek(rune.Value, fonts.Main) + 1);
        return (byte)(known - 1);
    }

    byte Seek(int character, byte main)
    {
        if (character <= ' ' || character == CharacterRules.ZeroWidth || _fonts[main].Has(character))
            return main;
        for (int i = 0; i < _fonts.Count; i++)
            if (_fonts[i].Has(character))
                return (byte)i;
        return _fonts.Count < byte.MaxValue - 1 && Fonts.For(character) is { } other ? NumberOf(other) : main;
    }

    public GlyphBox Draw(GlyphForm form, ref byte[] cover) => _fonts[form.Font].Draw(form, ref cover);
}
