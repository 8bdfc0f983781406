namespace Willowgate.ContentBuilder.Art.Figures;

/// <summary>Makes beasts and mounts from their recipes: a kind, measures and colours.</summary>
static class Beasts
{
    static readonly float[] s_sides = [1, -1];
    static readonly string[] s_measures = ["kind", "long", "tall", "thick", "neck", "snout", "speed", "ears", "wears"];

    public static (Figure Figure, Beast Beast) Make(Recipe recipe, Colours colours, float detail, Palette? palette = null)
    {
        recipe.Expect(word => s_measures.Contains(word) || colours.Has(word));
        var beast = Beast.Read(recipe);
        // A beast with ornaments gets a coarser body, to keep the triangle count down.
        if (recipe["wears"].Length > 0)
            detail *= .88f;
        var figure = new Figure(beast.Skeleton(), palette ?? colours.For(recipe), detail, Stature.Known["man"]);
        Legs(figure, beast);
        Action<Figure, Beast> body = beast.Kind switch { "horse" => Horse, "deer" => Young.Deer, "kirin" => Young.Kirin, _ => Wolf };
        body(figure, beast);
        BeastOrnaments.Add(figure, beast, recipe);
        return (figure, beast);
    }

    static void Legs(Figure figure, Beast beast)
    {
        var (fur, dark) = (figure["fur"], figure["fur.dark"]);
        float thick = beast.Thick, length = beast.Leg, slim = beast.Kind == "deer" ? .8f : 1, ankle = thick * .20f * slim;
        foreach (string side in (ReadOnlySpan<string>)["L", "R"])
            foreach (string pair in (ReadOnlySpan<string>)["fore", "hind"])
            {
                var foot = beast.Foot(pair == "fore");
                // The thigh grows out of the trunk.
                figure.On(pair + side).Turn(new(0, thick * .5f, 0), new(0, -length * .5f, -foot.Z),
                    [0, 0, .12f, thick * .28f, .34f, thick * .46f, .65f, thick * .36f * slim, 1, thick * .27f * slim], fur, 1, 14);
                var mesh = figure.On(pair + "Low" + side);
                // A horse is slender below its knees.
                if (beast.IsHorse)
                    mesh.Turn(new(0, thick * .30f, 0), foot,
                        [0, 0, .14f, thick * .28f, .30f, thick * .28f, .46f, thick * .185f, 1, thick * .17f], fur, 1, 12, soft: false);
                else
                    mesh.Limb(default, foot, thick * .27f * slim, ankle, beast.HasHooves ? fur : dark);
                if (beast.HasHooves)
                    mesh.Turn(foot + new Vector3(0, -Beast.Sole - .004f, 0), foot + new Vector3(0, ankle * 1.5f, 0),
                        [0, 0, .02f, ankle * 1.3f, .5f, ankle * 1.15f, 1, ankle * 1.02f], dark, 1, 12, soft: false);
                else
                    mesh.Globe(foot + new Vector3(0, -.005f, .02f), new Vector3(.045f, .032f, .062f) * (thick / .17f), null, dark, 12);
            }
    }

    /// <summary>Trunk and neck in one surface, so that no line parts them: from the rump along the points of `way` into the head. `girth` holds half the width
    /// and height there, `paint` gets the angle's sine, 1 on the back and -1 on the belly, and the place on the way, 0 to 1. What lies ahead of the shoulders
    /// bends with the neck. Returns the surface, for what lies on it: of angle, way and distance.</summary>
    public static Func<float, float, float, Vector3> Hull(Figure figure, Vector3[] way, Vector2[] girth, Func<float, float, int> paint)
    {
        var mesh = figure.On("root");
        int neck = figure.Skeleton["neck"];
        var start = figure.Skeleton.Rest(neck);
        var reach = figure.Skeleton.Rest(figure.Skeleton["head"]) - start;
        mesh.Sway = place => (neck, Figure.Ease(Vector3.Dot(place - start, reach) / reach.LengthSquared() + .4f));
        Vector3[] sizes = [.. girth.Select(size => new Vector3(size, 0))];
        int around = Math.Max(12, (int)(32 * mesh.Detail) / 4 * 4), rings = (way.Length - 1) * (mesh.Detail < 1 ? 2 : 4);
        mesh.Grid(around, rings, true, (u, v) => Skin(u, v, 0), (u, v) => paint(MathF.Sin(u * MathF.Tau), v));
        return Skin;

        Vector3 Skin(float u, float v, float above)
        {
            var axis = Vector3.Normalize(MeshBuilder.Along(way, MathF.Min(1, v + .01f)) - MeshBuilder.Along(way, MathF.Max(0, v - .01f)));
            var size = MeshBuilder.Along(sizes, v);
            var (sin, cos) = MathF.SinCos(u * MathF.Tau);
            var up = Vector3.Cross(axis, Vector3.UnitX);
            return MeshBuilder.Along(way, v) + Vector3.UnitX * (cos * (size.X + above)) + up * (sin * (size.Y + above));
        }
    }

