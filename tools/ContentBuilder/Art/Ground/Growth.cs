/*
 * Draws pebbles, grass, flowers and water plants, with pebbles and flowers either strewn at random
 * or put at the places given in laid. Paint walks over the view pass by pass, and the draw methods
 * for strewn things test soil shares or bare and may draw nothing. Positions are squeezed by flat
 * down the picture, while upright shapes keep their height. The passes share one paint, whose
 * round caps stay as Paint sets them.
 */
using SkiaSharp;

namespace Willowgate.ContentBuilder.Art.Ground;

/// What is small and stands upright: pebbles, tufts of grass, flowers, reeds, water lilies.
sealed class Growth(Land land, Func<Vector2, float> bare, Soils soils, float flat)
{
    public void Paint(View view, Place? laid)
    {
        using var paint = new SKPaint { IsAntialias = true, StrokeCap = SKStrokeCap.Round };
        if (laid is null && soils.Touches(Soil.Earth, view.From, view.To))
            view.Each(30, .34f, .1f, (dice, place) => AtRim(view.Canvas, paint, place, dice));
        if (soils.Touches(Soil.Water, view.From, view.To))
            view.Each(31, .55f, .6f, (dice, place) => OnWater(view.Canvas, paint, place, dice));
        // Tufts and water plants are strewn with or without laid; it replaces only the rim pebbles
        // and the flowers.
        view.Each(32, .632f, .6f, (dice, place) => Tufts(view.Canvas, paint, place, dice));
        if (laid is null)
            view.Each(33, 1.41f, .45f, (dice, place) => Flowers(view.Canvas, paint, place, dice));
        else
            Laid(view, paint, laid);
    }

    void Laid(View view, SKPaint paint, Place laid)
    {
        // The dice are seeded by the number in the list, not by the place: a pebble keeps its look
        // when moved, but inserting one changes those after it. No soil is tested, so a laid
        // pebble is drawn wherever it is put.
        foreach (var (number, (place, size)) in laid.Pebbles.Index())
            Pebble(view.Canvas, paint, place, size, new(view.Seed, 30, number, 0));
        // A kind beyond the palette wraps round: with 5 petal colours, kind 7 gives colour 2. It
        // must not be negative, and land.Petals must not be empty.
        foreach (var (number, (place, kind)) in laid.Flowers.Index())
            Flower(view.Canvas, paint, Foot(place), FlowerSize(new Dice(view.Seed, 33, number, 0).Next()), land.Petals[kind % land.Petals.Length]);
    }

    /// <summary>
    /// Strewn and laid flowers both get their size here, so they keep the same range.
    /// </summary>
    static float FlowerSize(float chance) => float.Lerp(.023f, .034f, chance);

    SKPoint Foot(Vector2 place) => new(place.X, place.Y * flat);

    // Pebbles lie where feet do not kick them away.
    void AtRim(SKCanvas canvas, SKPaint paint, Vector2 place, Dice dice)
    {
        float share = soils.Share(Soil.Earth, place);
        // Leaves out the grassy edge and the middle of the path, paving, and places where bare
        // outweighs the earth share.
        if (share is < .58f or > .80f || bare(place) > share || soils.Share(Soil.Paving, place) > .4f)
            return;
        float size = dice.Between(.036f, .10f);
        Pebble(canvas, paint, place, size, dice);
    }

    void Pebble(SKCanvas canvas, SKPaint paint, Vector2 place, float size, Dice dice)
    {
        var at = new Vector2(place.X, place.Y * flat);
        var stone = dice.Pick(land.Pebbles);
        paint.Style = SKPaintStyle.Fill;
        paint.Color = new(0x7D, 0x68, 0x40, 130);
        // From bottom to top: a shadow shifted right and down, a rim, and a smaller top moved up
        // by .12 of size.
        Brushes.Blob(canvas, paint, at + new Vector2(.009f, .022f), size, ref dice, squash: .60f);
        paint.Color = Brushes.Mix(stone, new(0x8A, 0x7A, 0x6A), .25f);
        Brushes.Blob(canvas, paint, at, size, ref dice, .08f, .60f);
        paint.Color = stone;
        Brushes.Blob(canvas, paint, at - new Vector2(.004f, size * .12f), size * .86f, ref dice, .08f, .54f);
    }

