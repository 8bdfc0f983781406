using System.Buffers;
using System.Net.Sockets;

namespace Willowgate.Protocol;

/// <summary>One end of a gateway connection over KCP. Whole frames go to the gateway; only their packets come from it.</summary>
public abstract class KcpLink(Func<uint> clock, FrameReader reader) : IFrameLink
{
    public const int TimeoutSeconds = 60;

    int _sent, _received;

    public KCPSocket Socket { get; } = new(TimeoutSeconds, clock);

    public bool IsOpen => !Socket.Ended.IsCompleted;
    public int LocalPort => Socket.LocalPort;
    public int RemotePort => Socket.RemoteEnd.Port;
    public int FramesSent => Volatile.Read(ref _sent);
    public int FramesReceived => Volatile.Read(ref _received);

    public async Task<Exception?> Run(FrameHandler handler)
    {
        Socket.SetHandler(message =>
        {
            reader.Add(message);
            while (reader.Next(out var frame))
            {
                handler(frame);
                Interlocked.Increment(ref _received);
            }
        });
        Socket.StartRead();
        var failure = await Socket.Ended.ConfigureAwait(false);
        if (failure is not (SocketException or ObjectDisposedException or TimeoutException or EndOfStreamException))
            return failure;
        OnLost(failure);
        return null;
    }

    public void Send(ArraySegment<byte> frame)
    {
        if (Socket.Send(MessageOf(frame)))
            Interlocked.Increment(ref _sent);
        ArrayPool<byte>.Shared.Return(frame.Array!);
    }

    public Task Close()
    {
        Socket.CloseWhenFlushed();
        return Socket.Ended;
    }

    public void Drop() => Socket.Close();

    /// <summary>What goes on the wire for a frame.</summary>
    protected virtual ReadOnlySpan<byte> MessageOf(ReadOnlySpan<byte> frame) => frame;

    /// <summary>The network has failed, or the peer has closed or timed out.</summary>
    protected virtual void OnLost(Exception failure) { }
}
