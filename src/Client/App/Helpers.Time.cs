namespace Willowgate;

/// The server's clock and calendar.
public partial class Helpers
{
    /// Server time: Unix time in seconds.
    public static long serverTime => WinMain.C_LocalTimeMs / 1000;

    /// Seconds since the program started, never slowed or stopped.
    public static float Time => (float)Clock.Real;
}