    // Grass grows in groups of tufts, each of three to five blades, light on dark.
    void Tufts(SKCanvas canvas, SKPaint paint, Vector2 middle, Dice dice)
    {
        paint.Style = SKPaintStyle.Stroke;
        paint.StrokeWidth = .019f;
        for (int i = 0; i < 6; i++)
        {
            var place = middle + new Vector2(dice.Between(-.38f, .38f), dice.Between(-.34f, .34f));
            int blades = 3 + dice.Below(3);
            float size = dice.Between(.05f, .10f);
            if (bare(place) > .40f)
                continue;
            paint.Color = dice.Below(5) < 2 ? land["grass.light"].WithAlpha(220) : land["grass.dark"].WithAlpha(190);
            Blades(canvas, paint, Foot(place), size, blades);
        }
    }

    static void Blades(SKCanvas canvas, SKPaint paint, SKPoint foot, float size, int count)
    {
        for (int k = 0; k < count; k++)
        {
            // Three blades get leans of -.36, 0 and .36; the outer tips bend aside and end lower,
            // at .91 of size.
            float lean = (k - (count - 1) / 2f) * .36f;
            using var path = new SKPathBuilder();
            path.MoveTo(foot.X + lean * .031f, foot.Y);
            path.QuadTo(new(foot.X + lean * .04f, foot.Y - size * .6f),
                new(foot.X + lean * .04f + MathF.Sin(lean) * size, foot.Y - size * (1 - .25f * MathF.Abs(lean))));
            using var blade = path.Detach();
            // Stroked blade by blade, so translucent colour builds up where blades cross near the
            // foot.
            canvas.DrawPath(blade, paint);
        }
    }

    void Flowers(SKCanvas canvas, SKPaint paint, Vector2 middle, Dice dice)
    {
        var petals = dice.Pick(land.Petals);
        int count = 2 + dice.Below(5);
        for (int i = 0; i < count; i++)
        {
            var place = middle + new Vector2(dice.Between(-.29f, .29f), dice.Between(-.29f, .29f));
            float size = FlowerSize(dice.Next());
            // Place and size are thrown before this test, so dropping a flower leaves the others
            // of the group unchanged.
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
            // Petal centres lie up to 1.05 of size out with a radius of .72, so neighbours overlap
            // and the heart covers the small gap between them.
            canvas.DrawCircle(at.X + size * 1.05f * cos, at.Y + size * .8f * sin, size * .72f, paint);
        }
        paint.Color = petals == land.Petals[^1] ? new(0xD9, 0x79, 0x3C) : new(0xF2, 0xB5, 0x3C);
        canvas.DrawOval(at.X, at.Y, size * .55f, size * .48f, paint);
    }

    // Ripples in the open, lilies nearer the shore, reeds at its rim.
    void OnWater(SKCanvas canvas, SKPaint paint, Vector2 place, Dice dice)
    {
        float share = soils.Share(Soil.Water, place);
        var at = Foot(place);
        // Reeds stand in two places of three. The third stays empty, since the later branches need
        // a share above .70.
        if (share is > .48f and < .60f && dice.Below(3) > 0)
        {
            paint.Style = SKPaintStyle.Stroke;
            paint.StrokeWidth = .026f;
            paint.Color = land["grass.dark"];
            Blades(canvas, paint, at, dice.Between(.16f, .26f), 4);
            paint.Color = land["grass.light"];
            Blades(canvas, paint, new(at.X + .02f, at.Y), dice.Between(.12f, .2f), 3);
        }
        else if (share is > .70f and < .95f && dice.Below(3) == 0)
            Lily(canvas, paint, at, dice);
        else if (share > .72f)
        {
            paint.Style = SKPaintStyle.Stroke;
            paint.StrokeWidth = .014f;
            paint.Color = land["ripple"].WithAlpha(120);
            float wide = dice.Between(.10f, .26f);
            // Angles run clockwise from the right, so 140 degrees from 200 on give the upper curve
            // of a flat oval.
            canvas.DrawArc(new(at.X - wide, at.Y - wide * .16f, at.X + wide, at.Y + wide * .16f), 200, 140, false, paint);
        }
    }

    void Lily(SKCanvas canvas, SKPaint paint, SKPoint at, Dice dice)
    {
        paint.Style = SKPaintStyle.Fill;
        float size = dice.Between(.07f, .13f), turn = dice.Between(0, 360);
        foreach (var (down, colour) in ((float, SKColor)[])[(.018f, land["deep"]), (0, land["leaf"])])
        {
            paint.Color = colour;
            // An arc of 325 degrees drawn as a wedge leaves a notch of 35, like the cut in a lily
            // leaf.
            canvas.DrawArc(new(at.X - size, at.Y + down - size * flat, at.X + size, at.Y + down + size * flat), turn, 325, true, paint);
        }
        if (dice.Below(3) == 0)
            Flower(canvas, paint, new(at.X, at.Y - .02f), .04f, land.Petals[0]);
    }
}
