namespace Willowgate.ContentBuilder.Art.Props;

/// Curved roofs of painted tiles, with lifted corners and golden ends.
static class Roofs
{
    const uint Dark = 0x1C2436, Pale = 0xF2D9A0;
    static readonly float[] s_sides = [-1, 1];

    /// Over a rectangle: half width and half depth of the eaves, height, half length of the ridge, and how far the corners lift.
    public static void Hipped(MeshBuilder clay, Vector3 foot, float wide, float deep, float high, float ridge, float lift)
    {
        int tile = clay.Colours["tile"], dark = clay.Colours.Mix(tile, Dark, .35f), edge = clay.Colours.Mix(tile, Pale, .35f);
        for (int side = 0; side < 4; side++)
        {
            int face = side, waves = Math.Max(3, (int)((face % 2 == 0 ? wide : deep) * 2 / .16f));
            clay.Cloth(waves * 4, 6, (u, v) => Slope(face, waves, u, v), .05f,
                (u, v) => v < .10f ? edge : MathF.Abs(MathF.Sin(u * waves * MathF.PI)) < .45f ? dark : tile);
        }
        Ridges(clay, foot, wide, deep, high, ridge, lift);

        Vector3 Slope(int face, int waves, float u, float v)
        {
            float along = u * 2 - 1, corner = (1 - v) * MathF.Pow(MathF.Abs(along), 5), reach = 1 + .05f * corner;
            float up = high * (.30f * v + .70f * v * v) + lift * (1 - v) * corner + .025f * MathF.Abs(MathF.Sin(u * waves * MathF.PI));
            float half = (wide + (ridge - wide) * v) * reach, depth = deep * (1 - v) * reach;
            var (x, z) = face % 2 == 0 ? (along * half, depth) : (half, -along * depth);
            return foot + (face < 2 ? new Vector3(x, up, z) : new Vector3(-x, up, -z));
        }
    }

    static void Ridges(MeshBuilder clay, Vector3 foot, float wide, float deep, float high, float ridge, float lift)
    {
        int gold = clay.Colours["gold"], dark = clay.Colours.Mix(clay.Colours["tile"], Dark, .45f);
        clay.Limb(foot + new Vector3(-ridge - .04f, high + .03f, 0), foot + new Vector3(ridge + .04f, high + .03f, 0), .045f, .045f, dark, 10);
        foreach (float side in s_sides)
        {
            clay.Tube([Top(0, .03f), Top(.07f, .09f), Top(.06f, .20f), Top(-.02f, .21f)], v => .05f - .03f * v, gold, 8);
            foreach (float front in s_sides)
            {
                clay.Tube([Hip(1), Hip(.66f), Hip(.33f), Hip(0), Hip(-.06f) + new Vector3(0, .05f, 0)], _ => .036f, dark, 8);
                clay.Ball(Hip(-.07f) + new Vector3(0, .06f, 0), .038f, gold, 1, 1, 8);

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
