using System.Net;

namespace Willowgate;

/// <summary>The connection to the servers: one at a time, to the login gateway or to a game gateway. Main thread only, but for the `Send`
/// of a streamed message, as the heartbeat.</summary>
public sealed partial class GatewayClient
{
    const double TimeoutSeconds = 10;
    const int Assigned = (int)GameCode.CMD_W2C_ASSUGN_IDENTITY;

    readonly Dictionary<int, MessageRoute> _routes;
    volatile GatewayConnection? _connection;
    int _attempt;
    byte _serverType;
    bool _wasAccepted;

    public GatewayClient(IEnumerable<MessageRoute> routes) => _routes = routes.ToDictionary(route => route.Id);

    public static GatewayClient Inst { get; internal set; } = new(MessageRoutes.All);

    /// <summary>Writes every message to the log, secrets masked. On in the run mode "Dev".</summary>
    public static bool LogsMessages { get; set; }

    /// <summary>The click that is being handled asks for a request, which may not be sent.</summary>
    public static event Action<IMessage>? Clicked;

    public bool IsConnected => _connection is { IsOpen: true };

    /// <summary>The gateway has accepted the identity and takes requests.</summary>
    public bool IsAccepted => _connection is { IsOpen: true, IsIdentified: true };

    /// <summary>The gateway runs on this machine.</summary>
    public bool IsLocal { get; private set; }

    /// <summary>The gateway's reply to the last identity.</summary>
    public ServiceObjectInfo curServiceObjectInfo { get; private set; }

    /// <summary>Listeners to raw message bodies.</summary>
    public SocketEvent SocketEvent => GameEntry.Event.SocketEvent;

    /// <summary>Closes the previous connection and connects. False on failure, or when a later connect or
    /// disconnect has replaced this one.</summary>
    public async Task<bool> ConnectAsync(string ip, int port)
    {
        Disconnect();
        var attempt = _attempt;
        IsLocal = IPAddress.TryParse(ip, out var address) && IPAddress.IsLoopback(address);
        NetworkCheck.instance.BackstageNetworkInit();
        Log.Info($"连接服务器 ip:{ip} port:{port}");
        var link = await GatewayConnection.Connect(ip, port, TimeoutSeconds);
        if (link == null || attempt != _attempt)
        {
            link?.Drop();
            return false;
        }
        Log.Info($"success connected to ip:{ip} port:{port}");
        _connection = new GatewayConnection(this, link);
        return true;
    }

    /// <summary>Sends the identity. True when the gateway accepts it; else the connection is closed.</summary>
    public async Task<bool> IdentifyAsync(WhoAmIMessage who)
    {
        if (_connection is not { } connection)
            return false;
        _serverType = who.mServer;
        NetworkCheck.instance.IsGameServerInformation = who.mServer == 1;
        if (await connection.Identify(IsMultiGateway ? who.ToArray() : SingleGatewayIdentity(), TimeoutSeconds))
            return IsCurrent(connection);
        if (IsCurrent(connection))
            Disconnect();
        return false;
    }

    /// <summary>Sends a request. False when it was not sent: without an identified connection, or while the
    /// same deed waits for its answer.</summary>
    public bool Send(IMessage request)
    {
        if (MainThread.IsCurrent && Ui.IsClicking)
            Clicked?.Invoke(request);
        if (_connection is not { IsIdentified: true } connection)
        {
            Log.Info($"not connected, not sent: {(GameCode)request.MessageId}");
            return false;
        }
        if (!SentRequests.TryAdd(request))
            return false;
        if (LogsMessages)
            Log.Info($"-> {request.MessageId} {request}");
        if (MainThread.IsCurrent)
            Ui.RefuseRepeat();
        connection.Send(request);
        return true;
    }

    /// <summary>Closes the connection after the queued requests.</summary>
    public void Disconnect() => _ = Leave();

    /// <summary>For quitting: blocks up to half a second until the last requests are sent.</summary>
    public void DisconnectAndFlush() => Leave().Wait(500);

