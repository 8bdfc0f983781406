using System.Numerics;

namespace Engine;

/// <summary>The root of the interface: design pixels, origin in the middle of the window, x right, y up, -z toward the viewer.</summary>
public sealed class UiRoot : Component
{
    int _designHeight = 1080;

    /// <summary>Units from the lower to the upper edge of the window at camera size 1.</summary>
    public int DesignHeight
    {
        get => _designHeight;
        set
        {
            _designHeight = Math.Max(value, 1);
            if (Running)
                Fit();
        }
    }

    /// <summary>Interface units that one pixel of the window covers.</summary>
    public float UnitsPerPixel => DesignHeight * (Camera?.Size ?? 1) / Math.Max(Screen.Height, 1);

    internal float PixelsPerUnit => 1 / UnitsPerPixel;

    /// <summary>The camera that draws it; null until there is one.</summary>
    Camera? Camera
    {
        get
        {
            foreach (var camera in Camera.All)
                if (camera.Root == this)
                    return camera;
            return null;
        }
    }

    /// <summary>What the window shows, in the root's units.</summary>
    internal Rect View
    {
        get
        {
            var camera = Camera;
            float unit = DesignHeight * (camera?.Size ?? 1) / Math.Max(Screen.Height, 1);
            var size = new Vector2(Screen.Width, Screen.Height) * unit;
            var middle = camera is null ? default : camera.Owner.Within(Owner).Translation;
            return new(middle.X - size.X / 2, middle.Y - size.Y / 2, size.X, size.Y);
        }
    }

    /// <summary>The same in the units of an object below.</summary>
    internal Rect ViewFrom(SceneObject at) =>
        Matrix4x4.Invert(at == Owner ? Matrix4x4.Identity : at.Within(Owner), out var inverse) ? Ui.Turn(View, inverse) : View;

    /// <summary>Converts from a descendant's units to whole pixels from the lower left.</summary>
    internal Rect ToPixels(SceneObject at, Rect area)
    {
        var view = View;
        area = Ui.Turn(area, at == Owner ? Matrix4x4.Identity : at.Within(Owner));
        float left = MathF.Round((area.X - view.X) * PixelsPerUnit), right = MathF.Round((area.Right - view.X) * PixelsPerUnit);
        float low = MathF.Round((area.Y - view.Y) * PixelsPerUnit), high = MathF.Round((area.Top - view.Y) * PixelsPerUnit);
        return new(left, low, right - left, high - low);
    }

    /// <summary>A panel's world transform, snapped to whole pixels.</summary>
    internal Matrix4x4 OnPixels(SceneObject panel)
    {
        if (panel == Owner)
            return Owner.Matrix;
        var (place, view) = (panel.Within(Owner), View);
        place.M41 = MathF.Round((place.M41 - view.X) * PixelsPerUnit) * UnitsPerPixel + view.X;
        place.M42 = MathF.Round((place.M42 - view.Y) * PixelsPerUnit) * UnitsPerPixel + view.Y;
        return place * Owner.Matrix;
    }

    protected override void OnEnabled()
    {
        Ui.Root = this;
        Fit();
    }

    protected override void OnDisabled()
    {
        if (Ui.Root == this)
            Ui.Root = null;
    }

    /// <summary>The window is two world units high.</summary>
    void Fit() => Owner.Scale = new(2f / DesignHeight);
}
