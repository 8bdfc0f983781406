using SkiaSharp;

namespace Willowgate.ContentBuilder.Art;

/// <summary>Drawing helpers for all pictures. Each call disposes of the paint that it is given.</summary>
static class Brush
{
    public const uint White = 0xffffff;

    public static SKColor Hex(uint colour, float alpha = 1) =>
        new((byte)(colour >> 16), (byte)(colour >> 8), (byte)colour, (byte)(alpha * 255));

    public static SKPaint Fill(uint colour, float alpha = 1) => new() { IsAntialias = true, Color = Hex(colour, alpha) };

    public static SKPaint Pen(uint colour, float width, float alpha = 1) => new()
    {
        IsAntialias = true,
        Color = Hex(colour, alpha),
        Style = SKPaintStyle.Stroke,
        StrokeWidth = width,
        StrokeJoin = SKStrokeJoin.Round,
        StrokeCap = SKStrokeCap.Round,
    };

    /// <summary>A vertical gradient of evenly spaced colours.</summary>
    public static SKPaint Down(float top, float bottom, params ReadOnlySpan<uint> colours)
    {
        var stops = new SKColor[colours.Length];
        for (int i = 0; i < stops.Length; i++)
            stops[i] = Hex(colours[i]);
        return Shaded(SKShader.CreateLinearGradient(new(0, top), new(0, bottom), stops, SKShaderTileMode.Clamp));
    }

    /// <summary>A linear gradient between two points, with stops from 0 to 1.</summary>
    public static SKPaint Across(SKPoint from, SKPoint to, params ReadOnlySpan<(float At, SKColor Colour)> stops)
    {
        var (places, colours) = Split(stops);
        return Shaded(SKShader.CreateLinearGradient(from, to, colours, places, SKShaderTileMode.Clamp));
    }

    public static SKPaint Around(SKPoint middle, float radius, params ReadOnlySpan<(float At, SKColor Colour)> stops)
    {
        var (places, colours) = Split(stops);
        return Shaded(SKShader.CreateRadialGradient(middle, radius, colours, places, SKShaderTileMode.Clamp));
    }

    /// <summary>A radial glow that fades to transparent.</summary>
    public static SKPaint Glow(float x, float y, float radius, uint colour, float alpha) =>
        Around(new(x, y), radius, (0, Hex(colour, alpha)), (.45f, Hex(colour, alpha * .45f)), (1, Hex(colour, 0)));

    public static SKPaint Soft(this SKPaint paint, float blur)
    {
        paint.MaskFilter = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, blur);
        return paint;
    }

    public static SKPath Trace(string svg) =>
        SKPath.ParseSvgPathData(svg) ?? throw new FormatException($"'{svg}' is no path");

    public static SKRect Inset(this SKRect box, float by) =>
        new(box.Left + by, box.Top + by, box.Right - by, box.Bottom - by);

    public static void Round(this SKCanvas canvas, SKRect box, float corner, SKPaint paint)
    {
        canvas.DrawRoundRect(box, corner, corner, paint);
        paint.Dispose();
    }

    public static void Disc(this SKCanvas canvas, float x, float y, float radius, SKPaint paint)
    {
        canvas.DrawCircle(x, y, radius, paint);
        paint.Dispose();
    }

    public static void Shape(this SKCanvas canvas, SKPath path, SKPaint paint)
    {
        canvas.DrawPath(path, paint);
        paint.Dispose();
    }

    public static void Shape(this SKCanvas canvas, string svg, SKPaint paint)
    {
        using var path = Trace(svg);
        canvas.Shape(path, paint);
    }

    /// <summary>Clips the drawing to the rounded box.</summary>
    public static void Within(this SKCanvas canvas, SKRect box, float corner, Action draw)
    {
        using var edge = new SKRoundRect(box, corner, corner);
        canvas.Save();
        canvas.ClipRoundRect(edge, SKClipOperation.Intersect, true);
        draw();
        canvas.Restore();
    }

    /// <summary>The soft drop shadow of a board or tile.</summary>
    public static void Shadow(this SKCanvas canvas, SKRect box, float corner, uint colour, float blur, float alpha, float drop)
    {
        box.Offset(0, drop);
        canvas.Round(box, corner, Fill(colour, alpha).Soft(blur));
    }

    /// <summary>The part of a shape that lies outside its own copy moved by (x, y): the edge that faces away from there.</summary>
    public static SKPath? Edge(SKPath shape, float x, float y)
    {
        using var moved = new SKPath(shape);
        moved.Offset(x, y);
        return shape.Op(moved, SKPathOp.Difference);
    }

    static SKPaint Shaded(SKShader shader) => new() { IsAntialias = true, Shader = shader };

    static (float[], SKColor[]) Split(ReadOnlySpan<(float At, SKColor Colour)> stops)
    {
        var places = new float[stops.Length];
        var colours = new SKColor[stops.Length];
        for (int i = 0; i < stops.Length; i++)
            (places[i], colours[i]) = stops[i];
        return (places, colours);
    }
}
