namespace Willowgate.ContentBuilder.Art.Figures;

/// <summary>A figure under construction: a mesh on a skeleton, with named colours.</summary>
sealed class Figure(Skeleton skeleton, Palette colours, float detail, Stature stature)
{
    const float Knee = .2f;

    public readonly MeshBuilder Mesh = new(colours, detail);
    public readonly Skeleton Skeleton = skeleton;
    public readonly Stature Stature = stature;

    public int this[string colour] => Mesh.Colours[colour];

    /// <summary>The next shapes are bound to this joint and positioned relative to it.</summary>
    public MeshBuilder On(string joint)
    {
        Mesh.Joint = Skeleton[joint];
        Mesh.At = Matrix4x4.CreateTranslation(Skeleton.Rest(Mesh.Joint));
        Mesh.Sway = null;
        return Mesh;
    }

    /// <summary>Cloth below the belt: the lower it hangs, the more it is weighted to the leg behind it. What hangs below the knees has
    /// joints of its own, which riders bend.</summary>
    public MeshBuilder OnSkirt()
    {
        On("skirt");
        int skirt = Mesh.Joint;
        int[] left = [Skeleton["legL"], Skeleton["hemL"]], right = [Skeleton["legR"], Skeleton["hemR"]];
        Mesh.Sway = place =>
        {
            float share = (place.Z < 0 ? .95f : .80f) * Ease((.44f - place.Y) / .24f) * Ease(MathF.Abs(place.X) / .12f);
            return share < .01f ? (skirt, 0) : ((place.X > 0 ? left : right)[place.Y < Knee ? 1 : 0], share);
        };
        return Mesh;
    }

    /// <summary>From 0 to 1, gently at both ends.</summary>
    public static float Ease(float x)
    {
        x = Math.Clamp(x, 0, 1);
        return x * x * (3 - 2 * x);
    }
}

/// <summary>A person's proportions: fractions of the usual width at shoulders, waist and hem.</summary>
sealed record Stature(float Shoulders = 1, float Waist = 1, float Hem = 1, bool Lashes = false, bool HasFace = true)
{
    public static readonly Dictionary<string, Stature> Known = new()
    {
        ["man"] = new(),
        ["woman"] = new(.93f, .86f, 1, true),
        ["stout"] = new(1.06f, 1.22f, 1.22f),
        ["bones"] = new(HasFace: false),
        ["straw"] = new(HasFace: false),
    };
}
