namespace Willowgate.ContentBuilder.Art.Figures;

/// <summary>What is worn on the head.</summary>
static class Hats
{
    public static void Band(Figure figure)
    {
        var mesh = figure.On("head");
        mesh.Grid(40, 2, true, (u, v) =>
        {
            float angle = u * MathF.Tau, pitch = .34f + v * .15f + .10f * MathF.Sin(angle);
            var direction = new Vector3(MathF.Cos(angle) * MathF.Cos(pitch), MathF.Sin(pitch), -MathF.Sin(angle) * MathF.Cos(pitch));
            return Heads.Middle + direction * Heads.Size * 1.115f;
        }, (_, _) => figure["accent"]);
        mesh.Globe(At(0, .095f, .195f), new(.034f, .030f, .016f), null, figure["gold"], 12);
    }

    public static void Cap(Figure figure)
    {
        var (main, trim) = (figure["main"], figure["trim"]);
        var mesh = figure.On("head");
        mesh.Globe(At(0, .075f, -.01f), new(.215f, .175f, .205f), d => d.Y < -.05f ? .9f : 1, main, 30, paint: d => d.Y < .12f ? trim : main);
        mesh.Ball(At(0, .265f, -.01f), .032f, figure["gold"]);
        mesh.Globe(At(0, .10f, .20f), new(.032f, .036f, .016f), null, figure["accent"], 12);
    }

    public static void Helmet(Figure figure)
    {
        var (steel, gold) = (figure["steel"], figure["gold"]);
        var mesh = figure.On("head");
        mesh.Globe(At(0, .05f, -.015f), new(.222f, .205f, .215f), d => d.Y < (MathF.Abs(MathF.Atan2(d.X, d.Z)) < .95f ? .22f : -.55f) ? .85f : 1,
            steel, 44, paint: d => MathF.Abs(d.X) < .09f ? gold : steel);
        mesh.Turn(At(0, .245f, -.015f), At(0, .30f, -.015f), [0, .03f, .5f, .02f, 1, .026f], gold, 1, 10);
        mesh.Tube([At(0, .29f, -.01f), At(0, .39f, -.07f), At(0, .36f, -.18f), At(0, .25f, -.23f)],
            v => .040f * MathF.Sin(MathF.PI * MathF.Min(1, .3f + v * .7f)) + .004f, figure["accent"]);
    }

    public static void Straw(Figure figure)
    {
        int band = figure["straw.dark"];
        var (mesh, brim, tip) = (figure.On("head"), At(0, .09f, -.05f), At(0, .30f, -.10f));
        mesh.Turn(brim, tip, [0, .36f, .04f, .355f, .5f, .19f, 1, 0], figure["straw"], 1, 30, bands: [(0, .07f, band), (.5f, .54f, band)]);
        // The outline is drawn from back faces: seen from above, those are the underside.
        mesh.Turn(brim, tip, [-.05f, 0, -.04f, .355f, 0, .36f], band, 1, 30, soft: false);
    }

    /// <summary>A golden band with a high plate at the brow.</summary>
    public static void Circlet(Figure figure)
    {
        int gold = figure["gold"];
        var mesh = figure.On("head");
        mesh.Grid(32, 2, true, (u, v) =>
        {
            float angle = u * MathF.Tau, pitch = .42f + v * .13f + .08f * MathF.Sin(angle);
            var direction = new Vector3(MathF.Cos(angle) * MathF.Cos(pitch), MathF.Sin(pitch), -MathF.Sin(angle) * MathF.Cos(pitch));
            return Heads.Middle + direction * Heads.Size * 1.12f;
        }, (_, _) => gold);
        mesh.Board(At(0, .155f, .178f), Vector3.UnitX, Vector3.Normalize(new(0, 1, -.45f)),
            .022f, gold, -.055f, -.045f, .055f, -.045f, .070f, .030f, 0, .105f, -.070f, .030f);
        mesh.Globe(At(0, .150f, .192f), new(.024f, .030f, .016f), null, figure["accent"], 12);
    }

    /// <summary>Two long feathers, as generals wear them in the opera.</summary>
    public static void Plumes(Figure figure)
    {
        var mesh = figure.On("head");
        var (light, dark) = (figure["trim"], figure["accent"]);
        foreach (float way in (ReadOnlySpan<float>)[-1, 1])
        {
            mesh.Ball(At(way * .075f, .185f, .05f), .026f, figure["gold"], 1, 1, 10);
            Vector3[] line = [At(way * .075f, .20f, .05f), At(way * .15f, .36f, .01f), At(way * .23f, .44f, -.13f), At(way * .28f, .38f, -.30f),
                At(way * .30f, .20f, -.41f)];
            mesh.Cloth(1, 12, (u, v) =>
            {
                float wide = .021f * MathF.Sin(MathF.PI * (.16f + .80f * v)) + .004f;
                return MeshBuilder.Along(line, v) + new Vector3(way * (u - .5f) * 2 * wide, 0, (u - .5f) * wide);
            }, .012f, (_, v) => (int)(v * 12) % 3 == 2 ? dark : light);
        }
    }

    /// <summary>Golden petals around a knot of hair.</summary>
    public static void Lotus(Figure figure)
    {
        var (gold, tip) = (figure["gold"], figure["accent"]);
        var mesh = figure.On("head");
        for (int ring = 0; ring < 2; ring++)
            for (int i = 0; i < 6; i++)
            {
                var (sin, cos) = MathF.SinCos((i + ring * .5f) * MathF.Tau / 6);
                float open = ring == 0 ? .060f : .035f, high = ring == 0 ? .095f : .125f;
                mesh.Cloth(2, 3, (u, v) =>
                {
                    float wide = .042f * MathF.Sin(MathF.PI * (.22f + .76f * v)), reach = .062f + open * v * v, across = (u - .5f) * 2 * wide;
                    return At(cos * reach - sin * across, .165f + v * high, -.05f + sin * reach + cos * across);
                }, .012f, (_, v) => v > .66f ? tip : gold);
            }
    }

    static Vector3 At(float x, float y, float z) => Heads.At(x, y, z);
}
