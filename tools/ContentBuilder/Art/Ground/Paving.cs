using SkiaSharp;

namespace Willowgate.ContentBuilder.Art.Ground;

/// What lies flat on paths and squares: dust, slabs, round courts.
sealed class Paving(Land land, Soils soils)
{
    const float Row = .40f, Gap = .018f;

    // The slabs of a court, ring by ring: so many tenths the sun has bleached each, or, below 0, the rain has greyed it.
    static readonly int[][] s_court =
    [
        [-2],
        [0, -5, 6, 7, 3, 1, 4, 5],
        [2, 4, -6, 6, 3, 3, -4, 5, 2, 2, 4, -1, -5, 5],
        [0, 0, -1, -7, 3, -3, -3, 1, -1, 1, -2, 2, -5, -2, -3, 4, -7, 5, 5, -1],
    ];

    public void Dust(View view)
    {
        if (!soils.Touches(Soil.Earth, view.From, view.To))
            return;
        using var paint = new SKPaint { IsAntialias = true };
        view.Each(10, .19f, .15f, (dice, place) =>
        {
            float size = dice.Between(.022f, .12f);
            if (soils.Share(Soil.Earth, place) < .55f + size * 1.4f || soils.Share(Soil.Paving, place) > .4f)
                return;
            int kind = dice.Below(land.Dust.Length);
            paint.Color = land.Dust[kind].WithAlpha((byte)(kind == 0 ? 70 : 80));
            Brushes.Blob(view.Canvas, paint, place, size, ref dice);
        });
    }

    /// Staggered slabs, each a little different, wherever a whole or half one finds room.
    public void Slabs(View view)
    {
        if (!soils.Touches(Soil.Paving, view.From, view.To))
            return;
        using var paint = new SKPaint { IsAntialias = true };
        for (int row = (int)MathF.Floor(view.From.Y / Row) - 1; row * Row < view.To.Y + Row; row++)
            for (int column = (int)MathF.Floor(view.From.X / .62f) - 2; column * .62f < view.To.X + .62f; column++)
            {
                var box = new SKRect(Joint(row, column), row * Row, Joint(row, column + 1), (row + 1) * Row);
                var dice = new Dice(view.Seed, 12, column, row);
                if (Fits(box))
                    Slab(view.Canvas, paint, box, dice);
                else
                    foreach (var half in (ReadOnlySpan<SKRect>)[new(box.Left, box.Top, box.MidX, box.Bottom),
                        new(box.MidX, box.Top, box.Right, box.Bottom)])
                        if (Fits(half))
                            Slab(view.Canvas, paint, half, dice);
            }

        float Joint(int row, int column) => (column + (row & 1) * .5f) * .62f + new Dice(view.Seed, 11, column, row).Between(-.09f, .09f);
    }

    bool Fits(SKRect box)
    {
        foreach (var corner in (ReadOnlySpan<Vector2>)[new(box.Left, box.Top), new(box.Right, box.Top), new(box.Left, box.Bottom),
            new(box.Right, box.Bottom)])
            if (soils.Share(Soil.Paving, corner) < .52f)
                return false;
        return true;
    }

    void Slab(SKCanvas canvas, SKPaint paint, SKRect box, Dice dice)
    {
        var colour = Brushes.Mix(dice.Pick(land.Slabs), land.Slabs[0], dice.Next() * .7f);
        box.Inflate(-Gap, -Gap);
        foreach (var (down, less, shade) in Lights(colour))
        {
            paint.Color = shade;
            var face = box;
            face.Inflate(-less, -less);
            face.Offset(0, down);
            canvas.DrawRoundRect(face, .035f, .035f, paint);
        }
    }

    // The dark lower edge, the stone, its lighter face.
    static (float Down, float Less, SKColor Colour)[] Lights(SKColor stone) =>
        [(.027f, 0, Brushes.Mix(stone, new(0x6A, 0x52, 0x38), .55f)), (0, 0, stone), (-.013f, .022f, Brushes.Mix(stone, new(0xFF, 0xFB, 0xE8), .30f))];

    /// A round court of four rings; its middle carries the country's sign, a moon gate with a willow twig.
    public void Court(SKCanvas canvas, Standing place, Dice dice)
    {
        ReadOnlySpan<float> edges = [0, .256f, .504f, .752f, .997f];
        const float Size = GroundPainter.Court;
        using var paint = new SKPaint { IsAntialias = true };
        var middle = new Vector2(place.X, place.Z);
        paint.Color = land["mortar.rim"];
        Brushes.Blob(canvas, paint, middle + new Vector2(0, .027f), Size + .098f, ref dice, .008f);
        paint.Color = land["mortar"];
        Brushes.Blob(canvas, paint, middle, Size + .027f, ref dice, .006f);
        foreach (var (ring, slabs) in s_court.Index())
            foreach (var (i, wear) in slabs.Index())
                Wedge(canvas, paint, middle, edges[ring] * Size, edges[ring + 1] * Size, (i + ring * .37f) * 360 / slabs.Length,
                    360f / slabs.Length, Brushes.Mix(land.Slabs[0], land.Slabs[wear < 0 ? 2 : 1], Math.Abs(wear) / 10f));
        Sign(canvas, paint, middle);
    }

    static void Wedge(SKCanvas canvas, SKPaint paint, Vector2 middle, float inner, float outer, float from, float wide, SKColor stone)
    {
        foreach (var (down, less, colour) in Lights(stone))
        {
            paint.Color = colour;
            float low = inner + Gap + less, high = outer - Gap - less;
            if (inner == 0)
            {
                canvas.DrawCircle(middle.X, middle.Y + down, high, paint);
                continue;
            }
            float gap = (Gap * .9f / ((inner + outer) / 2) + less / outer) * 57.3f;
            using var path = new SKPathBuilder();
            for (int i = 0; i <= 13; i++)
            {
                float reach = i < 7 ? high : low, along = (i < 7 ? i : 13 - i) / 6f;
                var (sin, cos) = MathF.SinCos((from + gap + (wide - 2 * gap) * along) * MathF.PI / 180);
                var point = new SKPoint(middle.X + reach * cos, middle.Y + down + reach * sin);
                if (i == 0)
                    path.MoveTo(point);
                else
                    path.LineTo(point);
            }
            path.Close();
            using var done = path.Detach();
            canvas.DrawPath(done, paint);
        }
    }

    void Sign(SKCanvas canvas, SKPaint paint, Vector2 middle)
    {
        using var twig = SKPath.ParseSvgPathData("M-30 -46 Q10 -30 16 46 M-14 -36 Q-26 -14 -22 8 M0 -22 Q26 -18 34 2 M8 -2 Q-10 4 -12 28 M14 16 Q30 18 34 36");
        paint.Style = SKPaintStyle.Stroke;
        paint.StrokeCap = SKStrokeCap.Round;
        foreach (var (down, colour) in ((float, SKColor)[])[(4, land["sign.light"]), (0, land["sign"])])
        {
            canvas.Save();
            canvas.Translate(middle.X, middle.Y);
            canvas.Scale(1 / 224f);
            canvas.Translate(0, down);
            paint.Color = colour.WithAlpha(200);
            paint.StrokeWidth = 8;
            canvas.DrawCircle(0, 0, 86, paint);
            paint.StrokeWidth = 6;
            canvas.DrawCircle(0, 0, 70, paint);
            paint.StrokeWidth = 7;
            canvas.DrawPath(twig, paint);
            canvas.Restore();
        }
        paint.Style = SKPaintStyle.Fill;
    }
}
