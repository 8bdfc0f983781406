namespace Willowgate.ContentBuilder.Art.Props;

/// <summary>The equipment of traders, farmers, hunters and soldiers.</summary>
static class Trades
{
    static readonly float[] s_sides = [-1, 1];
    static readonly uint[] s_wareColours = [0xE2503A, 0xF2B04A, 0x6FAE5A, 0xD95A7A, 0x5A86C8];

    /// <summary>A counter under a striped awning or, with `roof parasol`, a sunshade. `goods` is fruit, cloth or pots.</summary>
    public static void Stall(MeshBuilder mesh, Recipe recipe)
    {
        var c = mesh.Colours;
        var (wood, plank, pale, cloth) = (c["wood"], c["plank"], c["pale"], c["cloth"]);
        if (recipe.Word("roof", "awning") == "parasol")
        {
            mesh.Limb(new(0, 0, -.2f), new(0, 1.95f, -.2f), .028f, .024f, wood, 8);
            mesh.Cloth(48, 5, (u, v) =>
            {
                var (sin, cos) = MathF.SinCos(u * MathF.Tau);
                return new(cos * (v + .01f) * .9f, 1.88f - .36f * v * v - .05f * v * MathF.Abs(MathF.Sin(u * 12 * MathF.PI)), sin * (v + .01f) * .8f - .2f);
            }, .02f, (u, _) => (int)(u * 12) % 2 == 0 ? pale : cloth);
        }
        else
        {
            foreach (float x in s_sides)
                foreach (float z in s_sides)
                    mesh.Limb(new(x * .74f, 0, z * .34f), new(x * .74f, z > 0 ? 1.3f : 1.5f, z * .34f), .032f, .03f, wood, 8);
            mesh.Cloth(32, 6, (u, v) => new((u - .5f) * 1.74f, 1.58f - .28f * v * v + Billow(u) * .04f, -.42f + v * .86f), .03f, Stripe);
            mesh.Cloth(32, 2, (u, v) => new((u - .5f) * 1.74f, 1.31f - v * (.08f + .08f * Billow(u)), .46f), .02f, Stripe);
        }
        mesh.Box(new(0, .42f, .22f), new(.72f, .04f, .26f), plank);
        mesh.Box(new(0, .2f, .22f), new(.66f, .2f, .20f), wood);
        for (int i = 0; i < 5; i++)
            mesh.Box(new(-.52f + i * .26f, .2f, .425f), new(.115f, .14f, .012f), plank);
        for (int i = 0; i < 4; i++)
            Ware(mesh, recipe.Word("goods", "fruit"), new(-.48f + i * .32f, .46f, .26f), i);

        static float Billow(float u) => MathF.Abs(MathF.Sin(u * 8 * MathF.PI));
        int Stripe(float u, float v) => (int)(u * 8) % 2 == 0 ? pale : cloth;
    }

    static void Ware(MeshBuilder mesh, string goods, Vector3 at, int number)
    {
        var c = mesh.Colours;
        int colour = c.Of(s_wareColours[number]);
        if (goods == "cloth")
            foreach (var (x, y, bolt) in (ReadOnlySpan<(float, float, int)>)[(-.07f, .06f, 0), (.07f, .06f, 2), (0, .17f, 4)])
                mesh.Limb(at + new Vector3(x, y, -.14f), at + new Vector3(x, y, .14f), .065f, .065f, c.Of(s_wareColours[(number + bolt) % 5]), 8);
        else if (goods == "pots")
            mesh.Turn(at, at + new Vector3(0, .24f + number % 2 * .1f, 0), [0, .05f, .3f, .12f, .62f, .05f, .8f, .07f, 1, .02f],
                c.Mix(colour, 0xE8DCC0, .4f), 1, 12);
        else
        {
            mesh.Turn(at, at + new Vector3(0, .08f, 0), [0, .10f, 1, .135f], c["basket"], 1, 14);
            for (int k = 0; k < 6; k++)
                mesh.Ball(at + new Vector3(.065f * MathF.Cos(k * 1.05f), .085f, .065f * MathF.Sin(k * 1.05f)), .045f, colour, 1, 1, 8);
            mesh.Ball(at + new Vector3(0, .13f, 0), .048f, colour, 1, 1, 8);
        }
    }

