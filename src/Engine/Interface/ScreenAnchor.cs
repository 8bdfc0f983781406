using System.Numerics;

namespace Engine;

public enum Side { TopLeft, Top, TopRight, Left, Centre, Right, BottomLeft, Bottom, BottomRight }

/// <summary>Keeps its object on a point of the screen's edge.</summary>
public sealed class ScreenAnchor : Component
{
    static readonly List<ScreenAnchor> s_all = [];

    public Side Side { get; set; } = Side.Centre;

    protected override void OnEnabled() => s_all.Add(this);
    protected override void OnDisabled() => s_all.Remove(this);

    internal static void Run()
    {
        foreach (var anchor in s_all)
            if (Ui.Root is { } root && anchor.Owner.Parent is { } parent)
            {
                var view = root.ViewFrom(parent);
                int side = (int)anchor.Side;
                anchor.Owner.Position =
                    new(view.X + view.Width * (side % 3) / 2, view.Y + view.Height * (2 - side / 3) / 2, anchor.Owner.Position.Z);
            }
    }

    internal static void Reset() => s_all.Clear();
}
