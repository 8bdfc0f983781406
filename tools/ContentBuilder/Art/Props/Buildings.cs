namespace Willowgate.ContentBuilder.Art.Props;

/// White walls, red pillars, teal roofs.
static class Buildings
{
    static readonly float[] s_sides = [-1, 1];

    /// The gate of a village, with a name board and two lanterns.
    public static void Gate(MeshBuilder clay, Recipe recipe)
    {
        var c = clay.Colours;
        var (beam, gold) = (c["beam"], c["gold"]);
        foreach (float x in (ReadOnlySpan<float>)[-1.62f, -.78f, .78f, 1.62f])
            Pillar(clay, new(x, 0, 0), MathF.Abs(x) < 1 ? 1.95f : 1.5f, .085f);
        clay.Box(new(0, 1.80f, 0), new(.92f, .10f, .07f), beam);
        clay.Box(new(0, 1.52f, 0), new(.86f, .055f, .05f), gold);
        clay.Box(new(0, 1.66f, .085f), new(.40f, .155f, .03f), c["board"]);
        clay.Box(new(0, 1.66f, .075f), new(.44f, .19f, .025f), gold);
        for (int i = -1; i <= 1; i++)
        {
            clay.Box(new(i * .22f, 1.70f, .125f), new(.055f, .012f, .008f), gold);
            clay.Box(new(i * .22f, 1.62f, .125f), new(.045f, .012f, .008f), gold);
            clay.Box(new(i * .22f, 1.66f, .125f), new(.012f, .075f, .008f), gold);
        }
        foreach (float side in s_sides)
        {
            clay.Box(new(side * 1.2f, 1.36f, 0), new(.50f, .08f, .06f), beam);
            clay.Box(new(side * 1.2f, 1.20f, 0), new(.44f, .04f, .045f), gold);
            Roofs.Hipped(clay, new(side * 1.24f, 1.46f, 0), .58f, .36f, .30f, .30f, .12f);
            clay.Limb(new(side * 1.2f, 1.2f, .04f), new(side * 1.2f, 1.05f, .04f), .008f, .008f, c["iron"], 6);
            Furniture.Lantern(clay, new(side * 1.2f, .93f, .04f), .12f);
        }
        for (int i = -3; i <= 3; i++)
            clay.Box(new(i * .24f, 1.93f, 0), new(.05f, .035f, .13f), gold);
        Roofs.Hipped(clay, new(0, 1.98f, 0), 1.12f, .46f, .42f, .66f, .18f);
    }

    static void Pillar(MeshBuilder clay, Vector3 foot, float high, float radius)
    {
        int gold = clay.Colours["gold"];
        clay.Turn(foot, foot + new Vector3(0, .13f, 0), [0, radius * 1.7f, .5f, radius * 1.75f, 1, radius * 1.2f], clay.Colours["stone"], 1, 16);
        clay.Turn(foot + new Vector3(0, .1f, 0), foot + new Vector3(0, high, 0), [0, radius, 1, radius * .95f], clay.Colours["lacquer"], 1, 16, soft: false,
            bands: [(0, .06f, gold), (.88f, .91f, gold)]);
    }

    /// A garden wall with flower windows; `long` is its length.
    public static void Wall(MeshBuilder clay, Recipe recipe)
    {
        float length = recipe.Number("long", 3.2f);
        var c = clay.Colours;
        var (frame, lattice) = (c["frame"], c["lattice"]);
        clay.Box(new(0, .40f, 0), new(length / 2, .40f, .11f), c["wall"]);
        clay.Box(new(0, .09f, 0), new(length / 2 + .01f, .09f, .14f), c["stone"]);
        int windows = Math.Max(1, (int)(length / .62f));
        for (int i = 0; i < windows; i++)
        {
            float x = -length / 2 + (i + .5f) * length / windows;
            clay.Turn(new(x, .46f, .10f), new(x, .46f, .125f), [0, 0, .01f, .14f, .99f, .14f, 1, 0], frame, 1, 8, true);
            clay.Turn(new(x, .46f, .115f), new(x, .46f, .135f), [0, 0, .01f, .10f, .99f, .10f, 1, 0], lattice, 1, 8, true);
            clay.Box(new(x, .46f, .137f), new(.095f, .010f, .006f), frame);
            clay.Box(new(x, .46f, .137f), new(.010f, .095f, .006f), frame);
        }
        Roofs.Hipped(clay, new(0, .80f, 0), length / 2 + .02f, .26f, .20f, length / 2 - .02f, 0);
    }

