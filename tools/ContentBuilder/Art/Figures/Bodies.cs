namespace Willowgate.ContentBuilder.Art.Figures;

/// <summary>Legs, trunk and arms in their clothes.</summary>
static class Bodies
{
    static readonly (string Side, float Way)[] s_sides = [("L", 1), ("R", -1)];

    /// <summary>Plates over a short coat.</summary>
    public static void Armour(Figure figure)
    {
        var (main, trim, steel, gold) = (figure["main"], figure["trim"], figure["steel"], figure["gold"]);
        Thighs(figure);
        Boots(figure, gold);
        var mesh = figure.OnSkirt();
        mesh.Turn(new(0, -.20f, 0), new(0, .06f, 0), [0, .225f, .3f, .205f, .8f, .145f, 1, .13f], main, .86f, 24, bands: (0, .14f, trim));
        foreach (var (_, way) in s_sides)
            mesh.Cloth(4, 6, (u, v) =>
            {
                float angle = (way > 0 ? 0 : MathF.PI) + (u - .5f) * 1.3f, reach = .155f + v * .085f;
                return new(MathF.Cos(angle) * reach, .05f - v * .20f, MathF.Sin(angle) * reach * .9f);
            }, .018f, (u, v) => v > .82f || u is < .2f or > .8f ? gold : steel);
        mesh.Cloth(4, 6, (u, v) => new((u - .5f) * (.11f + v * .05f), .05f - v * .24f, .13f + v * .085f), .014f,
            (u, v) => v > .84f || u is < .2f or > .8f ? trim : figure["panel"]);

        mesh = figure.On("chest");
        float wide = figure.Stature.Shoulders, waist = .5f + figure.Stature.Waist / 2;
        mesh.Turn(new(0, -.08f, 0), new(0, .30f, 0), [0, .135f * waist, .2f, .14f * waist, .55f, .175f * wide, .8f, .165f * wide, .93f, .1f, 1, .06f],
            steel, .80f, 26, bands: [(.24f, .30f, gold), (.9f, 1, main)]);
        Belt(figure, waist);
        mesh.Globe(new(0, .15f, .135f), new(.046f, .046f, .02f), null, gold, 14);
        mesh.Globe(new(0, .15f, .150f), new(.022f, .022f, .014f), null, figure["accent"], 10);

        foreach (var (side, way) in s_sides)
        {
            UpperArm(figure, side);
            mesh.Globe(new(way * .02f, .015f, 0), new(.098f, .085f, .098f), d => d.Y < -.25f ? .93f : 1, steel, 20,
                paint: d => d.Y < -.2f ? gold : steel);
            mesh.Globe(new(way * .035f, .10f, 0), new(.024f, .034f, .024f), null, gold, 10);
            figure.On("fore" + side).Turn(new(0, .01f, 0), new(0, -.125f, 0), [0, .05f, .3f, .058f, .8f, .052f, 1, .05f], figure["leather"], 1, 14,
                bands: [(0, .16f, gold), (.84f, 1, gold)]);
            Hand(figure, side, way);
        }
    }

    /// <summary>A long robe with wide sleeves and a crossed collar.</summary>
    public static void Robe(Figure figure)
    {
        var (main, trim, under) = (figure["main"], figure["trim"], figure["under"]);
        float hem = figure.Stature.Hem, waist = figure.Stature.Waist;
        Boots(figure, trim);
        var mesh = figure.OnSkirt();
        // The hem hangs a little back, where a heel rises under it.
        mesh.Turn(new(0, -.385f, -.02f), new(0, .07f, 0), [0, .262f * hem, .06f, .262f * hem, .45f, .205f * hem, .85f, .143f * waist, 1, .135f * waist],
            main, 1.05f, 28, bands: [(0, .07f, trim), (.095f, .115f, trim)]);
        // What the fallen and the running show of its inside.
        mesh.Turn(new(0, -.375f, -.02f), new(0, -.2f, -.02f), [0, .25f * hem, 1, 0], figure["lining"], -1.05f, 28, soft: false);
        mesh.Cloth(4, 8, (u, v) => new((u - .5f) * (.075f + v * .05f), .05f - v * .37f, (.138f + v * .122f) * (1 + (hem - 1) * .8f)), .012f,
            (u, v) => u is < .25f or > .75f || v > .9f ? trim : under);
        // The fallen, who fold forward, show what the belt hides.
        figure.On("hips").Globe(new(0, .03f, 0), new Vector3(.136f, .10f, .136f) * waist, null, main, 14);
        Trunk(figure, main, trim);
        Belt(figure, waist, 1.06f);
        Collar(figure, trim);
        foreach (var (side, way) in s_sides)
        {
            UpperArm(figure, side);
            figure.On("fore" + side);
            mesh.Turn(new(0, .03f, 0), new(0, -.125f, 0), [0, .052f, .4f, .07f, .8f, .098f, 1, .104f], main, 1.15f, 18, bands: (.84f, 1, trim));
            mesh.Turn(new(0, -.119f, 0), new(0, -.123f, 0), [0, .100f, .5f, .099f, 1, 0], figure["lining"], 1.15f, 18, soft: false);
            Hand(figure, side, way);
        }
    }

