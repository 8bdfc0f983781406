namespace Willowgate;

/// The client's end of a gateway connection in the UDP transfer mode.
public sealed class UDPClient() : KcpLink(static () => Utils.iclock(), new FrameReader(Frame.Largest, readsPackets: true))
{
    bool _isStarted;

    /// UDP has no handshake: only the reply to the identity shows that a gateway is there.
    public bool IsConnected => _isStarted && IsOpen;

    /// `ip` is a numeric address.
    public void Starting(string ip, int port, Action? onConnectSuccessed = null)
    {
        Socket.Damaged += static () => Log.Warn("A damaged datagram from the gateway was dropped");
        Socket.Connect(Define.KcpConversationId, ip, port);
        _isStarted = true;
        onConnectSuccessed?.Invoke();
    }

    public void Disconnect() => Drop();

    protected override void OnLost(Exception failure) => Log.Warn($"Exception: {failure.Message}");
}

/// The clock of the UDP transfer mode.
public static partial class Utils
{
    /// Milliseconds of real time; the value wraps around.
    public static uint iclock() => (uint)(long)(Clock.Real * 1000);
}
