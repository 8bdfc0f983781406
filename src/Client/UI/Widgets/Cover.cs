namespace Willowgate;

/// <summary>Lets a picture fill the whole screen, at any aspect ratio, cropping the rest. It is never scaled down.</summary>
public sealed class Cover : Component
{
    /// <summary>The least distance from the follower's centre to the top of the screen.</summary>
    const float FollowerMargin = 130;

    /// <summary>A sibling that stays over the same point of the picture, without growing with it.</summary>
    public SceneObject? follower;

    Vector2 _screen;
    Vector3? _followerHome;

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
        if (follower is null)
            return;
        var place = (_followerHome ??= follower.Position) * Owner.Scale.X;
        follower.Position = place with { Y = Math.Min(place.Y, screen.Y / 2 - FollowerMargin) };
    }
}
