using System.Numerics;

namespace Engine;

/// <summary>Glyph placement and hit testing.</summary>
public sealed partial class Label
{
    /// <summary>The underline's distance below the baseline and its thickness, as fractions of the font size.</summary>
    const float UnderlineDepth = 0.1f, UnderlineThickness = 0.06f;

    /// <summary>The target of the link at this screen point, or null.</summary>
    public string? LinkAt(Vector2 screenPoint)
    {
        var place = Owner.ToLocal(Ui.ToWorld(screenPoint));
        int at = CharacterAt(new(place.X, place.Y)), run = 0;
        return at < 0 ? null : Lay().LookAt(at, ref run).Link;
    }

    /// <summary>The character at a point relative to the object; -1 if there is none.</summary>
    int CharacterAt(Vector2 point)
    {
        var layout = Lay();
        int row = (int)MathF.Floor((StartOf(layout, 0).Y - point.Y) / (layout.Size + _spacing));
        if (row < 0 || row >= layout.Lines.Count)
            return -1;
        float x = StartOf(layout, row).X;
        for (int g = layout.Lines[row].First; g < layout.Lines[row].End && point.X >= x; g++)
        {
            x += layout.Glyphs[g].Advance * layout.Size;
            if (point.X < x)
                return layout.Glyphs[g].At;
        }
        return -1;
    }

    /// <summary>The bounds of a line's glyphs, relative to the object.</summary>
    internal Rect LineArea(int row)
    {
        var layout = Lay();
        var start = StartOf(layout, row);
        return new(start.X, start.Y - layout.Size, layout.Lines[row].Width - (row == 0 ? _indent : 0), layout.Size);
    }

    /// <summary>The upper left corner of a line, in units around the object.</summary>
    Vector2 StartOf(TextLayout layout, int row)
    {
        Rect area = Area;
        float height = TextHeight(layout), room = area.Width - layout.Lines[row].Width;
        float left = area.X + (row == 0 ? _indent : 0) + _align switch { Align.Left => 0, Align.Centre => room / 2, _ => room };
        // In a fixed box the pivot sets the vertical alignment.
        float top = area.Top - (area.Height - height) * ((int)Pivot / 3) / 2;
        return new(left, top - row * (layout.Size + _spacing));
    }

    internal override void Draw(Canvas canvas)
    {
        var layout = Lay();
        if (layout.Glyphs.Length == 0)
            return;
        float outline = _outline.W > 0 ? _outlineWidth * layout.Size / _size : 0;
        // All outlines are drawn before all glyphs, so that none covers a neighbouring glyph.
        if (outline > 0)
            Draw(canvas, layout, outline);
        Draw(canvas, layout, 0);
    }

    void Draw(Canvas canvas, TextLayout layout, float outline)
    {
        float baseline = Platform.Glyphs.Baseline(_face) * layout.Size;
        var pen = new TextPen(canvas, layout.DrawnSize, outline);
        var edge = _outline with { W = _outline.W * Color.W };
        int run = 0;
        for (int row = 0; row < layout.Lines.Count; row++)
        {
            var line = layout.Lines[row];
            var start = StartOf(layout, row);
            float x = start.X, foot = start.Y - baseline;
            for (int g = line.First; g < line.End; g++)
            {
                var glyph = layout.Glyphs[g];
                var look = layout.LookAt(glyph.At, ref run);
                float advance = glyph.Advance * layout.Size;
                var (upper, lower) = outline > 0 ? (edge, edge) : ColorsOf(look);
                if (look.Symbol is { } symbol)
                {
                    if (outline == 0)
                        Show(canvas, symbol, new(x, start.Y - layout.Size, advance, layout.Size));
                }
                else
                    pen.Write(glyph, new(x, foot), start.Y, upper, lower);
                if (look.Underlined)
                    pen.Underline(x, x + advance, foot - UnderlineDepth * layout.Size, UnderlineThickness * layout.Size, lower);
                x += advance;
            }
        }
    }

    (Vector4 Upper, Vector4 Lower) ColorsOf(StyleRun look)
    {
        if (look.Color is { } digits)
        {
            var color = new Vector4(Engine.Markup.Shade(digits, IsOnDark), Color.W);
            return (color, color);
        }
        return _gradient ? (Color * _topColor, Color * _bottomColor) : (Color, Color);
    }

    void Show(Canvas canvas, Picture symbol, Rect area)
    {
        if (_symbols!.Texture is not { } texture)
            return;
        canvas.Use(texture);
        new SpritePieces(canvas, texture, symbol, _symbols.Scale, Flip.None, new(1, 1, 1, Color.W)).Whole(area);
    }
}
