namespace Engine;

/// <summary>The real or the headless window.</summary>
interface IWindow
{
    /// <summary>Reads what happened since the last call.</summary>
    void Poll(InputState into);

    /// <summary>Presents the frame.</summary>
    void Show();

    /// <summary>Sleeps, and keeps collecting events meanwhile.</summary>
    void Wait(double seconds);

    /// <summary>Pixels of the drawn picture.</summary>
    int Width { get; }

    /// <summary>Pixels of the drawn picture.</summary>
    int Height { get; }

    /// <summary>Nothing of it is seen, so nothing need be drawn.</summary>
    bool IsMinimised { get; }

    string Clipboard { get; set; }
    bool FullScreen { get; set; }

    void SetIcon(byte[] png);

    /// <summary>The user has asked to close it.</summary>
    bool Closing { get; }

    void Close();
}
