using SkiaSharp;

namespace Engine;

/// The window's drawable area.
public static class Screen
{
    static string? s_capture;
    static int s_width, s_height;

    /// Pixels.
    public static int Width => Platform.Window.Width;
    public static int Height => Platform.Window.Height;

    public static bool FullScreen
    {
        get => Platform.Window.FullScreen;
        set => Platform.Window.FullScreen = value;
    }

    /// Whether frames are drawn. Turn it off to skip rendering until the frame that matters.
    public static bool Drawn { get; set; } = true;

    /// Raised when the size has changed.
    public static Signal Resized { get; } = new();

    /// Saves the picture of this frame as PNG, when it is complete.
    public static void Capture(string path) => s_capture = path;

    /// The icon in the title bar and the task bar; it should be square.
    public static void SetIcon(Texture icon) => Platform.Window.SetIcon(icon.ToPng());

    /// Handles F11 (full screen) and raises `Resized` before the layout runs.
    internal static void Watch()
    {
        if (Input.State.WentDown[(int)Key.F11])
            FullScreen = !FullScreen;
        if ((s_width, s_height) == (Width, Height))
            return;
        bool first = s_width == 0;
        (s_width, s_height) = (Width, Height);
        if (!first)
            Resized.Raise(Ui.Screen);
    }

    /// The frame is drawn but not yet shown.
    internal static void SaveCapture()
    {
        if (s_capture is not { } path)
            return;
        s_capture = null;
        using var picture = new SKBitmap(new SKImageInfo(Width, Height, SKColorType.Rgba8888, SKAlphaType.Opaque));
        Platform.Renderer.Read(picture.GetPixelSpan());
        using var png = picture.Encode(SKEncodedImageFormat.Png, 100);
        try
        {
            File.WriteAllBytes(path, png.ToArray());
        }
        catch (IOException e)
        {
            Log.Error($"The picture {path} could not be written: {e.Message}");
        }
    }

    internal static void Clear()
    {
        Resized.Clear();
        Drawn = true;
        s_capture = null;
        s_width = s_height = 0;
    }
}
