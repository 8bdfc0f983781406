using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;

namespace Willowgate;

public abstract class Connector
{
    public abstract void Connect(string ip, int port, int timeoutMS);
    public abstract void Disconnect();
    public abstract void Send(Packet? pack);
}

public interface MessageProcessor
{
    void OnMessage(Packet pack);
}

/// <summary>A TCP connection for `Packet`s, separate from the gateway's. It connects once. Any thread may call. Connection events are
/// queued with the received packets, as notices with local codes.</summary>
public sealed class TcpAsyncConnector(string name, int rcvBuf, int sndBuf, bool openDaemon) : Connector
{
    public const short C_DISCONNECT = -1, C_NOT_CONNECTED = -2, C_CAN_NOT_CONNECT = -3, C_PLUGIN_MSG = -7, C_CONNECTED = -9,
        C_IDLE = Packet.Idle;

    internal const string LogTitle = "tcp";

    const double IdleSeconds = 25, ReceiveTimeoutSeconds = 35;

    /// <summary>How often the engine's clock is polled, which a test moves by hand.</summary>
    const int PollMs = 100;

    readonly Socket _socket = new(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp)
    {
        ReceiveBufferSize = rcvBuf,
        SendBufferSize = 100 * sndBuf,
    };
    readonly BlockChannel<Packet> _outgoing = new();
    readonly Lock _lock = new();
    volatile State _state;
    double _lastReceived, _lastSent;

    enum State { New, Connecting, Connected, Ended }

    public string Name => name;
    public bool Connected => _state == State.Connected;
    public bool NotConnected => !Connected;

    /// <summary>Whether it writes to the log.</summary>
    public bool Daemon { get; set; } = openDaemon;

    public ConcurrentQueue<Packet> RecvChannel { get; } = new();

    /// <summary>The outcome arrives as `C_CONNECTED` or `C_CAN_NOT_CONNECT`. `ip` is a numeric
    /// address; a time-out of 0 means none.</summary>
    public override void Connect(string ip, int port, int timeoutMS)
    {
        var peer = new IPEndPoint(IPAddress.Parse(ip), port);
        lock (_lock)
        {
            if (_state != State.New)
                throw new SocketException((int)SocketError.IsConnected, $"{name} carries one connection only");
            var attempt = _socket.ConnectAsync(peer);
            _state = State.Connecting;
            _ = AwaitConnection(attempt, peer, timeoutMS > 0 ? timeoutMS / 1000.0 : double.PositiveInfinity);
        }
    }

    /// <summary>Also cancels an attempt that is under way.</summary>
    public override void Disconnect() => DisconnectAndCallback("local closed!");

    /// <summary>Dropped while there is no connection.</summary>
    public override void Send(Packet? pack)
    {
        if (pack is null || !Connected)
            return;
        Volatile.Write(ref _lastSent, Clock.Real);
        _outgoing.Write(pack);
    }

    public void SendIdle() => Send(new Packet(C_IDLE));

    public Packet? ReadPacket() => RecvChannel.TryDequeue(out var pack) ? pack : null;

    public void PutLocalPacket(Packet pack) => RecvChannel.Enqueue(pack);

    /// <summary>The system's own keep-alive, in milliseconds; a 0 switches it off.</summary>
    public void SetKeepAlive(int keepaliveTime, int keepaliveInterval)
    {
        bool isOn = keepaliveTime != 0 && keepaliveInterval != 0;
        _socket.SetSocketOption(SocketOptionLevel.Socket, SocketOptionName.KeepAlive, isOn);
        if (!isOn)
            return;
        _socket.SetSocketOption(SocketOptionLevel.Tcp, SocketOptionName.TcpKeepAliveTime, Math.Max(keepaliveTime / 1000, 1));
        _socket.SetSocketOption(SocketOptionLevel.Tcp, SocketOptionName.TcpKeepAliveInterval, Math.Max(keepaliveInterval / 1000, 1));
    }

    internal static string Hex(int code) => code < 0 ? $"-0x{-code:x}" : $"0x{code:x}";

