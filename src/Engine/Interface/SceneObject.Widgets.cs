using System.Numerics;

namespace Engine;

/// <summary>The interface's per-object data.</summary>
public sealed partial class SceneObject
{
    /// <summary>What it shows at the moment, such as the entry of a list's row. A double click that began
    /// on another subject does nothing.</summary>
    public object? Subject { get; set; }

    /// <summary>Its widget, while that is shown.</summary>
    internal Widget? Widget;
    internal Panel? Panel;
    internal PanelGroup? Group;

    /// <summary>Its hit box, while that is enabled.</summary>
    internal Box? Box;

    /// <summary>The widgets here have been drawn or measured, so moves must be reported.</summary>
    internal bool Seen;

    /// <summary>The quad's index in its sheet's canvas, when its widget is one axis-aligned quad and it has no children.</summary>
    internal int Quad = NoQuad;
    internal Sheet? Sheet;
    internal const int NoQuad = -1;

    /// <summary>It is in the list of objects that have moved since the last layout.</summary>
    internal bool HasMoved;

    /// <summary>The transform from its own space to an ancestor's, or to the world's for null.</summary>
    internal Matrix4x4 Within(SceneObject? above)
    {
        var matrix = LocalMatrix;
        for (var at = Parent; at != above; at = at.Parent)
        {
            if (at is null)
                return Matrix4x4.Invert(above!.Matrix, out var inverse) ? Matrix * inverse : Matrix;
            matrix *= at.LocalMatrix;
        }
        return matrix;
    }

    /// <summary>Its origin and scale in an ancestor's space. False when something in between is rotated, or that
    /// object is no longer its ancestor.</summary>
    internal bool IsUprightWithin(SceneObject above, out Vector3 origin, out Vector3 scale)
    {
        (origin, scale) = (_position, _scale);
        bool upright = _rotation == Quaternion.Identity;
        for (var at = Parent; at != above; at = at.Parent)
        {
            if (at is null)
                return false;
            upright &= at._rotation == Quaternion.Identity;
            origin = origin * at._scale + at._position;
            scale *= at._scale;
        }
        return upright;
    }

    /// <summary>Below 0 when `a` comes first in tree order.</summary>
    internal static int InTree(SceneObject a, SceneObject b)
    {
        int depthA = Depth(a), depthB = Depth(b), deeper = depthA.CompareTo(depthB);
        for (; depthA > depthB; depthA--)
            a = a.Parent!;
        for (; depthB > depthA; depthB--)
            b = b.Parent!;
        if (a == b)
            return deeper;
        while (a.Parent != b.Parent)
            (a, b) = (a.Parent!, b.Parent!);
        return a.SiblingIndex.CompareTo(b.SiblingIndex);
    }

    internal static int Depth(SceneObject at)
    {
        int depth = 0;
        for (var above = at.Parent; above is not null; above = above.Parent)
            depth++;
        return depth;
    }
}
