/*
 * Grows plants from tubes, globes and cloths, with shapes and colours varied by small functions of
 * the surface position. Most builders take a Random from PropNoise.Seeded and draw from it in a
 * fixed order, so adding, removing or moving a draw changes everything drawn after it for the same
 * recipe. Log and Herbs draw nothing and keep one shape. Leaf colours come from the recipe's
 * palette and are shifted by mixing, mainly towards Sun for lit parts and Dusk for shaded ones.
 * Curtain and the local Branch do the repeated work for Willow and DeadTree.
 */
namespace Willowgate.ContentBuilder.Art.Props;

/// <summary>Trees, bushes and crops; `seed` makes each one different.</summary>
static class Plants
{
    const uint Sun = 0xFFFBD0, Dusk = 0x2C3A58;

    /// <summary>A trunk that forks, with lumps of leaves at the ends; the leaf colour makes it green, blossoming or autumnal.</summary>
    public static void Tree(MeshBuilder mesh, Recipe recipe)
    {
        var random = PropNoise.Seeded(recipe);
        var c = mesh.Colours;
        int bark = c["bark"], leaf = c["leaf"];
        // The last term flares the roots over the lowest tenth: the radius is .19 at the foot, .12
        // at v = .1 and .075 at the top. The trunk starts below the ground so that no gap shows
        // there.
        mesh.Tube([new(0, -.05f, 0), new(.05f, .35f, .02f), new(-.04f, .75f, 0), new(.04f, 1.10f, 0)],
            v => .13f - .055f * v + (v < .1f ? .06f * (1 - v * 10) : 0), bark, 12);
        // Starts with the lump in the middle of the crown; each branch adds one at its end, which
        // makes six.
        var tops = new List<(Vector3 Middle, float Radius)> { (new(.02f, 1.62f, 0), .52f) };
        for (int i = 0; i < 5; i++)
        {
            float angle = i * MathF.Tau / 5 + random.Around(.3f);
            var end = new Vector3(MathF.Cos(angle) * .52f, 1.20f + random.Around(.10f), MathF.Sin(angle) * .46f);
            // Starts at .82, inside the trunk, which hides the joint. The middle point has 55% of
            // the reach but 88% of the height, so the branch rises first and then bends outwards.
            mesh.Tube([new(0, .82f, 0), end * new Vector3(.55f, .88f, .55f), end], v => .065f - .035f * v, bark, 8);
            tops.Add((end + new Vector3(0, .10f, 0), .36f + random.Around(.05f)));
        }
        foreach (var (middle, radius) in tops)
        {
            // Shifts the noise so that no two lumps need share a pattern; shape and paint use the
            // same value.
            float seed = (float)random.NextDouble() * 9;
            int green = c.Mix(leaf, 0xFFF0A0, .06f + random.Around(.06f)), light = c.Mix(green, Sun, .24f), dark = c.Mix(green, Dusk, .28f);
            // Coarse noise shapes the lump and finer noise roughens it. In the paint the light
            // flecks are tested first and kept off the underside; the noise added to the height
            // makes the edge of the dark underside ragged.
            mesh.Globe(middle, new(radius, radius * .78f, radius), d =>
                1 + .13f * PropNoise.Lumps(d, 6.5f, seed) + .05f * PropNoise.Lumps(d, 15, seed), green, 60,
                paint: d => PropNoise.Lumps(d, 17, seed) > .30f && d.Y > -.1f ? light : d.Y + .25f * PropNoise.Lumps(d, 9, seed) < -.22f ? dark : green);
        }
    }

    /// <summary>Leaf curtains that spring from the crown and hang nearly to the ground.</summary>
    public static void Willow(MeshBuilder mesh, Recipe recipe)
    {
        var random = PropNoise.Seeded(recipe);
        var c = mesh.Colours;
        mesh.Tube([new(0, -.05f, 0), new(.10f, .45f, 0), new(.02f, .95f, 0), new(.08f, 1.5f, 0)],
            v => .17f - .07f * v + (v < .1f ? .07f * (1 - v * 10) : 0), c["bark"], 12);
        // A dark core inside the crown, seen wherever the curtains leave gaps.
        mesh.Globe(new(.05f, 1.62f, 0), new(.52f, .34f, .50f), null, c.Mix(c["leaf"], Dusk, .4f), 20);
        // Three rings, each further in, higher and shorter than the one before. The fall is 78% of
        // the length, so the outer curtains end near 1.72 - .78 * 1.18 = .80 and the next near
        // 1.10.
        foreach (var (count, reach, high, length) in (ReadOnlySpan<(int, float, float, float)>)[(17, .86f, 1.72f, 1.18f),
            (13, .62f, 1.92f, 1.05f), (8, .34f, 2.04f, .80f)])
            for (int i = 0; i < count; i++)
                Curtain(mesh, random, i, count, reach, high, length);
    }

