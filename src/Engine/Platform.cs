namespace Engine;

/// The seams to the machine. Each has a real and a silent form; nothing above them knows which one runs.
static partial class Platform
{
    public static IWindow Window { get; internal set; } = new SilentWindow(1280, 720);
    public static IRenderer Renderer { get; internal set; } = new SilentRenderer();
}
