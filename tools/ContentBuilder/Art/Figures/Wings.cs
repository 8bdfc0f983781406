using static Willowgate.ContentBuilder.Art.Figures.Clip;

namespace Willowgate.ContentBuilder.Art.Figures;

/// A pair of wings that stands on somebody's back.
static class Wings
{
    static readonly Skeleton s_skeleton = new(("ground", "", default),
        ("wingL", "ground", new(.03f, 0, -.01f)), ("farL", "wingL", new(.25f, .20f, -.07f)),
        ("wingR", "ground", new(-.03f, 0, -.01f)), ("farR", "wingR", new(-.25f, .20f, -.07f)));

    // The bone of the left wing, from the back outwards.
    static readonly Vector3[] s_bone = [new(.03f, 0, -.01f), new(.17f, .15f, -.05f), new(.28f, .20f, -.08f), new(.42f, .20f, -.12f),
        new(.54f, .12f, -.15f)];

    public static readonly Clip[] Clips =
    [
        new("idle", 2.4f, (pose, t) => Beat(pose, t, 7, 4)) { Loop = true },
        new("move", .64f, (pose, t) => Beat(pose, t, 24, 26)) { Loop = true },
    ];

    public static Figure Make(Recipe recipe, Colours colours, float detail, Palette? palette = null)
    {
        recipe.Expect(colours.Has);
        var figure = new Figure(s_skeleton, palette ?? colours.For(recipe), detail, Stature.Known["man"]);
        foreach (float side in (ReadOnlySpan<float>)[1, -1])
        {
            Feathers(figure, side, 9, .36f, .055f, 0, "main", "trim");
            Feathers(figure, side, 8, .22f, .050f, .014f, "under", "main");
            Feathers(figure, side, 7, .11f, .046f, .028f, "trim", "under");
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