    static void Curtain(MeshBuilder mesh, Random random, int i, int count, float reach, float high, float length)
    {
        var c = mesh.Colours;
        // Adding reach * 5 turns each ring by a different angle, so that their curtains don't line
        // up.
        float angle = (i + random.Around(.22f)) * MathF.Tau / count + reach * 5, far = reach * (1 + random.Around(.07f));
        // `wide` is .62 of the spacing between curtains and is doubled below, so at their widest
        // they are about 1.24 spacings across and neighbours overlap.
        float hang = length * (1 + random.Around(.16f)), wide = reach * MathF.Tau / count * .62f;
        int green = c.Mix(c["leaf"], i % 2 == 0 ? 0xB9D566u : 0x6C9C48u, .55f), tip = c.Mix(green, 0xE4EE9A, .30f), top = c.Mix(green, 0xD8EA88, .25f);
        var side = new Vector3(-MathF.Sin(angle), 0, MathF.Cos(angle));
        var away = new Vector3(MathF.Cos(angle), 0, MathF.Sin(angle));
        mesh.Cloth(4, 12, (u, v) =>
        {
            // The way outwards is complete at v = 1 / 2.4, about .42, but the fall already starts
            // at .22, so the curtain rounds over instead of turning a corner.
            float t = MathF.Min(1, v * 2.4f), arc = MathF.Sin(t * MathF.PI / 2), fall = MathF.Max(0, v - .22f) * hang;
            // The sine is about .48 at the top, 1 near v = .34 and .13 at the tip, so the curtain
            // swells and then tapers; the last factor makes its edges wavy.
            float width = 2 * wide * MathF.Sin(MathF.PI * (.16f + .80f * MathF.Pow(v, .8f))) * (1 + .10f * MathF.Sin(v * 22 + i));
            // Starts at 12% of the reach rather than on the axis; the small sine sways the strip,
            // differently for each `i`.
            return new Vector3(.05f, high, 0) + away * (far * (.12f + .88f * arc) + .05f * MathF.Sin(v * 5 + i))
                + Vector3.UnitY * (.10f * MathF.Sin(t * MathF.PI) - fall) + side * ((u - .5f) * width);
        }, .035f, (_, v) => v > .72f ? tip : v < .2f ? top : green);
    }

    public static void Pine(MeshBuilder mesh, Recipe recipe)
    {
        var random = PropNoise.Seeded(recipe);
        var c = mesh.Colours;
        mesh.Limb(new(0, 0, 0), new(0, .9f, 0), .11f, .08f, c["bark"], 10);
        for (int tier = 0; tier < 4; tier++)
        {
            // The radii are about .78, .62, .46 and .30. Each tier rises .78 but the next starts
            // only .42 higher, so they overlap and cover most of the trunk.
            float radius = .78f - tier * .16f + random.Around(.04f), foot = .5f + tier * .42f, phase = random.Around(3);
            int green = c.Mix(c["leaf"], Sun, tier * .05f), tips = c.Mix(green, Sun, .16f);
            mesh.Grid(36, 6, true, (u, v) =>
            {
                var (sin, cos) = MathF.SinCos(u * MathF.Tau);
                // The absolute sine over 4.5 turns gives nine points, and its value at u = 1
                // equals that at u = 0, so the seam closes. `rise` stays 0 until v = 1/6, the
                // first of the six rows.
                float wave = MathF.Abs(MathF.Sin(u * MathF.Tau * 4.5f + phase)), rise = MathF.Max(0, v * 1.2f - .2f);
                // The row at v = 0 lies on the axis and the next on the rim, which together make
                // the underside. The 1.001 keeps the base of the power positive if rounding takes
                // `rise` slightly past 1; a negative base would give NaN.
                float reach = v == 0 ? 0 : radius * MathF.Pow(1.001f - rise, 1.25f) * (.86f + .16f * wave);
                // The points that reach furthest also droop most, by up to .09 at the rim and
                // nothing at the top.
                return new(cos * reach, foot + rise * .78f - .09f * wave * (1 - rise), -sin * reach);
            }, (_, v) => v < .34f ? tips : green);
        }
    }