    public static void House(MeshBuilder clay, Recipe recipe)
    {
        var c = clay.Colours;
        var (frame, paper) = (c["frame"], c["paper"]);
        clay.Box(new(0, .07f, 0), new(1.25f, .07f, .85f), c["stone"]);
        clay.Box(new(0, .66f, 0), new(1.08f, .56f, .66f), c["wall"]);
        foreach (float x in (ReadOnlySpan<float>)[-1.08f, -.36f, .36f, 1.08f])
            clay.Limb(new(x, .12f, .68f), new(x, 1.22f, .68f), .055f, .055f, c["lacquer"], 10);
        clay.Box(new(0, 1.18f, .68f), new(1.14f, .06f, .05f), c["beam"]);
        clay.Box(new(0, .58f, .67f), new(.28f, .44f, .02f), frame);
        foreach (float x in (ReadOnlySpan<float>)[-.14f, .14f])
        {
            clay.Box(new(x, .72f, .70f), new(.10f, .22f, .01f), paper);
            clay.Box(new(x, .72f, .715f), new(.10f, .010f, .006f), frame);
            clay.Box(new(x, .72f, .715f), new(.010f, .22f, .006f), frame);
        }
        foreach (float x in (ReadOnlySpan<float>)[-.72f, .72f])
        {
            clay.Box(new(x, .72f, .67f), new(.24f, .24f, .02f), frame);
            clay.Box(new(x, .72f, .69f), new(.20f, .20f, .012f), paper);
            foreach (float bar in (ReadOnlySpan<float>)[-.1f, 0, .1f])
            {
                clay.Box(new(x + bar, .72f, .705f), new(.010f, .20f, .006f), frame);
                clay.Box(new(x, .72f + bar, .705f), new(.20f, .010f, .006f), frame);
            }
        }
        Roofs.Hipped(clay, new(0, 1.26f, 0), 1.42f, 1.02f, .74f, .78f, .22f);
    }

    /// `tiers` storeys, each smaller than the one below.
    public static void Pagoda(MeshBuilder clay, Recipe recipe)
    {
        var c = clay.Colours;
        int tiers = (int)recipe.Number("tiers", 4);
        clay.Box(new(0, .12f, 0), new(1.05f, .12f, 1.05f), c["stone"]);
        float y = .24f;
        for (int i = 0; i < tiers; i++)
        {
            float half = .74f - i * .13f, high = .62f - i * .05f;
            bool top = i == tiers - 1;
            clay.Box(new(0, y + high / 2, 0), new(half, high / 2, half), c["brick"]);
            foreach (float x in (ReadOnlySpan<float>)[-.5f, 0, .5f])
            {
                clay.Box(new(x * half, y + high * .48f, half + .01f), new(half * .16f, high * .30f, .012f), c["lit"]);
                clay.Box(new(x * half, y + high * .48f, half + .025f), new(.012f, high * .30f, .006f), c["frame"]);
            }
            foreach (float side in s_sides)
                clay.Limb(new(side * half, y, half), new(side * half, y + high, half), .045f, .045f, c["lacquer"], 8);
            y += high;
            Roofs.Hipped(clay, new(0, y - .04f, 0), half + .34f, half + .34f, .34f, top ? .04f : .16f, .16f);
            y += top ? .3f : .20f;
        }
        clay.Turn(new(0, y - .05f, 0), new(0, y + .62f, 0), [0, .07f, .12f, .12f, .25f, .05f, .4f, .09f, .55f, .035f, .7f, .06f, 1, 0], c["gold"], 1, 12);
    }
}
