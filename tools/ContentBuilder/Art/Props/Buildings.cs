namespace Willowgate.ContentBuilder.Art.Props;

/// <summary>Gates, walls, the pavilion and the pagoda.</summary>
static class Buildings
{
    static readonly float[] s_sides = [-1, 1];

    /// <summary>The town gate, with a name board and two lanterns.</summary>
    public static void Gate(MeshBuilder mesh, Recipe recipe)
    {
        var c = mesh.Colours;
        var (beam, gold) = (c["beam"], c["gold"]);
        foreach (float x in (ReadOnlySpan<float>)[-1.62f, -.78f, .78f, 1.62f])
            Pillar(mesh, new(x, 0, 0), MathF.Abs(x) < 1 ? 1.95f : 1.5f, .085f);
        mesh.Box(new(0, 1.80f, 0), new(.92f, .10f, .07f), beam);
        mesh.Box(new(0, 1.52f, 0), new(.86f, .055f, .05f), gold);
        NameBoard(mesh, new(0, 1.66f, .075f));
        foreach (float side in s_sides)
        {
            mesh.Box(new(side * 1.2f, 1.36f, 0), new(.50f, .08f, .06f), beam);
            mesh.Box(new(side * 1.2f, 1.20f, 0), new(.44f, .04f, .045f), gold);
            Roofs.Hipped(mesh, new(side * 1.24f, 1.46f, 0), .58f, .36f, .30f, .30f, .12f);
            mesh.Limb(new(side * 1.2f, 1.2f, .04f), new(side * 1.2f, 1.05f, .04f), .008f, .008f, c["iron"], 6);
            Furniture.Lantern(mesh, new(side * 1.2f, .93f, .04f), .12f);
        }
        for (int i = -3; i <= 3; i++)
            mesh.Box(new(i * .24f, 1.93f, 0), new(.05f, .035f, .13f), gold);
        Roofs.Hipped(mesh, new(0, 1.98f, 0), 1.12f, .46f, .42f, .66f, .18f);
    }

    static void Pillar(MeshBuilder mesh, Vector3 foot, float high, float radius)
    {
        int gold = mesh.Colours["gold"];
        mesh.Turn(foot, foot + new Vector3(0, .13f, 0), [0, radius * 1.7f, .5f, radius * 1.75f, 1, radius * 1.2f], mesh.Colours["stone"], 1, 16);
        mesh.Turn(foot + new Vector3(0, .1f, 0), foot + new Vector3(0, high, 0), [0, radius, 1, radius * .95f], mesh.Colours["lacquer"], 1, 16, soft: false,
            bands: [(0, .06f, gold), (.88f, .91f, gold)]);
    }

    /// <summary>A garden wall with flower windows; `long` is its length.</summary>
    public static void Wall(MeshBuilder mesh, Recipe recipe)
    {
        float length = recipe.Number("long", 3.2f);
        var c = mesh.Colours;
        var (frame, lattice) = (c["frame"], c["lattice"]);
        mesh.Box(new(0, .40f, 0), new(length / 2, .40f, .11f), c["wall"]);
        mesh.Box(new(0, .09f, 0), new(length / 2 + .01f, .09f, .14f), c["stone"]);
        int windows = Math.Max(1, (int)(length / .62f));
        for (int i = 0; i < windows; i++)
        {
            float x = -length / 2 + (i + .5f) * length / windows;
            mesh.Turn(new(x, .46f, .10f), new(x, .46f, .125f), [0, 0, .01f, .14f, .99f, .14f, 1, 0], frame, 1, 8, true);
            mesh.Turn(new(x, .46f, .115f), new(x, .46f, .135f), [0, 0, .01f, .10f, .99f, .10f, 1, 0], lattice, 1, 8, true);
            mesh.Box(new(x, .46f, .137f), new(.095f, .010f, .006f), frame);
            mesh.Box(new(x, .46f, .137f), new(.010f, .095f, .006f), frame);
        }
        Roofs.Hipped(mesh, new(0, .80f, 0), length / 2 + .02f, .26f, .20f, length / 2 - .02f, 0);
    }

    /// <summary>Two pillars under a small roof: where a road leaves the map.</summary>
    public static void Archway(MeshBuilder mesh, Recipe recipe)
    {
        var c = mesh.Colours;
        foreach (float side in s_sides)
        {
            Pillar(mesh, new(side * 1.15f, 0, 0), 2.3f, .09f);
            Furniture.Lantern(mesh, new(side * 1.42f, 1.72f, 0), .13f);
        }
        mesh.Box(new(0, 2.2f, 0), new(1.4f, .09f, .07f), c["beam"]);
        mesh.Box(new(0, 1.93f, 0), new(1.5f, .045f, .05f), c["gold"]);
        NameBoard(mesh, new(0, 2.06f, .08f));
        Roofs.Hipped(mesh, new(0, 2.32f, 0), 1.5f, .4f, .36f, 1.1f, .16f);
    }

