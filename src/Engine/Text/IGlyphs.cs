namespace Engine;

/// <summary>Shapes and rasterises glyphs. Metrics are fractions of the font size, so a shaped text serves every size.</summary>
interface IGlyphs
{
    /// <summary>From the top of a line to the baseline.</summary>
    float Baseline(Face face);

    /// <summary>Appends the glyphs of a text in order.</summary>
    void Shape(ReadOnlySpan<char> text, Face face, List<Glyph> into);

    /// <summary>Rasterises one glyph as one byte of coverage per pixel. The array grows as needed.</summary>
    GlyphBox Draw(GlyphForm form, ref byte[] cover);
}

/// <summary>A shaped glyph: font, glyph id, index of its character, advance and offset.</summary>
readonly record struct Glyph(byte Font, ushort Number, int At, float Advance, float X, float Y);

/// <summary>The pixel box of a rasterised glyph, relative to the pen on the baseline.</summary>
readonly record struct GlyphBox(short Left, short Top, short Width, short Height);

/// <summary>A glyph at one size, with or without outline. Sizes are kept in quarter pixels, to limit the number of variants.</summary>
readonly record struct GlyphForm
{
    public const float Steps = 4;
    const int LargestSize = 1023, WidestOutline = 255;

    public GlyphForm(byte font, ushort number, float size, float outline, int shift, bool pale)
    {
        ulong quarters = (ulong)Math.Clamp((int)(size * Steps + 0.5f), 1, LargestSize);
        ulong edge = (ulong)Math.Clamp((int)(outline * Steps + 0.5f), outline > 0 ? 1 : 0, WidestOutline);
        Key = font | (ulong)number << 8 | quarters << 24 | edge << 40 | (ulong)shift << 48 | (pale ? 1ul << 56 : 0);
    }

    public ulong Key { get; }

    public byte Font => (byte)Key;
    public ushort Number => (ushort)(Key >> 8);
    public float Size => (Key >> 24 & 0xffff) / Steps;

    /// <summary>The outline's width; 0 = the glyph itself.</summary>
    public float Outline => (Key >> 40 & 0xff) / Steps;

    /// <summary>The horizontal subpixel offset.</summary>
    public float Shift => (Key >> 48 & 0xff) / Steps;

    /// <summary>Light strokes on a dark background look thinner than they are, so they are drawn bolder.</summary>
    public bool IsPale => Key >> 56 != 0;
}
