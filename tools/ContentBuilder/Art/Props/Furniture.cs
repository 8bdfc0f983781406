/*
 * Builds each prop by adding simple shapes to a MeshBuilder, with the ground at height 0 and the
 * front towards positive Z. Lantern and Flames are parts that take a place and a size, so other
 * builders here, and Houses, reuse them. Turn takes pairs of a fraction along its axis and a
 * radius; `bands` colours ranges of that same fraction, so the two have to be changed together.
 * Heights matter beyond the looks, because Footprint cuts a prop's mesh at .22, .3 and .44 to find
 * what blocks a person.
 */
namespace Willowgate.ContentBuilder.Art.Props;

/// <summary>Street furniture: lamps, fences, banners, jars, wells and tables.</summary>
static class Furniture
{
    public static void Lantern(MeshBuilder mesh, Vector3 middle, float radius)
    {
        var c = mesh.Colours;
        var (gold, silk, rib) = (c["gold"], c["silk"], c["lantern"]);
        // The bulge cos(10a) peaks exactly where sin(5a) is 0, so the ten ribs run along the
        // crests with silk between them. Above .55 and below -.45 the rib colour is solid, up to
        // the gold caps beyond .86.
        mesh.Globe(middle, new(radius, radius * .92f, radius), d => 1 + .03f * MathF.Cos(MathF.Atan2(d.X, d.Z) * 10), silk, 30,
            paint: d => MathF.Abs(d.Y) > .86f ? gold : d.Y is > -.45f and < .55f && MathF.Abs(MathF.Sin(MathF.Atan2(d.X, d.Z) * 5)) > .30f ? silk : rib);
        // The tassel ends 1.75 radii below the middle, about .23 for a radius of .13, so a caller
        // has to leave that much room.
        mesh.Limb(middle - new Vector3(0, radius, 0), middle - new Vector3(0, radius * 1.75f, 0), radius * .13f, radius * .05f, gold, 6);
    }

    public static void LampPost(MeshBuilder mesh, Recipe recipe)
    {
        int pole = mesh.Colours["pole"];
        mesh.Turn(new(0, 0, 0), new(0, .12f, 0), [0, .14f, .5f, .13f, 1, .08f], mesh.Colours["stone"], 1, 12);
        mesh.Limb(new(0, .1f, 0), new(0, 1.35f, 0), .032f, .028f, pole, 10);
        mesh.Tube([new(0, 1.3f, 0), new(.08f, 1.44f, 0), new(.26f, 1.43f, 0), new(.30f, 1.33f, 0)], _ => .022f, pole, 8);
        // The cord ends at 1.24, inside the lantern, whose top is near 1.14 + .13 * .92 = 1.26, so
        // no gap shows between them.
        mesh.Limb(new(.30f, 1.34f, 0), new(.30f, 1.24f, 0), .010f, .010f, pole, 6);
        Lantern(mesh, new(.30f, 1.14f, 0), .13f);
    }

    public static void StoneLantern(MeshBuilder mesh, Recipe recipe)
    {
        var (stone, lit) = (mesh.Colours["stone"], mesh.Colours["lit"]);
        // The band from .57 to .74 matches the narrow part of the profile between two wider
        // ledges, so just that chamber gets the lit colour.
        mesh.Turn(default, new(0, 1.05f, 0), [0, .22f, .1f, .2f, .11f, .09f, .45f, .08f, .52f, .2f, .56f, .2f, .57f, .13f, .74f, .13f, .75f, .27f, .9f, .06f,
            .95f, .07f, 1, 0], stone, 1, 6, true, bands: (.57f, .74f, lit));
    }

