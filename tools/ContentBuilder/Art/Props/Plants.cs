namespace Willowgate.ContentBuilder.Art.Props;

/// Trees, bushes and stones: `seed` makes each one different.
static class Plants
{
    const uint Sun = 0xFFFBD0, Dusk = 0x2C3A58;

    static float Lumps(Vector3 d, float fine, float seed) =>
        MathF.Sin(d.X * fine + seed) * MathF.Sin(d.Y * fine * 1.3f + seed * 2) * MathF.Sin(d.Z * fine * .9f + seed * 3);

    static Random Seeded(Recipe recipe) => new((int)recipe.Number("seed", 1));

    /// A trunk that forks, with lumps of leaves at the ends; the leaf colour makes it green, blossoming or autumnal.
    public static void Tree(MeshBuilder clay, Recipe recipe)
    {
        var random = Seeded(recipe);
        var c = clay.Colours;
        int bark = c["bark"], leaf = c["leaf"];
        clay.Tube([new(0, -.05f, 0), new(.05f, .35f, .02f), new(-.04f, .75f, 0), new(.04f, 1.10f, 0)],
            v => .13f - .055f * v + (v < .1f ? .06f * (1 - v * 10) : 0), bark, 12);
        var tops = new List<(Vector3 Middle, float Radius)> { (new(.02f, 1.62f, 0), .52f) };
        for (int i = 0; i < 5; i++)
        {
            float angle = i * MathF.Tau / 5 + Between(random, .3f);
            var end = new Vector3(MathF.Cos(angle) * .52f, 1.20f + Between(random, .10f), MathF.Sin(angle) * .46f);
            clay.Tube([new(0, .82f, 0), end * new Vector3(.55f, .88f, .55f), end], v => .065f - .035f * v, bark, 8);
            tops.Add((end + new Vector3(0, .10f, 0), .36f + Between(random, .05f)));
        }
        foreach (var (middle, radius) in tops)
        {
            float seed = (float)random.NextDouble() * 9;
            int green = c.Mix(leaf, 0xFFF0A0, .06f + Between(random, .06f)), light = c.Mix(green, Sun, .24f), dark = c.Mix(green, Dusk, .28f);
            clay.Globe(middle, new(radius, radius * .78f, radius), d => 1 + .13f * Lumps(d, 6.5f, seed) + .05f * Lumps(d, 15, seed), green, 84,
                paint: d => Lumps(d, 17, seed) > .30f && d.Y > -.1f ? light : d.Y + .25f * Lumps(d, 9, seed) < -.22f ? dark : green);
        }
    }

    /// The willow is the country's tree: leaf curtains that spring from the crown and hang nearly to the ground.
    public static void Willow(MeshBuilder clay, Recipe recipe)
    {
        var random = Seeded(recipe);
        var c = clay.Colours;
        clay.Tube([new(0, -.05f, 0), new(.10f, .45f, 0), new(.02f, .95f, 0), new(.08f, 1.5f, 0)],
            v => .17f - .07f * v + (v < .1f ? .07f * (1 - v * 10) : 0), c["bark"], 12);
        clay.Globe(new(.05f, 1.62f, 0), new(.52f, .34f, .50f), null, c.Mix(c["leaf"], Dusk, .4f), 20);
        foreach (var (count, reach, high, length) in (ReadOnlySpan<(int, float, float, float)>)[(17, .86f, 1.72f, 1.18f),
            (13, .62f, 1.92f, 1.05f), (8, .34f, 2.04f, .80f)])
            for (int i = 0; i < count; i++)
                Curtain(clay, random, i, count, reach, high, length);
    }

    static void Curtain(Clay clay, Random random, int i, int count, float reach, float high, float length)
    {
        var c = clay.Colours;
        float angle = (i + Between(random, .22f)) * MathF.Tau / count + reach * 5, far = reach * (1 + Between(random, .07f));
        float hang = length * (1 + Between(random, .16f)), wide = reach * MathF.Tau / count * .62f;
        int green = c.Mix(c["leaf"], i % 2 == 0 ? 0xB9D566u : 0x6C9C48u, .55f), tip = c.Mix(green, 0xE4EE9A, .30f), top = c.Mix(green, 0xD8EA88, .25f);
        var side = new Vector3(-MathF.Sin(angle), 0, MathF.Cos(angle));
        var away = new Vector3(MathF.Cos(angle), 0, MathF.Sin(angle));
        clay.Cloth(4, 12, (u, v) =>
        {
            float t = MathF.Min(1, v * 2.4f), arc = MathF.Sin(t * MathF.PI / 2), fall = MathF.Max(0, v - .22f) * hang;
            float width = 2 * wide * MathF.Sin(MathF.PI * (.16f + .80f * MathF.Pow(v, .8f))) * (1 + .10f * MathF.Sin(v * 22 + i));
            return new Vector3(.05f, high, 0) + away * (far * (.12f + .88f * arc) + .05f * MathF.Sin(v * 5 + i))
                + Vector3.UnitY * (.10f * MathF.Sin(t * MathF.PI) - fall) + side * ((u - .5f) * width);
        }, .035f, (_, v) => v > .72f ? tip : v < .2f ? top : green);
    }

