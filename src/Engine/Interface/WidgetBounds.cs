using System.Numerics;

namespace Engine;

/// <summary>Cached bounds of widget trees, invalidated when any widget is added, removed or moved.</summary>
static class WidgetBounds
{
    const int MaxEntries = 256;

    static readonly Dictionary<(int Of, int Units), Rect> s_known = [];
    static long s_stamp;

    public static Rect Of(SceneObject of, SceneObject units)
    {
        // Changes in a hidden tree are not reported.
        if (!of.ActiveInScene || !units.ActiveInScene)
            return Measure(of, units);
        if (s_stamp != Panels.Stamp || s_known.Count > MaxEntries)
        {
            s_stamp = Panels.Stamp;
            s_known.Clear();
        }
        if (s_known.TryGetValue((of.Id, units.Id), out var known))
            return known;
        return s_known[(of.Id, units.Id)] = Measure(of, units);
    }

    static Rect Measure(SceneObject of, SceneObject units)
    {
        Vector2 low = new(float.MaxValue), high = new(float.MinValue);
        Include(of, of == units ? Matrix4x4.Identity : of.Within(units), ref low, ref high);
        return low.X <= high.X ? new(low.X, low.Y, high.X - low.X, high.Y - low.Y) : default;
    }

    static void Include(SceneObject at, in Matrix4x4 place, ref Vector2 low, ref Vector2 high)
    {
        at.Seen = true;
        if (at.Get<Widget>() is { Enabled: true } widget && widget.Area is { Width: > 0, Height: > 0 } area)
        {
            var turned = Ui.Turn(area, place);
            low = Vector2.Min(low, new(turned.X, turned.Y));
            high = Vector2.Max(high, new(turned.Right, turned.Top));
        }
        foreach (var child in at.Children)
            if (child.IsAlive && child.Active)
                Include(child, child.LocalMatrix * place, ref low, ref high);
    }
}
