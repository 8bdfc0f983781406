using SkiaSharp;

namespace Engine;

/// <summary>The window's drawable area.</summary>
public static class Screen
{
    const float LongestHold = 2, LongestFirstHold = 10, ShortestCountedFrame = 0.001f, LongestCountedFrame = 1 / 15f;

    static string? s_capture;
    static int s_width, s_height;
    static Func<bool>? s_isReady;
    static float s_held;
    static bool s_hasShown;

    /// <summary>Pixels.</summary>
    public static int Width => Platform.Window.Width;

    /// <summary>Pixels.</summary>
    public static int Height => Platform.Window.Height;

    public static bool FullScreen
    {
        get => Platform.Window.FullScreen;
        set => Platform.Window.FullScreen = value;
    }

    /// <summary>Whether frames are drawn. Turn it off to skip rendering until the frame that matters.</summary>
    public static bool Drawn { get; set; } = true;

    /// <summary>The player keeps seeing the last frame, for two seconds at most: what takes its place is not complete, and would flash
    /// dark. Where frames take long, the pictures come later too, so a long frame counts as a short one. The first page may take longer:
    /// nothing stands still meanwhile.</summary>
    internal static bool IsHeld => s_held > 0 && s_held < (s_hasShown ? LongestHold : LongestFirstHold);

    /// <summary>Pages take the whole screen, and nobody minds when the world behind them stands still for a moment.</summary>
    public static bool IsWorldCovered { get; set; }

    /// <summary>Raised when the size has changed.</summary>
    public static Signal Resized { get; } = new();

    /// <summary>Keeps the last frame on the screen while something that covers all of it is being built. With a
    /// hand-moved clock nothing is kept.</summary>
    public static void HoldUntil(Func<bool> isReady) => s_isReady = isReady;

    /// <summary>After each frame's drawing. An interface that lacks only pictures is shown over the world, since that moves, unless it
    /// covers it. One that lacks whole panels is complete in the next frame.</summary>
    internal static void Hold(bool isIncomplete, bool isShownSoFar)
    {
        if (!isIncomplete && s_isReady?.Invoke() is true)
            s_isReady = null;
        bool isHeld = s_isReady is not null || (isIncomplete && !isShownSoFar);
        // The very first frame may take no time at all.
        s_held = isHeld && !Clock.ByHand ? s_held + Math.Clamp(Clock.RealDelta, ShortestCountedFrame, LongestCountedFrame) : 0;
        s_hasShown |= !IsHeld;
    }

    /// <summary>Saves the picture of this frame as PNG, when it is complete.</summary>
    public static void Capture(string path) => s_capture = path;

    /// <summary>The icon in the title bar and the task bar; it should be square.</summary>
    public static void SetIcon(Texture icon) => Platform.Window.SetIcon(icon.ToPng());

    /// <summary>Handles F11 (full screen) and raises `Resized` before the layout runs.</summary>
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

    /// <summary>The frame is drawn but not yet shown.</summary>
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
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"The picture {path} could not be written: {e.Message}");
        }
    }

    internal static void Clear()
    {
        Resized.Clear();
        (Drawn, IsWorldCovered, s_hasShown) = (true, false, false);
        (s_capture, s_isReady, s_held) = (null, null, 0);
        s_width = s_height = 0;
    }
}