    async Task AwaitConnection(Task attempt, IPEndPoint peer, double seconds)
    {
        if (!await attempt.EndsWithin(seconds).ConfigureAwait(false))
            _socket.Dispose();
        await attempt.ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
        lock (_lock)
        {
            _lastReceived = _lastSent = Clock.Real;
            _state = _state == State.Connecting && attempt.IsCompletedSuccessfully ? State.Connected : State.Ended;
            if (!Connected)
            {
                _socket.Dispose();
                Warn($"can't connect: {peer}");
                PutLocalPacket(new(C_CAN_NOT_CONNECT));
                return;
            }
            Trace($"connected: {peer}");
            PutLocalPacket(new(C_CONNECTED));
        }
        Trace("starting io thread...");
        _ = Run("idle", WatchIdle);
        _ = Run("send", WritePackets);
        _ = Run("recv", ReadPackets);
    }

    async Task Run(string loop, Func<Task> work)
    {
        Trace($"{loop} thread is startup!");
        try
        {
            await work().ConfigureAwait(false);
        }
        catch (Exception e)
        {
            DisconnectAndCallback(e is SocketException error
                ? $"{loop} thread, socket errno:{error.ErrorCode}, msg:{e.Message}"
                : $"{loop} thread, exception: {e.Message}", isPeerFault: e is WireException);
        }
        Trace($"{loop} thread is free!");
    }

    async Task ReadPackets()
    {
        byte[] piece = new byte[rcvBuf];
        var reader = new PacketReader(rcvBuf);
        for (int count; (count = await _socket.ReceiveAsync(piece.AsMemory()).ConfigureAwait(false)) > 0;)
        {
            reader.Add(piece.AsSpan(0, count));
            while (reader.Next() is { } pack)
                Receive(pack);
        }
        DisconnectAndCallback("recv thread, remote closed: recv data len:0");
    }

    void Receive(Packet pack)
    {
        Volatile.Write(ref _lastReceived, Clock.Real);
        Trace($"recv<- packet: {pack.Code} ({Hex(pack.Code)}) 收到<-");
        // A peer must not be able to fake a notice.
        if (pack.Code is C_DISCONNECT or C_NOT_CONNECTED or C_CAN_NOT_CONNECT or C_PLUGIN_MSG or C_CONNECTED)
            return;
        lock (_lock)
            if (Connected)
                RecvChannel.Enqueue(pack);
    }

    async Task WritePackets()
    {
        while (await _outgoing.ReadAsync().ConfigureAwait(false) is { } pack && Connected)
            try
            {
                pack.Flush();
                for (var rest = pack.Unread; !rest.IsEmpty;)
                    rest = rest[await _socket.SendAsync(rest).ConfigureAwait(false)..];
                Trace($"send-> packet: {pack.Code} ({Hex(pack.Code)})  发出->");
            }
            catch (Exception e) when (e is SocketException or ObjectDisposedException)
            {
                DisconnectAndCallback($"send packet field (not connected) message code: ({Hex(pack.Code)})  发出->|{e.Message}");
            }
    }

    async Task WatchIdle()
    {
        while (Connected)
        {
            if (Clock.Real - Volatile.Read(ref _lastReceived) >= ReceiveTimeoutSeconds)
                DisconnectAndCallback("idle: recv timeout!");
            else if (Clock.Real - Volatile.Read(ref _lastSent) >= IdleSeconds)
                SendIdle();
            await Task.Delay(PollMs).ConfigureAwait(false);
        }
    }

    /// <summary>Only the first call acts. A peer that breaks the format is logged also while the log is off.</summary>
    void DisconnectAndCallback(string info, bool isPeerFault = false)
    {
        lock (_lock)
        {
            if (_state is State.New or State.Ended)
                return;
            bool wasConnected = Connected;
            _state = State.Ended;
            if (Daemon || isPeerFault)
                Viviri.LogWarning(LogTitle, $"{name} disconnect: {info}");
            if (wasConnected)
                PutLocalPacket(new(C_DISCONNECT));
        }
        _outgoing.Close();
        try
        {
            _socket.Shutdown(SocketShutdown.Both);
        }
        catch (Exception e) when (e is SocketException or ObjectDisposedException)
        {
            // The connection is already closed, or was never established.
        }
        _socket.Dispose();
    }

    void Trace(string text)
    {
        if (Daemon)
            Viviri.Log(LogTitle, $"{name} {text}");
    }

    void Warn(string text)
    {
        if (Daemon)
            Viviri.LogWarning(LogTitle, $"{name} {text}");
    }
}
