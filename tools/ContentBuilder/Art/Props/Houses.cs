/*
 * Builds houses and tents from boxes, limbs, boards and cloth, facing positive Z. House sets the
 * plinth, walls, columns, door and windows, then hands its half width and eaves height to Roof,
 * which adds any upper storeys and the covering. Box takes half sizes, which is why widths and
 * depths are kept as halves. Door and Window always face forwards; for the side walls House turns
 * them through `mesh.At`, which affects the shapes added while it is set, so it has to be put back
 * afterwards.
 */
namespace Willowgate.ContentBuilder.Art.Props;

/// <summary>Houses of any width and height, and tents.</summary>
static class Houses
{
    /// <summary>
    /// The door comes to 1.625. With the plinth and its frame it ends at .24 + 1.625 + .06 = 1.925,
    /// just under the beam, whose lower edge is at 1.97; raising either number much makes them
    /// collide.
    /// </summary>
    const float PersonHeight = 1.25f, DoorHeight = 1.3f * PersonHeight;
    const float Plinth = .24f, BayWidth = .98f, HalfDepth = .8f, StoreyHeight = 2.08f;

    /// <summary>`bays` wide with the door in the middle one, `tiers` storeys high. `roof thatch` replaces the tiles; `sign`
    /// adds a name board and lanterns.</summary>
    public static void House(MeshBuilder mesh, Recipe recipe)
    {
        var c = mesh.Colours;
        int bays = (int)recipe.Number("bays", 3);
        // The integer division picks the door's bay: 3 bays put it at 0, while 4 have no middle
        // one and put it half a bay to the right, at .49.
        float half = bays * BayWidth / 2, eaves = Plinth + StoreyHeight, doorX = (bays / 2 + .5f) * BayWidth - half;
        mesh.Box(new(0, Plinth / 2, 0), new(half + .16f, Plinth / 2, HalfDepth + .18f), c["stone"]);
        mesh.Box(new(doorX, .06f, HalfDepth + .3f), new(.52f, .06f, .14f), c["stone"]);
        mesh.Box(new(0, Plinth + StoreyHeight / 2, 0), new(half, StoreyHeight / 2, HalfDepth), c["wall"]);
        // The extra .012 keeps this base course in front of the wall; at equal size their faces
        // would coincide.
        mesh.Box(new(0, Plinth + .17f, 0), new(half + .012f, .17f, HalfDepth + .012f), c.Mix(c["stone"], 0x6F7488, .3f));
        mesh.Box(new(0, eaves - .3f, 0), new(half + .04f, .05f, HalfDepth + .04f), c["beam"]);
        // One round more than there are bays, because the last adds just the closing column. With
        // 3 bays the rounds add a window, the door, a window and nothing.
        for (int i = 0; i <= bays; i++)
        {
            float x = i * BayWidth - half;
            mesh.Limb(new(x, Plinth, HalfDepth + .02f), new(x, eaves - .08f, HalfDepth + .02f), .065f, .065f, c["lacquer"], 10);
            if (i == bays / 2)
                Door(mesh, new(doorX, Plinth, HalfDepth + .02f));
            else if (i < bays)
                Window(mesh, new(x + BayWidth / 2, Plinth + .98f, HalfDepth), .32f);
        }
        foreach (float side in (ReadOnlySpan<float>)[-1, 1])
        {
            mesh.Limb(new(side * half, Plinth, -HalfDepth), new(side * half, eaves - .08f, -HalfDepth), .065f, .065f, c["lacquer"], 10);
            // The window is placed as if on a front wall at Z = half; the quarter turn carries it
            // to X = half or -half.
            mesh.At = Matrix4x4.CreateRotationY(side * MathF.PI / 2);
            Window(mesh, new(0, Plinth + .98f, half), .3f);
            // Without this the lantern below, the next columns and the roof would be turned too.
            mesh.At = Matrix4x4.Identity;
            if (recipe["sign"] is not [])
                Furniture.Lantern(mesh, new(doorX + side * .6f, eaves - .5f, HalfDepth + .26f), .13f);
        }
        Roof(mesh, recipe, half, eaves);
        if (recipe["sign"] is not [])
            Buildings.NameBoard(mesh, new(doorX, eaves + .06f, HalfDepth + .42f));
    }

