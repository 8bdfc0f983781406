/*
 * Strews small details over the ground in eight passes, from slabs and cracks up to grass and
 * flowers, so later ones lie on top. Scatter asks the area for places, drops some by density and
 * hands the rest to a draw method, which tests bare or a soil's share before drawing. Positions
 * stay in ground units until they are foreshortened for drawing, so the canvas must be scaled
 * alike in both directions. The passes share one paint: a draw method sets the style and colour it
 * needs and leaves the caps round.
 */
using SkiaSharp;

namespace Willowgate.ContentBuilder.Art.Ground;

/// <summary>Small details of the ground: pebbles, cracks, footprints, grass, flowers, reeds, water lilies. `bare` is above a half where the ground is not
/// natural: on paths, paving, water and rock.</summary>
sealed class GroundCover(Land land, Func<Vector2, float> bare, SoilField soils)
{
    const float Flat = Props.PropLibrary.Foreshortening;

    public void Paint(PaintArea area)
    {
        using var paint = new SKPaint { IsAntialias = true, StrokeCap = SKStrokeCap.Round, StrokeJoin = SKStrokeJoin.Round };
        Scatter(land.Density("plates"), 34, .8f, .7f, Plate);
        Scatter(land.Density("cracks"), 35, 1.1f, 1, Crack);
        Scatter(land.Density("stones"), 36, .7f, .4f, Stones);
        Scatter(land.Density("tracks"), 37, 1.1f, 1.4f, Tracks);
        Scatter(1, 30, .26f, .1f, AtPathEdge);
        Scatter(1, 31, .55f, .6f, OnWater);
        Scatter(land.Density("grass"), 32, .632f, .6f, Tufts);
        Scatter(land.Density("flowers"), 33, 1.3f, .45f, Flowers);

        void Scatter(float density, int layer, float spacing, float reach, Action<SKCanvas, SKPaint, Vector2, GridRandom> draw)
        {
            if (density > 0)
                area.Each(layer, spacing, reach, (random, place) =>
                {
                    // This throw is taken at any density above 0, so changing a density adds or
                    // drops places without changing how the others look. A density of 1 keeps them
                    // all, as Next stays below 1.
                    if (random.Next() < density)
                        draw(area.Canvas, paint, place, random);
                });
        }
    }

    static SKPoint Foot(Vector2 place) => new(place.X, place.Y * Flat);

    // A flat, angular slab of bedrock with a dark front edge.
    void Plate(SKCanvas canvas, SKPaint paint, Vector2 place, GridRandom random)
    {
        if (bare(place) > .1f)
            return;
        float size = random.Between(.18f, .46f), start = random.Between(0, 1);
        var corners = new SKPoint[5 + random.Below(3)];
        for (int i = 0; i < corners.Length; i++)
        {
            // The angle shifts by at most a quarter of the spacing, so corners keep their order
            // and the outline does not cross itself: 6 corners stand 60 degrees apart, give or
            // take 15 each, and neighbours at least 30 apart.
            var (sin, cos) = MathF.SinCos((i + start + random.Between(-.25f, .25f)) * MathF.Tau / corners.Length);
            corners[i] = Foot(place + new Vector2(cos * 1.2f, sin) * size * random.Between(.8f, 1.1f));
        }
        using var outline = new SKPathBuilder();
        outline.AddPoly(corners);
        using var plate = outline.Detach();
        paint.Style = SKPaintStyle.StrokeAndFill;
        paint.StrokeWidth = .03f;
        paint.Color = land["woods"].WithAlpha(130);
        // The dark copy goes first and a little lower, so the opaque slab leaves mainly a strip at
        // the front visible. The canvas must be moved back by the same amount, or later details
        // would slip down.
        canvas.Translate(0, .028f);
        canvas.DrawPath(plate, paint);
        canvas.Translate(0, -.028f);
        paint.Color = Brushes.Mix(random.Pick(land.Washes), land.Slabs[0], .16f);
        canvas.DrawPath(plate, paint);
    }

    void Crack(SKCanvas canvas, SKPaint paint, Vector2 place, GridRandom random)
    {
        paint.Style = SKPaintStyle.Stroke;
        paint.Color = land["crack"].WithAlpha(170);
        float heading = random.Between(0, MathF.Tau);
        // Tested before each piece, so a crack ends where the ground turns bare and may have no
        // piece at all.
        for (int i = 0; i < 5 && bare(place) < .35f; i++)
        {
            // Turns are measured from the first heading and do not add up, so the crack zigzags
            // without curling back.
            var (sin, cos) = MathF.SinCos(heading + random.Between(-.9f, .9f));
            var next = place + new Vector2(cos, sin) * random.Between(.10f, .19f);
            // Thickest in the middle: the widths are .012, .019, .026, .019 and .012.
            paint.StrokeWidth = .026f - .007f * Math.Abs(i - 2);
            canvas.DrawLine(Foot(place), Foot(next), paint);
            place = next;
        }
    }