    /// <summary>A short coat over trousers, for those who work.</summary>
    public static void Tunic(Figure figure)
    {
        var (main, trim, under) = (figure["main"], figure["trim"], figure["under"]);
        float waist = figure.Stature.Waist;
        Thighs(figure);
        Boots(figure, under);
        var mesh = figure.OnSkirt();
        mesh.Turn(new(0, -.17f, 0), new(0, .06f, 0), [0, .205f * waist, .3f, .19f * waist, .8f, .145f * waist, 1, .135f * waist], main, .88f, 24,
            bands: (0, .15f, trim));
        Trunk(figure, main, trim);
        Belt(figure, waist);
        Collar(figure, trim);
        foreach (var (side, way) in s_sides)
        {
            UpperArm(figure, side);
            figure.On("fore" + side).Turn(new(0, .02f, 0), new(0, -.115f, 0), [0, .052f, .5f, .058f, 1, .054f], main, 1, 14, bands: (.76f, 1, under));
            Hand(figure, side, way);
        }
    }

    static void Thighs(Figure figure)
    {
        foreach (var (side, _) in s_sides)
            figure.On("leg" + side).Limb(new(0, -.02f, 0), new(0, -.16f, 0), .058f, .056f, figure["under"]);
    }

    static void Boots(Figure figure, int cuff)
    {
        int boots = figure["boots"];
        foreach (var (side, _) in s_sides)
        {
            figure.On("shin" + side).Turn(new(0, .03f, 0), new(0, -.17f, 0), [0, .058f, .18f, .07f, .3f, .066f, .7f, .055f, 1, .05f], boots, 1, 14,
                bands: (0, .2f, cuff));
            figure.On("foot" + side).Globe(new(0, 0, .035f), new(.058f, .052f, .098f), d => d.Y < -.3f ? .9f : 1, boots, 16);
        }
    }

    static void Trunk(Figure figure, int main, int collar)
    {
        float wide = figure.Stature.Shoulders, waist = figure.Stature.Waist;
        figure.On("chest").Turn(new(0, -.08f, 0), new(0, .30f, 0),
            [0, .14f * waist, .15f, .138f * waist, .5f, .16f * (wide + waist) / 2, .78f, .155f * wide, .92f, .1f, 1, .06f], main, .80f, 26,
            bands: (.9f, 1, collar));
    }

    static void Belt(Figure figure, float waist, float deep = .84f)
    {
        var mesh = figure.On("chest");
        // With fewer sides than the skirt it would sink into it.
        mesh.Turn(new(0, -.075f, 0), new(0, -.005f, 0), [0, .148f * waist, .5f, .158f * waist, 1, .148f * waist], figure["belt"], deep,
            Math.Max(24, (int)(12.5f / mesh.Detail)));
        mesh.Globe(new(0, -.04f, .152f * deep * waist), new(.036f, .034f, .02f), null, figure["gold"], 12);
    }

    static void Collar(Figure figure, int cell)
    {
        float girth = 1 + ((figure.Stature.Shoulders + figure.Stature.Waist) / 2 - 1) * .75f;
        var mesh = figure.On("chest");
        foreach (var (_, way) in s_sides)
            mesh.Cloth(3, 8, (u, v) =>
            {
                float x = way * (.085f - v * .10f) + (u - .5f) * .035f;
                float round = .128f * MathF.Sqrt(MathF.Max(.05f, 1 - MathF.Pow(x / .19f, 2))) * girth;
                return new(x, .26f - v * .25f, round + .013f + (way > 0 ? .007f : 0) - (v < .2f ? (.2f - v) * .18f : 0));
            }, .010f, (_, _) => cell);
    }

    static void UpperArm(Figure figure, string side) =>
        figure.On("arm" + side).Limb(new(0, -.01f, 0), new(0, -.145f, 0), .06f, .054f, figure["main"]);

    static void Hand(Figure figure, string side, float way)
    {
        var mesh = figure.On("hand" + side);
        mesh.Ball(new(0, -.015f, 0), .047f, figure["skin"], 1.05f);
        mesh.Ball(new(-way * .03f, -.005f, .03f), .018f, figure["skin"], 1.2f, 1, 8);
    }
}
