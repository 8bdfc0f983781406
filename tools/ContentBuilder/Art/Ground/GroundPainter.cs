using SkiaSharp;
using Willowgate.ContentBuilder.Art.Props;

namespace Willowgate.ContentBuilder.Art.Ground;

/// Something that stands on the ground, its foot in scene units.
readonly record struct Standing(string Name, float X, float Z, int Variant = 0, float Yaw = 0);

/// Paints an endless ground as the game's camera sees it. Any rectangle may be asked for, in any order: what is painted
/// belongs to its place, so neighbours join and the same map gives the same picture.
/// Lengths are scene units; `scale` is pixels for one of them, `cell` the size of a map cell, `flat` how much shorter depth looks.
/// What is `laid` by hand adds its paths, and has its own flowers and pebbles.
sealed class GroundPainter(Land land, PropShelf props, int seed, Func<int, int, Soil> soil, IReadOnlyList<Standing> things, Vector2 cell,
    float scale, float flat, Place? laid = null)
{
    /// The radius of a round court, which is laid where a thing called "court" stands.
    public const float Court = 2.232f;

    readonly Soils _soils = new(soil, cell, seed, laid);
    readonly List<Standing> _courts = [.. things.Where(thing => thing.Name == "court")];
    readonly List<Standing> _upright = [.. things.Where(thing => thing.Name != "court").OrderBy(thing => thing.Z).ThenBy(thing => thing.X)];

    /// The picture of these pixels; pixel (0, 0) is the scene's point (0, 0).
    public SKBitmap Paint(SKRectI area)
    {
        // edges of shapes come out a little different where a picture ends, so more is painted than is asked for
        const int Rim = 16;
        using var whole = PaintAll(SKRectI.Inflate(area, Rim, Rim));
        var picture = new SKBitmap(area.Width, area.Height, SKColorType.Rgba8888, SKAlphaType.Opaque);
        using var canvas = new SKCanvas(picture);
        canvas.DrawBitmap(whole, -Rim, -Rim, SKSamplingOptions.Default);
        return picture;
    }

    SKBitmap PaintAll(SKRectI area)
    {
        var picture = new SKBitmap(area.Width, area.Height, SKColorType.Rgba8888, SKAlphaType.Premul);
        using var canvas = new SKCanvas(picture);
        canvas.Clear(land["ground"]);
        canvas.Translate(-area.Left, -area.Top);
        canvas.Save();
        canvas.Scale(scale, scale * flat);
        var view = new View(canvas, new(area.Left / scale, area.Top / scale / flat), new(area.Right / scale, area.Bottom / scale / flat), seed);
        Washes(view);
        canvas.Restore();
        new Borders(land, _soils, scale, flat).Paint(canvas, area, view);
        canvas.Save();
        canvas.Scale(scale, scale * flat);
        var paving = new Paving(land, _soils);
        paving.Dust(view);
        paving.Slabs(view);
        foreach (var court in _courts)
            if (Near(view, court, Court + .2f))
                paving.Court(canvas, court, new(seed, 20, (int)(court.X * 8), (int)(court.Z * 8)));
        canvas.Restore();
        canvas.Save();
        canvas.Scale(scale);
        new Growth(land, Bare, _soils, flat).Paint(view, laid);
        canvas.Restore();
        Things(canvas, area);
        if (land.Light is [var sun, ..])
            Darken(canvas, sun);
        return picture;
    }

    static bool Near(View view, Standing thing, float reach) =>
        thing.X > view.From.X - reach && thing.X < view.To.X + reach && thing.Z > view.From.Y - reach && thing.Z < view.To.Y + reach;

    // Wide, soft spots of five greens, the large ones first; darker below trees.
    void Washes(View view)
    {
        using var paint = new SKPaint { IsAntialias = true };
        foreach (var (layer, side, size, alpha) in (ReadOnlySpan<(int, float, float, byte)>)[(1, 1.6f, 1.875f, 40), (2, .69f, .67f, 38),
            (3, .42f, .214f, 40)])
            view.Each(layer, side, size * 1.7f, (dice, place) =>
            {
                paint.Color = dice.Pick(land.Washes).WithAlpha(alpha);
                Brushes.Blob(view.Canvas, paint, place, size * dice.Between(.6f, 1.4f), ref dice);
            });
        paint.Color = land["woods"].WithAlpha(34);
        foreach (var thing in _upright)
            if (Near(view, thing, 1.6f) && props.IsTree(thing.Name))
            {
                var dice = new Dice(seed, 4, (int)(thing.X * 8), (int)(thing.Z * 8));
                for (int i = 0; i < 4; i++)
                    Brushes.Blob(view.Canvas, paint, new(thing.X + dice.Between(0, .27f), thing.Z + dice.Between(0, .18f)), .94f - i * .15f, ref dice);
            }
    }

    // How far a place is from being meadow: above a half nothing grows.
    float Bare(Vector2 place)
    {
        float bare = MathF.Max(_soils.Share(Soil.Earth, place), MathF.Max(_soils.Share(Soil.Paving, place), _soils.Share(Soil.Water, place)));
        foreach (var court in _courts)
            bare = MathF.Max(bare, .5f + (Court + .09f - Vector2.Distance(place, new(court.X, court.Z))) * 1.3f);
        return bare;
    }

    void Things(SKCanvas canvas, SKRectI area)
    {
        var seen = new List<(Prop Prop, SKPoint At)>();
        foreach (var thing in _upright)
        {
            var prop = props[thing.Name, thing.Variant, thing.Yaw];
            var at = new SKPoint(MathF.Round(thing.X * scale) - prop.Foot.X, MathF.Round(thing.Z * scale * flat) - prop.Foot.Y);
            if (SKRect.Create(at, new SKSize(prop.Picture.Width, prop.Picture.Height)).IntersectsWith(SKRect.Inflate(area, 8, 8)))
                seen.Add((prop, at));
        }
        Shadows(canvas, area, seen);
        foreach (var (prop, at) in seen)
            canvas.DrawBitmap(prop.Picture, at, SKSamplingOptions.Default);
    }

    // Everything in the light of another hour, but for what stands near a lamp.
    void Darken(SKCanvas canvas, SKColor sun)
    {
        canvas.DrawColor(sun, SKBlendMode.Multiply);
        foreach (var thing in _upright)
            if (thing.Name == "lamp_post")
                foreach (var (height, radius, alpha) in (ReadOnlySpan<(float, float, float)>)[(1.14f, 1.5f, .30f), (1.14f, .45f, .45f), (0, 1.3f, .25f)])
                {
                    var at = new SKPoint((thing.X + .3f) * scale, (thing.Z * flat - height * MathF.Sqrt(1 - flat * flat)) * scale);
                    using var glow = Brush.Glow(at.X, at.Y, radius * scale, 0xff9a4a, alpha);
                    glow.BlendMode = SKBlendMode.Plus;
                    canvas.DrawCircle(at, radius * scale, glow);
                }
    }

    // All shadows together tint the ground once, with a soft edge.
    static void Shadows(SKCanvas canvas, SKRectI area, List<(Prop Prop, SKPoint At)> things)
    {
        const int Margin = 8;
        if (things.Count == 0)
            return;
        using var mask = new SKBitmap(area.Width + 2 * Margin, area.Height + 2 * Margin, SKColorType.Rgba8888, SKAlphaType.Premul);
        using (var all = new SKCanvas(mask))
        {
            all.Clear();
            all.Translate(Margin - area.Left, Margin - area.Top);
            foreach (var (prop, at) in things)
                all.DrawBitmap(prop.Shadow, at, SKSamplingOptions.Default);
        }
        using var tint = SKColorFilter.CreateBlendMode(new SKColor(128, 133, 173, 217), SKBlendMode.SrcIn);
        using var soft = SKImageFilter.CreateBlur(1.6f, 1.6f);
        using var paint = new SKPaint { ColorFilter = tint, ImageFilter = soft, BlendMode = SKBlendMode.Multiply };
        canvas.DrawBitmap(mask, area.Left - Margin, area.Top - Margin, SKSamplingOptions.Default, paint);
    }
}
