namespace Willowgate.ContentBuilder.Art.Props;

/// <summary>Rocks, cliffs, crystals, graves and bones.</summary>
static class Stones
{
    public static void Boulders(MeshBuilder mesh, Recipe recipe)
    {
        var random = PropNoise.Seeded(recipe);
        var c = mesh.Colours;
        int moss = c["moss"];
        for (int i = 0; i < 4; i++)
        {
            float size = i == 0 ? .30f : .12f + .08f * (float)random.NextDouble(), seed = (float)random.NextDouble() * 20, angle = i * 2.1f;
            int grey = c.Mix(c["rock"], 0x8F93A6, (float)random.NextDouble());
            bool mossy = i == 0;
            mesh.Globe(mossy ? new(0, .12f, 0) : new(MathF.Cos(angle) * .33f, .04f, MathF.Sin(angle) * .26f), new(size, size * .85f, size * .85f),
                d => 1 + .22f * MathF.Round(PropNoise.Lumps(d, 2.6f, seed) * 3) / 3, grey, 12, true, d => d.Y > .55f && mossy ? moss : grey);
        }
    }

    /// <summary>Angular columns with flat tops, `high` tall: side by side they make a rock face.</summary>
    public static void Cliff(MeshBuilder mesh, Recipe recipe)
    {
        var random = PropNoise.Seeded(recipe);
        float height = recipe.Number("high", 1.6f);
        Column(mesh, random, new(0, 0, -.25f), .56f, height);
        Column(mesh, random, new(-.42f, 0, -.02f), .34f, height * (.68f + random.Around(.2f)));
        Column(mesh, random, new(.40f, 0, 0), .32f, height * (.55f + random.Around(.3f)));
        Column(mesh, random, new(random.Around(.3f), 0, .26f), .17f, height * .18f);
    }

    static void Column(MeshBuilder mesh, Random random, Vector3 foot, float radius, float height)
    {
        const int Sides = 6;
        var c = mesh.Colours;
        ReadOnlySpan<(float Height, float Radius)> rings = [(0, 1.08f), (.36f, 1), (.42f, .92f), (.88f, .9f), (1, .74f), (1.02f, 0)];
        var points = new Vector3[Sides, rings.Length];
        float start = random.Around(1);
        for (int i = 0; i < Sides; i++)
        {
            var (sin, cos) = MathF.SinCos((i + start + random.Around(.22f)) * MathF.Tau / Sides);
            for (int j = 0; j < rings.Length; j++)
            {
                float reach = radius * rings[j].Radius * (1 + random.Around(.07f));
                float up = height * rings[j].Height + (j is > 0 and < 5 ? cos * .08f * start + random.Around(.025f) * height : 0);
                points[i, j] = foot + new Vector3(cos * reach, up, -sin * reach);
            }
        }
        int face = c.Mix(c["rock"], 0x3A3550, .12f + random.Around(.12f)), ledge = c.Mix(face, 0x2B2233, .2f);
        mesh.Grid(Sides, 5, true, (u, v) => points[(int)MathF.Round(u * Sides) % Sides, (int)MathF.Round(v * 5)],
            (_, v) => v > .8f ? c["moss"] : v is > .2f and < .4f ? ledge : face, flat: true);
    }

    /// <summary>A dark opening in a rock face, with a frame of beams if the file says `timber`.</summary>
    public static void CaveMouth(MeshBuilder mesh, Recipe recipe)
    {
        var random = PropNoise.Seeded(recipe);
        var c = mesh.Colours;
        foreach (float side in (ReadOnlySpan<float>)[-1, 1])
        {
            Column(mesh, random, new(side * 1.3f, 0, -.2f), .6f, 2.1f + random.Around(.2f));
            Column(mesh, random, new(side * 2, 0, -.1f), .55f, 1.3f + random.Around(.3f));
            Column(mesh, random, new(side * 1.75f, 0, .45f), .3f, .5f);
            Column(mesh, random, new(side * .7f, 0, -1.2f), .9f, 2.2f + random.Around(.2f));
            Column(mesh, random, new(side * .5f, 1.7f, -.2f), .66f, .75f + random.Around(.15f));
            if (recipe["timber"] is not [])
                mesh.Box(new(side * .8f, .85f, .42f), new(.08f, .85f, .08f), c["wood"]);
        }
        if (recipe["timber"] is not [])
            mesh.Box(new(0, 1.76f, .44f), new(1.05f, .09f, .1f), c["plank"]);
        mesh.Box(new(0, .9f, -.2f), new(.95f, .9f, .04f), c["opening"]);
    }

