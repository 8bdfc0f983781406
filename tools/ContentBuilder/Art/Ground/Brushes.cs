/*
 * Draws round spots from smooth curves steered by randomly shifted points, and mixes two colours
 * into an opaque one.
 */
using SkiaSharp;

namespace Willowgate.ContentBuilder.Art.Ground;

/// <summary>Shapes that several ground painters draw.</summary>
static class Brushes
{
    /// <summary>A round spot with an uneven edge; `squash` makes it lower than wide.</summary>
    public static void Blob(SKCanvas canvas, SKPaint paint, Vector2 middle, float size, ref GridRandom random, float rough = .16f, float squash = 1)
    {
        // More points give a big spot a finer edge. The count is also the number of draws taken
        // from the caller's generator.
        int count = size > 1.3f ? 26 : 9;
        Span<SKPoint> points = stackalloc SKPoint[count];
        for (int i = 0; i < count; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / count);
            float reach = size * (1 + random.Between(-rough, rough));
            points[i] = new(middle.X + cos * reach, middle.Y + sin * reach * squash);
        }
        using var path = new SKPathBuilder();
        // The shifted points only steer the curves, which meet halfway between neighbours and so
        // form no corners; the last curve ends at this start.
        path.MoveTo(Half(points[^1], points[0]));
        for (int i = 0; i < count; i++)
            path.QuadTo(points[i], Half(points[i], points[(i + 1) % count]));
        path.Close();
        using var done = path.Detach();
        canvas.DrawPath(done, paint);

        static SKPoint Half(SKPoint a, SKPoint b) => new((a.X + b.X) / 2, (a.Y + b.Y) / 2);
    }

    /// <summary>
    /// Whatever alpha a and b have, the result is opaque.
    /// </summary>
    public static SKColor Mix(SKColor a, SKColor b, float share) => ((SKColor)Tint.Mix((uint)a, (uint)b, share)).WithAlpha(255);
}
