using System.Net;
using System.Net.Sockets;
using Willowgate.Tests.Net;

namespace Willowgate.Tests.ForScripts;

public sealed class ConnectorTests : WithServer, MessageProcessor
{
    const short Sample = 7;

    readonly TcpListener _listener = new(IPAddress.Loopback, 0);
    readonly List<Packet> _heard = [];
    readonly List<Socket> _peers = [];
    readonly TcpAsyncConnector _connector;

    public ConnectorTests()
    {
        _listener.Start();
        _connector = Viviri.Network.CreateTcpConnector("test", 2048, 2048, openDaemon: false);
        _connector.RegisterMessage(this, Sample, -1, -3, -9);
    }

    IPEndPoint Address => (IPEndPoint)_listener.LocalEndpoint;
    int[] Codes => [.. _heard.Select(pack => (int)pack.Code)];

    void MessageProcessor.OnMessage(Packet pack) => _heard.Add(pack);

    [Fact]
    public void Packets_arrive_in_order_however_the_stream_is_cut_and_a_peer_cannot_fake_a_notice()
    {
        using var proxy = new SplittingProxy(Address, seed: 1);
        var peer = Connect(proxy.Port);
        Send(peer, [new Packet(-1), .. Enumerable.Range(0, 1000).Select(i => new Packet(Sample, new CS_KV_Get { id = i, key = [new('k', i % 40)] }))]);
        Until(() => _heard.Count >= 1001);
        Assert.Equal([-9, .. Enumerable.Repeat((int)Sample, 1000)], Codes);
        Assert.Equal(Enumerable.Range(0, 1000), _heard.Skip(1).Select(pack => pack.ReadProtobuf<CS_KV_Get>().id));
    }

    [Fact]
    public void A_silent_peer_gets_a_keep_alive_and_then_times_out()
    {
        var peer = Connect(Address.Port);
        _connector.SetKeepAlive(60_000, 500);
        App.Step(24.5);
        _connector.Send(new Packet(Sample));
        Assert.Equal(Sample, Receive(peer).Code);
        Send(peer, new Packet(Sample));
        Until(() => _heard.Count == 2);

        App.Step(25.5);
        Assert.Equal(153, Receive(peer).Code);
        Assert.True(_connector.Connected);
        App.Step(10);
        Until(() => _heard.Count == 3);
        _connector.Disconnect();
        App.Step();
        Assert.Equal([-9, Sample, -1], Codes);
    }

    [Fact]
    public void A_closed_port_is_reported_once()
    {
        using var closed = new Socket(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);
        closed.Bind(new IPEndPoint(IPAddress.Loopback, 0));
        _connector.Connect("127.0.0.1", ((IPEndPoint)closed.LocalEndPoint!).Port, 2000);
        Until(() => _heard.Count > 0);
        _connector.Disconnect();
        App.Step();
        Assert.Equal([-3], Codes);
    }

    [Fact]
    public void A_length_of_two_gigabytes_ends_the_connection()
    {
        Connect(Address.Port).Send(Convert.FromHexString("7FFFFFFF000000000007"));
        Until(() => _heard.Count == 2);
        Assert.Equal([-9, -1], Codes);
        Assert.Single(Lines, line => line.Contains("claims 2147483647 bytes"));
    }

    [Fact]
    public void Replies_reach_their_callbacks_in_any_order_and_a_broken_one_blocks_nothing()
    {
        var peer = Connect(Address.Port);
        List<string> answers = [];
        Assert.Throws<ArgumentException>(() => _connector.RemoteSets("a", "b", "c"));
        _connector.RemoteGet(values => answers.Add($"first {values["k"]}"), "k");
        _connector.RemoteGet(values => answers.Add($"second {values["k"]}"), "k");
        Assert.Equal([1, 2], [Receive(peer).ReadProtobuf<CS_KV_Get>().id, Receive(peer).ReadProtobuf<CS_KV_Get>().id]);

        var broken = new Packet(SC_KV_Get.Code);
        broken.WriteByteArray([0x12, 0x7F]);
        Send(peer, broken, Reply(2, "old", "b"), Reply(2, "again"), Reply(1, "a"));
        Until(() => answers.Count >= 2);
        Assert.Equal(["second b", "first a"], answers);
        Assert.Single(TakeErrors());

        static Packet Reply(int id, params string[] values) =>
            new(SC_KV_Get.Code, new SC_KV_Get { id = id, value = [.. values.Select(value => new StringKV { key = "k", value = value })] });
    }

    [Fact]
    public void The_practice_servers_peer_returns_what_was_set()
    {
        Server.Command("daemon");
        _connector.Connect("127.0.0.1", IPEndPoint.Parse(Server.Config["DaemonAddress"]).Port, 2000);
        Until(() => _connector.Connected);
        Dictionary<string, string>? values = null;
        _connector.RemoteSets("name", "柳", "level", "3");
        _connector.RemoteGets(answer => values = answer, "level", "unknown", "name");
        Until(() => values is not null);
        Assert.Equal(new() { ["level"] = "3", ["name"] = "柳" }, values);
    }

    [Fact]
    public void The_daemon_needs_an_address_and_connects_again_after_off_and_on()
    {
        Viviri.Step();
        Assert.Equal([_connector], NetworkTotem.TcpConnList);

        Define.DaemonAddress = $"{Address}";
        Viviri.Step();
        Viviri.Step();
        List<TcpSoldier> pumps = [];
        Viviri.SoldierRuntime.AllBelow(pumps);
        Assert.Equal(["test", "daemon "], pumps.Select(pump => pump.connectorName));

        var first = Accept();
        Viviri.DaemonOpen = false;
        Until(() => first.Poll(0, SelectMode.SelectRead));
        Viviri.DaemonOpen = true;
        Accept();
        Until(() => NetworkTotem.TcpConnList is [_, { Connected: false }, { Connected: true }]);
    }

    protected override void Stop()
    {
        base.Stop();
        _peers.ForEach(peer => peer.Dispose());
        _listener.Dispose();
    }

    Socket Connect(int port)
    {
        _connector.Connect("127.0.0.1", port, 2000);
        Until(() => _heard.Count > 0);
        return Accept();
    }

    Socket Accept()
    {
        _peers.Add(Result(_listener.AcceptSocketAsync()));
        _peers[^1].ReceiveTimeout = 30_000;
        return _peers[^1];
    }

    static void Send(Socket peer, params Packet[] packets)
    {
        foreach (var packet in packets)
        {
            packet.Flush();
            peer.Send(packet.Unread.Span);
        }
    }

    static Packet Receive(Socket peer)
    {
        var reader = new PacketReader(16);
        for (byte[] one = new byte[1]; peer.Receive(one) > 0;)
        {
            reader.Add(one);
            if (reader.Next() is { } packet)
                return packet;
        }
        throw new EndOfStreamException();
    }
}
