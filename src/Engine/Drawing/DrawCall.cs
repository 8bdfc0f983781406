using System.Numerics;
using System.Runtime.CompilerServices;

namespace Engine;

/// An index range of a mesh, drawn in one call.
struct DrawCall
{
    /// A mesh of the renderer, the first of its indexes and their number. A mesh of quads counts six for each.
    public int Mesh, First, Count;

    public Matrix4x4 Matrix;

    /// What it belongs to: a person has weapon, wings and mount. Null for what is not where its figure is.
    public SceneObject? Figure;

    /// Three rows for each joint of the pose; null = the mesh has none.
    public Vector4[]? Joints;

    /// Texture ids of the renderer; unused slots come last.
    public TextureSlots Textures;

    public MaterialKind Material;

    /// All colours are multiplied by it: how a whole panel fades without new vertices.
    public Vector4 Color;

    /// How far a figure's surface is pushed out.
    public float Grow;

    /// Texture coordinates are multiplied by x, y and offset by z, w.
    public Vector4 Tiling;

    /// Depth test and depth write.
    public bool Test, Write;

    /// Clears the depth buffer first: figures in different windows must not hide each other.
    public bool ClearsDepth;

    /// The index range that casts a shadow on the ground; mesh 0 = none.
    public (int Mesh, int First, int Count) Shadow;

    /// Scissor rectangle, in pixels of the target from its lower left corner.
    /// Width 0 = no limit; a call that is clipped entirely is not made.
    public Rect Scissor;
}

[InlineArray(Count)]
struct TextureSlots
{
    public const int Count = 8;

    int _first;
}

/// The shading mode of a surface.
public enum MaterialKind
{
    /// Picture times colour.
    Plain,
    /// Painted figures: banded lighting, rim light, outline. The picture is a palette.
    Lit,
    /// The same, translucent as a whole.
    SeeThrough,
    /// Transparent body with a bright edge.
    Rim,
    /// The same, in front of all else.
    Outline,
    /// Additive blending.
    Additive,
    /// One colour.
    Flat,
}