    /// <summary>The thickness along a bushy tail with a round tip, 1 in its middle.</summary>
    public static float Brush(float along) => MathF.Sqrt(MathF.Max(0, MathF.Sin(MathF.PI * (.08f + .92f * along))));

    static void Wolf(Figure figure, Beast beast)
    {
        var (fur, dark, light) = (figure["fur"], figure["fur.dark"], figure["fur.light"]);
        float length = beast.Long, thick = beast.Thick, snout = beast.Snout, ears = beast.Ears;
        Hull(figure,
            [new(0, 0, -length), new(0, .005f, -length * .9f), new(0, .015f, -length * .5f), new(0, .02f, 0), new(0, .035f, length * .42f),
                new(0, .075f, length * .76f), new(0, .130f, length), new(0, .17f, length + .09f)],
            [new(.01f), new(thick * .66f), new(thick * .96f), new(thick * .90f), new(thick * 1.08f, thick * 1.12f),
                new(thick * 1.26f, thick * 1.3f), new(.04f + thick * .82f), new(thick * .3f)],
            (up, along) => along > 4.25f / 7 ? dark : up < -.7f && along > 1.4f / 7 ? light : fur);

        var mesh = figure.On("head");
        var size = new Vector3(.155f, .140f, .145f);
        mesh.Globe(default, size, Skull, fur, 26);
        mesh.Turn(new(0, -.035f, .09f), new(0, -.062f, .09f + snout), [0, .085f, .5f, .068f, .9f, .045f, 1, 0], light, .9f, 16);
        mesh.Ball(new(0, -.030f, .09f + snout), .028f, figure["nose"], .8f, .9f, 10);
        foreach (float way in s_sides)
        {
            mesh.Turn(new(way * .085f, .085f, -.02f), new(way * (.085f + .045f * ears), .085f + .155f * ears, -.03f),
                [0, .055f * ears, .5f, .042f * ears, 1, 0], dark, .55f, 12);
            mesh.Turn(new(way * .085f, -.035f, .055f), new(way * .205f, -.085f, -.02f),
                [0, .03f, .3f, .058f, .6f, .045f, 1, 0], light, .8f, 12);
            mesh.Spot(default, size, Skull, way * .52f, .16f, .17f, .135f, figure["line"], .02f, way * .35f);
            mesh.Spot(default, size, Skull, way * .50f, .15f, .115f, .095f, figure["beast.eye"], .035f, way * .35f);
            mesh.Spot(default, size, Skull, way * .47f, .14f, .04f, .08f, figure["pupil"], .05f);
            mesh.Turn(new(way * .028f, -.095f, .06f + snout * .75f), new(way * .030f, -.130f, .065f + snout * .75f),
                [0, .011f, 1, 0], figure["tooth"], 1, 6, soft: false);
        }
        mesh = figure.On("jaw");
        mesh.Turn(new(0, -.022f, .02f), new(0, -.030f, .03f + snout * .88f), [0, .058f, .5f, .050f, .9f, .034f, 1, 0], light, .55f, 14);
        mesh.Globe(new(0, -.008f, .02f + snout * .38f), new(.034f, .014f, snout * .34f), null, figure["tongue"], 10);
        figure.On("tail").Tube([default, new(0, .09f, -.15f), new(0, .20f, -.25f), new(0, .28f, -.27f)],
            v => thick / .17f * .078f * Brush(v), dark, 14);

        static float Skull(Vector3 d) => 1 + .10f * MathF.Abs(d.X) * (d.Y < 0 ? 1 : 0);
    }

