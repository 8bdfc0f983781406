namespace Willowgate.ContentBuilder.Art.Props;

/// What people put up: lamps, stalls, fences, banners.
static class Furniture
{
    static readonly float[] s_sides = [-1, 1];

    public static void Lantern(MeshBuilder clay, Vector3 middle, float radius)
    {
        var c = clay.Colours;
        var (gold, silk, rib) = (c["gold"], c["silk"], c["lantern"]);
        clay.Globe(middle, new(radius, radius * .92f, radius), d => 1 + .03f * MathF.Cos(MathF.Atan2(d.X, d.Z) * 10), silk, 30,
            paint: d => MathF.Abs(d.Y) > .86f ? gold : d.Y is > -.45f and < .55f && MathF.Abs(MathF.Sin(MathF.Atan2(d.X, d.Z) * 5)) > .30f ? silk : rib);
        clay.Limb(middle - new Vector3(0, radius, 0), middle - new Vector3(0, radius * 1.75f, 0), radius * .13f, radius * .05f, gold, 6);
    }

    public static void LampPost(MeshBuilder clay, Recipe recipe)
    {
        int pole = clay.Colours["pole"];
        clay.Turn(new(0, 0, 0), new(0, .12f, 0), [0, .14f, .5f, .13f, 1, .08f], clay.Colours["stone"], 1, 12);
        clay.Limb(new(0, .1f, 0), new(0, 1.35f, 0), .032f, .028f, pole, 10);
        clay.Tube([new(0, 1.3f, 0), new(.08f, 1.44f, 0), new(.26f, 1.43f, 0), new(.30f, 1.33f, 0)], _ => .022f, pole, 8);
        clay.Limb(new(.30f, 1.34f, 0), new(.30f, 1.24f, 0), .010f, .010f, pole, 6);
        Lantern(clay, new(.30f, 1.14f, 0), .13f);
    }

    public static void Stall(MeshBuilder clay, Recipe recipe)
    {
        var c = clay.Colours;
        var (wood, plank, pale, cloth) = (c["wood"], c["plank"], c["pale"], c["cloth"]);
        foreach (float x in (ReadOnlySpan<float>)[-.72f, .72f])
            foreach (float z in (ReadOnlySpan<float>)[-.36f, .36f])
                clay.Limb(new(x, 0, z), new(x, z > 0 ? 1.01f : 1.32f, z), .030f, .028f, wood, 8);
        clay.Cloth(24, 5, (u, v) => new((u - .5f) * 1.74f, 1.42f - v * .40f - .05f * MathF.Sin(v * MathF.PI), -.44f + v * .98f), .03f, Stripe);
        clay.Cloth(32, 2, (u, v) => new((u - .5f) * 1.74f, 1.02f - v * (.07f + .07f * MathF.Abs(MathF.Sin(u * 8 * MathF.PI))), .55f), .02f, Stripe);
        clay.Box(new(0, .40f, .14f), new(.70f, .05f, .24f), plank);
        clay.Box(new(0, .18f, .14f), new(.66f, .18f, .20f), wood);
        for (int i = 0; i < 5; i++)
            clay.Box(new(-.52f + i * .26f, .19f, .345f), new(.115f, .14f, .012f), plank);
        uint[] fruits = [0xE2503A, 0xF2B04A, 0x6FAE5A, 0xD95A7A];
        for (int i = 0; i < fruits.Length; i++)
        {
            float x = -.48f + i * .32f;
            int fruit = c.Of(fruits[i]);
            clay.Turn(new(x, .44f, .14f), new(x, .52f, .14f), [0, .10f, 1, .135f], c["basket"], 1, 14);
            for (int k = 0; k < 6; k++)
                clay.Ball(new(x + .065f * MathF.Cos(k * 1.05f), .535f, .14f + .065f * MathF.Sin(k * 1.05f)), .042f, fruit, 1, 1, 8);
            clay.Ball(new(x, .575f, .14f), .045f, fruit, 1, 1, 8);
        }

        int Stripe(float u, float v) => (int)(u * 8) % 2 == 0 ? pale : cloth;
    }

