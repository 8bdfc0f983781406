namespace Willowgate.ContentBuilder.Art.Figures;

/// <summary>Hair is a second skull, a little larger, that dives under the face along the hairline; the styles add knots and strands.</summary>
static class Hair
{
    static readonly float[] s_sides = [-1, 1];

    public static void Short(Figure figure) => Cap(figure, .44f);

    public static void Topknot(Figure figure)
    {
        var mesh = Cap(figure, .44f);
        int hair = figure["hair"];
        mesh.Globe(At(0, .235f, -.06f), new(.068f, .072f, .068f), null, hair, 16);
        mesh.Turn(At(0, .18f, -.045f), At(0, .205f, -.053f), [0, .06f, .5f, .066f, 1, .06f], figure["accent"], 1, 16);
        mesh.Tube([At(0, .28f, -.08f), At(0, .31f, -.16f), At(0, .23f, -.25f), At(0, .10f, -.27f)],
            v => .042f * MathF.Sin(MathF.PI * MathF.Min(1, .25f + v * .75f)) + .004f, hair);
    }

    public static void Bun(Figure figure)
    {
        var mesh = Cap(figure, .44f);
        mesh.Globe(At(0, .225f, -.07f), new(.075f, .068f, .075f), null, figure["hair"], 16);
        mesh.Limb(At(-.13f, .235f, -.07f), At(.13f, .225f, -.07f), .010f, .010f, figure["gold"], 8);
    }

    /// <summary>A knot in a small crown, long strands down the back.</summary>
    public static void Crown(Figure figure)
    {
        var mesh = Cap(figure, .44f);
        int hair = figure["hair"];
        mesh.Globe(At(0, .215f, -.04f), new(.06f, .062f, .06f), null, hair, 16);
        mesh.Turn(At(0, .175f, -.03f), At(0, .255f, -.045f), [0, .07f, .4f, .064f, 1, .082f], figure["gold"], .8f, 8, true);
        mesh.Limb(At(-.12f, .215f, -.04f), At(.12f, .215f, -.04f), .009f, .009f, figure["accent"], 8);
        foreach (float way in s_sides)
            mesh.Tube([At(way * .09f, .02f, -.17f), At(way * .10f, -.14f, -.20f), At(way * .08f, -.30f, -.19f)], v => .05f * (1 - v) + .008f, hair);
        mesh.Tube([At(0, .02f, -.18f), At(0, -.16f, -.23f), At(0, -.36f, -.21f)], v => .07f * (1 - v) + .008f, hair);
    }

    /// <summary>Loose down the back, with two small knots.</summary>
    public static void Long(Figure figure)
    {
        var mesh = Cap(figure, .30f);
        int hair = figure["hair"];
        mesh.Tube([At(0, .06f, -.15f), At(0, -.12f, -.215f), At(0, -.32f, -.235f), At(0, -.50f, -.21f)], v => .125f * (1 - v * v) + .006f, hair, 14, .62f);
        foreach (float way in s_sides)
        {
            mesh.Tube([At(way * .165f, .05f, .06f), At(way * .205f, -.10f, .075f), At(way * .175f, -.27f, .10f)], v => .036f * (1 - v) + .005f, hair);
            mesh.Globe(At(way * .13f, .185f, -.06f), new(.062f, .058f, .062f), null, hair, 14);
            mesh.Globe(At(way * .165f, .17f, .01f), new(.030f, .030f, .02f), null, figure["accent"], 10);
        }
        mesh.Turn(At(0, .165f, .095f), At(0, .20f, .085f), [0, .03f, .5f, .042f, 1, .006f], figure["gold"], .5f, 8, true);
    }

    public static void Twin(Figure figure)
    {
        var mesh = Cap(figure, .30f);
        int hair = figure["hair"];
        foreach (float way in s_sides)
        {
            mesh.Globe(At(way * .155f, .155f, -.05f), new(.075f, .075f, .075f), null, hair, 16);
            mesh.Turn(At(way * .12f, .115f, -.04f), At(way * .14f, .135f, -.045f), [0, .055f, .5f, .064f, 1, .055f], figure["accent"], 1, 14);
            mesh.Tube([At(way * .19f, .10f, -.05f), At(way * .235f, -.04f, -.04f), At(way * .215f, -.17f, -.01f)], v => .032f * (1 - v) + .006f, hair);
        }
    }

