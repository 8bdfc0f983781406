namespace Willowgate.ContentBuilder.Art.Figures;

/// <summary>The training dummy: straw and sackcloth on a post.</summary>
static class Dummies
{
    public static void Dummy(Figure figure)
    {
        var (wood, straw, dark, sack, rope) = (figure["wood"], figure["straw"], figure["straw.dark"], figure["under"], figure["leather"]);
        var post = figure.On("root");
        post.Turn(new(0, 0, 0), new(0, .07f, 0), [0, .15f, .5f, .14f, 1, .07f], figure["main"], 1, 12);
        post.Limb(new(0, .05f, 0), new(0, .62f, 0), .038f, .034f, wood, 10);

        var mesh = figure.On("chest");
        mesh.Limb(new(-.34f, .17f, 0), new(.34f, .17f, 0), .030f, .030f, wood, 8);
        mesh.Turn(new(0, -.14f, 0), new(0, .28f, 0), [0, .17f, .08f, .15f, .3f, .165f, .7f, .175f, .92f, .12f, 1, .07f], sack, .88f, 20,
            bands: [(.12f, .18f, rope), (.80f, .85f, rope)]);
        for (int i = 0; i < 11; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 11);
            mesh.Limb(new(cos * .13f, -.12f, sin * .11f), new(cos * .20f, -.25f, sin * .17f), .022f, .010f, i % 2 == 0 ? straw : dark, 6);
        }
        foreach (float way in (ReadOnlySpan<float>)[-1, 1])
        {
            mesh.Turn(new(way * .16f, .17f, 0), new(way * .31f, .17f, 0), [0, .060f, .5f, .072f, 1, .062f], sack, 1, 12, bands: (.82f, 1, rope));
            for (int i = 0; i < 5; i++)
            {
                var (sin, cos) = MathF.SinCos(i * MathF.Tau / 5);
                mesh.Limb(new(way * .31f, .17f + sin * .03f, cos * .03f), new(way * .42f, .17f + sin * .065f, cos * .065f),
                    .016f, .007f, i % 2 == 0 ? straw : dark, 6);
            }
        }
        Target(figure, mesh);
        Sack(figure, sack, rope);
    }

    static void Target(Figure figure, MeshBuilder mesh)
    {
        for (int i = 0; i < 3; i++)
        {
            float size = .60f - i * .20f;
            mesh.Spot(new(0, .07f, 0), new(.176f, .176f, .162f), null, 0, .28f, size, size, figure[i == 1 ? "glint" : "target"], .02f + i * .010f);
        }
    }

    static void Sack(Figure figure, int sack, int rope)
    {
        var mesh = figure.On("head");
        mesh.Globe(Heads.Middle, Heads.Size * .94f, d => 1 + .02f * MathF.Sin(d.X * 9) * MathF.Sin(d.Y * 7), sack, 26);
        mesh.Turn(Heads.At(0, -.20f, 0), Heads.At(0, -.165f, 0), [0, .085f, .5f, .098f, 1, .088f], rope, 1, 14);
        foreach (float way in (ReadOnlySpan<float>)[-1, 1])
            foreach (float lean in (ReadOnlySpan<float>)[-.78f, .78f])
                mesh.Spot(Heads.Middle, Heads.Size * .94f, null, way * .40f, -.05f, .15f, .034f, figure["line"], .022f, lean);
        mesh.Spot(Heads.Middle, Heads.Size * .94f, null, 0, -.42f, .22f, .022f, figure["line"], .022f, 0, 1.6f);
    }
}
