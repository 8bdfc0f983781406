namespace Willowgate.ContentBuilder.Art.Figures;

/// <summary>What the line "wears" adds to a beast or mount.</summary>
static class BeastOrnaments
{
    static readonly float[] s_sides = [1, -1];

    static readonly Dictionary<string, Action<Figure, Beast>> s_parts = new()
    {
        ["horn"] = Horn, ["horns"] = Horns, ["antlers"] = Antlers, ["plates"] = Plates, ["tails"] = Tails,
    };

    public static void Add(Figure figure, Beast beast, Recipe recipe)
    {
        foreach (string part in recipe["wears"])
            (s_parts.GetValueOrDefault(part) ?? throw new FormatException($"no part of a beast is called '{part}'"))(figure, beast);
    }

    static void Horn(Figure figure, Beast beast) =>
        figure.On("head").Tube([new(0, .08f, .09f), new(0, .22f, .13f), new(0, .34f, .10f)], v => .038f * (1 - v) + .003f, figure["gold"], 8);

    static void Horns(Figure figure, Beast beast)
    {
        foreach (float side in s_sides)
            figure.On("head").Tube([new(side * .07f, .06f, .04f), new(side * .24f, .09f, .02f), new(side * .29f, .22f, .05f), new(side * .22f, .32f, .08f)],
                v => .045f * (1 - v) + .004f, figure["bone"], 8);
    }

    static void Antlers(Figure figure, Beast beast)
    {
        foreach (float side in s_sides)
        {
            var mesh = figure.On("head");
            Vector3[] beam = [new(side * .04f, .09f, .04f), new(side * .11f, .23f, .03f), new(side * .20f, .33f, -.02f), new(side * .22f, .46f, -.05f)];
            mesh.Tube(beam, v => .020f - .014f * v, figure["gold"], 6);
            for (int tine = 1; tine < 3; tine++)
                mesh.Limb(beam[tine], beam[tine] + new Vector3(side * -.04f, .10f, .08f), .014f, .005f, figure["gold"], 6);
        }
    }

    /// <summary>Overlapping scales on both flanks, before and behind a saddle.</summary>
    static void Plates(Figure figure, Beast beast)
    {
        foreach (float side in s_sides)
            foreach (float along in (ReadOnlySpan<float>)[-.74f, -.55f, .44f, .63f])
            {
                // The chest is broader than the flanks.
                var top = new Vector3(side * beast.Thick * (along > 0 ? .86f : .72f), beast.Thick * .78f, along * beast.Long);
                figure.On("root").Turn(top, top + new Vector3(side * .36f, -.84f, -.16f) * beast.Thick,
                    [0, 0, .2f, .09f * beast.Thick, .55f, .13f * beast.Thick, .85f, .07f * beast.Thick, 1, 0], figure["gold"], 2.2f, 10);
            }
    }

    static void Tails(Figure figure, Beast beast)
    {
        foreach (float spread in (ReadOnlySpan<float>)[-1, -.5f, .5f, 1])
        {
            float drop = MathF.Abs(spread) * .12f;
            Vector3[] way = [default, new(spread * .10f, .08f, -.13f), new(spread * .22f, .22f - drop, -.22f), new(spread * .28f, .33f - drop, -.24f)];
            figure.On("tail").Tube(way, v => .055f * Beasts.Brush(v), figure["fur.light"], 8);
        }
    }
}