    public static void Bamboo(MeshBuilder mesh, Recipe recipe)
    {
        var random = PropNoise.Seeded(recipe);
        var c = mesh.Colours;
        int cane = c.Mix(c["leaf"], Sun, .25f), joint = c.Mix(c["leaf"], Dusk, .3f);
        for (int i = 0; i < 6; i++)
        {
            var foot = new Vector3(random.Around(.28f), 0, random.Around(.2f));
            // Scaling the foot's offset by 2.2 makes each cane lean away from the middle, so the
            // clump fans out.
            var top = foot * 2.2f + new Vector3(0, 1.9f + random.Around(.4f), 0);
            mesh.Turn(foot, top, [0, .042f, 1, .022f], cane, 1, 8, soft: false, bands: [(.15f, .165f, joint), (.35f, .365f, joint), (.55f, .565f, joint)]);
            for (int leaf = 0; leaf < 22; leaf++)
            {
                var stem = Vector3.Lerp(foot, top, .76f + random.Around(.26f));
                // The -.1 makes more leaves point down than up. Normalising gives each leaf the
                // same length of .38, whatever was drawn.
                var away = Vector3.Normalize(new(random.Around(1), random.Around(.5f) - .1f, random.Around(.6f)));
                mesh.Turn(stem + away * .06f, stem + away * .44f, [0, 0, .35f, .05f, 1, 0], leaf % 3 == 0 ? cane : c["leaf"], .5f, 6, soft: false);
            }
        }
    }

    public static void DeadTree(MeshBuilder mesh, Recipe recipe)
    {
        var random = PropNoise.Seeded(recipe);
        // Three levels of forks give 1 + 2 + 4 + 8 = 15 branches.
        Branch(new(0, -.05f, 0), Vector3.UnitY, .85f, .15f, 3);

        void Branch(Vector3 from, Vector3 direction, float length, float radius, int forks)
        {
            var to = from + direction * length;
            var bend = (from + to) / 2 + new Vector3(random.Around(.12f), 0, random.Around(.08f)) * length;
            // A branch that forks keeps 62% of its radius at the end; a last twig tapers to a
            // tenth, nearly a point.
            mesh.Tube([from, bend, to], v => radius * (1 - (forks == 0 ? .9f : .38f) * v), mesh.Colours["bark"], 8);
            if (forks == 0)
                return;
            // Covers the joint: a trunk of .15 ends at .093, the ball is .0945 and the children
            // start at .09, so the ball has to stay at least as thick as both.
            mesh.Ball(to, radius * .63f, mesh.Colours["bark"], around: 8);
            foreach (float side in (ReadOnlySpan<float>)[-1, 1])
                Branch(to, Vector3.Normalize(direction + new Vector3(side * (.7f + random.Around(.35f)), .15f, random.Around(.5f))),
                    length * (.64f + random.Around(.14f)), radius * .6f, forks - 1);
        }
    }

    /// <summary>A felled trunk beside its stump.</summary>
    public static void Log(MeshBuilder mesh, Recipe recipe)
    {
        var (bark, cut) = (mesh.Colours["bark"], mesh.Colours["basket"]);
        mesh.Turn(new(-.45f, 0, -.1f), new(-.45f, .28f, -.1f), [0, .24f, .4f, .18f, .99f, .17f, 1, 0], bark, 1, 12, soft: false, bands: (.99f, 1, cut));
        // The axis is .13 above the ground, about the trunk's radius, so it lies on the ground.
        // Only the end towards the front gets the cut colour.
        mesh.Turn(new(.55f, .13f, -.2f), new(-.05f, .13f, .3f), [0, 0, .01f, .13f, .99f, .14f, 1, 0], bark, 1, 12, soft: false, bands: (.99f, 1, cut));
    }

    public static void Mushrooms(MeshBuilder mesh, Recipe recipe)
    {
        var random = PropNoise.Seeded(recipe);
        for (int i = 0; i < 4; i++)
        {
            float size = .34f - i * .06f;
            var top = new Vector3(random.Around(.24f), size, random.Around(.18f));
            // The cap's place is drawn first and the stem is dropped straight down from it.
            mesh.Limb(top with { Y = 0 }, top, size * .16f, size * .11f, mesh.Colours["pale"], 8);
            mesh.Ball(top, size * .48f, mesh.Colours["flower"], .5f);
        }
    }