    public static void Jars(MeshBuilder clay, Recipe recipe)
    {
        foreach (var (x, z, size, colour) in (ReadOnlySpan<(float, float, float, uint)>)[(0, 0, 1, 0x9A5A3C), (.26f, .08f, .8f, 0x5A7A86),
            (.08f, .24f, .62f, 0xB9803C)])
            clay.Turn(new(x, 0, z), new(x, .36f * size, z), [0, .08f * size, .4f, .15f * size, .75f, .12f * size, .88f, .07f * size, 1, .085f * size],
                clay.Colours.Of(colour), 1, 16, bands: (.86f, 1, clay.Colours["lantern"]));
    }

    public static void Fence(MeshBuilder clay, Recipe recipe)
    {
        float length = recipe.Number("long", 2.2f);
        int posts = Math.Max(1, (int)(length / .55f)), plank = clay.Colours["plank"];
        for (int i = 0; i <= posts; i++)
            clay.Limb(new(-length / 2 + i * length / posts, 0, 0), new(-length / 2 + i * length / posts, .40f, 0), .032f, .028f, clay.Colours["wood"], 8);
        foreach (float y in (ReadOnlySpan<float>)[.30f, .16f])
            clay.Limb(new(-length / 2, y, .01f), new(length / 2, y, .01f), .018f, .018f, plank, 8);
    }

    public static void Banner(MeshBuilder clay, Recipe recipe)
    {
        var (pole, pale, cloth) = (clay.Colours["pole"], clay.Colours["pale"], clay.Colours["banner"]);
        clay.Limb(new(0, 0, 0), new(0, 1.9f, 0), .024f, .02f, pole, 8);
        clay.Ball(new(0, 1.93f, 0), .04f, clay.Colours["gold"], 1.3f, 1, 8);
        clay.Limb(new(-.02f, 1.78f, 0), new(.44f, 1.78f, 0), .014f, .014f, pole, 6);
        clay.Cloth(6, 12, (u, v) => new(.04f + u * .36f, 1.77f - v * (1.0f + .10f * MathF.Sin(u * MathF.PI)), .05f * MathF.Sin(v * 5 + u) * v), .016f,
            (u, v) => u is < .1f or > .9f || v > .93f || MathF.Pow((u - .5f) * 1.05f, 2) + MathF.Pow((v - .3f) * 3, 2) < .085f ? pale : cloth);
    }

    /// A stone railing with round panels.
    public static void Rail(MeshBuilder clay, Recipe recipe)
    {
        float length = recipe.Number("long", 3.2f);
        var c = clay.Colours;
        int marble = c["marble"], shade = c.Mix(marble, 0x8F8A98, .2f), panels = Math.Max(1, (int)(length / .8f));
        for (int i = 0; i <= panels; i++)
        {
            float x = -length / 2 + i * length / panels;
            clay.Box(new(x, .27f, 0), new(.055f, .27f, .055f), marble);
            clay.Globe(new(x, .60f, 0), new(.062f, .072f, .062f), null, marble, 12);
        }
        clay.Box(new(0, .44f, 0), new(length / 2, .030f, .032f), marble);
        clay.Box(new(0, .10f, 0), new(length / 2, .030f, .032f), shade);
        for (int i = 0; i < panels; i++)
        {
            float x = -length / 2 + (i + .5f) * length / panels;
            clay.Turn(new(x, .27f, -.018f), new(x, .27f, .018f), [0, 0, .01f, .130f, .99f, .130f, 1, 0], shade, 1, 22, soft: false);
            clay.Turn(new(x, .27f, -.030f), new(x, .27f, .030f), [0, 0, .01f, .072f, .99f, .072f, 1, 0], c["stone"], 1, 8, soft: false);
        }
    }
}