    static void Roof(MeshBuilder mesh, Recipe recipe, float half, float eaves)
    {
        // Thatch returns before the storeys are built, so `tiers` has no effect on a thatched
        // house.
        if (recipe.Word("roof", "tile") == "thatch")
        {
            Roofs.Thatched(mesh, new(0, eaves - .08f, 0), half + .3f, HalfDepth + .3f, .85f);
            return;
        }
        float depth = HalfDepth;
        // Starts at 1 because House has built the ground storey. With 3 bays and 3 tiers the half
        // width goes 1.47, 1.17, .87 and the eaves 2.32, 3.52, 4.72.
        for (int tier = 1; tier < recipe.Number("tiers", 1); tier++)
        {
            // This lower roof uses the size of the storey beneath, so it has to come before `half`
            // and `depth` shrink.
            Roofs.Hipped(mesh, new(0, eaves, 0), half + .32f, depth + .32f, .55f, half - .5f, .2f);
            half -= .3f;
            depth -= .2f;
            mesh.Box(new(0, eaves + .6f, 0), new(half, .6f, depth), mesh.Colours["brick"]);
            // One window for each full .7 of width: a half width of 1.17 gives 3. A storey
            // narrower than .7 gets none, and the division by `windows` is never reached.
            int windows = (int)(half * 2 / .7f);
            for (int i = 0; i < windows; i++)
                Window(mesh, new((i + .5f) * half * 2 / windows - half, eaves + .66f, depth), .22f);
            eaves += 1.2f;
        }
        Roofs.Hipped(mesh, new(0, eaves, 0), half + .32f, depth + .32f, .74f, half - .4f, .24f);
    }

    /// <summary>
    /// `foot` is the middle of the sill. The layers step forwards, from frame to leaf to panels to
    /// bar, so that each shows in front of the last.
    /// </summary>
    static void Door(MeshBuilder mesh, Vector3 foot)
    {
        var c = mesh.Colours;
        mesh.Box(foot + new Vector3(0, DoorHeight / 2 + .03f, 0), new(.44f, DoorHeight / 2 + .03f, .015f), c["pole"]);
        foreach (float side in (ReadOnlySpan<float>)[-1, 1])
        {
            mesh.Box(foot + new Vector3(side * .2f, DoorHeight / 2, .02f), new(.185f, DoorHeight / 2, .015f), c["door"]);
            mesh.Box(foot + new Vector3(side * .2f, .32f, .035f), new(.12f, .2f, .008f), c.Mix(c["door"], 0x2B2233, .2f));
            mesh.Box(foot + new Vector3(side * .2f, 1.16f, .035f), new(.12f, .28f, .008f), c["paper"]);
            mesh.Box(foot + new Vector3(side * .2f, 1.16f, .045f), new(.01f, .28f, .006f), c["frame"]);
            mesh.Ball(foot + new Vector3(side * .08f, .7f, .05f), .04f, c["gold"], around: 8);
        }
    }

    static void Window(MeshBuilder mesh, Vector3 middle, float half)
    {
        int frame = mesh.Colours["frame"];
        mesh.Box(middle, new(half, half, .025f), frame);
        // Smaller than the frame but .01 further forward, so a border of .045 stays visible around
        // it.
        mesh.Box(middle, new(half - .045f, half - .045f, .035f), mesh.Colours["paper"]);
        for (int bar = -1; bar <= 1; bar++)
        {
            mesh.Box(middle + new Vector3(bar * half * .44f, 0, .04f), new(.011f, half - .04f, .006f), frame);
            mesh.Box(middle + new Vector3(0, bar * half * .44f, .04f), new(half - .04f, .011f, .006f), frame);
        }
    }

    public static void Tent(MeshBuilder mesh, Recipe recipe)
    {
        const float Height = 1.75f;
        var c = mesh.Colours;
        foreach (float side in (ReadOnlySpan<float>)[-1, 1])
        {
            // `v` runs from the ridge to the ground. The sag is 0 at both ends, so the two slopes
            // still meet at the top, and the stripe is exactly one of the eight rows.
            mesh.Cloth(8, 8, (u, v) => new(side * v * 1.15f, Height * (1 - v) - .14f * MathF.Sin(v * MathF.PI), (u - .5f) * 1.8f), .03f,
                (_, v) => v is > .75f and < .875f ? c["cloth"] : c["pale"]);
            // Half of the front: `side` mirrors the triangle, leaving a gap .5 to each side at the
            // ground that closes at the peak.
            mesh.Board(new(0, 0, .86f), new(side, 0, 0), Vector3.UnitY, .02f, c.Mix(c["pale"], 0x8A5C3C, .15f), .5f, 0, 1.05f, 0, 0, Height - .12f);
            // Here `side` moves along Z, which gives one pole in front and one behind.
            mesh.Limb(new(0, 0, side * .95f), new(0, Height + .2f, side * .95f), .035f, .03f, c["wood"], 8);
        }
        // Lies behind the front flaps at .86, so it shows through the gap between them.
        mesh.Board(new(0, 0, .7f), Vector3.UnitX, Vector3.UnitY, .02f, c["opening"], -.9f, 0, .9f, 0, 0, Height - .2f);
        mesh.Board(new(0, 0, -.86f), Vector3.UnitX, Vector3.UnitY, .02f, c["pale"], -1, 0, 1, 0, 0, Height - .2f);
    }
}
