namespace Willowgate.ContentBuilder.Art.Props;

/// <summary>Bridges, piers, boats, stands and palisades. Decks are low enough to be walked on.</summary>
static class Timberwork
{
    static readonly float[] s_sides = [-1, 1];

    /// <summary>`long` from end to end, with red railings that rise towards the middle.</summary>
    public static void Bridge(MeshBuilder mesh, Recipe recipe)
    {
        const float HalfWidth = 1.15f;
        var c = mesh.Colours;
        float half = recipe.Number("long", 5) / 2;
        Deck(mesh, PropNoise.Seeded(recipe), half, HalfWidth);
        foreach (float side in s_sides)
        {
            Vector3[] tops = [.. Enumerable.Range(-3, 7).Select(i => new Vector3(i * half / 3.1f, .74f - i * i * .028f, side * HalfWidth))];
            foreach (var top in tops)
            {
                mesh.Limb(top with { Y = -.3f }, top, .06f, .055f, c["lacquer"], 8);
                mesh.Ball(top + new Vector3(0, .08f, 0), .07f, c["gold"], around: 10);
            }
            mesh.Tube([.. tops.Select(top => top with { Y = top.Y - .1f })], _ => .04f, c["lacquer"], 8);
            mesh.Box(new(0, .22f, side * HalfWidth), new(half * .97f, .03f, .03f), c["lacquer"]);
        }
    }

    public static void Pier(MeshBuilder mesh, Recipe recipe)
    {
        const float HalfWidth = .85f;
        float half = recipe.Number("long", 3) / 2;
        Deck(mesh, PropNoise.Seeded(recipe), half, HalfWidth);
        foreach (float side in s_sides)
            foreach (float x in (ReadOnlySpan<float>)[-.92f, -.2f, .5f])
                mesh.Turn(new(x * half, -.3f, side * HalfWidth), new(x * half, .4f, side * HalfWidth), [0, .075f, .99f, .07f, 1, 0], mesh.Colours["wood"], 1, 8,
                    soft: false, bands: (.72f, .86f, mesh.Colours["straw"]));
    }

    static void Deck(MeshBuilder mesh, Random random, float halfLength, float halfWidth)
    {
        var c = mesh.Colours;
        int planks = (int)(halfLength * 2 / .26f);
        float pitch = halfLength * 2 / planks;
        mesh.Box(new(0, -.05f, 0), new(halfLength, .07f, halfWidth - .02f), c["pole"]);
        for (int i = 0; i < planks; i++)
            mesh.Box(new((i + .5f) * pitch - halfLength, .04f, random.Around(.03f)), new(pitch / 2 - .014f, .025f, halfWidth + .03f),
                c.Mix(c["plank"], 0xE8C890, .35f + random.Around(.2f)));
    }

    /// <summary>A ferry with a reed cabin.</summary>
    public static void Boat(MeshBuilder mesh, Recipe recipe)
    {
        var c = mesh.Colours;
        mesh.Cloth(16, 8, (u, v) =>
        {
            float along = u * 2 - 1, beam = .5f * (1 - .75f * along * along);
            var (sin, cos) = MathF.SinCos(v * MathF.PI);
            return new(along * 1.35f, .28f + .24f * along * along - sin * beam * .55f, cos * beam);
        }, .05f, (_, v) => v is < .13f or > .87f ? c["wood"] : c["plank"]);
        mesh.Cloth(10, 10, (u, v) => new(-.55f + u * .9f, .28f + .55f * MathF.Sin(v * MathF.PI), .45f * MathF.Cos(v * MathF.PI)), .03f,
            (u, _) => (int)(u * 10) % 3 == 0 ? c["wood"] : c["straw"]);
        mesh.Limb(new(1.05f, .3f, 0), new(1.15f, 1.3f, 0), .02f, .02f, c["pole"], 6);
        Furniture.Lantern(mesh, new(1.24f, 1.12f, 0), .1f);
    }

    /// <summary>Three rising benches for spectators under a striped canopy.</summary>
    public static void Stands(MeshBuilder mesh, Recipe recipe)
    {
        var c = mesh.Colours;
        float half = recipe.Number("long", 3) / 2;
        for (int step = 0; step < 3; step++)
        {
            float height = .28f * (step + 1), z = .45f - step * .45f;
            mesh.Box(new(0, height / 2, z), new(half - .14f, height / 2, .225f), c["wood"]);
            mesh.Box(new(0, height, z + .04f), new(half - .1f, .03f, .22f), c["basket"]);
            for (int seat = step % 2; seat < 5; seat += 2)
                mesh.Ball(new((seat - 2) * half / 3, height + .05f, z + .04f), .17f, c["cloth"], .3f);
        }
        foreach (float side in s_sides)
            mesh.Limb(new(side * (half - .14f), 0, -.62f), new(side * (half - .14f), 2.05f, -.62f), .045f, .04f, c["lacquer"], 8);
        mesh.Cloth(40, 4, (u, v) => new((u * 2 - 1) * (half - .06f), 2.05f - v * v * (.26f + .08f * MathF.Abs(MathF.Sin(u * 10 * MathF.PI))), -.68f + v * .7f),
            .03f, (u, _) => (int)(u * 10) % 2 == 0 ? c["pale"] : c["cloth"]);
    }

    /// <summary>Pointed stakes tied to a rail.</summary>
    public static void Palisade(MeshBuilder mesh, Recipe recipe)
    {
        var c = mesh.Colours;
        var random = PropNoise.Seeded(recipe);
        float length = recipe.Number("long", 1.6f);
        int stakes = (int)(length / .2f);
        for (int i = 0; i < stakes; i++)
        {
            var foot = new Vector3((i + .5f) * length / stakes - length / 2, 0, 0);
            mesh.Turn(foot, foot + new Vector3(random.Around(.03f), .56f + random.Around(.07f), 0), [0, .07f, .74f, .065f, 1, 0], c["plank"], 1, 7, true,
                bands: (.74f, 1, c["basket"]));
        }
        mesh.Box(new(0, .22f, 0), new(length / 2, .03f, .085f), c["wood"]);
    }
}
