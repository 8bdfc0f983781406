namespace Willowgate;

/// <summary>Hands a connector's packets to their processors on the main thread, and accesses the peer's key-value store.</summary>
public sealed class TcpSoldier : Component, MessageProcessor
{
    public const short CsKvGet = CS_KV_Get.Code, ScKvGet = SC_KV_Get.Code, CsKvSet = CS_KV_Set.Code;

    readonly Dictionary<int, MessageProcessor> _messageProcessor = [];
    readonly Dictionary<int, Action<Dictionary<string, string>>> _mapGetCallback = [];
    int _getUuid;

    public TcpAsyncConnector? connector { get; private set; }
    public string connectorName => connector?.Name ?? "";

    public void set_tcp_connector(TcpAsyncConnector? conn)
    {
        if (conn is null)
            return;
        connector = conn;
        RegisterMessage(this, ScKvGet);
    }

    /// <summary>One processor per code; the last registration wins.</summary>
    public void RegisterMessage(MessageProcessor? mp, params int[] msgCodes)
    {
        if (mp is null)
            return;
        foreach (int code in msgCodes)
            _messageProcessor[code] = mp;
    }

    public void RemoteGet(Action<Dictionary<string, string>>? callback, string key) => RemoteGets(callback, key);

    /// <summary>The callback is never called when there is no connection, or when it ends before the reply.</summary>
    public void RemoteGets(Action<Dictionary<string, string>>? callback, params IEnumerable<string> keys)
    {
        if (callback is null || connector is not { Connected: true })
            return;
        _getUuid = _getUuid % int.MaxValue + 1;
        _mapGetCallback.Add(_getUuid, callback);
        connector.Send(CsKvGet, new CS_KV_Get { id = _getUuid, key = [.. keys] });
    }

    public void RemoteSet(string key, string value) => RemoteSets(key, value);

    /// <summary>`kvs` holds further keys and values in turn. An odd count or a repeated key throws, and nothing is sent.</summary>
    public void RemoteSets(string key, string value, params string[] kvs)
    {
        if (kvs.Length % 2 != 0)
            throw new ArgumentException($"The key \"{kvs[^1]}\" has no value.", nameof(kvs));
        RemoteSets(kvs.Chunk(2).Prepend([key, value]).ToDictionary(pair => pair[0], pair => pair[1]));
    }

    public void RemoteSets(IReadOnlyDictionary<string, string> kvs) =>
        connector?.Send(CsKvSet, new CS_KV_Set { value = [.. kvs.Select(pair => new StringKV { key = pair.Key, value = pair.Value })] });

    public void OnMessage(Packet pack)
    {
        if (pack.Code != ScKvGet)
            return;
        var reply = pack.ReadProtobuf<SC_KV_Get>();
        if (!_mapGetCallback.Remove(reply.id, out var callback))
            return;
        Dictionary<string, string> values = [];
        foreach (var pair in reply.value)
            values[pair.key] = pair.value;
        callback(values);
    }

    protected override void OnStart()
    {
        if (Owner != Viviri.SoldierRuntime)
            Destroy();
    }

    protected override void OnFrame()
    {
        while (!Viviri.IsSceneLoading && connector?.ReadPacket() is { } pack)
            Dispatch(pack);
    }

    protected override void OnDestroyed() => connector?.Disconnect();

    void Dispatch(Packet pack)
    {
        if (pack.Code == TcpAsyncConnector.C_DISCONNECT)
            _mapGetCallback.Clear();
        try
        {
            if (_messageProcessor.TryGetValue(pack.Code, out var processor))
                processor.OnMessage(pack);
            else if (pack.Code != TcpAsyncConnector.C_IDLE && connector!.Daemon)
                Viviri.LogError(TcpAsyncConnector.LogTitle,
                    $"{connectorName} recv unknow message code: ({TcpAsyncConnector.Hex(pack.Code)})  收到未注册协议<-");
        }
        catch (Exception e)
        {
            // A broken body or a failing processor must not hold up the packets behind it.
            Log.Error($"{connectorName} packet {pack.Code}: {e}");
        }
    }
}

/// <summary>The operations of a connector's pump, on the connector itself.</summary>
public static class TcpAsyncConnectorExtension
{
    extension(TcpAsyncConnector self)
    {
        TcpSoldier Pump => Viviri.Network.GetTcp(self);

        public void Send(short msgCode, IRecord? info) => self.Send(new Packet(msgCode, info));
        public void RegisterMessage(MessageProcessor? mp, params int[] msgCodes) => self.Pump.RegisterMessage(mp, msgCodes);
        public void RemoteGet(Action<Dictionary<string, string>>? callback, string key) => self.Pump.RemoteGet(callback, key);
        public void RemoteGets(Action<Dictionary<string, string>>? callback, params IEnumerable<string> keys) =>
            self.Pump.RemoteGets(callback, keys);
        public void RemoteSet(string key, string value) => self.Pump.RemoteSet(key, value);
        public void RemoteSets(string key, string value, params string[] kvs) => self.Pump.RemoteSets(key, value, kvs);
        public void RemoteSets(IReadOnlyDictionary<string, string> kvs) => self.Pump.RemoteSets(kvs);
    }
}