    /// <summary>Two crates, a barrel and a sack.</summary>
    public static void Crates(MeshBuilder mesh, Recipe recipe)
    {
        var c = mesh.Colours;
        foreach (var (middle, half, yaw) in (ReadOnlySpan<(Vector3, float, float)>)[(new(-.15f, .22f, 0), .22f, .3f), (new(-.17f, .6f, 0), .16f, -.3f)])
        {
            mesh.Box(middle, new(half), c["basket"], yaw);
            foreach (float side in s_sides)
                mesh.Box(middle + new Vector3(0, side * half * .78f, 0), new(half + .012f, half * .16f, half + .012f), c["plank"], yaw);
        }
        mesh.Turn(new(.32f, 0, -.05f), new(.32f, .5f, -.05f), [0, .16f, .5f, .21f, .99f, .16f, 1, 0], c["plank"], 1, 14, soft: false,
            bands: [(.18f, .26f, c["iron"]), (.74f, .82f, c["iron"])]);
        mesh.Turn(new(.16f, 0, .3f), new(.18f, .36f, .28f), [0, .12f, .35f, .16f, .8f, .04f, 1, .08f], c["pale"], 1, 12);
    }

    /// <summary>A two-wheeled cart under a hood, its shafts on the ground.</summary>
    public static void Cart(MeshBuilder mesh, Recipe recipe)
    {
        var c = mesh.Colours;
        mesh.Box(new(0, .6f, 0), new(.68f, .13f, .42f), c["plank"]);
        mesh.Cloth(12, 10, (u, v) => new(-.62f + u * 1.1f, .72f + .72f * MathF.Sqrt(MathF.Abs(MathF.Sin(v * MathF.PI))), .42f * MathF.Cos(v * MathF.PI)), .03f,
            (u, _) => u is < .09f or > .91f ? c["cloth"] : c["pale"]);
        foreach (float side in s_sides)
        {
            mesh.Limb(new(.6f, .55f, side * .34f), new(1.5f, .05f, side * .3f), .03f, .03f, c["wood"], 8);
            var hub = new Vector3(-.1f, .42f, side * .5f);
            Vector3[] rim = [.. Enumerable.Range(0, 14).Select(i => hub + new Vector3(MathF.Cos(i * MathF.Tau / 12), MathF.Sin(i * MathF.Tau / 12), 0) * .38f)];
            for (int i = 0; i < 12; i++)
            {
                mesh.Limb(rim[i], rim[i + 1], .04f, .04f, c["pole"], 6);
                if (i % 2 == 0)
                    mesh.Limb(hub, rim[i], .024f, .018f, c["wood"], 6);
            }
        }
    }

    public static void Haystack(MeshBuilder mesh, Recipe recipe)
    {
        var c = mesh.Colours;
        mesh.Limb(default, new(0, 1.3f, 0), .025f, .02f, c["wood"], 6);
        for (int layer = 0; layer < 3; layer++)
        {
            float radius = .62f - layer * .13f, foot = layer * .3f;
            int straw = c.Mix(c["straw"], 0x8A5C3C, .2f - layer * .1f), streak = c.Mix(straw, 0x8A5C3C, .25f);
            mesh.Grid(60, 4, true, (u, v) =>
            {
                var (sin, cos) = MathF.SinCos(u * MathF.Tau);
                float reach = radius * (1 - v * v), ragged = .04f * MathF.Sin(u * MathF.Tau * 17) * (1 - v);
                return new(cos * reach, foot + v * .52f + ragged, -sin * reach);
            }, (u, v) => v < .5f && MathF.Sin(u * 140 + foot * 9) > .5f ? streak : straw);
        }
    }