    /// <summary>A fire in an iron bowl on three legs, `high` above the ground.</summary>
    public static void Brazier(MeshBuilder mesh, Recipe recipe)
    {
        float height = recipe.Number("high", .9f);
        for (int i = 0; i < 3; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 3 + .5f);
            // Each leg starts .2 from the axis and ends .08 beyond it on the other side, so the
            // three cross at .2 / .28 of the height, about .64 for the default .9.
            mesh.Limb(new(cos * .2f, 0, sin * .2f), new(-cos * .08f, height, -sin * .08f), .028f, .024f, mesh.Colours["wood"], 6);
        }
        mesh.Turn(new(0, height - .1f, 0), new(0, height + .05f, 0), [0, .05f, .6f, .17f, 1, .19f], mesh.Colours["iron"], 1, 12);
        // The fire starts .05 below the rim, so the bowl hides its foot.
        Flames(mesh, new(0, height, 0), .42f);
    }

    public static void Campfire(MeshBuilder mesh, Recipe recipe)
    {
        // Nine stones form the ring. Those with even numbers, 0 to 8, also get a log, so five logs
        // lean together at .25 above the middle.
        for (int i = 0; i < 9; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 9);
            mesh.Globe(new(cos * .38f, .04f, sin * .38f), new(.12f, .09f, .11f), null, mesh.Colours["rock"], 7, true);
            if (i % 2 == 0)
                mesh.Limb(new(cos * .28f, .03f, sin * .28f), new(0, .25f, 0), .045f, .04f, mesh.Colours["bark"], 6);
        }
        Flames(mesh, new(0, .1f, .04f), .62f);
    }

    /// <summary>
    /// Places, lengths and radii are all multiples of `height`, so a caller scales the whole fire
    /// with one number. At .42 the middle flame is .42 high and .27 * .42 = .11 in radius at its
    /// widest.
    /// </summary>
    public static void Flames(MeshBuilder mesh, Vector3 foot, float height)
    {
        foreach (var (x, z, size, colour) in (ReadOnlySpan<(float, float, float, string)>)[(0, 0, 1, "flame"),
            (-.2f, 0, .66f, "flame"), (.2f, 0, .74f, "flame"),
            (0, .2f, .62f, "lit")])
        {
            var from = foot + new Vector3(x, 0, z) * height;
            // The tips lean away from the middle by .6 of the flame's offset, plus .05 to one side
            // for all of them: the left tip moves by -.07 and the right one by .17, so the fire
            // isn't symmetrical.
            mesh.Turn(from, from + new Vector3(x * .6f + .05f, size, 0) * height, [0, 0, .22f, .27f * size * height, .6f, .15f * size * height, 1, 0],
                mesh.Colours[colour], 1, 10);
        }
    }

    public static void Well(MeshBuilder mesh, Recipe recipe)
    {
        var c = mesh.Colours;
        // The last radius of 0 closes the top at .44. The disc added next rises from that lid to
        // .45; any lower and the lid would cover it.
        mesh.Turn(default, new(0, .44f, 0), [0, .52f, .8f, .48f, .81f, .54f, .99f, .54f, 1, 0], c["stone"], 1, 8, true);
        mesh.Turn(new(0, .44f, 0), new(0, .45f, 0), [0, .38f, 1, 0], c["board"], 1, 16, true);
        // The posts start at .3, inside the wall, and end at 1.45, just above the foot of the roof
        // at 1.42, so both joints are hidden.
        foreach (float x in (ReadOnlySpan<float>)[-.5f, .5f])
            mesh.Limb(new(x, .3f, 0), new(x, 1.45f, 0), .04f, .04f, c["wood"], 8);
        mesh.Turn(new(-.6f, .95f, 0), new(.6f, .95f, 0), [0, .04f, .35f, .04f, .36f, .08f, .64f, .08f, .65f, .04f, 1, .04f], c["plank"], 1, 8, soft: false,
            bands: (.35f, .65f, c["basket"]));
        Roofs.Hipped(mesh, new(0, 1.42f, 0), .68f, .36f, .26f, .45f, .08f);
    }

    /// <summary>A bronze incense burner on three feet.</summary>
    public static void Censer(MeshBuilder mesh, Recipe recipe)
    {
        var c = mesh.Colours;
        int bronze = c.Mix(c["gold"], 0x4F5F4A, .5f);
        // The last band, from .98, covers just the nearly flat top, which sets it apart from the
        // bronze body.
        mesh.Turn(new(0, .2f, 0), new(0, .72f, 0), [0, .1f, .35f, .42f, .8f, .34f, .98f, .42f, 1, 0], bronze, 1, 20, soft: false,
            bands: [(.5f, .6f, c["gold"]), (.98f, 1, c["stone"])]);
        for (int i = 0; i < 3; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 3);
            mesh.Limb(new(sin * .32f, .04f, cos * .32f), new(sin * .24f, .34f, cos * .24f), .05f, .08f, bronze, 8);
            // The same loop adds the three sticks: i - 1 gives -1, 0 and 1, so they stand .08
            // apart and fan out to .14. They start at .7, just under the top at .72.
            mesh.Limb(new((i - 1) * .08f, .7f, 0), new((i - 1) * .14f, 1.1f, 0), .012f, .012f, c["lantern"], 6);
        }
        foreach (float x in (ReadOnlySpan<float>)[-.42f, .42f])
            mesh.Box(new(x, .78f, 0), new(.035f, .13f, .1f), bronze);
    }

    /// <summary>A round table laid for a feast, with stools.</summary>
    public static void Table(MeshBuilder mesh, Recipe recipe)
    {
        var c = mesh.Colours;
        var random = PropNoise.Seeded(recipe);
        // One dish for each place: the loop below indexes this by `i`, so it needs at least as
        // many entries as there are places.
        uint[] foods = [0xE2503A, 0xF2B04A, 0x6FAE5A, 0xB9703C, 0xFFF3DC];
        mesh.Turn(default, new(0, .48f, 0), [0, .5f, .3f, .56f, .99f, .58f, 1, 0], c["banner"], 1, 24, soft: false, bands: (.2f, .32f, c["gold"]));
        mesh.Turn(new(0, .48f, 0), new(0, .76f, 0), [0, .05f, .35f, .1f, .75f, .03f, 1, .045f], c["cloth"], 1, 10);
        // One random turn is shared by the five places, so they stay 72 degrees apart.
        float start = random.Around(3);
        for (int i = 0; i < 5; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 5 + start);
            var away = new Vector3(cos, 0, sin);
            mesh.Ball(away * .36f + new Vector3(0, .49f, 0), .14f, c["pale"], .2f);
            mesh.Ball(away * .36f + new Vector3(0, .52f, 0), .085f, c.Of(foods[i]), .7f, around: 10);
            // A stool reaches inwards to .85 - .14 = .71, clear of the table's .58. Its height of
            // .26 is above Footprint's lowest cut at .22, so it blocks the way.
            mesh.Turn(away * .85f, away * .85f + new Vector3(0, .26f, 0), [0, .1f, .5f, .14f, .99f, .12f, 1, 0], c["plank"], 1, 10, soft: false);
        }
    }

    /// <summary>Lanterns on a rope between two poles.</summary>
    public static void LanternString(MeshBuilder mesh, Recipe recipe)
    {
        float half = recipe.Number("long", 3) / 2;
        // `long` stretches the rope sideways only; the sag stays 2.1 - 1.8 = .3 at any length.
        Vector3[] rope = [new(-half, 2.1f, 0), new(-half / 2, 1.88f, 0), new(0, 1.8f, 0), new(half / 2, 1.88f, 0), new(half, 2.1f, 0)];
        mesh.Tube(rope, _ => .01f, mesh.Colours["pole"], 6);
        foreach (var end in (ReadOnlySpan<Vector3>)[rope[0], rope[^1]])
            mesh.Limb(end with { Y = 0 }, end, .04f, .03f, mesh.Colours["lacquer"], 8);
        // The fifths from 1 to 4 keep the lanterns off the poles. Each middle hangs .13 below the
        // rope, just over half a lantern's height of about .12.
        for (int i = 1; i <= 4; i++)
            Lantern(mesh, MeshBuilder.Along(rope, i / 5f) - new Vector3(0, .13f, 0), .13f);
    }

    public static void Signpost(MeshBuilder mesh, Recipe recipe)
    {
        mesh.Limb(default, new(0, 1.2f, 0), .045f, .04f, mesh.Colours["wood"], 8);
        foreach (var (y, side) in (ReadOnlySpan<(float, float)>)[(1.02f, 1), (.76f, -1)])
        {
            // The outline is written for a board that points right. A `side` of -1 mirrors it, and
            // the .08 tilts the pointed end upwards in both cases.
            mesh.Board(new(0, y, .06f), new(side, .08f, 0), Vector3.UnitY, .03f, mesh.Colours["basket"], -.16f, -.09f,
                .3f, -.09f, .42f, 0, .3f, .09f, -.16f, .09f);
            // This strip lies in front of the board's plane at .06, and its extra .01 of height
            // roughly follows the tilt, which is .08 * .1 = .008 here.
            mesh.Box(new(side * .1f, y + .01f, .08f), new(.15f, .012f, .004f), mesh.Colours["pole"]);
        }
    }

    public static void Jars(MeshBuilder mesh, Recipe recipe)
    {
        // `size` scales height and radii alike. The smallest jar is .36 * .62 = .223 high, barely
        // over Footprint's lowest cut at .22; with a size below about .61 it would no longer
        // block.
        foreach (var (x, z, size, colour) in (ReadOnlySpan<(float, float, float, uint)>)[(0, 0, 1, 0x9A5A3C), (.26f, .08f, .8f, 0x5A7A86),
            (.08f, .24f, .62f, 0xB9803C)])
            mesh.Turn(new(x, 0, z), new(x, .36f * size, z), [0, .08f * size, .4f, .15f * size, .75f, .12f * size, .88f, .07f * size, 1, .085f * size],
                mesh.Colours.Of(colour), 1, 16, bands: (.86f, 1, mesh.Colours["lantern"]));
    }

    public static void Fence(MeshBuilder mesh, Recipe recipe)
    {
        float length = recipe.Number("long", 2.2f);
        // `posts` counts the gaps, so the loop sets one post more: 2.2 gives 4 gaps and 5 posts.
        // At least one gap is kept, because a fence shorter than .55 would otherwise divide by
        // zero.
        int posts = Math.Max(1, (int)(length / .55f)), plank = mesh.Colours["plank"];
        for (int i = 0; i <= posts; i++)
            mesh.Limb(new(-length / 2 + i * length / posts, 0, 0), new(-length / 2 + i * length / posts, .40f, 0), .032f, .028f, mesh.Colours["wood"], 8);
        // The upper rail spans .282 to .318, so Footprint's cut at .3 meets it and closes the
        // space between the posts. The lower rail ends below every cut.
        foreach (float y in (ReadOnlySpan<float>)[.30f, .16f])
            mesh.Limb(new(-length / 2, y, .01f), new(length / 2, y, .01f), .018f, .018f, plank, 8);
    }

    public static void Banner(MeshBuilder mesh, Recipe recipe)
    {
        var (pole, pale, cloth) = (mesh.Colours["pole"], mesh.Colours["pale"], mesh.Colours["banner"]);
        mesh.Limb(new(0, 0, 0), new(0, 1.9f, 0), .024f, .02f, pole, 8);
        mesh.Ball(new(0, 1.93f, 0), .04f, mesh.Colours["gold"], 1.3f, 1, 8);
        mesh.Limb(new(-.02f, 1.78f, 0), new(.44f, 1.78f, 0), .014f, .014f, pole, 6);
        // `v` runs down the cloth. The ripple is multiplied by `v`, so the top edge stays straight
        // along the bar, and the sine of `u` makes the lower edge hang .1 deeper in the middle. In
        // the paint, the different factors for `u` and `v` make up for the cloth's shape: the
        // emblem is about .1 in radius both ways, so it looks round.
        mesh.Cloth(6, 12, (u, v) => new(.04f + u * .36f, 1.77f - v * (1.0f + .10f * MathF.Sin(u * MathF.PI)), .05f * MathF.Sin(v * 5 + u) * v), .016f,
            (u, v) => u is < .1f or > .9f || v > .93f || MathF.Pow((u - .5f) * 1.05f, 2) + MathF.Pow((v - .3f) * 3, 2) < .085f ? pale : cloth);
    }

    /// <summary>A stone railing with round panels.</summary>
    public static void Rail(MeshBuilder mesh, Recipe recipe)
    {
        float length = recipe.Number("long", 3.2f);
        var c = mesh.Colours;
        // As in Fence, this counts gaps and is at least 1 to avoid a division by zero: 3.2 gives 4
        // panels between 5 posts.
        int marble = c["marble"], shade = c.Mix(marble, 0x8F8A98, .2f), panels = Math.Max(1, (int)(length / .8f));
        for (int i = 0; i <= panels; i++)
        {
            float x = -length / 2 + i * length / panels;
            mesh.Box(new(x, .27f, 0), new(.055f, .27f, .055f), marble);
            mesh.Globe(new(x, .60f, 0), new(.062f, .072f, .062f), null, marble, 12);
        }
        // This bar spans .41 to .47, so Footprint's cut at .44 gets an unbroken outline along the
        // whole railing.
        mesh.Box(new(0, .44f, 0), new(length / 2, .030f, .032f), marble);
        mesh.Box(new(0, .10f, 0), new(length / 2, .030f, .032f), shade);
        for (int i = 0; i < panels; i++)
        {
            float x = -length / 2 + (i + .5f) * length / panels;
            mesh.Turn(new(x, .27f, -.018f), new(x, .27f, .018f), [0, 0, .01f, .130f, .99f, .130f, 1, 0], shade, 1, 22, soft: false);
            // Smaller than the disc before it but .06 thick against .036, so it stands out by .012
            // on both faces.
            mesh.Turn(new(x, .27f, -.030f), new(x, .27f, .030f), [0, 0, .01f, .072f, .99f, .072f, 1, 0], c["stone"], 1, 8, soft: false);
        }
    }
}
