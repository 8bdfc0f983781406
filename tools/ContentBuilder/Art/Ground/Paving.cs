using SkiaSharp;

namespace Willowgate.ContentBuilder.Art.Ground;

/// <summary>What lies flat on the ground: dust on paths, paved yards, round courts.</summary>
sealed class Paving(Land land, SoilField soils)
{
    const float TileSize = .62f, RingWidth = .558f, KerbWidth = .2f, Gap = .018f;

    public void Dust(PaintArea area)
    {
        using var paint = new SKPaint { IsAntialias = true };
        area.Each(10, .19f, .15f, (random, place) =>
        {
            float size = random.Between(.022f, .12f);
            if (soils.Share(Soil.Earth, place) < .55f + size * 1.4f)
                return;
            int kind = random.Below(land.Dust.Length);
            paint.Color = land.Dust[kind].WithAlpha((byte)(kind == 0 ? 70 : 80));
            Brushes.Blob(area.Canvas, paint, place, size, ref random);
        });
    }

    /// <summary>Square tiles inside a kerb of long grey stones.</summary>
    public void Yard(PaintArea area, SKRect yard)
    {
        using var paint = new SKPaint { IsAntialias = true, Color = land["mortar.rim"] };
        area.Canvas.DrawRoundRect(SKRect.Inflate(yard, .06f, .08f), .1f, .1f, paint);
        paint.Color = land["mortar"];
        area.Canvas.DrawRect(yard, paint);
        var inner = SKRect.Inflate(yard, -KerbWidth, -KerbWidth);
        Tiles(area, paint, inner, TileSize, random => WornStone(random.Between(-.9f, .9f)));
        foreach (var kerb in (ReadOnlySpan<SKRect>)[yard with { Bottom = inner.Top }, yard with { Top = inner.Bottom },
            inner with { Left = yard.Left, Right = inner.Left }, inner with { Left = inner.Right, Right = yard.Right }])
            Tiles(area, paint, kerb, TileSize * 1.5f, random => WornStone(random.Between(-1, -.75f)));
    }

    static void Tiles(PaintArea area, SKPaint paint, SKRect field, float size, Func<GridRandom, SKColor> stone)
    {
        int columns = Math.Max(1, (int)MathF.Round(field.Width / size)), rows = Math.Max(1, (int)MathF.Round(field.Height / size));
        var tile = new SKSize(field.Width / columns, field.Height / rows);
        for (int row = 0; row < rows; row++)
            for (int column = 0; column < columns; column++)
            {
                var box = SKRect.Create(new SKPoint(field.Left + column * tile.Width, field.Top + row * tile.Height), tile);
                if (!area.IsNear(new(box.MidX, box.MidY), size))
                    continue;
                foreach (var (down, less, shade) in Lights(stone(new(area.Seed, 12, (int)(box.MidX * 8), (int)(box.MidY * 8)))))
                {
                    var face = SKRect.Inflate(box, -Gap - less, -Gap - less);
                    face.Offset(0, down);
                    paint.Color = shade;
                    area.Canvas.DrawRoundRect(face, .05f, .05f, paint);
                }
            }
    }

    // Above 0 the stone is bleached, below 0 greyed.
    SKColor WornStone(float wear) => Brushes.Mix(land.Slabs[0], land.Slabs[wear < 0 ? 2 : 1], MathF.Abs(wear));

    // The dark lower edge, the stone, its lighter face.
    static (float Down, float Less, SKColor Colour)[] Lights(SKColor stone) =>
        [(.027f, 0, Brushes.Mix(stone, new(0x6A, 0x52, 0x38), .55f)), (0, 0, stone), (-.013f, .022f, Brushes.Mix(stone, new(0xFF, 0xFB, 0xE8), .30f))];

    /// <summary>Rings of slabs around the country's emblem, a moon gate with a willow twig. In a large court every fourth ring is coloured.</summary>
    public void Court(SKCanvas canvas, Disc court, GridRandom random)
    {
        using var paint = new SKPaint { IsAntialias = true, Color = land["mortar.rim"] };
        canvas.DrawCircle(court.Centre.X, court.Centre.Y + .027f, court.Radius + .085f, paint);
        paint.Color = land["mortar"];
        canvas.DrawCircle(court.Centre.X, court.Centre.Y, court.Radius + .02f, paint);
        int rings = (int)MathF.Round(court.Radius / RingWidth);
        float width = court.Radius / rings;
        for (int ring = 0; ring < rings; ring++)
        {
            int slabs = ring == 0 ? 1 : 2 + 6 * ring;
            for (int i = 0; i < slabs; i++)
            {
                var stone = WornStone(random.Between(-.7f, .7f));
                if (ring > 0 && ring % 4 == 0)
                    stone = Brushes.Mix(stone, land[ring % 8 == 0 ? "inlay.outer" : "inlay"], .7f);
                Wedge(canvas, paint, court.Centre, ring * width, (ring + 1) * width, (i + ring * .37f) * 360 / slabs, 360f / slabs, stone);
            }
        }
        Emblem(canvas, paint, court.Centre);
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

    void Emblem(SKCanvas canvas, SKPaint paint, Vector2 middle)
    {
        using var twig = SKPath.ParseSvgPathData("M-30 -46 Q10 -30 16 46 M-14 -36 Q-26 -14 -22 8 M0 -22 Q26 -18 34 2 M8 -2 Q-10 4 -12 28 M14 16 Q30 18 34 36");
        paint.Style = SKPaintStyle.Stroke;
        paint.StrokeCap = SKStrokeCap.Round;
        foreach (var (down, colour) in ((float, SKColor)[])[(4, land["emblem.light"]), (0, land["emblem"])])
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