    /// <summary>A brick furnace with an anvil beside it.</summary>
    public static void Forge(MeshBuilder mesh, Recipe recipe)
    {
        var c = mesh.Colours;
        int steel = c["steel"];
        mesh.Turn(default, new(0, 1.5f, 0), [0, .55f, .4f, .5f, .62f, .22f, .92f, .18f, .93f, .23f, .99f, .23f, 1, 0], c["brick"], 1, 8, true,
            bands: [(0, .08f, c["stone"]), (.92f, 1, c["iron"])]);
        mesh.Box(new(0, .34f, .46f), new(.22f, .18f, .07f), c["opening"]);
        Furniture.Flames(mesh, new(0, .18f, .56f), .34f);
        mesh.Turn(new(.95f, 0, .3f), new(.95f, .28f, .3f), [0, .22f, .99f, .19f, 1, 0], c["bark"], 1, 10, soft: false);
        mesh.Box(new(.95f, .34f, .3f), new(.09f, .07f, .07f), steel);
        mesh.Board(new(.95f, .4f, .3f), Vector3.UnitX, Vector3.UnitY, .17f, steel, -.18f, 0, .14f, 0, .34f, .11f, -.2f, .11f);
    }

    /// <summary>Hides or lengths of dyed cloth on a pole.</summary>
    public static void DryingRack(MeshBuilder mesh, Recipe recipe)
    {
        var c = mesh.Colours;
        Frame(mesh, .8f, 1.2f);
        foreach (var (x, colour) in (ReadOnlySpan<(float, string)>)[(-.48f, "cloth"), (0, "pale"), (.48f, "banner")])
            mesh.Cloth(4, 8, (u, v) => new(x + (u - .5f) * (.36f + .07f * MathF.Cos(v * 9)), 1.22f - v * (.8f + x * .2f), .04f + .04f * MathF.Sin(v * 4 + x)),
                .02f, (_, _) => c[colour]);
    }

    public static void WeaponRack(MeshBuilder mesh, Recipe recipe)
    {
        var c = mesh.Colours;
        Frame(mesh, .62f, .8f);
        mesh.Box(new(0, .2f, .08f), new(.66f, .04f, .1f), c["lacquer"]);
        for (int i = 0; i < 4; i++)
        {
            var top = new Vector3(-.42f + i * .28f, 1.15f + i % 2 * .12f, .02f);
            mesh.Limb(top with { Y = .2f, Z = .12f }, top, .018f, .018f, c["pole"], 6);
            mesh.Ball(top, .05f, c["lantern"], 1.2f, around: 8);
            mesh.Board(top, Vector3.UnitX, Vector3.UnitY, .02f, c["steel"],
                i % 2 == 0 ? [0, .02f, .055f, .12f, 0, .34f, -.055f, .12f] : [-.03f, .03f, .07f, .05f, .11f, .24f, -.03f, .42f]);
        }
    }

    /// <summary>An archery target of straw.</summary>
    public static void Target(MeshBuilder mesh, Recipe recipe)
    {
        var c = mesh.Colours;
        foreach (float side in s_sides)
            mesh.Limb(new(side * .3f, 0, .08f), new(side * .08f, 1.1f, -.14f), .03f, .03f, c["wood"], 8);
        mesh.Turn(new(0, .7f, 0), new(0, .74f, .12f), [0, .38f, .8f, .38f, 1, 0], c["straw"], 1, 24, soft: false,
            bands: [(.84f, .88f, c["banner"]), (.88f, .94f, c["pale"]), (.94f, 1, c["banner"])]);
    }

    /// <summary>A war drum on its stand.</summary>
    public static void Drum(MeshBuilder mesh, Recipe recipe)
    {
        var c = mesh.Colours;
        Frame(mesh, .42f, .42f);
        mesh.Turn(new(0, .88f, -.3f), new(0, .88f, .3f), [0, .42f, .5f, .5f, .97f, .42f, 1, 0], c["lacquer"], 1, 24, soft: false,
            bands: [(.82f, .9f, c["gold"]), (.1f, .18f, c["gold"]), (.9f, .992f, c["pale"]), (.992f, 1, c["banner"])]);
    }

    static void Frame(MeshBuilder mesh, float half, float height)
    {
        int wood = mesh.Colours["wood"];
        foreach (float x in s_sides)
            foreach (float z in s_sides)
                mesh.Limb(new(x * half, 0, z * .22f), new(x * half, height + .08f, -z * .03f), .035f, .03f, wood, 8);
        mesh.Limb(new(-half - .1f, height, 0), new(half + .1f, height, 0), .03f, .03f, wood, 8);
    }
}
