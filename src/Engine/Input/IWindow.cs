namespace Engine;

/// The real or the headless window.
interface IWindow
{
    /// Reads what happened since the last call.
    void Poll(InputState into);

    /// Presents the frame.
    void Show();

    /// Sleeps, and keeps collecting events meanwhile.
    void Wait(double seconds);

    /// Pixels of the drawn picture.
    int Width { get; }
    int Height { get; }

    /// Nothing of it is seen, so nothing need be drawn.
    bool IsMinimised { get; }

    string Clipboard { get; set; }
    bool FullScreen { get; set; }

    void SetIcon(byte[] png);

    /// The user has asked to close it.
    bool Closing { get; }

    void Close();
}
