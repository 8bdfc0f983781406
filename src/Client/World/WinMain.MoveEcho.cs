namespace Willowgate;

/// <summary>Round-trip times of the hero's steps, in milliseconds.</summary>
public partial class WinMain
{
    /// <summary>When the last step was sent, and the last one that started from a standstill.</summary>
    public static long c_moveProtocolTime, c_immediateMoveProtocolTime;

    public static long c_moveClientReceiveSendProtocolTimeInterval { get; private set; }
    public static long c_immediateMoveClientReceiveSendProtocolTimeInterval { get; private set; }

    /// <summary>The server's processing time.</summary>
    public static long s_moveServerReceiveSendProtocolTimeInterval { get; private set; }

    internal static void NoteMoveEcho(long accepted, long sent)
    {
        c_moveClientReceiveSendProtocolTimeInterval = C_LocalTimeMs - c_moveProtocolTime;
        c_immediateMoveClientReceiveSendProtocolTimeInterval = C_LocalTimeMs - c_immediateMoveProtocolTime;
        s_moveServerReceiveSendProtocolTimeInterval = sent - accepted;
    }
}
