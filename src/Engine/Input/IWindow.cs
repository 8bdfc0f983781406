namespace Engine;

/// The program's window, or one that nobody sees.
interface IWindow
{
    /// Reads what happened since the last call.
    void Poll(InputState into);

    /// Shows the picture that was drawn.
    void Show();

    /// Lets the time pass, but misses nothing that happens meanwhile.
    void Wait(double seconds);

    /// Pixels of the drawn picture.
    int Width { get; }
    int Height { get; }

    string Clipboard { get; set; }
    bool FullScreen { get; set; }

    /// Somebody asked it to close.
    bool Closing { get; }

    void Close();
}
