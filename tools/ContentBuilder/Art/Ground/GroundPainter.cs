using SkiaSharp;
using Willowgate.ContentBuilder.Art.Props;

namespace Willowgate.ContentBuilder.Art.Ground;

/// <summary>What a ground consists of: a soil for each cell, and what is placed on it. `CellSize` is in scene units.</summary>
sealed record Terrain(int Seed, Func<int, int, Soil> SoilAt, Vector2 CellSize, Layout Layout);

/// <summary>Paints a terrain as the game's camera sees it. Any rectangle may be asked for, in any order and on any thread: all randomness is seeded by
/// position, so neighbouring tiles join and the same terrain gives the same picture.</summary>
sealed class GroundPainter
{
    const float Flat = PropLibrary.Foreshortening;

    readonly Land _land;
    readonly Terrain _terrain;
    readonly SoilPainter _soilPainter;
    readonly (Prop Prop, Vector2 At)[] _props;
    readonly float _scale;

    public GroundPainter(Land land, Terrain terrain, PropLibrary props)
    {
        (_land, _terrain, _scale) = (land, terrain, props.Scale);
        _soilPainter = new(land, new(_scale, _scale * Flat));
        var placements = terrain.Layout.Props;
        props.BakeAll(placements.Select(placement => placement.Prop));
        _props = [.. placements.OrderBy(placement => placement.At.Y).ThenBy(placement => placement.At.X).Select(placed => (props[placed.Prop], placed.At))];
    }

    /// <summary>The picture of these pixels; pixel (0, 0) is the scene's point (0, 0).</summary>
    public SKBitmap Paint(SKRectI pixels)
    {
        // Antialiasing differs slightly where a shape is clipped, so a margin is painted too.
        const int Margin = 8;
        using var whole = PaintAll(SKRectI.Inflate(pixels, Margin, Margin));
        var picture = new SKBitmap(pixels.Width, pixels.Height, SKColorType.Rgba8888, SKAlphaType.Opaque);
        using var canvas = new SKCanvas(picture);
        canvas.DrawBitmap(whole, -Margin, -Margin, SKSamplingOptions.Default);
        return picture;
    }

    SKBitmap PaintAll(SKRectI pixels)
    {
        var picture = new SKBitmap(pixels.Width, pixels.Height, SKImageInfo.PlatformColorType, SKAlphaType.Premul);
        using var canvas = new SKCanvas(picture);
        canvas.Clear(_land["ground"]);
        canvas.Translate(-pixels.Left, -pixels.Top);
        var unit = new Vector2(_scale, _scale * Flat);
        var area = new PaintArea(canvas, new Vector2(pixels.Left, pixels.Top) / unit, new Vector2(pixels.Right, pixels.Bottom) / unit, _terrain.Seed);
        var soils = new SoilField(_terrain, area);
        Scaled(unit, () => Washes(area));
        _soilPainter.Paint(canvas, pixels, soils);
        Scaled(unit, () => Pave(area, soils));
        Scaled(new(_scale), () => new GroundCover(_land, point => Bare(soils, point), soils).Paint(area));
        DrawProps(canvas, pixels);
        if (_land.Light is [var sun, ..])
            Scaled(new(_scale), () => LightLamps(area, sun));
        return picture;

        void Scaled(Vector2 scale, Action paint)
        {
            canvas.Save();
            canvas.Scale(scale.X, scale.Y);
            paint();
            canvas.Restore();
        }
    }

    // Wide translucent spots of the land's colours, the large ones first; darker below trees.
    void Washes(PaintArea area)
    {
        // The spots are too faint for their edges to need antialiasing, which would double the time.
        using var paint = new SKPaint();
        foreach (var (layer, side, size) in (ReadOnlySpan<(int, float, float)>)[(1, 1.6f, 1.875f), (2, .69f, .67f), (3, .42f, .214f)])
            area.Each(layer, side, size * 1.7f, (random, place) =>
            {
                paint.Color = random.Pick(_land.Washes).WithAlpha(40);
                Brushes.Blob(area.Canvas, paint, place, size * random.Between(.6f, 1.4f), ref random);
            });
        paint.Color = _land["woods"].WithAlpha(34);
        foreach (var (prop, at) in _props)
            if (prop.IsTree && area.IsNear(at, 1.8f))
            {
                var random = RandomAt(4, at);
                for (int i = 0; i < 4; i++)
                    Brushes.Blob(area.Canvas, paint, at + new Vector2(random.Between(0, .27f), random.Between(0, .18f)), 1.2f - i * .2f, ref random);
            }
    }

