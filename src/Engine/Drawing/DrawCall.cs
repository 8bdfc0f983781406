using System.Numerics;
using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>An index range of a mesh, drawn in one call.</summary>
struct DrawCall
{
    /// <summary>A mesh of the renderer, the first of its indexes and their number. A mesh of quads counts six for each.</summary>
    public int Mesh, First, Count;

    public Matrix4x4 Matrix;

    /// <summary>What it belongs to: a person has weapon, wings and mount. Null for what is not where its figure is.</summary>
    public SceneObject? Figure;

    /// <summary>Three rows for each joint of the pose; null = the mesh has none.</summary>
    public Vector4[]? Joints;

    /// <summary>Texture ids of the renderer; unused slots come last.</summary>
    public TextureSlots Textures;

    public MaterialKind Material;

    /// <summary>All colours are multiplied by it: how a whole panel fades without new vertices.</summary>
    public Vector4 Color;

    /// <summary>How far a figure's surface is pushed out.</summary>
    public float Grow;

    /// <summary>Texture coordinates are multiplied by x, y and offset by z, w.</summary>
    public Vector4 Tiling;

    /// <summary>Depth test and depth write.</summary>
    public bool Test, Write;

    /// <summary>Clears the depth buffer first: figures in different windows must not hide each other.</summary>
    public bool ClearsDepth;

    /// <summary>The index range that casts a shadow on the ground; mesh 0 = none.</summary>
    public (int Mesh, int First, int Count) Shadow;

    /// <summary>Scissor rectangle, in pixels of the target from its lower left corner. Width 0 = no limit; a call that
    /// is clipped entirely is not made.</summary>
    public Rect Scissor;
}

[InlineArray(Count)]
struct TextureSlots
{
    public const int Count = 8;

    int _first;
}

/// <summary>The shading mode of a surface.</summary>
public enum MaterialKind
{
    /// <summary>Picture times colour.</summary>
    Plain,
    /// <summary>Painted figures: banded lighting, rim light, outline. The picture is a palette.</summary>
    Lit,
    /// <summary>The same, translucent as a whole.</summary>
    SeeThrough,
    /// <summary>Transparent body with a bright edge.</summary>
    Rim,
    /// <summary>The same, in front of all else.</summary>
    Outline,
    /// <summary>Additive blending.</summary>
    Additive,
    /// <summary>One colour.</summary>
    Flat,
}