    public static void Rocks(MeshBuilder clay, Recipe recipe)
    {
        var random = Seeded(recipe);
        var c = clay.Colours;
        int moss = c["moss"];
        for (int i = 0; i < 4; i++)
        {
            float size = i == 0 ? .30f : .12f + .08f * (float)random.NextDouble(), seed = (float)random.NextDouble() * 20, angle = i * 2.1f;
            int grey = c.Mix(c["rock"], 0x8F93A6, (float)random.NextDouble());
            bool mossy = i == 0;
            clay.Globe(mossy ? new(0, .12f, 0) : new(MathF.Cos(angle) * .33f, .04f, MathF.Sin(angle) * .26f), new(size, size * .85f, size * .85f),
                d => 1 + .22f * MathF.Round(Lumps(d, 2.6f, seed) * 3) / 3, grey, 12, true, d => d.Y > .55f && mossy ? moss : grey);
        }
    }

    /// With flowers if the text gives their colour.
    public static void Bush(MeshBuilder clay, Recipe recipe)
    {
        var random = Seeded(recipe);
        var c = clay.Colours;
        int leaf = c["leaf"], light = c.Mix(leaf, 0xFFFFFF, .2f), flowers = recipe["flower"].Length > 0 ? 9 : 0;
        for (int i = 0; i < 4; i++)
        {
            float seed = (float)random.NextDouble() * 9, angle = i * 1.7f, away = i == 0 ? 0 : .20f, size = i == 0 ? .24f : .17f;
            var middle = new Vector3(MathF.Cos(angle) * away, size * .6f, MathF.Sin(angle) * away);
            clay.Globe(middle, new(size, size * .85f, size), d => 1 + .14f * Lumps(d, 7, seed),
                leaf, 20, paint: d => Lumps(d, 12, seed) > .35f ? light : leaf);
            for (int k = 0; k < flowers; k++)
            {
                var (sin, cos) = MathF.SinCos((float)random.NextDouble() * MathF.Tau);
                var (up, flat) = MathF.SinCos(.15f + 1.1f * (float)random.NextDouble());
                clay.Ball(middle + new Vector3(cos * flat, up * .85f, sin * flat) * size * 1.02f, .026f, c["flower"], .8f, 1, 8);
            }
        }
    }

    /// A few plants of broad leaves with a bud each: what gatherers look for.
    public static void Herbs(MeshBuilder clay, Recipe recipe)
    {
        var c = clay.Colours;
        int leaf = c["leaf"], light = c.Mix(leaf, Sun, .35f), dark = c.Mix(leaf, Dusk, .25f);
        foreach (var (x, z, size) in (ReadOnlySpan<(float, float, float)>)[(0, 0, 1), (.24f, .10f, .78f), (-.20f, .16f, .70f), (.04f, -.22f, .62f)])
        {
            for (int i = 0; i < 7; i++)
            {
                var (sin, cos) = MathF.SinCos(i * MathF.Tau / 7 + x * 9);
                float lean = i % 2 == 0 ? 1 : .7f;
                clay.Cloth(2, 5, (u, v) =>
                {
                    float away = .20f * v * lean, up = .30f * MathF.Sin(v * 1.9f) / lean, wide = .060f * MathF.Sin(MathF.PI * (.08f + .90f * v)),
                        side = (u - .5f) * 2 * wide;
                    return new Vector3(x, 0, z) + new Vector3(cos * away - sin * side, up + MathF.Abs(u - .5f) * .03f, sin * away + cos * side) * size;
                }, .012f, (u, v) => v > .8f ? light : i % 2 == 0 ? leaf : dark);
            }
            clay.Limb(new(x, 0, z), new(x, .34f * size, z), .012f, .010f, dark, 6);
            clay.Globe(new(x, .38f * size, z), new Vector3(.040f, .055f, .040f) * size, null, c["flower"], 10);
        }
    }

    static float Between(Random random, float reach) => ((float)random.NextDouble() * 2 - 1) * reach;
}