    /// <summary>A piece of wall with a round opening.</summary>
    public static void MoonGate(MeshBuilder mesh, Recipe recipe)
    {
        const float Radius = .98f, Centre = .74f, Half = 1.5f, Top = 1.95f;
        var c = mesh.Colours;
        var rim = new Vector3[25];
        for (int i = 0; i < rim.Length; i++)
        {
            var (sin, cos) = MathF.SinCos(float.Lerp(-.85f, MathF.PI + .85f, i / 24f));
            rim[i] = new(cos * Radius, Centre + sin * Radius, 0);
        }
        mesh.Grid(24, 1, false, (u, v) => Vector3.Lerp(rim[(int)MathF.Round(u * 24)], Edge((int)MathF.Round(u * 24)), v) + new Vector3(0, 0, .11f),
            (_, _) => c["wall"], flat: true, inside: true);
        mesh.Tube([.. rim.Select(point => point with { Z = .05f })], _ => .1f, c["stone"], 8);
        foreach (float side in s_sides)
            mesh.Box(new(side * (Half - .2f), Top / 2, 0), new(.2f, Top / 2, .108f), c["wall"]);
        Roofs.Hipped(mesh, new(0, Top, 0), Half + .1f, .3f, .24f, Half - .1f, .08f);

        Vector3 Edge(int i) => i < 8 ? new(Half, Top * i / 7, 0) : i > 16 ? new(-Half, Top * (24 - i) / 7, 0) : new(Half * (12 - i) / 5, Top, 0);
    }

    public static void Pavilion(MeshBuilder mesh, Recipe recipe)
    {
        var c = mesh.Colours;
        mesh.Box(new(0, .13f, 0), new(1.1f, .13f, 1.1f), c["stone"]);
        mesh.Box(new(0, .06f, 1.2f), new(.5f, .06f, .16f), c["stone"]);
        foreach (float side in s_sides)
        {
            foreach (float front in s_sides)
                Pillar(mesh, new(side * .88f, .26f, front * .88f), 1.75f, .07f);
            mesh.Box(new(side * .88f, .6f, 0), new(.04f, .04f, .88f), c["lacquer"]);
        }
        mesh.Box(new(0, .6f, -.88f), new(.88f, .04f, .04f), c["lacquer"]);
        mesh.Box(new(0, 1.93f, 0), new(.95f, .08f, .95f), c["beam"]);
        mesh.Turn(new(0, .26f, 0), new(0, .72f, 0), [0, .16f, .8f, .1f, .81f, .36f, .99f, .36f, 1, 0], c["marble"], 1, 14, soft: false);
        Roofs.Hipped(mesh, new(0, 2, 0), 1.25f, 1.25f, .85f, .04f, .24f);
    }

    /// <summary>A dark board in a gold frame, with three characters.</summary>
    public static void NameBoard(MeshBuilder mesh, Vector3 middle)
    {
        int gold = mesh.Colours["gold"];
        mesh.Box(middle + new Vector3(0, 0, .01f), new(.40f, .155f, .03f), mesh.Colours["board"]);
        mesh.Box(middle, new(.44f, .19f, .025f), gold);
        for (int i = -1; i <= 1; i++)
        {
            mesh.Box(middle + new Vector3(i * .22f, .04f, .05f), new(.055f, .012f, .008f), gold);
            mesh.Box(middle + new Vector3(i * .22f, -.04f, .05f), new(.045f, .012f, .008f), gold);
            mesh.Box(middle + new Vector3(i * .22f, 0, .05f), new(.012f, .075f, .008f), gold);
        }
    }

    /// <summary>`tiers` storeys, each smaller than the one below.</summary>
    public static void Pagoda(MeshBuilder mesh, Recipe recipe)
    {
        var c = mesh.Colours;
        int tiers = (int)recipe.Number("tiers", 4);
        mesh.Box(new(0, .12f, 0), new(1.05f, .12f, 1.05f), c["stone"]);
        float y = .24f;
        for (int i = 0; i < tiers; i++)
        {
            float half = .74f - i * .13f, high = .62f - i * .05f;
            bool top = i == tiers - 1;
            mesh.Box(new(0, y + high / 2, 0), new(half, high / 2, half), c["brick"]);
            foreach (float x in (ReadOnlySpan<float>)[-.5f, 0, .5f])
            {
                mesh.Box(new(x * half, y + high * .48f, half + .01f), new(half * .16f, high * .30f, .012f), c["lit"]);
                mesh.Box(new(x * half, y + high * .48f, half + .025f), new(.012f, high * .30f, .006f), c["frame"]);
            }
            foreach (float side in s_sides)
                mesh.Limb(new(side * half, y, half), new(side * half, y + high, half), .045f, .045f, c["lacquer"], 8);
            y += high;
            Roofs.Hipped(mesh, new(0, y - .04f, 0), half + .34f, half + .34f, .34f, top ? .04f : .16f, .16f);
            y += top ? .3f : .20f;
        }
        mesh.Turn(new(0, y - .05f, 0), new(0, y + .62f, 0), [0, .07f, .12f, .12f, .25f, .05f, .4f, .09f, .55f, .035f, .7f, .06f, 1, 0], c["gold"], 1, 12);
    }
}