    void Stones(SKCanvas canvas, SKPaint paint, Vector2 middle, GridRandom random)
    {
        for (int i = 1 + random.Below(3); i > 0; i--)
        {
            var place = middle + new Vector2(random.Between(-.2f, .2f), random.Between(-.2f, .2f));
            float size = random.Between(.025f, .07f);
            // Pebble gets a copy of the generator, so whether this one is drawn does not move the
            // next ones.
            if (bare(place) < .4f)
                Pebble(canvas, paint, place, size, random);
        }
    }

    // A curved trail of footprints on bare earth, or the furrows of a slide.
    void Tracks(SKCanvas canvas, SKPaint paint, Vector2 place, GridRandom random)
    {
        bool isSlide = random.Below(3) == 0;
        float heading = random.Between(0, MathF.Tau), bend = random.Between(-.2f, .2f);
        paint.Style = SKPaintStyle.Stroke;
        // Furrow pieces meet end to end; round caps would overlap there and darken the translucent
        // colour. Footprints need round caps to look like prints and not like dashes.
        paint.StrokeCap = isSlide ? SKStrokeCap.Butt : SKStrokeCap.Round;
        paint.StrokeWidth = isSlide ? .022f : .055f;
        paint.Color = land["path.rim"].WithAlpha(110);
        // Tested before each step, so a trail stops where the earth thins out instead of running
        // into the grass.
        for (int i = 0; i < 6 && soils.Share(Soil.Earth, place) > .7f; i++)
        {
            var (sin, cos) = MathF.SinCos(heading + bend * i);
            var step = new Vector2(cos, sin) * .21f;
            var aside = new Vector2(-sin, cos) * (i % 2 == 0 ? .07f : -.07f);
            canvas.DrawLine(Foot(place + aside), Foot(place + aside + step * (isSlide ? 1 : .35f)), paint);
            if (isSlide)
                canvas.DrawLine(Foot(place - aside), Foot(place - aside + step), paint);
            place += step;
        }
        // The other draw methods count on round caps and do not set them.
        paint.StrokeCap = SKStrokeCap.Round;
    }

    void AtPathEdge(SKCanvas canvas, SKPaint paint, Vector2 place, GridRandom random)
    {
        float share = soils.Share(Soil.Earth, place);
        // Pebbles keep to a band between the edge and the middle of the path. A bare value above
        // the earth share means that something else, such as water or paving, is stronger here.
        if (share is < .58f or > .82f || bare(place) > share)
            return;
        float size = random.Between(.036f, .10f);
        Pebble(canvas, paint, place, size, random);
    }

    void Pebble(SKCanvas canvas, SKPaint paint, Vector2 place, float size, GridRandom random)
    {
        var at = new Vector2(place.X, place.Y * Flat);
        var stone = random.Pick(land.Pebbles);
        paint.Style = SKPaintStyle.Fill;
        paint.Color = land["path.rim"].WithAlpha(150);
        // Shadow, rim and top get outlines of their own, since ref moves the generator on from
        // blob to blob. The top is smaller and shifted up, so more of the rim shows below it.
        Brushes.Blob(canvas, paint, at + new Vector2(.009f, .022f), size, ref random, squash: .60f);
        paint.Color = Brushes.Mix(stone, new(0x8A, 0x7A, 0x6A), .25f);
        Brushes.Blob(canvas, paint, at, size, ref random, .08f, .60f);
        paint.Color = stone;
        Brushes.Blob(canvas, paint, at - new Vector2(.004f, size * .12f), size * .86f, ref random, .08f, .54f);
    }

    // A group of tufts, each of three to five blades.
    void Tufts(SKCanvas canvas, SKPaint paint, Vector2 middle, GridRandom random)
    {
        paint.Style = SKPaintStyle.Stroke;
        paint.StrokeWidth = .019f;
        for (int i = 0; i < 6; i++)
        {
            var place = middle + new Vector2(random.Between(-.38f, .38f), random.Between(-.34f, .34f));
            int blades = 3 + random.Below(3);
            float size = random.Between(.05f, .10f);
            // A tuft dropped here skips the colour draw below, so the later tufts of its group get
            // other numbers.
            if (bare(place) > .40f)
                continue;
            paint.Color = random.Below(5) < 2 ? land["grass.light"].WithAlpha(220) : land["grass.dark"].WithAlpha(190);
            Blades(canvas, paint, Foot(place), size, blades);
        }
    }