    // With saddle and bridle: it carries people.
    static void Horse(Figure figure, Beast beast)
    {
        var (fur, dark, light, strap) = (figure["fur"], figure["fur.dark"], figure["fur.light"], figure["leather"]);
        float length = beast.Long, thick = beast.Thick;
        var mesh = figure.On("root");
        mesh.Turn(new(0, 0, -length), new(0, .02f, length),
            [0, .02f, .06f, thick * .62f, .25f, thick * .95f, .5f, thick * .88f, .78f, thick * 1.12f, .94f, thick * .75f, 1, thick * .2f],
            fur, 1.08f, 22);
        mesh.Cloth(8, 8, (u, v) =>
        {
            var (sin, cos) = MathF.SinCos((u - .5f) * 3);
            return new(sin * thick * 1.08f, cos * thick * 1.145f, -.17f + v * .32f);
        }, .02f, (u, v) => u is < .1f or > .9f || v is < .1f or > .9f ? figure["trim"] : figure["cape"]);
        mesh.Globe(new(0, thick + .03f, 0), new(.10f, .045f, .13f), d => 1 + .3f * MathF.Abs(d.Z) * MathF.Max(0, d.Y), strap, 16);

        var head = figure.Skeleton.At(figure.Skeleton["head"]);
        mesh = figure.On("neck");
        mesh.Tube([new(0, -.02f, 0), new(0, .16f, length * .28f + .02f), head], v => .125f - .045f * v, fur, 14, 1.25f);
        mesh.Tube([new(0, .06f, -length * .17f), new(0, .23f, length * .28f - .02f), head + new Vector3(0, .10f, -.06f), head + new Vector3(0, .10f, .05f)],
            v => .05f + .02f * MathF.Sin(v * 9), dark, 10, 1.4f);

        mesh = figure.On("head");
        mesh.Globe(new(0, -.02f, .07f), new(.112f, .120f, .165f), d => 1 - .16f * MathF.Max(0, d.Z), fur, 22);
        mesh.Turn(new(0, -.035f, .12f), new(0, -.065f, .30f), [0, .098f, .5f, .086f, .85f, .080f, 1, 0], fur, 1, 16, bands: (.62f, 1, light));
        mesh.Limb(new(0, .105f, .02f), new(0, .085f, .15f), .034f, .016f, dark, 8);
        foreach (float way in s_sides)
        {
            mesh.Turn(new(way * .055f, .085f, -.01f), new(way * .075f, .21f, -.02f), [0, .036f, .4f, .040f, 1, 0], fur, .6f, 10);
            mesh.Globe(new(way * .098f, .015f, .10f), new(.016f, .034f, .028f), null, figure["socket"], 10);
            mesh.Ball(new(way * .105f, .028f, .112f), .009f, figure["glint"], 1, 1, 6);
        }
        mesh.Turn(new(0, -.035f, .165f), new(0, -.039f, .185f), [0, .100f, 1, .098f], strap, 1, 16, soft: false);

        // The reins hang from the bridle to the saddle and give way between them.
        mesh = figure.On("root");
        int skull = figure.Skeleton["head"];
        var bridle = figure.Skeleton.Rest(skull) - figure.Skeleton.Rest(mesh.Joint);
        mesh.Sway = place => (skull, Figure.Ease((place.Z - .14f) / (bridle.Z - .14f)));
        foreach (float way in s_sides)
        {
            Vector3 cheek = bridle + new Vector3(way * .135f, -.11f, .01f), saddle = new(way * .06f, thick + .07f, .11f);
            var between = (cheek + saddle) / 2 + new Vector3(way * .02f, .01f, 0);
            mesh.Tube([bridle + new Vector3(way * .096f, -.045f, .19f), cheek, between, saddle], _ => .009f, strap, 6);
        }
        figure.On("tail").Tube([default, new(0, -.02f, -.16f), new(0, -.22f, -.20f), new(0, -.40f, -.17f)],
            v => .055f * MathF.Sin(MathF.PI * (.22f + v * .76f)) + .004f, dark);
    }
}
