namespace Willowgate.ContentBuilder.Art.Figures;

/// <summary>What is worn over the clothes or carried on the back.</summary>
static class Accessories
{
    static readonly float[] s_ways = [1, -1];

    /// <summary>A cape that the wind of each step lifts.</summary>
    public static void Cloak(Figure figure) =>
        figure.On("cloak").Cloth(10, 12, (u, v) =>
        {
            float x = (u - .5f) * (.27f + v * .22f), side = MathF.Abs(u - .5f) * 2;
            return new(x, .03f - v * .56f, -.030f - MathF.Sin(v * 1.4f) * .06f + .016f * MathF.Sin(u * 15 + 1) * v + .04f * side * side);
        }, .014f, (_, v) => v > .90f ? figure["trim"] : figure["cape"]);

    /// <summary>A sheathed sword across the back.</summary>
    public static void Sheath(Figure figure)
    {
        var mesh = figure.On("chest");
        mesh.Limb(new(-.15f, -.12f, -.16f), new(.11f, .26f, -.16f), .026f, .026f, figure["sheath"]);
        mesh.Limb(new(.13f, .29f, -.16f), new(.18f, .365f, -.16f), .016f, .016f, figure["leather"], 8);
        mesh.Board(new(.12f, .275f, -.16f), new(.82f, -.57f, 0), new(.57f, .82f, 0), .03f, figure["gold"],
            -.045f, -.012f, .045f, -.012f, .045f, .012f, -.045f, .012f);
    }

    /// <summary>A thick collar of fur that lies on the shoulders.</summary>
    public static void Fur(Figure figure) =>
        figure.On("chest").Grid(22, 6, true, (u, v) =>
        {
            float angle = u * MathF.Tau, round = v * MathF.Tau;
            float thick = .050f + .008f * MathF.Sin(angle * 9 + 2 * MathF.Sin(round));
            float reach = .128f + thick * MathF.Cos(round);
            return new(MathF.Cos(angle) * reach * 1.28f, .235f - .03f * MathF.Abs(MathF.Cos(angle)) + thick * MathF.Sin(round),
                -MathF.Sin(angle) * reach - .005f);
        }, (_, _) => figure["fur.light"]);

    /// <summary>A short cape around the shoulders with a pointed hem.</summary>
    public static void Shawl(Figure figure)
    {
        var (cloth, trim) = (figure["cape"], figure["trim"]);
        float wide = figure.Stature.Shoulders;
        var mesh = figure.On("chest");
        mesh.Grid(24, 6, true, (u, v) =>
        {
            float angle = u * MathF.Tau, down = 1 - v, hem = .035f * MathF.Abs(MathF.Sin(angle * 4));
            float reach = (.085f + .155f * MathF.Pow(down, .75f)) * wide;
            return new(MathF.Cos(angle) * reach, .285f - down * (.155f + hem), -MathF.Sin(angle) * reach * .80f);
        }, (_, v) => v < .17f ? trim : v > .83f ? trim : cloth);
        mesh.Globe(new(0, .235f, .118f), new(.030f, .030f, .018f), null, figure["accent"], 12);
    }

    /// <summary>Two broad bands that hang down in front, over the robe.</summary>
    public static void Stole(Figure figure)
    {
        var (cloth, gold) = (figure["cape"], figure["gold"]);
        float waist = figure.Stature.Waist;
        foreach (float way in s_ways)
        {
            figure.On("chest").Cloth(3, 7, (u, v) =>
            {
                float x = way * (.088f + .012f * v) + (u - .5f) * .058f;
                float round = .132f * MathF.Sqrt(MathF.Max(.05f, 1 - MathF.Pow(x / .20f, 2)));
                return new(x, .255f - v * .30f, round + .014f + .010f * v - (v < .2f ? (.2f - v) * .22f : 0));
            }, .010f, (u, _) => u is < .25f or > .75f ? gold : cloth);
            figure.OnSkirt().Cloth(3, 7, (u, v) =>
            {
                float x = way * (.100f + .030f * v) + (u - .5f) * (.058f + .014f * v), reach = (.140f * waist + v * .104f) * 1.03f;
                return new(x, .05f - v * .33f, MathF.Sqrt(MathF.Max(.003f, reach * reach - x * x * .55f)) + .020f);
            }, .010f, (u, v) => u is < .25f or > .75f || v > .86f ? gold : cloth);
        }
    }

    /// <summary>A long silk ribbon that floats behind the back and over both arms.</summary>
    public static void Ribbon(Figure figure)
    {
        var silk = figure["accent"];
        Vector3[] half = [new(0, .36f, -.27f), new(.20f, .30f, -.24f), new(.31f, .10f, -.14f), new(.295f, -.10f, -.01f), new(.33f, -.30f, .02f),
            new(.40f, -.44f, -.05f)];
        foreach (float way in s_ways)
            figure.On("chest").Cloth(2, 16, (u, v) =>
            {
                var place = MeshBuilder.Along(half, v) * new Vector3(way, 1, 1);
                return place + new Vector3(0, (u - .5f) * .065f, (u - .5f) * .030f * way);
            }, .008f, (_, v) => v > .93f ? figure["gold"] : silk);
    }
}
