namespace Willowgate;

/// <summary>Scales the interface to the window by choosing its height in interface units.</summary>
public sealed class ChangeScreenScale : Component
{
    /// <summary>Width of a full window with its outer tabs and a margin.</summary>
    const int MinWidth = 1760;

    /// <summary>Atlases are decoded again only when the player has stopped dragging the window's edge.</summary>
    const float FitDelaySeconds = 0.5f;

    DelayedCall? _fitting;

    protected override void OnEnabled()
    {
        Screen.Resized.Add(ChangeUIScale);
        ChangeUIScale();
    }

    protected override void OnDisabled() => Screen.Resized.Remove(ChangeUIScale);

    void ChangeUIScale()
    {
        if (Owner.Get<UiRoot>() is { } root)
            root.DesignHeight = HeightFor(Screen.Width, Screen.Height);
        if (Owner.Child("Camera")?.Get<Camera>() is { } camera)
            camera.Size = Screen.Width > 1638 ? 1.06f : 1;
        _fitting?.Cancel();
        _fitting = After(FitDelaySeconds, WindowPictures.FitToScreen);
    }

    /// <summary>Wide screens show larger controls; in narrow ones no window may lose its sides.</summary>
    internal static int HeightFor(int width, int height)
    {
        bool large = width > 1920 && (height <= 1079 || (height > 1080 && width % 1920 != 0));
        return Math.Max(large ? 900 : 1080, MinWidth * height / Math.Max(width, 1));
    }
}
