namespace Willowgate;

/// How long the hero's steps are under way, in milliseconds.
public partial class WinMain
{
    /// When the hero last told a step, and one that could not wait.
    public static long c_moveProtocolTime, c_immediateMoveProtocolTime;

    public static long c_moveClientReceiveSendProtocolTimeInterval { get; private set; }
    public static long c_immediateMoveClientReceiveSendProtocolTimeInterval { get; private set; }

    /// The server's own share.
    public static long s_moveServerReceiveSendProtocolTimeInterval { get; private set; }

    internal static void NoteMoveEcho(long accepted, long sent)
    {
        c_moveClientReceiveSendProtocolTimeInterval = C_LocalTimeMs - c_moveProtocolTime;
        c_immediateMoveClientReceiveSendProtocolTimeInterval = C_LocalTimeMs - c_immediateMoveProtocolTime;
        s_moveServerReceiveSendProtocolTimeInterval = sent - accepted;
    }
}
