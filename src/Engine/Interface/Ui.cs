using System.Numerics;

namespace Engine;

/// <summary>The interface as a whole.</summary>
public static partial class Ui
{
    /// <summary>The running root, or none.</summary>
    public static UiRoot? Root { get; internal set; }

    /// <summary>The stretch target that means the whole screen.</summary>
    public static SceneObject Screen { get; } = new("screen", null, shelved: true);

    /// <summary>The rectangle around all active widgets on an object and below it, in the units of another one.</summary>
    public static Rect Bounds(SceneObject of, SceneObject relativeTo) => WidgetBounds.Of(of, relativeTo);

    /// <summary>From the interface's space to pixels from the lower left.</summary>
    public static Vector2 ToScreen(Vector3 world)
    {
        if (Root is not { } root)
            return default;
        var (view, place) = (root.View, root.Owner.ToLocal(world));
        return new Vector2(place.X - view.X, place.Y - view.Y) * root.PixelsPerUnit;
    }

    /// <summary>From pixels from the lower left to the interface's space.</summary>
    public static Vector3 ToWorld(Vector2 screen)
    {
        if (Root is not { } root)
            return default;
        var place = screen * root.UnitsPerPixel;
        return root.Owner.ToWorld(new(place.X + root.View.X, place.Y + root.View.Y, 0));
    }

    /// <summary>The axis-aligned bounds of a transformed rectangle.</summary>
    internal static Rect Turn(Rect area, in Matrix4x4 by)
    {
        var corner = Vector2.Transform(new(area.X, area.Y), by);
        var (low, high) = (corner, corner);
        foreach (var other in (ReadOnlySpan<Vector2>)[new(area.Right, area.Y), new(area.Right, area.Top), new(area.X, area.Top)])
        {
            corner = Vector2.Transform(other, by);
            low = Vector2.Min(low, corner);
            high = Vector2.Max(high, corner);
        }
        return new(low.X, low.Y, high.X - low.X, high.Y - low.Y);
    }
}
