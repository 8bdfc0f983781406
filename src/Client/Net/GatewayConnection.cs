using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using TaskCompletion = System.Threading.Tasks.TaskCompletionSource<bool>;

namespace Willowgate;

/// <summary>One connection to a gateway. Messages that arrive after it was replaced are dropped.</summary>
sealed class GatewayConnection
{
    static int s_connecting;

    readonly GatewayClient _client;
    readonly IFrameLink _link;
    readonly ConcurrentQueue<ReceivedMessage> _received = new();
    readonly Action _deliver;
    readonly TaskCompletion _identified = new(TaskCreationOptions.RunContinuationsAsynchronously);

    /// <summary>`Message` when the id has a handler, else the raw `Body`.</summary>
    record struct ReceivedMessage(int Id, MessageRoute? Route, IMessage? Message, byte[]? Body);

    public GatewayConnection(GatewayClient client, IFrameLink link)
    {
        _client = client;
        _link = link;
        _deliver = Deliver;
        _ = Read();
    }

    /// <summary>How many connects have not ended yet.</summary>
    public static int Connecting => Volatile.Read(ref s_connecting);

    public IFrameLink Link => _link;

    public bool IsOpen => _link.IsOpen;

    /// <summary>The gateway has accepted the identity and takes requests.</summary>
    public bool IsIdentified => _identified.Task is { IsCompletedSuccessfully: true, Result: true };

    /// <summary>Null when the connect fails or times out.</summary>
    public static async Task<IFrameLink?> Connect(string ip, int port, double seconds)
    {
        if (!IPAddress.TryParse(ip, out var address) || address.AddressFamily != AddressFamily.InterNetwork)
        {
            Log.Warn($"Failed Connect for:{ip} is no IPv4 address");
            return null;
        }
        return Define.TransferMode == Define.TRANSFER_MODE_UDP
            ? ConnectUdp(ip, port)
            : await ConnectTcp(address, port, seconds).ConfigureAwait(false);
    }

    static UDPClient? ConnectUdp(string ip, int port)
    {
        try
        {
            var client = new UDPClient();
            client.Starting(ip, port);
            return client;
        }
        catch (Exception e) when (e is SocketException or ArgumentException)
        {
            Log.Warn($"Failed Connect for:{e.Message}");
            return null;
        }
    }

    static async Task<IFrameLink?> ConnectTcp(IPAddress address, int port, double seconds)
    {
        var socket = new Socket(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);
        Interlocked.Increment(ref s_connecting);
        try
        {
            using var end = new CancellationTokenSource();
            var connect = socket.ConnectAsync(address, port, end.Token).AsTask();
            if (!await connect.EndsWithin(seconds).ConfigureAwait(false))
                end.Cancel();
            await connect.ConfigureAwait(false);
            return new FrameLink(socket, Frame.Largest);
        }
        catch (Exception e) when (e is SocketException or OperationCanceledException or ArgumentException)
        {
            Log.Warn($"Failed Connect for:{e.Message}");
            socket.Dispose();
            return null;
        }
        finally
        {
            Interlocked.Decrement(ref s_connecting);
        }
    }

    /// <summary>True once the gateway has accepted the record.</summary>
    public async Task<bool> Identify(byte[] record, double seconds)
    {
        _link.Send(Frame.Write(FrameCommand.InformationReq, record));
        return await _identified.Task.EndsWithin(seconds).ConfigureAwait(false) && await _identified.Task.ConfigureAwait(false);
    }

    public void Send(IMessage request) => _link.Send(Frame.Write(FrameCommand.BufferReq, request));
    public void Send(int id, byte[] body) => _link.Send(Frame.Write(FrameCommand.BufferReq, id, body));

    /// <summary>Closes it after the queued requests; the task ends when they are sent.</summary>
    public Task Close() => _link.Close();

    async Task Read()
    {
        var reason = await _link.Run(Receive).ConfigureAwait(false);
        if (reason != null)
            Log.Warn($"收到协议错误 {reason.Message}");
        _identified.TrySetResult(false);
        MainThread.Post(() => _client.Lose(this));
    }

    void Receive(Frame frame)
    {
        switch (frame.Command)
        {
            case FrameCommand.InformationAck:
                _identified.TrySetResult(true);
                break;
            case FrameCommand.KeepaliveAck or FrameCommand.BufferAck:
                var route = _client.RouteOf(frame.Id);
                _received.Enqueue(new ReceivedMessage(frame.Id, route, route?.Read(frame.Body),
                    route == null ? frame.Body.ToArray() : null));
                MainThread.Post(_deliver);
                break;
            default:
                throw new WireException("cmd不存在！");
        }
    }

    void Deliver()
    {
        _received.TryDequeue(out var received);
        if (!_client.IsCurrent(this))
            received.Route?.Release(received.Message!);
        else if (received.Route is { } route)
            _client.Handle(received.Id, route, received.Message!);
        else
            _client.Handle(received.Id, received.Body!);
    }
}

static class Deadline
{
    /// <summary>True when the task ends within that many seconds of the engine's real time.</summary>
    public static async Task<bool> EndsWithin(this Task task, double seconds)
    {
        var end = Clock.Real + seconds;
        while (!task.IsCompleted && Clock.Real < end)
            await Task.WhenAny(task, Task.Delay(20)).ConfigureAwait(false);
        return task.IsCompleted;
    }
}
