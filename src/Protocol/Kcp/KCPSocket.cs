using System.Net;
using System.Net.Sockets;

namespace Willowgate.Protocol;

/// <summary>A KCP conversation on a datagram socket. Any thread may call. An empty datagram tells the other end that this one has closed.
/// The time-out follows `clock` (milliseconds), which a test may move; resends always follow the machine's time.</summary>
public sealed class KCPSocket(int timeoutSec, Func<uint> clock)
{
    public const int LargestDatagram = 4272;

    /// <summary>Room for a whole window of datagrams while the reader is not scheduled.</summary>
    const int SocketBufferSize = 1 << 20;
    const int CloseTimeoutMs = 2000;

    readonly Lock _lock = new();
    readonly byte[] _message = new byte[Frame.LargestRequest];
    readonly TaskCompletionSource<Exception?> _ended = new(TaskCreationOptions.RunContinuationsAsynchronously);
    Socket _socket = null!;
    KcpConversation _kcp = null!;
    Action<ReadOnlySpan<byte>>? _handler;
    bool _ownsSocket, _hasReportedDamage;
    uint _lastRecvTime;
    long _closeBy = long.MaxValue;

    /// <summary>Raised for the first damaged datagram only. Such datagrams are dropped.</summary>
    public event Action? Damaged;

    public IPEndPoint RemoteEnd { get; private set; } = null!;
    public int LocalPort { get; private set; }

    /// <summary>Completes at the end, with the failure; with null when this end has closed.</summary>
    public Task<Exception?> Ended => _ended.Task;

    static uint Now => (uint)Environment.TickCount64;

    public static Socket NewSocket(AddressFamily family) =>
        new(family, SocketType.Dgram, ProtocolType.Udp) { ReceiveBufferSize = SocketBufferSize };

    /// <summary>Gets each message on a worker thread. What it throws ends the conversation.</summary>
    public void SetHandler(Action<ReadOnlySpan<byte>> cb) => _handler = cb;

    public KcpConversation GetKCPObject() => _kcp;

    /// <summary>With a socket of its own. `host` is a numeric address.</summary>
    public void Connect(uint conv, string host, int port)
    {
        var remote = new IPEndPoint(IPAddress.Parse(host), port);
        var socket = NewSocket(remote.AddressFamily);
        try
        {
            socket.Connect(remote);
        }
        catch (SocketException)
        {
            socket.Dispose();
            throw;
        }
        _ownsSocket = true;
        Attach(conv, socket, remote);
    }

    /// <summary>On a listener's socket, whose owner passes this peer's datagrams to `Input`.</summary>
    public void Attach(uint conv, Socket socket, IPEndPoint remote)
    {
        _socket = socket;
        _kcp = new(conv, Output);
        _lastRecvTime = clock();
        RemoteEnd = remote;
        LocalPort = ((IPEndPoint)socket.LocalEndPoint!).Port;
    }

    public void StartRead()
    {
        if (_ownsSocket)
            _ = Read();
        _ = Pump();
    }

    /// <summary>False after the end.</summary>
    public bool Send(ReadOnlySpan<byte> message)
    {
        lock (_lock)
        {
            if (Ended.IsCompleted || _closeBy != long.MaxValue)
                return false;
            _kcp.Send(message);
            Update();
            return true;
        }
    }

    public void Input(ReadOnlySpan<byte> datagram)
    {
        lock (_lock)
        {
            if (Ended.IsCompleted)
                return;
            if (datagram.IsEmpty)
                End(new EndOfStreamException("socket closed by peer"));
            else if (_kcp.Input(datagram, Now))
                Deliver();
            else if (!_hasReportedDamage)
            {
                _hasReportedDamage = true;
                Damaged?.Invoke();
            }
        }
    }

    /// <summary>Ends once all that was sent is acknowledged, or after two seconds.</summary>
    public void CloseWhenFlushed()
    {
        lock (_lock)
        {
            _closeBy = Math.Min(_closeBy, Environment.TickCount64 + CloseTimeoutMs);
            Update();
        }
    }

    public void Close() => End(null);

    void Deliver()
    {
        _lastRecvTime = clock();
        try
        {
            for (int size; (size = _kcp.PeekSize()) >= 0;)
            {
                if (_kcp.Recv(_message) < 0)
                    throw new WireException($"a message has {size} bytes");
                _handler?.Invoke(_message.AsSpan(0, size));
            }
        }
        catch (Exception e)
        {
            End(e);
        }
        Update();
    }

    void Update()
    {
        lock (_lock)
        {
            if (Ended.IsCompleted)
                return;
            try
            {
                _kcp.Update(Now);
            }
            catch (Exception e) when (e is SocketException or ObjectDisposedException)
            {
                End(e);
            }
            if (_closeBy != long.MaxValue && (_kcp.IsFlushed || Environment.TickCount64 >= _closeBy))
                End(null);
            else if ((int)(clock() - _lastRecvTime) > timeoutSec * 1000)
                End(new TimeoutException("socket recv timeout"));
        }
    }

    void Output(ReadOnlySpan<byte> datagram)
    {
        if (_ownsSocket)
            _socket.Send(datagram);
        else
            _socket.SendTo(datagram, RemoteEnd);
    }

    void End(Exception? failure)
    {
        lock (_lock)
        {
            if (!_ended.TrySetResult(failure))
                return;
            try
            {
                if (failure is not EndOfStreamException)
                    Output([]);
            }
            catch (Exception e) when (e is SocketException or ObjectDisposedException)
            {
                // The peer is unreachable, and will time out.
            }
            if (_ownsSocket)
                _socket.Dispose();
        }
    }

    async Task Read()
    {
        byte[] datagram = new byte[LargestDatagram];
        try
        {
            while (true)
            {
                int length = await _socket.ReceiveAsync(datagram.AsMemory()).ConfigureAwait(false);
                Input(datagram.AsSpan(0, length));
            }
        }
        catch (Exception e) when (e is SocketException or ObjectDisposedException)
        {
            End(e);
        }
    }

    async Task Pump()
    {
        using var timer = new PeriodicTimer(TimeSpan.FromMilliseconds(KcpConversation.IntervalMs));
        while (!Ended.IsCompleted && await timer.WaitForNextTickAsync().ConfigureAwait(false))
            Update();
    }
}
