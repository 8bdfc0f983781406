using System.Net;
using System.Net.Sockets;

namespace Willowgate.PracticeServer;

/// <summary>A gateway in the UDP mode: one socket, and a KCP conversation with each address that opens one.</summary>
sealed class UdpListener(Func<uint> clock) : IDisposable
{
    public const uint ConversationId = 0x5747;

    readonly Socket _socket = KCPSocket.NewSocket(AddressFamily.InterNetwork);
    readonly Dictionary<EndPoint, GatewayEnd> _links = [];

    sealed class GatewayEnd(Func<uint> clock) : KcpLink(clock, new FrameReader(Frame.LargestRequest))
    {
        /// <summary>A frame without a packet has the shape of a packet, with its command as the id.</summary>
        protected override ReadOnlySpan<byte> MessageOf(ReadOnlySpan<byte> frame) =>
            new Frame(frame).Command == FrameCommand.InformationAck ? frame : frame[4..];
    }

    /// <summary>`serve` must have started the link when it returns.</summary>
    public IPEndPoint Start(Func<IFrameLink, Task> serve)
    {
        _socket.Bind(new IPEndPoint(IPAddress.Loopback, 0));
        _ = Read(serve);
        return (IPEndPoint)_socket.LocalEndPoint!;
    }

    public void Dispose() => _socket.Dispose();

    async Task Read(Func<IFrameLink, Task> serve)
    {
        byte[] datagram = new byte[KCPSocket.LargestDatagram];
        var anybody = new IPEndPoint(IPAddress.Any, 0);
        while (true)
            try
            {
                var received = await _socket.ReceiveFromAsync(datagram.AsMemory(), anybody).ConfigureAwait(false);
                Route(datagram.AsSpan(0, received.ReceivedBytes), (IPEndPoint)received.RemoteEndPoint, serve);
            }
            catch (SocketException e) when (e.SocketErrorCode is SocketError.ConnectionReset or SocketError.MessageSize)
            {
                // Windows reports here a client that has gone, and a datagram that is too long.
            }
            catch (Exception e) when (e is SocketException or ObjectDisposedException)
            {
                // The server has ended.
                return;
            }
    }

    void Route(ReadOnlySpan<byte> datagram, IPEndPoint from, Func<IFrameLink, Task> serve)
    {
        if (_links.GetValueOrDefault(from) is not { IsOpen: true } link)
        {
            if (!KcpConversation.IsOpening(datagram, ConversationId))
                return;
            _links[from] = link = new GatewayEnd(clock);
            link.Socket.Attach(ConversationId, _socket, from);
            _ = serve(link);
        }
        link.Socket.Input(datagram);
    }
}
