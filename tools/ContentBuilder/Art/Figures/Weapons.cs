namespace Willowgate.ContentBuilder.Art.Figures;

/// <summary>What a hand holds. It lies along +z and is gripped at 0; +y is a blade's back.</summary>
static class Weapons
{
    static readonly Vector3 X = Vector3.UnitX, Y = Vector3.UnitY, Z = Vector3.UnitZ;
    static readonly float[] s_sides = [-1, 1];

    static readonly Dictionary<string, Action<MeshBuilder>> s_shapes = new()
    {
        ["sabre"] = Sabre, ["broadsword"] = Broadsword, ["crescent"] = Crescent,
        ["staff"] = Staff, ["moon.staff"] = MoonStaff, ["flame.staff"] = FlameStaff,
        ["whisk"] = Whisk, ["sword"] = Sword, ["fan"] = Fan,
        ["spear"] = Spear, ["cane"] = Cane, ["abacus"] = Abacus, ["mace"] = Mace, ["bone"] = Bone,
    };

    public static Action<MeshBuilder> Shape(string name) =>
        s_shapes.TryGetValue(name, out var shape) ? shape : throw new FormatException($"no weapon is called '{name}'");

    /// <summary>A weapon of its own, by its recipe.</summary>
    public static MeshBuilder Make(Recipe recipe, Colours colours, float detail)
    {
        recipe.Expect(word => word == "shape" || colours.Has(word));
        var mesh = new MeshBuilder(colours.For(recipe), detail);
        Shape(recipe.Word("shape", ""))(mesh);
        return mesh;
    }

    static void Sabre(MeshBuilder mesh)
    {
        var c = mesh.Colours;
        Hilt(mesh, .062f);
        mesh.Board(Z * .075f, Z, Y, .016f, c["blade"], 0, -.034f, .30f, -.050f, .46f, -.042f, .60f, .052f, .44f, .034f, 0, .030f);
        mesh.Board(Z * .075f, Z, Y, .022f, c["blade.back"], 0, .012f, .42f, .016f, .46f, .036f, 0, .031f);
        Tassel(mesh);
    }

    // Heavy, with rings along its back.
    static void Broadsword(MeshBuilder mesh)
    {
        var c = mesh.Colours;
        Hilt(mesh, .07f);
        mesh.Board(Z * .075f, Z, Y, .020f, c["blade"], 0, -.040f, .40f, -.082f, .58f, -.060f, .66f, .030f, .52f, .062f, 0, .036f);
        mesh.Board(Z * .075f, Z, Y, .026f, c["blade.back"], 0, .010f, .50f, .026f, .52f, .063f, 0, .037f);
        for (int i = 0; i < 3; i++)
            mesh.Turn(new(-.012f, .066f + i * .008f, .22f + i * .12f), new(.012f, .066f + i * .008f, .22f + i * .12f),
                [0, .014f, .01f, .026f, .99f, .026f, 1, .014f], c["gold"], 1, 10, soft: false);
        Tassel(mesh);
    }

    // Two edges, winged like the new moon.
    static void Crescent(MeshBuilder mesh)
    {
        var c = mesh.Colours;
        mesh.Limb(-Z * .12f, Z * .05f, .018f, .018f, c["leather"], 8);
        mesh.Ball(-Z * .135f, .030f, c["accent"], 1, 1, 10);
        foreach (float way in s_sides)
            mesh.Tube([Z * .06f, Z * .075f + Y * way * .06f, Z * .12f + Y * way * .105f, Z * .18f + Y * way * .10f],
                v => .022f * (1 - v) + .006f, c["gold"], 8);
        mesh.Ball(Z * .075f, .034f, c["accent"], 1, 1, 12);
        mesh.Board(Z * .09f, Z, Y, .018f, c["blade"], 0, -.042f, .12f, -.030f, .46f, -.060f, .68f, 0, .46f, .060f, .12f, .030f, 0, .042f);
        mesh.Board(Z * .09f, Z, Y, .026f, c["gold"], 0, -.010f, .44f, -.012f, .52f, 0, .44f, .012f, 0, .010f);
    }

