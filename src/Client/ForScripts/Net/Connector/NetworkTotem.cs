using System.Net;

namespace Willowgate;

/// <summary>Makes connectors and their pumps, and keeps the optional link to a daemon. The game's own traffic does not pass here.</summary>
public sealed class NetworkTotem : SingletonTotemBehaviour<NetworkTotem>, MessageProcessor
{
    const int DaemonPort = 8899, DaemonTimeoutMs = 2000, DaemonMessage = 2457;

    static readonly List<TcpAsyncConnector> s_connectors = [];
    static bool s_daemonOpen = true;
    static TcpAsyncConnector? s_daemonConnector;

    readonly Dictionary<TcpAsyncConnector, TcpSoldier> _pumps = [];
    readonly Dictionary<string, TcpSoldier> _pumpsByName = [];

    /// <summary>In the order of creation.</summary>
    public static IReadOnlyList<TcpAsyncConnector> TcpConnList => s_connectors;

    public bool DaemonOpen
    {
        get => s_daemonOpen;
        set
        {
            s_daemonOpen = value;
            SetUpDaemon();
        }
    }

    public static void Setup()
    {
        var root = Instance;
        foreach (var connector in s_connectors.Where(connector => !root.ContainsTcp(connector)))
            root.AddPump(connector);
        root.SetUpDaemon();
    }

    /// <summary>Not connected yet. With `openDaemon` it writes to the log.</summary>
    public TcpAsyncConnector CreateTcpConnector(string connName, int rcvBuf, int sndBuf, bool openDaemon)
    {
        var connector = new TcpAsyncConnector(connName, rcvBuf, sndBuf, openDaemon);
        s_connectors.Add(connector);
        AddPump(connector);
        return connector;
    }

    public TcpSoldier GetTcp(TcpAsyncConnector conn) =>
        _pumps.GetValueOrDefault(conn) ?? throw new InvalidOperationException($"The connector \"{conn.Name}\" has no pump.");

    public bool ContainsTcp(TcpAsyncConnector conn) => _pumps.ContainsKey(conn);
    public bool ContainsTcp(string connName) => _pumpsByName.ContainsKey(connName);

    /// <summary>No message from the daemon needs a reply.</summary>
    public void OnMessage(Packet pack) { }

    /// <summary>Calls back once, on the main thread.</summary>
    public async void HttpGet(string url, Action<HttpCall> callback) => callback(await Http.Get(url));

    /// <summary>Calls back once, on the main thread. The error text is null after a success.</summary>
    public void HttpGetText(string url, Action<string, string?> callback) => HttpGet(url, call => callback(call.Text, ErrorOf(call)));

    /// <summary>Calls back once, on the main thread. The error text is null after a success.</summary>
    public void HttpGetBytes(string url, Action<byte[], string?> callback) => HttpGet(url, call => callback(call.Bytes, ErrorOf(call)));

    static string? ErrorOf(HttpCall call) => call.Ok ? null : $"{call.Error} {call.Status}";

    void AddPump(TcpAsyncConnector connector)
    {
        var pump = Viviri.SoldierRuntime.Add<TcpSoldier>();
        pump.set_tcp_connector(connector);
        _pumps[connector] = _pumpsByName[connector.Name] = pump;
    }

    void SetUpDaemon()
    {
        if (!s_daemonOpen)
        {
            s_daemonConnector?.Disconnect();
            s_daemonConnector = null;
            return;
        }
        if ((s_daemonConnector ??= ConnectDaemon()) is { } daemon)
            GetTcp(daemon).RegisterMessage(this, DaemonMessage, TcpAsyncConnector.C_DISCONNECT, TcpAsyncConnector.C_CAN_NOT_CONNECT,
                TcpAsyncConnector.C_CONNECTED);
    }

    TcpAsyncConnector? ConnectDaemon()
    {
        if (Define.DaemonAddress.Length == 0)
            return null;
        if (!IPEndPoint.TryParse(Define.DaemonAddress, out var peer) || peer.AddressFamily != System.Net.Sockets.AddressFamily.InterNetwork)
        {
            Viviri.LogWarning(TcpAsyncConnector.LogTitle, $"The daemon's address \"{Define.DaemonAddress}\" is no IPv4 address");
            return null;
        }
        var connector = CreateTcpConnector("daemon ", 20480, 2048, openDaemon: false);
        connector.Connect($"{peer.Address}", peer.Port == 0 ? DaemonPort : peer.Port, DaemonTimeoutMs);
        return connector;
    }
}

public enum NetEventType { Connect, Disconnect, IOError, Delay, Packet, Idle }

/// <summary>A connection event with its game time.</summary>
public sealed class NetEvent(NetEventType eventType, params object?[] args)
{
    public NetEventType EventType => eventType;
    public float EventTime { get; } = (float)Clock.Time;

    public T? GetEventData<T>(int index) => args.ElementAtOrDefault(index) is { } data ? (T)data : default;
}

public static partial class Viviri
{
    public static NetworkTotem Network => NetworkTotem.Instance;

    public static bool DaemonOpen { get => Network.DaemonOpen; set => Network.DaemonOpen = value; }

    /// <summary>Makes the root and starts the framework's own connectors. The game itself has no use for them.</summary>
    public static void Step() => NetworkTotem.Setup();

    /// <summary>The same with a tool component.</summary>
    public static void Step<T>() where T : Component, new()
    {
        MagicRuntime.GetOrAdd<T>();
        Step();
    }
}