    /// <summary>Pointed prisms that grow from one spot: crystals if the file gives their colour, else stalagmites.</summary>
    public static void Spikes(MeshBuilder mesh, Recipe recipe)
    {
        var random = PropNoise.Seeded(recipe);
        var c = mesh.Colours;
        bool isCrystal = recipe["crystal"] is not [];
        mesh.Globe(default, new(.36f, .14f, .3f), null, c["rock"], 7, true);
        for (int i = 0; i < 5; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 1.6f + random.Around(.4f));
            var foot = i == 0 ? default : new Vector3(cos * .2f, 0, sin * .16f);
            float height = (i == 0 ? .95f : .5f) + random.Around(.16f), radius = i == 0 ? .14f : .09f;
            if (isCrystal)
                mesh.Turn(foot, foot * 2.3f + new Vector3(random.Around(.08f), height, 0), [0, radius * .7f, .72f, radius, 1, 0], c["crystal"], 1, 5, true,
                    bands: (.72f, 1, c.Mix(c["crystal"], 0xFFFFFF, .5f)));
            else
                mesh.Turn(foot, foot + new Vector3(0, height * 1.15f, 0), [0, radius * 1.7f, .4f, radius, .45f, radius * .8f, 1, .01f], c["rock"], 1, 6, true);
        }
    }

    /// <summary>A mound behind a leaning headstone; the seed picks the stone's form.</summary>
    public static void Grave(MeshBuilder mesh, Recipe recipe)
    {
        var random = PropNoise.Seeded(recipe);
        var c = mesh.Colours;
        mesh.Globe(new(0, 0, -.42f), new(.42f, .3f, .46f), d => 1 + .05f * PropNoise.Lumps(d, 7, 1), c["moss"], 18);
        mesh.Box(new(0, .04f, .06f), new(.29f, .04f, .15f), c["rock"]);
        mesh.At = Matrix4x4.CreateRotationZ(random.Around(.16f)) * Matrix4x4.CreateRotationY(random.Around(.35f));
        float[][] outlines =
        [
            [-.19f, 0, .19f, 0, .19f, .56f, .12f, .68f, 0, .72f, -.12f, .68f, -.19f, .56f],
            [-.16f, 0, .16f, 0, .16f, .74f, 0, .88f, -.16f, .74f],
            [-.21f, 0, .21f, 0, .21f, .42f, -.05f, .62f, -.21f, .6f],
        ];
        mesh.Board(default, Vector3.UnitX, Vector3.UnitY, .11f, c["stone"], outlines[(int)recipe.Number("seed", 1) % outlines.Length]);
        for (int i = 0; i < 3; i++)
        {
            mesh.Box(new(0, .2f + i * .115f, .058f), new(.05f, .009f, .004f), c["lattice"]);
            mesh.Box(new(random.Around(.025f), .2f + i * .115f, .058f), new(.009f, .036f, .004f), c["lattice"]);
        }
    }

    /// <summary>A skull and scattered bones.</summary>
    public static void Bones(MeshBuilder mesh, Recipe recipe)
    {
        var random = PropNoise.Seeded(recipe);
        int bone = mesh.Colours["bone"];
        var skull = new Vector3(random.Around(.15f), .1f, 0);
        mesh.Ball(skull, .11f, bone, .95f);
        mesh.Box(skull + new Vector3(0, -.06f, .08f), new(.055f, .035f, .04f), bone);
        foreach (float side in (ReadOnlySpan<float>)[-1, 1])
            mesh.Spot(skull, new(.11f), null, side * .42f, .25f, .26f, .28f, mesh.Colours["opening"], .03f);
        for (int i = 0; i < 3; i++)
        {
            var middle = new Vector3((i - 1) * .32f, .03f, .12f + random.Around(.25f));
            var half = Vector3.Normalize(new(random.Around(1), 0, random.Around(1))) * .14f;
            mesh.Turn(middle - half, middle + half, [0, 0, .06f, .042f, .22f, .02f, .78f, .02f, .94f, .042f, 1, 0], bone, 1, 8);
        }
    }

    /// <summary>The ribcage and horned skull of a great beast.</summary>
    public static void Ribs(MeshBuilder mesh, Recipe recipe)
    {
        int bone = mesh.Colours["bone"];
        mesh.Tube([new(-1.3f, .03f, .2f), new(-.6f, .06f, 0), new(.2f, .06f, 0), new(.8f, .1f, .1f)], v => .03f + .05f * v, bone, 8);
        var skull = new Vector3(1.05f, .2f, .2f);
        mesh.Ball(skull, .25f, bone, .85f);
        mesh.Limb(skull, skull + new Vector3(.08f, -.1f, .36f), .16f, .1f, bone);
        foreach (float side in (ReadOnlySpan<float>)[-1, 1])
        {
            mesh.Spot(skull, new(.25f, .21f, .25f), null, .15f + side * .55f, .5f, .24f, .2f, mesh.Colours["opening"], .03f);
            mesh.Tube([skull, skull + new Vector3(side * .38f, .12f, 0), skull + new Vector3(side * .42f, .45f, 0)], v => .08f * (1.05f - v), bone, 8);
            for (int i = 0; i < 5; i++)
            {
                float x = -.7f + i * .3f, size = .6f + .4f * MathF.Sin(i * .65f + .2f);
                mesh.Tube([new(x, .05f, 0), new(x, .2f * size, side * .42f * size), new(x + .04f, .6f * size, side * .5f * size),
                    new(x + .14f, .95f * size, side * .25f * size)], v => .055f - .04f * v, bone, 8);
            }
        }
    }
}