    static void Blades(SKCanvas canvas, SKPaint paint, SKPoint foot, float size, int count)
    {
        using var path = new SKPathBuilder();
        for (int k = 0; k < count; k++)
        {
            // Leans spread evenly around 0: four blades get -.54, -.18, .18 and .54. A stronger
            // lean moves the tip sideways and lowers it, at .54 to about .87 of size.
            float lean = (k - (count - 1) / 2f) * .36f;
            path.MoveTo(foot.X + lean * .031f, foot.Y);
            path.QuadTo(new(foot.X + lean * .04f, foot.Y - size * .6f),
                new(foot.X + lean * .04f + MathF.Sin(lean) * size, foot.Y - size * (1 - .25f * MathF.Abs(lean))));
        }
        using var blades = path.Detach();
        // A single stroke for the whole tuft keeps crossing translucent blades from darkening each
        // other.
        canvas.DrawPath(blades, paint);
    }

    void Flowers(SKCanvas canvas, SKPaint paint, Vector2 middle, GridRandom random)
    {
        var petals = random.Pick(land.Petals);
        int count = 2 + random.Below(5);
        for (int i = 0; i < count; i++)
        {
            var place = middle + new Vector2(random.Between(-.29f, .29f), random.Between(-.29f, .29f));
            float size = random.Between(.023f, .034f);
            if (bare(place) < .36f)
                Flower(canvas, paint, Foot(place), size, petals);
        }
    }

    void Flower(SKCanvas canvas, SKPaint paint, SKPoint at, float size, SKColor petals)
    {
        paint.Style = SKPaintStyle.Fill;
        paint.Color = new(0x4C, 0x70, 0x38, 130);
        canvas.DrawOval(at.X + .009f, at.Y + .036f, size * 1.5f, size * .7f, paint);
        paint.Color = petals;
        for (int k = 0; k < 5; k++)
        {
            var (sin, cos) = MathF.SinCos(k * MathF.Tau / 5 - .3f);
            canvas.DrawCircle(at.X + size * 1.05f * cos, at.Y + size * .8f * sin, size * .72f, paint);
        }
        // The last petal colour has an orange heart and the others a yellow one, so the order of
        // land.Petals matters.
        paint.Color = petals == land.Petals[^1] ? new(0xD9, 0x79, 0x3C) : new(0xF2, 0xB5, 0x3C);
        canvas.DrawOval(at.X, at.Y, size * .55f, size * .48f, paint);
    }

    // Ripples in the open, lilies nearer the shore, reeds at its rim.
    void OnWater(SKCanvas canvas, SKPaint paint, Vector2 place, GridRandom random)
    {
        float share = soils.Share(Soil.Water, place);
        var at = Foot(place);
        bool hasPlants = random.Next() < land.Density("lilies");
        // Reeds, lily and ripple exclude each other. A lily is tried above .70, one time in two
        // below .95 and one in nine farther out; if it fails, a ripple follows above .72. From .60
        // to .70 nothing is drawn.
        if (hasPlants && share is > .48f and < .60f)
        {
            paint.Style = SKPaintStyle.Stroke;
            paint.StrokeWidth = .026f;
            paint.Color = land["grass.dark"];
            Blades(canvas, paint, at, random.Between(.16f, .26f), 4);
            paint.Color = land["grass.light"];
            Blades(canvas, paint, new(at.X + .02f, at.Y), random.Between(.12f, .2f), 3);
        }
        else if (hasPlants && share > .70f && random.Below(share < .95f ? 2 : 9) == 0)
            Lily(canvas, paint, at, random);
        else if (share > .72f)
        {
            paint.Style = SKPaintStyle.Stroke;
            paint.StrokeWidth = .014f;
            paint.Color = land["ripple"].WithAlpha(120);
            float wide = random.Between(.10f, .26f);
            canvas.DrawArc(new(at.X - wide, at.Y - wide * .16f, at.X + wide, at.Y + wide * .16f), 200, 140, false, paint);
        }
    }

    void Lily(SKCanvas canvas, SKPaint paint, SKPoint at, GridRandom random)
    {
        paint.Style = SKPaintStyle.Fill;
        float size = random.Between(.07f, .13f), turn = random.Between(0, 360);
        // The dark copy lies .018 lower and shows as the leaf's edge. Both use the same turn, so
        // their notches line up.
        foreach (var (down, colour) in ((float, SKColor)[])[(.018f, land["deep"]), (0, land["leaf"])])
        {
            paint.Color = colour;
            canvas.DrawArc(new(at.X - size, at.Y + down - size * Flat, at.X + size, at.Y + down + size * Flat), turn, 325, true, paint);
        }
        if (random.Below(3) == 0)
            Flower(canvas, paint, new(at.X, at.Y - .02f), .04f, land.Petals[0]);
    }
}