    GridRandom RandomAt(int layer, Vector2 point) => new(_terrain.Seed, layer, (int)(point.X * 8), (int)(point.Y * 8));

    void Pave(PaintArea area, SoilField soils)
    {
        var paving = new Paving(_land, soils);
        if (soils.Has(Soil.Earth))
            paving.Dust(area);
        foreach (var yard in _terrain.Layout.Yards)
            paving.Yard(area, yard);
        foreach (var court in _terrain.Layout.Courts.Where(court => area.IsNear(court.Centre, court.Radius + .2f)))
            paving.Court(area.Canvas, court, RandomAt(20, court.Centre));
    }

    // Above a half the ground is not natural, and nothing grows on it.
    float Bare(SoilField soils, Vector2 point)
    {
        float insidePaving = float.MinValue;
        foreach (var court in _terrain.Layout.Courts)
            insidePaving = MathF.Max(insidePaving, court.Radius - Vector2.Distance(point, court.Centre));
        foreach (var yard in _terrain.Layout.Yards)
            insidePaving = MathF.Max(insidePaving,
                MathF.Min(MathF.Min(point.X - yard.Left, yard.Right - point.X), MathF.Min(point.Y - yard.Top, yard.Bottom - point.Y)));
        return insidePaving > -.15f ? 1 : MathF.Max(soils.Share(Soil.Earth, point), MathF.Max(soils.Share(Soil.Water, point), soils.Share(Soil.Rock, point)));
    }

    void DrawProps(SKCanvas canvas, SKRectI pixels)
    {
        var visible = new List<(Prop Prop, SKPoint At)>();
        foreach (var (prop, at) in _props)
        {
            var corner = new SKPoint(MathF.Round(at.X * _scale), MathF.Round(at.Y * _scale * Flat)) - prop.Foot;
            if (SKRect.Create(corner, new SKSize(prop.Picture.Width, prop.Picture.Height)).IntersectsWith(pixels))
                visible.Add((prop, corner));
        }
        if (visible.Count == 0)
            return;
        // The shadows share a layer, so that overlaps do not add up.
        using var multiply = new SKPaint { BlendMode = SKBlendMode.Multiply, Color = SKColors.White.WithAlpha(217) };
        canvas.SaveLayer(multiply);
        foreach (var (prop, at) in visible)
            canvas.DrawImage(prop.Shadow, at, SKSamplingOptions.Default);
        canvas.Restore();
        foreach (var (prop, at) in visible)
            canvas.DrawImage(prop.Picture, at, SKSamplingOptions.Default);
    }

    // Multiplies the picture by the sun's colour plus a pool of light below each lamp, then adds a halo around each lamp.
    void LightLamps(PaintArea area, SKColor sun)
    {
        var canvas = area.Canvas;
        var lamps = _props.Where(placed => placed.Prop.Lamp is { } lamp && area.IsNear(placed.At, lamp.Radius * 2 + 2))
            .Select(placed => (Lamp: placed.Prop.Lamp!, Foot: new Vector2(placed.At.X, placed.At.Y * Flat))).ToList();
        using var multiply = new SKPaint { BlendMode = SKBlendMode.Multiply };
        canvas.SaveLayer(multiply);
        canvas.Clear(sun);
        foreach (var (lamp, foot) in lamps)
            Glow(foot, lamp.Radius, .75f, lamp.Colour, .8f);
        canvas.Restore();
        foreach (var (lamp, foot) in lamps)
        {
            Glow(foot, lamp.Radius * .8f, .7f, lamp.Colour, .2f);
            Glow(foot + lamp.Offset, lamp.Radius * .22f, 1, lamp.Colour, .5f);
        }

        void Glow(Vector2 centre, float radius, float squash, uint colour, float alpha)
        {
            using var glow = Brush.Glow(0, 0, radius, colour, alpha);
            glow.BlendMode = SKBlendMode.Plus;
            canvas.Save();
            canvas.Translate(centre.X, centre.Y);
            canvas.Scale(1, squash);
            canvas.DrawCircle(0, 0, radius, glow);
            canvas.Restore();
        }
    }
}
