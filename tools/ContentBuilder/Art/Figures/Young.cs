namespace Willowgate.ContentBuilder.Art.Figures;

/// <summary>Young beasts with hooves: small bodies on high legs, large heads.</summary>
static class Young
{
    static readonly float[] s_sides = [1, -1];

    // The fawn's spots on one side: a fraction of the way round the body, and of the way from rump to head.
    static readonly (float Up, float Along)[] s_spots = [(.14f, .17f), (.08f, .25f), (.15f, .32f), (.09f, .41f), (.16f, .47f), (.10f, .55f)];

    /// <summary>A fawn: slender, spotted, with leaf-shaped ears and a short tail.</summary>
    public static void Deer(Figure figure, Beast beast)
    {
        var (fur, dark, light) = (figure["fur"], figure["fur.dark"], figure["fur.light"]);
        float thick = beast.Thick;
        var skin = Body(figure, beast, fur, light, .62f);
        int spot = figure.Mesh.Colours.Of(figure.Mesh.Colours.Colour(dark), Surface.Mark);
        foreach (float side in s_sides)
            foreach (var (up, along) in s_spots)
                figure.Mesh.Grid(8, 1, true, (u, v) =>
                {
                    var (sin, cos) = MathF.SinCos(u * MathF.Tau);
                    return skin(.25f - side * (.25f - up) + cos * (1 - v) * .024f, along + sin * (1 - v) * .020f, .004f);
                }, (_, _) => spot);

        var size = new Vector3(.120f, .114f, .125f);
        var mesh = Head(figure, beast, size, fur, light, wide: .062f);
        foreach (float way in s_sides)
        {
            mesh.Turn(new(way * .085f, .055f, -.03f), new(way * .235f, .115f, -.055f), [0, .022f, .45f, .046f, 1, 0], fur, .45f, 12);
            mesh.Turn(new(way * .105f, .062f, -.012f), new(way * .205f, .100f, -.030f), [0, .010f, .45f, .026f, 1, 0], light, .45f, 10);
        }
        figure.On("tail").Tube([new(0, -.01f, .01f), new(0, .035f, -.045f), new(0, .095f, -.060f)],
            v => thick * .40f * MathF.Sin(MathF.PI * (.2f + v * .78f)) + .003f, light, 12);
    }

    /// <summary>A kirin's cub: a mane of flames down the neck, a beard, a tuft on the tail.</summary>
    public static void Kirin(Figure figure, Beast beast)
    {
        var (fur, dark, light) = (figure["fur"], figure["fur.dark"], figure["fur.light"]);
        Body(figure, beast, fur, light, .78f);
        var size = new Vector3(.132f, .122f, .130f);
        var mesh = Head(figure, beast, size, fur, light, wide: .074f);
        mesh.Tube([new(0, -.085f, .10f), new(0, -.135f, .115f), new(0, -.175f, .09f)], v => .026f * (1 - v) + .002f, dark, 8);
        foreach (float way in s_sides)
        {
            mesh.Turn(new(way * .095f, .065f, -.02f), new(way * .205f, .150f, -.05f), [0, .026f, .45f, .040f, 1, 0], fur, .5f, 12);
            // Locks behind the cheeks.
            mesh.Tube([new(way * .105f, -.02f, -.02f), new(way * .150f, -.045f, -.07f), new(way * .165f, -.005f, -.125f)],
                v => .042f * MathF.Sin(MathF.PI * (.25f + v * .73f)) + .002f, dark, 8);
        }
        Flame(mesh, new(0, .095f, -.03f), new(0, .10f, -.085f), dark);
        Flame(mesh, new(0, .045f, -.09f), new(0, .06f, -.110f), dark);
        var head = figure.Skeleton.At(figure.Skeleton["head"]);
        mesh = figure.On("neck");
        foreach (float along in (ReadOnlySpan<float>)[.60f, .12f])
            Flame(mesh, head * along + new Vector3(0, .035f, -beast.Thick * .62f), new(0, .045f, -.105f), dark);

        mesh = figure.On("tail");
        mesh.Tube([new(0, -.01f, .02f), new(0, .05f, -.09f), new(0, .15f, -.13f)], _ => .024f, fur, 8);
        foreach (float spread in (ReadOnlySpan<float>)[-.7f, .7f])
        {
            float aside = MathF.Abs(spread);
            Vector3[] way =
                [new(0, .13f, -.125f), new(spread * .045f, .21f, -.15f - .03f * aside), new(spread * .05f, .31f - .05f * aside, -.12f)];
            mesh.Tube(way, v => .046f * MathF.Sin(MathF.PI * (.18f + v * .80f)) + .002f, dark, 8);
        }
    }

    static Func<float, float, float, Vector3> Body(Figure figure, Beast beast, int fur, int light, float neck)
    {
        float length = beast.Long, thick = beast.Thick;
        var head = figure.Skeleton.Rest(figure.Skeleton["head"]) - figure.Skeleton.Rest(figure.Skeleton["root"]);
        var breast = new Vector3(0, thick * .45f, length * .86f);
        return Beasts.Hull(figure,
            [new(0, .01f, -length), new(0, .012f, -length * .88f), new(0, .012f, -length * .45f), new(0, 0, 0), new(0, .004f, length * .5f),
                breast, Vector3.Lerp(breast, head, .5f), head + new Vector3(0, -.02f, -.02f)],
            [new(.008f), new(thick * .70f), new(thick * 1.02f), new(thick * .92f), new(thick * 1.04f, thick * 1.08f),
                new(thick * .86f, thick * .90f), new(thick * neck), new(thick * neck * .85f)],
            (up, along) => up < -.6f && along > 1.4f / 7 ? light : fur);
    }

    // Skull, muzzle, jaw and large eyes.
    static MeshBuilder Head(Figure figure, Beast beast, Vector3 size, int fur, int light, float wide)
    {
        float snout = beast.Snout, tip = size.Z * .62f + snout;
        var mesh = figure.On("jaw");
        mesh.Globe(new(0, .002f, tip * .42f), new(wide * .72f, .026f, tip * .42f), null, light, 14);
        mesh = figure.On("head");
        mesh.Globe(default, size, null, fur, 26);
        mesh.Turn(new(0, -.022f, size.Z * .5f), new(0, -.045f, tip), [0, wide * 1.15f, .5f, wide, .85f, wide * .78f, 1, 0],
            fur, .88f, 18, bands: (.5f, 1, light));
        mesh.Globe(new(0, -.022f, tip - .012f), new(.026f, .018f, .018f), null, figure["nose"], 12);
        foreach (float way in s_sides)
        {
            mesh.Spot(default, size, null, way * .78f, .12f, .24f, .29f, figure["line"], .02f);
            mesh.Spot(default, size, null, way * .78f, .09f, .19f, .22f, figure["beast.eye"], .035f);
            mesh.Spot(default, size, null, way * .76f, .11f, .11f, .16f, figure["pupil"], .05f);
            mesh.Spot(default, size, null, way * .70f, .19f, .05f, .06f, figure["glint"], .065f);
        }
        return mesh;
    }

    static void Flame(MeshBuilder mesh, Vector3 root, Vector3 reach, int cell) =>
        mesh.Tube([root - reach * .3f, root + reach * .45f + new Vector3(0, -.012f, 0), root + reach + new Vector3(0, .03f, 0)],
            v => .048f * MathF.Sin(MathF.PI * (.25f + v * .73f)) + .002f, cell, 8);
}
