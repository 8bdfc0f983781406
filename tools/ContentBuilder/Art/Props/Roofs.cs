namespace Willowgate.ContentBuilder.Art.Props;

/// <summary>Curved tile roofs with lifted corners and golden ends, and thatch.</summary>
static class Roofs
{
    const uint Dark = 0x1C2436, Pale = 0xF2D9A0;
    static readonly float[] s_sides = [-1, 1];

    /// <summary>Over a rectangle: half width and half depth of the eaves, height, half length of the ridge, and how far the corners lift.</summary>
    public static void Hipped(MeshBuilder mesh, Vector3 foot, float wide, float deep, float high, float ridge, float lift)
    {
        int tile = mesh.Colours["tile"], dark = mesh.Colours.Mix(tile, Dark, .35f), edge = mesh.Colours.Mix(tile, Pale, .35f);
        for (int side = 0; side < 4; side++)
        {
            int face = side, waves = Math.Max(3, (int)((face % 2 == 0 ? wide : deep) * 2 / .16f));
            mesh.Cloth(waves * 4, 6, (u, v) => Slope(face, waves, u, v), .05f,
                (u, v) => v < .10f ? edge : MathF.Abs(MathF.Sin(u * waves * MathF.PI)) < .45f ? dark : tile);
        }
        Ridges(mesh, foot, wide, deep, high, ridge, lift);

        Vector3 Slope(int face, int waves, float u, float v)
        {
            float along = u * 2 - 1, corner = (1 - v) * MathF.Pow(MathF.Abs(along), 5), reach = 1 + .05f * corner;
            float up = high * (.30f * v + .70f * v * v) + lift * (1 - v) * corner + .025f * MathF.Abs(MathF.Sin(u * waves * MathF.PI));
            float half = (wide + (ridge - wide) * v) * reach, depth = deep * (1 - v) * reach;
            var (x, z) = face % 2 == 0 ? (along * half, depth) : (half, -along * depth);
            return foot + (face < 2 ? new Vector3(x, up, z) : new Vector3(-x, up, -z));
        }
    }

    /// <summary>Three overlapping layers of straw over a rectangle of these half sizes.</summary>
    public static void Thatched(MeshBuilder mesh, Vector3 foot, float wide, float deep, float high)
    {
        var c = mesh.Colours;
        for (int layer = 0; layer < 3; layer++)
        {
            float from = layer / 3f, to = MathF.Min(1, from + .4f);
            int straw = c.Mix(c["straw"], Pale, layer * .12f), streak = c.Mix(straw, 0x8A5C3C, .2f);
            for (int side = 0; side < 4; side++)
            {
                int face = side;
                mesh.Cloth(face % 2 == 0 ? 48 : 24, 2, (u, v) =>
                {
                    float t = float.Lerp(from + .018f * MathF.Sin(u * 61 + from * 9), to, v), along = u * 2 - 1;
                    float half = wide - deep * .6f * t, depth = deep * (1 - t), up = high * t + .09f * (1 - v);
                    var (x, z) = face % 2 == 0 ? (along * half, depth) : (half, -along * depth);
                    return foot + (face < 2 ? new Vector3(x, up, z) : new Vector3(-x, up, -z));
                }, .08f, (u, v) => MathF.Sin(u * 97 + from * 20) > .6f && v < .5f ? streak : straw);
            }
        }
        var ridge = new Vector3(wide - deep * .55f, 0, 0);
        mesh.Limb(foot - ridge + new Vector3(0, high + .04f, 0), foot + ridge + new Vector3(0, high + .04f, 0), .08f, .08f, c["wood"], 8);
    }

    static void Ridges(MeshBuilder mesh, Vector3 foot, float wide, float deep, float high, float ridge, float lift)
    {
        int gold = mesh.Colours["gold"], dark = mesh.Colours.Mix(mesh.Colours["tile"], Dark, .45f);
        mesh.Limb(foot + new Vector3(-ridge - .04f, high + .03f, 0), foot + new Vector3(ridge + .04f, high + .03f, 0), .045f, .045f, dark, 10);
        foreach (float side in s_sides)
        {
            mesh.Tube([Top(0, .03f), Top(.07f, .09f), Top(.06f, .20f), Top(-.02f, .21f)], v => .05f - .03f * v, gold, 8);
            foreach (float front in s_sides)
            {
                mesh.Tube([Hip(1), Hip(.66f), Hip(.33f), Hip(0), Hip(-.06f) + new Vector3(0, .05f, 0)], _ => .036f, dark, 8);
                mesh.Ball(Hip(-.07f) + new Vector3(0, .06f, 0), .038f, gold, 1, 1, 8);

                Vector3 Hip(float t)
                {
                    float reach = 1 + .05f * (1 - t), up = high * (.30f * t + .70f * t * t) + lift * (1 - t) * (1 - t) + .035f;
                    return foot + new Vector3(side * (wide + (ridge - wide) * t) * reach, up, front * deep * (1 - t) * reach);
                }
            }

            Vector3 Top(float beyond, float above) => foot + new Vector3(side * (ridge + beyond), high + above, 0);
        }
    }
}
