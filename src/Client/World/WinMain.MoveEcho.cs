namespace Willowgate;

/// Round-trip times of the hero's steps, in milliseconds.
public partial class WinMain
{
    /// When the last step was sent, and the last one that started from a standstill.
    public static long c_moveProtocolTime, c_immediateMoveProtocolTime;

    public static long c_moveClientReceiveSendProtocolTimeInterval { get; private set; }
    public static long c_immediateMoveClientReceiveSendProtocolTimeInterval { get; private set; }

    /// The server's processing time.
    public static long s_moveServerReceiveSendProtocolTimeInterval { get; private set; }

    internal static void NoteMoveEcho(long accepted, long sent)
    {
        c_moveClientReceiveSendProtocolTimeInterval = C_LocalTimeMs - c_moveProtocolTime;
        c_immediateMoveClientReceiveSendProtocolTimeInterval = C_LocalTimeMs - c_immediateMoveProtocolTime;
        s_moveServerReceiveSendProtocolTimeInterval = sent - accepted;
    }
}