    /// <summary>A high tail, and a strand in front of each ear.</summary>
    public static void Tail(Figure figure)
    {
        var mesh = Cap(figure, .34f);
        int hair = figure["hair"];
        mesh.Globe(At(0, .15f, -.15f), new(.07f, .065f, .065f), null, hair, 14);
        mesh.Turn(At(0, .17f, -.18f), At(0, .185f, -.205f), [0, .046f, .5f, .054f, 1, .046f], figure["accent"], 1, 14);
        mesh.Tube([At(0, .18f, -.19f), At(0, .16f, -.30f), At(0, -.02f, -.33f), At(0, -.26f, -.27f)],
            v => .066f * MathF.Sin(MathF.PI * (.22f + v * .76f)) + .004f, hair, 12);
        foreach (float way in s_sides)
            mesh.Tube([At(way * .165f, .06f, .07f), At(way * .198f, -.06f, .085f), At(way * .18f, -.17f, .10f)], v => .030f * (1 - v) + .004f, hair);
    }

    /// <summary>One thick braid over the shoulder.</summary>
    public static void Braid(Figure figure)
    {
        var mesh = Cap(figure, .32f);
        int hair = figure["hair"];
        Vector3[] way = [At(.10f, -.08f, -.15f), At(.17f, -.18f, -.06f), At(.165f, -.28f, .08f), At(.14f, -.40f, .13f)];
        mesh.Tube(way, v => .050f - .016f * v, hair, 12);
        for (int i = 0; i < 5; i++)
        {
            float t = i / 4f * 3;
            int k = Math.Min((int)t, 2);
            mesh.Ball(Vector3.Lerp(way[k], way[k + 1], t - k), .058f - .004f * i, hair, .8f, 1, 10);
        }
        mesh.Turn(At(.142f, -.40f, .13f), At(.135f, -.425f, .135f), [0, .036f, .5f, .042f, 1, .036f], figure["accent"], 1, 10);
        mesh.Limb(At(.135f, -.43f, .135f), At(.13f, -.48f, .14f), .028f, .010f, hair, 8);
        mesh.Globe(At(-.12f, .13f, .10f), new(.034f, .034f, .018f), d => 1 + .22f * MathF.Cos(MathF.Atan2(d.Y, d.X) * 5), figure["accent"], 20);
    }

    static Vector3 At(float x, float y, float z) => Heads.At(x, y, z);

    static MeshBuilder Cap(Figure figure, float fringe)
    {
        // Far enough under the face that it stays hidden, wherever the neighbouring vertices are.
        const float Deep = -.28f;
        var mesh = figure.On("head");
        int hair = figure["hair"];
        // The fringe identifies a face, so it keeps its detail in the crowd mesh.
        mesh.Globe(Heads.Middle, Heads.Size, d =>
        {
            float above = Math.Clamp(AboveLine(d, fringe) / .11f + .5f, 0, 1), under = Heads.Skull(d) * .92f;
            return under + above * above * (3 - 2 * above) * (1.08f + .012f * MathF.Sin(Yaw(d) * 14) - under);
        }, hair, Math.Max(60, (int)(24 / mesh.Detail)), paint: d => AboveLine(d, fringe) < Deep ? -1 : hair);
        return mesh;
    }

    static float Yaw(Vector3 d) => MathF.Abs(MathF.Atan2(d.X, d.Z));

    // How high over the hairline a direction points.
    static float AboveLine(Vector3 d, float fringe)
    {
        float yaw = Yaw(d);
        float line = yaw < 1.0f ? fringe + .10f * MathF.Sin(yaw * 11 + 1.2f) - yaw * .12f
            : yaw < 1.45f ? fringe - .15f - (yaw - 1.0f) * 1.6f
            : -.44f - .06f * MathF.Sin(yaw * 9);
        return MathF.Asin(Math.Clamp(d.Y, -1, 1)) - line;
    }
}
