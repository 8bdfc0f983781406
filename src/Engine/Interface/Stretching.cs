using System.Numerics;

namespace Engine;

/// <summary>Anchors the edges of widgets to those of other widgets.</summary>
static class Stretching
{
    /// <summary>A widget may be anchored to one that is anchored to a third.</summary>
    const int MaxPasses = 4;

    static readonly List<Widget> s_all = [];

    public static void Add(Widget widget)
    {
        if (!s_all.Contains(widget))
            s_all.Add(widget);
    }

    public static void Reset() => s_all.Clear();

    public static void Run()
    {
        for (int i = s_all.Count - 1; i >= 0; i--)
            if (!s_all[i].Running || s_all[i].StretchTo is null)
                s_all.RemoveAt(i);
        for (int round = 0; round < MaxPasses; round++)
        {
            bool changed = false;
            foreach (var widget in s_all)
                changed |= Stretch(widget);
            if (!changed)
                return;
        }
    }

    static bool Stretch(Widget widget)
    {
        if (widget.StretchTo.Live() is not { } target || widget.Owner.Parent is not { } parent || AreaOf(target, parent) is not { } area)
            return false;
        var (owner, own, scale) = (widget.Owner, widget.Area, widget.Owner.Scale);
        var (width, x) = Along(widget.Left + area.X, widget.Right + area.Right, own.X, own.Width, scale.X, owner.Position.X);
        var (height, y) = Along(widget.Bottom + area.Y, widget.Top + area.Top, own.Y, own.Height, scale.Y, owner.Position.Y);
        var position = new Vector3(x, y, owner.Position.Z);
        if (width == widget.Width && height == widget.Height && position == owner.Position)
            return false;
        widget.Width = width;
        widget.Height = height;
        owner.Position = position;
        return true;
    }

    /// <summary>Size and position along one axis; `low` and `high` are the wanted edges, where given.</summary>
    static (int Size, float Place) Along(float? low, float? high, float ownLow, float ownSize, float scale, float place)
    {
        if (scale == 0 || (low is null && high is null))
            return ((int)ownSize, place);
        float size = low is { } from && high is { } to ? MathF.Round((to - from) / scale) : ownSize;
        // The fraction of the widget's size that is below its object's position.
        float below = ownSize == 0 ? 0.5f : -ownLow / ownSize;
        return ((int)size, low is { } edge ? edge + size * below * scale : high!.Value - size * (1 - below) * scale);
    }

    /// <summary>What a target covers, in the units of another object.</summary>
    static Rect? AreaOf(SceneObject target, SceneObject units)
    {
        if (target == Ui.Screen)
            return Ui.Root?.ViewFrom(units);
        Rect area;
        if (target.Get<Widget>() is { } widget)
            area = widget.Area;
        else if (target.Get<Panel>() is { } panel)
            area = panel.View;
        else
            return null;
        return Ui.Turn(area, target.Within(units));
    }
}