    /// <summary>Treats the connection as lost. The login decides what follows.</summary>
    public void Reconnect()
    {
        if (_connection is { } connection)
            Lose(connection);
    }

    internal IFrameLink? Link => _connection?.Link;

    internal bool IsCurrent(GatewayConnection connection) => _connection == connection;

    internal MessageRoute? RouteOf(int id) => _routes.GetValueOrDefault(id);

    internal void Lose(GatewayConnection connection)
    {
        if (!IsCurrent(connection))
            return;
        bool isDeedLost = ClientSession.State == SessionState.Playing && SentRequests.HasUnansweredDeed;
        Leave();
        // Before the identity is accepted, `IdentifyAsync` reports the failure.
        if (!connection.IsIdentified)
            return;
        Log.Info($"被断开  当前服务器id: {Game.mServer}");
        NetworkCheck.instance.IsGameServerInformation = false;
        UIEventManager.instance.OnEvent(UIEventEnum.ConnectionLost);
        if (isDeedLost)
            UIEventManager.instance.OnEvent(UIEventEnum.DeedLost);
        ILoginFlow.Current?.ConnectionLost();
    }

    internal void Handle(int id, MessageRoute route, IMessage message)
    {
        if (LogsMessages)
            Log.Info($"<- {id} {message}");
        DebugHelper.Log(DebugTypeEnum.MsgLog, $"{message.GetType().Name} : {message}");
        var bytes = SocketEvent.HasListener(id) ? Bytes(message) : null;
        SentRequests.Receive(message);
        try
        {
            route.Handle(message);
        }
        catch (Exception e)
        {
            Log.Error($"{(GameCode)id}: {e}");
        }
        UIEventManager.instance.OnEvent(UIEventEnum.MessageHandled, new HandledMessage(id, message));
        if (bytes != null)
            SocketEvent.Dispatch(id, bytes);
        SentRequests.EndReceive();
        route.Release(message);
    }

    internal void Handle(int id, byte[] body)
    {
        if (LogsMessages)
            Log.Info($"<- {id} {Read(id, body)}, which nobody handles");
        if (id == Assigned)
            Accept(new MMO_MemoryStream(body));
        SocketEvent.Dispatch(id, body);
    }

    void Accept(MMO_MemoryStream reply)
    {
        Log.Info("收到身份认证");
        bool isReturning = _wasAccepted && !NetworkCheck.instance.IsGameServerInformation;
        if (IsMultiGateway)
            curServiceObjectInfo = new ServiceObjectInfo((byte)reply.ReadByte(), reply.ReadInt());
        else
            AcceptSingleGateway(reply, isReturning);
        if (isReturning && IsMultiGateway)
            UIEventManager.instance.OnEvent(UIEventEnum.IdentityAccepted);
        if (!_wasAccepted && _serverType == 0)
        {
            Log.Info("发送公告");
            Send(new c2ls_announcement { channel = 1 });
        }
        _wasAccepted = true;
        NetworkCheck.instance.ReceiveHeartbeat();
        NetworkCheck.instance.OpenGameServer();
    }

    Task Leave()
    {
        // Invalidates a connection attempt in progress.
        _attempt++;
        if (_connection is not { } connection)
            return Task.CompletedTask;
        _connection = null;
        SentRequests.Clear();
        Log.Info($"关闭网络连接 {Game.mServer}");
        WinMain.CloseHeartBest(false);
        NetworkCheck.instance.OpenHeartbeatInit();
        return connection.Close();
    }

    static object Read(int id, byte[] body)
    {
        if (MessageTable.New(id) is not { } message)
            return (GameCode)id;
        try
        {
            message.ReadFrom(body);
            return message;
        }
        catch (WireException e)
        {
            return $"{(GameCode)id} (unreadable: {e.Message})";
        }
    }

    internal static byte[] Bytes(IMessage message)
    {
        var to = new WireWriter();
        message.WriteTo(ref to);
        var bytes = to.Written.ToArray();
        to.Dispose();
        return bytes;
    }
}
