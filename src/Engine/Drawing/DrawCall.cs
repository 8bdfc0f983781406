using System.Numerics;
using System.Runtime.CompilerServices;

namespace Engine;

/// One stretch of a mesh, drawn in one go.
struct DrawCall
{
    /// A mesh of the renderer, the first of its indexes and their number. A mesh of quads counts six for each.
    public int Mesh, First, Count;

    public Matrix4x4 Matrix;

    /// Three rows for each joint of the pose; null = the mesh has none.
    public Vector4[]? Joints;

    /// Numbers of the renderer's textures, the free places last.
    public TextureSlots Textures;

    public Look Look;

    /// All colours are multiplied by it: how a whole panel fades without new vertices.
    public Vector4 Color;

    /// How far a figure's surface is pushed out.
    public float Grow;

    /// Places in the picture times x, y, plus z, w.
    public Vector4 Tiling;

    /// Whether nearer things hide it, and whether it hides what lies behind.
    public bool Test, Write;

    /// What was drawn before hides nothing from here on: figures in different windows do not know of each other.
    public bool Fresh;

    /// What throws a shadow on the ground of the pass, told like the call's own stretch; mesh 0 = nothing.
    public (int Mesh, int First, int Count) Shadow;

    /// Nothing is drawn outside of it: pixels of the target from its lower left corner.
    /// Width 0 = no limit; what is cut away wholly is no call at all.
    public Rect Cut;
}

[InlineArray(Most)]
struct TextureSlots
{
    public const int Most = 8;

    int _first;
}

/// How a surface is drawn.
public enum Look
{
    /// Picture times colour.
    Plain,
    /// Painted figures: light in steps, rim, ink outline. The picture is a palette.
    Lit,
    /// The same, translucent as a whole.
    SeeThrough,
    /// Transparent body with a bright edge.
    Rim,
    /// Light that is added to what lies behind.
    Additive,
    /// One colour.
    Flat,
}