    /// <summary>A vegetable bed of three ridges.</summary>
    public static void Crops(MeshBuilder mesh, Recipe recipe)
    {
        var random = PropNoise.Seeded(recipe);
        var c = mesh.Colours;
        for (int row = -1; row <= 1; row++)
        {
            // The axis lies below the ground, so just the top .14 of each ridge shows, about .44
            // wide, with narrow gaps between rows .5 apart.
            mesh.Limb(new(-.95f, -.1f, row * .5f), new(.95f, -.1f, row * .5f), .24f, .24f, c["wood"]);
            for (int i = -2; i <= 2; i++)
            {
                var at = new Vector3(i * .42f + random.Around(.04f), .2f, row * .5f);
                mesh.Globe(at, new(.17f, .08f, .17f), d => 1 + .2f * MathF.Cos(MathF.Atan2(d.X, d.Z) * 5), c["leaf"], 20);
                mesh.Ball(at + new Vector3(0, .06f, 0), .09f + random.Around(.02f), c["flower"], around: 10);
            }
        }
    }

    /// <summary>With flowers if the text gives their colour.</summary>
    public static void Bush(MeshBuilder mesh, Recipe recipe)
    {
        var random = PropNoise.Seeded(recipe);
        var c = mesh.Colours;
        // The count is for each of the four lumps, so 36 flowers in all. They draw random numbers,
        // so a bush with flowers differs in shape from a plain one with the same seed.
        int leaf = c["leaf"], light = c.Mix(leaf, 0xFFFFFF, .2f), flowers = recipe["flower"].Length > 0 ? 9 : 0;
        for (int i = 0; i < 4; i++)
        {
            // The first lump is the big one in the middle; the other three stand .2 away, 1.7
            // radians apart.
            float seed = (float)random.NextDouble() * 9, angle = i * 1.7f, away = i == 0 ? 0 : .20f, size = i == 0 ? .24f : .17f;
            var middle = new Vector3(MathF.Cos(angle) * away, size * .6f, MathF.Sin(angle) * away);
            mesh.Globe(middle, new(size, size * .85f, size), d => 1 + .14f * PropNoise.Lumps(d, 7, seed),
                leaf, 20, paint: d => PropNoise.Lumps(d, 12, seed) > .35f ? light : leaf);
            for (int k = 0; k < flowers; k++)
            {
                var (sin, cos) = MathF.SinCos((float)random.NextDouble() * MathF.Tau);
                // The angle above the horizontal runs from .15 to 1.25 radians, so flowers sit on
                // the upper half but not at the very top.
                var (up, flat) = MathF.SinCos(.15f + 1.1f * (float)random.NextDouble());
                // The .85 repeats the lump's flattening and the 1.02 lifts the flower just off its
                // smooth surface; change them with the globe above.
                mesh.Ball(middle + new Vector3(cos * flat, up * .85f, sin * flat) * size * 1.02f, .026f, c["flower"], .8f, 1, 8);
            }
        }
    }

    /// <summary>A few plants of broad leaves with a bud each: the herbs that players gather.</summary>
    public static void Herbs(MeshBuilder mesh, Recipe recipe)
    {
        var c = mesh.Colours;
        int leaf = c["leaf"], light = c.Mix(leaf, Sun, .35f), dark = c.Mix(leaf, Dusk, .25f);
        foreach (var (x, z, size) in (ReadOnlySpan<(float, float, float)>)[(0, 0, 1), (.24f, .10f, .78f), (-.20f, .16f, .70f), (.04f, -.22f, .62f)])
        {
            for (int i = 0; i < 7; i++)
            {
                // The x * 9 turns each plant by a different amount, so they don't look like
                // copies.
                var (sin, cos) = MathF.SinCos(i * MathF.Tau / 7 + x * 9);
                float lean = i % 2 == 0 ? 1 : .7f;
                mesh.Cloth(2, 5, (u, v) =>
                {
                    // Odd leaves, with a `lean` of .7, reach .14 instead of .20 but stand higher,
                    // which makes an inner, steeper set. The height peaks near v = .83, so the
                    // tips bend down.
                    float away = .20f * v * lean, up = .30f * MathF.Sin(v * 1.9f) / lean, wide = .060f * MathF.Sin(MathF.PI * (.08f + .90f * v)),
                        side = (u - .5f) * 2 * wide;
                    // The two columns put a line of points at u = .5. Raising the edges above it
                    // by .015 folds the leaf along its middle.
                    return new Vector3(x, 0, z) + new Vector3(cos * away - sin * side, up + MathF.Abs(u - .5f) * .03f, sin * away + cos * side) * size;
                }, .012f, (u, v) => v > .8f ? light : i % 2 == 0 ? leaf : dark);
            }
            mesh.Limb(new(x, 0, z), new(x, .34f * size, z), .012f, .010f, dark, 6);
            // The bud's lower end is at .325 of the plant's size, below the stem's top at .34, so
            // the two join.
            mesh.Globe(new(x, .38f * size, z), new Vector3(.040f, .055f, .040f) * size, null, c["flower"], 10);
        }
    }
}
