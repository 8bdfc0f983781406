using System.Diagnostics.CodeAnalysis;

namespace Engine;

/// <summary>The interfaces to the machine. Each has a real and a headless form; the code above does not know which one runs.</summary>
static partial class Platform
{
    static IGlyphs? s_glyphs;

    public static IWindow Window { get; internal set; } = new SilentWindow(1280, 720);
    public static IRenderer Renderer { get; internal set; } = new SilentRenderer();

    public static ISoundOut Sound { get; private set; } = new SilentSoundOut();

    /// <summary>Fonts are looked up when the first text is measured.</summary>
    [AllowNull]
    public static IGlyphs Glyphs { get => s_glyphs ??= FontGlyphs.Find(); internal set => s_glyphs = value; }

    public static void Open(AppOptions options)
    {
        Close();
        if (options.Headless)
        {
            Window = new SilentWindow(options.Width, options.Height);
            Sound = new SilentSoundOut();
            return;
        }
        Window = new RaylibWindow(options.Title, options.Width, options.Height, isExact: options.ClockByHand);
        Renderer = new GlRenderer(Window);
        Sound = RaylibSoundOut.Open();
    }

    public static void Close()
    {
        Sound.Close();
        Sound = new SilentSoundOut();
        Window.Close();
        Window = new SilentWindow(1280, 720);
        Renderer = new SilentRenderer();
        Textures.Reset();
    }
}
