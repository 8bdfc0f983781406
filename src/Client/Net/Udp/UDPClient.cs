namespace Willowgate;

/// <summary>The client's end of a gateway connection in the UDP transfer mode.</summary>
public sealed class UDPClient() : KcpLink(static () => Utils.iclock(), new FrameReader(Frame.Largest, readsPackets: true))
{
    bool _isStarted;

    /// <summary>UDP has no handshake: only the reply to the identity shows that a gateway is there.</summary>
    public bool IsConnected => _isStarted && IsOpen;

    /// <summary>`ip` is a numeric address.</summary>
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

/// <summary>The clock of the UDP transfer mode.</summary>
public static partial class Utils
{
    /// <summary>Milliseconds of real time; the value wraps around.</summary>
    public static uint iclock() => (uint)(long)(Clock.Real * 1000);
}
