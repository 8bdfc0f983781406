using System.Runtime.InteropServices;

namespace Engine;

/// <summary>A headless window of a given size; its input comes from `Fake`.</summary>
sealed class SilentWindow(int width, int height) : IWindow
{
    /// <summary>Windows lets a thread sleep for 16 ms at least, unless the program asks for less, as a real window does.</summary>
    static SilentWindow()
    {
        if (OperatingSystem.IsWindows())
            _ = timeBeginPeriod(1);
    }

    public int Width { get; set; } = width;
    public int Height { get; set; } = height;
    public bool IsMinimised { get; set; }
    public string Clipboard { get; set; } = "";
    public bool FullScreen { get; set; }
    public bool Closing { get; set; }

    public void Poll(InputState into)
    {
        into.Begin();
        into.Mouse = default;
    }

    public void SetIcon(byte[] png) { }
    public void Show() { }
    public void Wait(double seconds) => Thread.Sleep(TimeSpan.FromSeconds(seconds));
    public void Close() { }

    [DllImport("winmm")]
    static extern uint timeBeginPeriod(uint milliseconds);
}
