using System.Numerics;

namespace Engine;

/// <summary>Draws glyphs of one size into a canvas, snapped to whole screen pixels where possible.</summary>
readonly ref struct TextPen
{
    /// <summary>Larger glyphs are scaled up from this size.</summary>
    const float LargestPixels = 200;

    /// <summary>Up to this size, glyphs are also rasterised at subpixel offsets.</summary>
    const float FinePixels = 40;

    readonly Canvas _canvas;
    readonly float _size, _pixels, _unit, _outline;
    readonly bool _whole;
    readonly Vector2 _origin;

    public TextPen(Canvas canvas, float size, float outline)
    {
        _canvas = canvas;
        _size = size;
        _pixels = Math.Clamp(size * canvas.Unit, 1, LargestPixels);
        _whole = canvas.IsPixelAligned(out _origin) && _pixels < LargestPixels;
        // Pixels per label unit
        _unit = _pixels / size;
        _outline = outline * _unit;
    }

    /// <summary>Draws a glyph with its baseline at a point. The colours are those at the upper and the lower edge of the line.</summary>
    public void Write(Glyph glyph, Vector2 foot, float lineTop, Vector4 upper, Vector4 lower)
    {
        foot += new Vector2(glyph.X, glyph.Y) * _size;
        Vector2 at = _whole ? _origin + foot * _unit : foot * _unit;
        int shift = 0;
        if (_whole)
        {
            float steps = _pixels < FinePixels ? GlyphForm.Steps : 1;
            float x = MathF.Round(at.X * steps) / steps;
            at = new(MathF.Floor(x), MathF.Round(at.Y));
            shift = (int)((x - at.X) * GlyphForm.Steps);
        }
        var picture = GlyphPages.Find(new(glyph.Font, glyph.Number, _pixels, _outline, shift,
            pale: _outline == 0 && upper.X + upper.Y + upper.Z > 1.7f));
        if (picture.Page is not { } page)
            return;
        if (_whole)
            at -= _origin;
        var box = picture.Box;
        float left = (at.X + box.Left) / _unit, top = (at.Y + box.Top) / _unit;
        float right = left + box.Width / _unit, bottom = top - box.Height / _unit;
        _canvas.Use(page);
        if (upper == lower)
            _canvas.Quad(left, bottom, right, top, picture.Part, upper);
        else
            _canvas.Quad(left, bottom, right, top, picture.Part,
                _canvas.Pack(Maths.Lerp(upper, lower, (lineTop - top) / _size)),
                _canvas.Pack(Maths.Lerp(upper, lower, (lineTop - bottom) / _size)));
    }

    public void Underline(float from, float to, float y, float thickness, Vector4 color)
    {
        var white = GlyphPages.White;
        _canvas.Use(white.Page);
        float edge = _outline / _unit, thick = Math.Max(thickness, 1 / _unit);
        _canvas.Quad(from - edge, y - thick - edge, to + edge, y + edge, white.Part, color);
    }
}
