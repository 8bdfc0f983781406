using System.Numerics;

namespace Engine;

public static partial class Fake
{
    /// <summary>Clicks an object where it can be seen, in the next frame. False when something covers
    /// it, or it cannot be touched now.</summary>
    public static bool Click(SceneObject o)
    {
        if (PointOn(o) is not { } point || !Ui.TakesPress(point))
            return false;
        Press(point);
        Release();
        return true;
    }

    /// <summary>A screen point at which the pointer hits exactly that object; null = there is none.</summary>
    public static Vector2? PointOn(SceneObject o)
    {
        if (o.Get<Box>() is not { Running: true } box)
            return null;
        Rect area = box.Area;
        foreach (var (x, y) in ((float, float)[])[(0.5f, 0.5f), (0.2f, 0.5f), (0.8f, 0.5f), (0.5f, 0.2f), (0.5f, 0.8f), (0.1f, 0.1f),
            (0.9f, 0.9f)])
        {
            Vector2 point = Ui.ToScreen(o.ToWorld(new(area.X + area.Width * x, area.Y + area.Height * y, 0)));
            if (Ui.Top(point) == o)
                return point;
        }
        return null;
    }
}