    static void Staff(MeshBuilder mesh)
    {
        var c = mesh.Colours;
        Pole(mesh, .50f, c["wood"]);
        mesh.Turn(Z * .48f, Z * .56f, [0, .02f, .5f, .045f, 1, .03f], c["gold"], 1, 12);
        mesh.Ball(Z * .635f, .062f, c["gem"], 1, 1, 16);
        foreach (float way in s_sides)
            mesh.Tube([Z * .54f + X * way * .03f, Z * .60f + X * way * .088f, Z * .69f + X * way * .075f, Z * .74f + X * way * .022f],
                v => .015f * (1 - v) + .005f, c["gold"], 8);
    }

    static void MoonStaff(MeshBuilder mesh)
    {
        var c = mesh.Colours;
        Pole(mesh, .52f, c["wood"]);
        mesh.Turn(Z * .50f, Z * .57f, [0, .02f, .5f, .042f, 1, .022f], c["gold"], 1, 12);
        var arc = new Vector3[6];
        for (int i = 0; i < arc.Length; i++)
        {
            float angle = (-235 + i * 57.6f) * MathF.PI / 180;
            arc[i] = Z * (.675f + .105f * MathF.Sin(angle)) + X * (.105f * MathF.Cos(angle));
        }
        mesh.Tube(arc, v => .030f * MathF.Sin(MathF.PI * (.06f + v * .88f)) + .003f, c["gold"], 8);
        mesh.Ball(Z * .69f, .044f, c["gem"], 1, 1, 28);
        mesh.Ball(Z * .707f - X * .018f - Y * .030f, .014f, c["glint"], 1, 1, 8);
        foreach (float way in s_sides)
            mesh.Limb(Z * .53f + X * way * .045f, Z * .43f + X * way * .055f, .010f, .014f, c["accent"], 6);
    }

