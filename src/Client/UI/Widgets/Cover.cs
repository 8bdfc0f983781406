namespace Willowgate;

/// Lets a picture fill the whole screen, whatever its shape; what does not fit is cut off. It is never shown smaller than it is.
public sealed class Cover : Component
{
    Vector2 _screen;

    protected override void OnStart() => Fit();
    protected override void OnFrame() => Fit();

    void Fit()
    {
        if (Ui.Root is not { } root || Owner.Get<Image>() is not { Width: > 0, Height: > 0 } image)
            return;
        var screen = new Vector2(Screen.Width, Screen.Height) * root.UnitsPerPixel;
        if (screen == _screen)
            return;
        _screen = screen;
        Owner.Scale = new(Math.Max(Math.Max(screen.X / image.Width, screen.Y / image.Height), 1));
    }
}
