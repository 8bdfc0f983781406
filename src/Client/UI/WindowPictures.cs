namespace Willowgate;

/// <summary>The atlases that windows use. They are preloaded during the splash screen and kept, so that no window waits
/// for its pictures when it opens.</summary>
public static class WindowPictures
{
    /// <summary>From so many pixels of an atlas for one of the screen on, only its mipmaps are sampled, even
    /// for a somewhat enlarged picture.</summary>
    const float HalvedFrom = 2.75f;

    static readonly string[] s_names = ["Common", "Items", "Main", "Skills", "Frames", "Heads"];
    static readonly List<Atlas> s_kept = [];

    public static async Task Keep()
    {
        s_kept.Clear();
        foreach (string name in s_names)
            if (await Assets.LoadAsync<Atlas>(name) is { } atlas)
            {
                s_kept.Add(atlas);
                FitToScreen();
            }
        foreach (var atlas in s_kept.ToArray())
            while (atlas.Texture is { IsAlive: true } texture && !texture.Prepare())
                await Task.Yield();
        if (await Assets.LoadAsync<Texture>("window_icon") is { } icon)
            Screen.SetIcon(icon);
    }

    /// <summary>In a small window the atlases take a quarter of their memory.</summary>
    internal static void FitToScreen()
    {
        float unitsPerPixel = (float)ChangeScreenScale.HeightFor(Screen.Width, Screen.Height) / Screen.Height;
        foreach (var atlas in s_kept)
            atlas.Texture?.IsHalved = atlas.Scale * unitsPerPixel >= HalvedFrom;
    }
}