    static void FlameStaff(MeshBuilder mesh)
    {
        var c = mesh.Colours;
        Pole(mesh, .50f, c["wood"]);
        mesh.Turn(Z * .48f, Z * .60f, [0, .022f, .4f, .060f, .8f, .072f, 1, .066f], c["gold"], 1, 8, true);
        mesh.Globe(Z * .66f, new(.058f, .058f, .075f), d => 1 + .2f * MathF.Max(0, d.Z), c["gem"], 16);
        for (int i = 0; i < 3; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 3 + .5f);
            var out_ = X * cos + Y * sin;
            mesh.Tube([Z * .58f + out_ * .066f, Z * .68f + out_ * .094f, Z * .78f + out_ * .052f, Z * .84f + out_ * .066f],
                v => .022f * (1 - v) + .003f, c["accent"], 8);
        }
    }

    static void Whisk(MeshBuilder mesh)
    {
        var c = mesh.Colours;
        mesh.Limb(-Z * .10f, Z * .20f, .013f, .015f, c["wood"], 8);
        mesh.Ball(Z * .21f, .028f, c["gold"], 1, 1, 10);
        for (int i = -1; i <= 1; i++)
            mesh.Tube([Z * .22f, Z * .35f + X * i * .012f, Z * .43f - Y * .10f + X * i * .022f, Z * (.42f - .02f * i * i) - Y * .28f + X * i * .042f],
                v => .034f * MathF.Sin(MathF.PI * (.25f + v * .70f)) + .003f, c["silk"], 12);
    }

    // Straight and slim, with a jade guard.
    static void Sword(MeshBuilder mesh)
    {
        var c = mesh.Colours;
        mesh.Limb(-Z * .10f, Z * .04f, .015f, .015f, c["leather"], 8);
        mesh.Ball(-Z * .115f, .022f, c["gold"], 1, 1, 10);
        mesh.Board(Z * .05f, Z, Y, .034f, c["accent"], -.014f, -.060f, .022f, -.045f, .022f, .045f, -.014f, .060f);
        mesh.Board(Z * .065f, Z, Y, .014f, c["blade"], 0, -.027f, .50f, -.024f, .60f, 0, .50f, .024f, 0, .027f);
        mesh.Board(Z * .065f, Z, Y, .019f, c["blade.back"], 0, -.006f, .50f, -.005f, .50f, .005f, 0, .006f);
        Tassel(mesh);
    }

    // Painted silk between seven ribs.
    static void Fan(MeshBuilder mesh)
    {
        var c = mesh.Colours;
        mesh.Cloth(14, 4, (u, v) =>
        {
            var (sin, cos) = MathF.SinCos((u - .5f) * 2.3f);
            float reach = .10f + v * .26f;
            return new(.010f * MathF.Sin(u * 14 * MathF.PI) * v, sin * reach, cos * reach - .03f);
        }, .010f, (_, v) => v > .8f ? c["accent"] : c["silk"]);
        for (int i = 0; i < 7; i++)
        {
            var (sin, cos) = MathF.SinCos((i / 6f - .5f) * 2.3f);
            mesh.Board(-Z * .03f, new(0, sin, cos), new(0, -cos, sin), .020f, c["wood"], 0, -.008f, .27f, -.006f, .27f, .006f, 0, .008f);
        }
        mesh.Ball(-Z * .03f, .020f, c["gold"], 1, 1, 8);
    }

    static void Spear(MeshBuilder mesh)
    {
        var c = mesh.Colours;
        mesh.Limb(-Z * .45f, Z * .62f, .015f, .015f, c["wood"], 8);
        mesh.Turn(Z * .62f, Z * .86f, [0, .018f, .22f, .045f, 1, 0], c["blade"], .35f, 4, true);
        mesh.Globe(Z * .60f, new(.04f, .04f, .055f), null, c["accent"], 12);
    }

    static void Cane(MeshBuilder mesh) =>
        mesh.Tube([-Z * .45f, Vector3.Zero, Z * .36f, Z * .50f + Y * .05f, Z * .44f + Y * .13f], _ => .018f, mesh.Colours["wood"], 8);

    static void Abacus(MeshBuilder mesh)
    {
        var c = mesh.Colours;
        mesh.Box(new(-.03f, -.02f, .06f), new(.10f, .012f, .07f), c["wood"]);
        for (int i = 0; i < 4; i++)
            for (int j = 0; j < 3; j++)
                mesh.Ball(new(-.095f + i * .043f, .002f, .025f + j * .035f), .016f, c["gold"], 1, 1, 8);
    }

    // A digger's tool that strikes as well.
    static void Mace(MeshBuilder mesh)
    {
        var c = mesh.Colours;
        mesh.Limb(-Z * .10f, Z * .34f, .015f, .018f, c["wood"], 8);
        mesh.Board(Z * .33f, Z, Y, .03f, c["iron"], -.07f, 0, -.10f, .13f, 0, .165f, .10f, .13f, .07f, 0, .09f, -.06f, -.09f, -.06f);
    }

    static void Bone(MeshBuilder mesh)
    {
        int bone = mesh.Colours["bone"];
        mesh.Limb(-Z * .09f, Z * .20f, .020f, .020f, bone, 8);
        foreach (float end in (ReadOnlySpan<float>)[-.10f, .21f])
            foreach (float way in s_sides)
                mesh.Ball(Z * end + Y * way * .020f, .028f, bone, 1, 1, 10);
    }

    static void Hilt(MeshBuilder mesh, float guard)
    {
        var c = mesh.Colours;
        mesh.Limb(-Z * .10f, Z * .05f, .017f, .017f, c["leather"], 8);
        mesh.Ball(-Z * .115f, .026f, c["gold"], 1, 1, 10);
        mesh.Globe(Z * .065f, new(.03f, guard, .018f), null, c["gold"], 12);
    }

    static void Tassel(MeshBuilder mesh) =>
        mesh.Tube([-Z * .12f, -Z * .16f - Y * .05f, -Z * .15f - Y * .12f], v => .014f * (1 - v) + .006f, mesh.Colours["accent"], 6);

    static void Pole(MeshBuilder mesh, float half, int cell)
    {
        mesh.Limb(-Z * half, Z * half, .016f, .018f, cell, 8);
        mesh.Ball(-Z * (half + .01f), .024f, mesh.Colours["gold"], 1, 1, 8);
    }
}
