using static Willowgate.ContentBuilder.Art.Figures.Clip;

namespace Willowgate.ContentBuilder.Art.Figures;

/// <summary>A pair of wings, attached to a figure's back.</summary>
static class Wings
{
    static readonly Skeleton s_skeleton = new(("ground", "", default),
        ("wingL", "ground", new(.03f, 0, -.01f)), ("farL", "wingL", new(.25f, .20f, -.07f)),
        ("wingR", "ground", new(-.03f, 0, -.01f)), ("farR", "wingR", new(-.25f, .20f, -.07f)));

    // The bone of the left wing, from the back outwards.
    static readonly Vector3[] s_bone = [new(.03f, 0, -.01f), new(.17f, .15f, -.05f), new(.28f, .20f, -.08f), new(.42f, .20f, -.12f),
        new(.54f, .12f, -.15f)];

    static readonly Dictionary<string, Action<Figure, float>> s_shapes = new()
    {
        ["feathers"] = static (figure, side) => Plumage(figure, side, .36f, .055f),
        ["plumes"] = static (figure, side) => Plumage(figure, side, .54f, .040f),
        ["membrane"] = Membrane,
        ["butterfly"] = Butterfly,
    };

    public static readonly Clip[] Clips =
    [
        new("idle", 2.4f, (pose, t) => Beat(pose, t, 7, 4)) { Loop = true },
        new("move", .64f, (pose, t) => Beat(pose, t, 24, 26)) { Loop = true },
    ];

    public static Figure Make(Recipe recipe, Colours colours, float detail, Palette? palette = null)
    {
        recipe.Expect(word => word == "shape" || colours.Has(word));
        string shape = recipe.Word("shape", "feathers");
        var cover = s_shapes.GetValueOrDefault(shape) ?? throw new FormatException($"no shape of wings is called '{shape}'");
        var figure = new Figure(s_skeleton, palette ?? colours.For(recipe), detail, Stature.Known["man"]);
        foreach (float side in (ReadOnlySpan<float>)[1, -1])
        {
            cover(figure, side);
            var bone = Array.ConvertAll(s_bone, point => point * new Vector3(side, 1, 1) + new Vector3(0, .005f, .014f));
            Half(figure, side, 0).Tube(bone[..3], v => .030f - .008f * v, figure["gold"], 8);
            Half(figure, side, 1).Tube(bone[2..], v => .022f - .014f * v, figure["gold"], 8);
        }
        return figure;
    }

    static MeshBuilder Half(Figure figure, float side, float along)
    {
        var mesh = figure.On((along < .5f ? "wing" : "far") + (side > 0 ? "L" : "R"));
        mesh.At = Matrix4x4.Identity;
        return mesh;
    }

    static void Plumage(Figure figure, float side, float length, float wide)
    {
        Feathers(figure, side, 9, length, wide, 0, "main", "trim");
        Feathers(figure, side, 8, .22f, .050f, .014f, "under", "main");
        Feathers(figure, side, 7, .11f, .046f, .028f, "trim", "under");
    }

    // Skin between fingers that spread from the wrist; its edge sags between them.
    static void Membrane(Figure figure, float side)
    {
        var mirror = new Vector3(side, 1, 1);
        var wrist = s_bone[2];
        Vector3[] tips = [new(.03f, -.12f, -.02f), new(.26f, -.26f, -.09f), new(.52f, -.20f, -.15f), new(.72f, .04f, -.19f), s_bone[^1]];
        for (int i = 0; i + 1 < tips.Length; i++)
        {
            var (from, to) = (tips[i], tips[i + 1]);
            var mesh = Half(figure, side, i == 0 ? 0 : 1);
            mesh.Cloth(4, 3, (u, v) => Vector3.Lerp(wrist, Vector3.Lerp(from, to, u), .02f + v * (.98f - .2f * MathF.Sin(MathF.PI * u))) * mirror,
                .010f, (_, v) => v > .66f ? figure["under"] : figure["main"]);
            mesh.Limb(wrist * mirror, to * mirror, .016f, .006f, figure["trim"], 6);
        }
    }

    // A large leaf above and a small one below, each with a dark rim and an eye.
    static void Butterfly(Figure figure, float side)
    {
        foreach (var (x, y, wide, high) in (ReadOnlySpan<(float, float, float, float)>)[(.32f, .14f, .29f, .20f), (.21f, -.15f, .19f, .17f)])
        {
            var mesh = Half(figure, side, 0);
            var middle = new Vector3(side * x, y, -.09f);
            mesh.Globe(middle, new(wide, high, .008f), null, figure["trim"], 16);
            mesh.Globe(middle, new(wide * .86f, high * .84f, .020f), null, figure["main"], 16);
            mesh.Globe(middle + new Vector3(side * wide * .3f, 0, 0), new(high * .36f, high * .36f, .030f), null, figure["under"], 10);
        }
    }

    // One row of feathers: those near the back hang down, those at the end point away.
    static void Feathers(Figure figure, float side, int count, float length, float wide, float forward, string colour, string tip)
    {
        for (int i = 0; i < count; i++)
        {
            float along = (i + .3f) / count, angle = (-100 + 92 * along * along) * MathF.PI / 180;
            var from = Along(along) + new Vector3(0, 0, forward - i * .0015f);
            var (sin, cos) = MathF.SinCos(angle);
            var down = new Vector3(cos, sin, -.10f);
            var across = new Vector3(-sin, cos, 0);
            float reach = length * (.72f + .5f * along);
            Half(figure, side, along).Cloth(1, 5, (u, v) =>
            {
                float width = wide * MathF.Sin(MathF.PI * MathF.Pow(.12f + .87f * v, .8f));
                var place = from + down * (v * reach) + across * ((u - .5f) * 2 * width * side);
                return place * new Vector3(side, 1, 1);
            }, .010f, (_, v) => v > .78f ? figure[tip] : figure[colour]);
        }
    }

    static Vector3 Along(float t)
    {
        float x = t * (s_bone.Length - 1);
        int i = Math.Min((int)x, s_bone.Length - 2);
        return Vector3.Lerp(s_bone[i], s_bone[i + 1], x - i);
    }

    static void Beat(Pose pose, float t, float wide, float back)
    {
        float beat = Wave(t), late = Wave(t, -.12f);
        pose.Both("wing", 0, back + beat * wide * .5f, beat * wide);
        pose.Both("far", 0, back * .5f, late * wide * .8f);
    }
}
