using HarfBuzzSharp;
using SkiaSharp;

namespace Engine;

/// <summary>One font: HarfBuzz shapes the text, Skia rasterises the glyphs.</summary>
sealed class Font
{
    const int BoldWeight = 600;
    static readonly SKPaint s_ink = new() { IsAntialias = true };

    readonly HarfBuzzSharp.Font _shaper;
    readonly float _unit;
    readonly SKFont _pen;

    public Font(SKTypeface typeface)
    {
        Typeface = typeface;
        var face = new HarfBuzzSharp.Face((_, tag) => Table(typeface, tag));
        _shaper = new(face);
        _shaper.SetFunctionsOpenType();
        _shaper.GetScale(out int scale, out _);
        _unit = 1f / scale;
        _pen = new(typeface)
        {
            Subpixel = true, Edging = SKFontEdging.Antialias, Hinting = SKFontHinting.Slight,
            Embolden = typeface.FontWeight < BoldWeight
        };
    }

    public SKTypeface Typeface { get; }

    /// <summary>From the baseline to the middle of a Chinese character.</summary>
    public float Middle
    {
        get
        {
            _pen.Size = 100;
            using var path = _pen.GetGlyphPath(_pen.GetGlyph('国'));
            return path is null or { IsEmpty: true } ? 0.38f : -path.Bounds.MidY / 100;
        }
    }

    public bool Has(int character) => _pen.ContainsGlyph(character);

    static Blob Table(SKTypeface typeface, Tag tag)
    {
        int size = typeface.GetTableSize(tag);
        nint data = System.Runtime.InteropServices.Marshal.AllocHGlobal(Math.Max(size, 1));
        typeface.TryGetTableData(tag, 0, size, data);
        return new(data, size, MemoryMode.ReadOnly, () => System.Runtime.InteropServices.Marshal.FreeHGlobal(data));
    }

    /// <summary>Shapes the characters from `start` on; `text` may be longer, to give them context.</summary>
    public void Shape(HarfBuzzSharp.Buffer buffer, ReadOnlySpan<char> text, int start, int count, byte number, List<Glyph> into)
    {
        buffer.ClearContents();
        buffer.AddUtf16(text, start, count);
        buffer.GuessSegmentProperties();
        _shaper.Shape(buffer);
        var glyphs = buffer.GetGlyphInfoSpan();
        var places = buffer.GetGlyphPositionSpan();
        for (int i = 0; i < glyphs.Length; i++)
            into.Add(new(number, (ushort)glyphs[i].Codepoint, (int)glyphs[i].Cluster,
                places[i].XAdvance * _unit, places[i].XOffset * _unit, places[i].YOffset * _unit));
    }

    /// <summary>An outline is the glyph widened on all sides; a fainter copy lies below it.</summary>
    public GlyphBox Draw(GlyphForm form, ref byte[] cover)
    {
        _pen.Size = form.Size;
        using var path = _pen.GetGlyphPath(form.Number);
        if (path is null or { IsEmpty: true })
            return default;
        int edge = (int)MathF.Ceiling(form.Outline), drop = (int)MathF.Ceiling(form.Outline * GlyphEdge.DropDepth);
        var bounds = path.Bounds;
        int left = (int)MathF.Floor(bounds.Left + form.Shift) - edge - 1, top = (int)MathF.Floor(bounds.Top) - edge - 1;
        int width = (int)MathF.Ceiling(bounds.Right + form.Shift) + edge + 1 - left;
        int height = (int)MathF.Ceiling(bounds.Bottom) + edge + drop + 1 - top;
        if (cover.Length < width * height)
            cover = new byte[width * height];
        var pixels = cover.AsSpan(0, width * height);
        pixels.Clear();
        unsafe
        {
            fixed (byte* first = pixels)
            {
                using var surface =
                    SKSurface.Create(new SKImageInfo(width, height, SKColorType.Alpha8, SKAlphaType.Premul), (nint)first, width);
                surface.Canvas.Translate(form.Shift - left, -top);
                surface.Canvas.DrawPath(path, s_ink);
                surface.Canvas.Flush();
            }
        }
        if (edge > 0)
            GlyphEdge.Draw(pixels, width, form.Outline);
        return new((short)left, (short)-top, (short)width, (short)height);
    }
}
