using System.Net;
using System.Net.Sockets;
using Willowgate.PracticeServer;

namespace Willowgate.Tests.Net;

public class ConnectionTests() : WithServer(new ReconnectFeature())
{
    /// <summary>Answers a login with the time, and a reconnect with the role's number of visits.</summary>
    sealed class ReconnectFeature : IServerFeature
    {
        public void Register(Server server)
        {
            server.On<c2gs_login>((session, _) => session.SendServerTime());
            server.On<c2gs_reconnect>((session, request) =>
            {
                session.Role = request.player_id;
                session.Send(new gs2c_reconnect { ret_code = session.Refusal != 0 ? session.Refusal : ++session.Of<Visits>().Count });
            });
        }

        sealed class Visits
        {
            public int Count;
        }
    }

    const int Heartbeat = c2gs_heart_beat.Id;

    /// <summary>The server sends its time once at the login, and then for each heartbeat that it answers.</summary>
    int UnansweredHeartbeats => Server.Record.Count(Heartbeat) - (Server.Record.Count(gs2c_servertime.Id) - 1);

    [Theory]
    [InlineData("drop 0", 0)]
    [InlineData("drop 0", 1)]
    [InlineData($"silent {nameof(c2gs_heart_beat)}", 1)]
    public void A_lost_connection_is_reported_once_and_restored(string drill, int server)
    {
        Assert.True(Result(FakeLogin.Reach(server)));
        if (server == 1)
            StartHeartbeats();

        // A look-up that reached the silent server would wait for its time-out.
        var cleared = new TaskCompletionSource();
        FakeLogin.MayReconnect = cleared.Task;
        Server.Command(drill);
        Until(() => FakeLogin.Losses > 0, pace: 0.1);
        if (drill.StartsWith("silent", StringComparison.Ordinal))
        {
            // The last one may still be under way.
            Until(() => UnansweredHeartbeats >= 3);
            Assert.Equal(3, UnansweredHeartbeats);
        }

        Server.Command("clear");
        cleared.SetResult();
        Until(() => FakeLogin.IsFound);
        if (server == 1)
        {
            var before = Server.Record.Count(gs2c_servertime.Id);
            Until(() => Server.Record.Count(gs2c_servertime.Id) > before + 3, pace: 0.1);
        }
        Assert.Equal(1, FakeLogin.Losses);
    }

    void StartHeartbeats()
    {
        new SceneObject("heart").Add<MainSendHeart>();
        GatewayClient.Inst.Send(new c2gs_login { sign = "" });
        Until(() => Server.Record.Count(Heartbeat) > 0, pace: 0.1);
    }

    [Fact]
    public void The_server_resumes_a_role_and_refuses_on_demand()
    {
        var codes = new List<int>();
        GatewayClient.Inst = new GatewayClient([new MessageRoute<gs2c_reconnect>(gs2c_reconnect.Id, reply => codes.Add(reply.ret_code))]);
        int Visit(long role)
        {
            var before = codes.Count;
            GatewayClient.Inst.Send(new c2gs_reconnect { player_id = role });
            Until(() => codes.Count > before);
            return codes[^1];
        }

        Assert.True(Result(FakeLogin.Reach(1)));
        Assert.Equal(1, Visit(role: 1));
        Server.Command("drop 0");
        Until(() => FakeLogin.Losses == 1);
        Until(() => FakeLogin.IsFound);
        Assert.Equal(2, Visit(role: 1));
        Assert.Equal(1, Visit(role: 2));
        Server.Command($"refuse {nameof(c2gs_reconnect)} 7");
        Assert.Equal(7, Visit(role: 1));
        Server.Command("clear");
        Assert.Equal(3, Visit(role: 1));
    }

    [Fact]
    public void The_server_clock_advances_between_two_heartbeats()
    {
        Server.Advance(86_400);
        Assert.True(Result(FakeLogin.Reach(1)));
        GatewayClient.Inst.Send(new c2gs_login { sign = "" });
        Until(() => WinMain.C_LocalTimeMs == Server.Now);
        App.Step(3);
        Server.Advance(3);
        Assert.InRange(WinMain.C_LocalTimeMs - Server.Now, -1, 1);
        Assert.Equal(300, WinMain.C_LocalTimeMs - WinMain.DelayServerTime);
    }

    [Fact]
    public void Requests_sent_just_before_quitting_arrive()
    {
        Assert.True(Result(FakeLogin.Reach(1)));
        StartHeartbeats();
        GatewayClient.Inst.Send(new c2gs_leave_game());
        App.Reset();
        Until(() => Server.Record.Count(c2gs_leave_game.Id) == 1);
        Assert.Equal(0, FakeLogin.Losses);
    }

    [Fact]
    public void A_handler_that_throws_does_not_keep_the_message_from_listeners()
    {
        AllowErrors("InvalidOperationException: handler", "InvalidOperationException: bus", "InvalidOperationException: first");
        var heard = new List<string>();
        T Fail<T>(string who)
        {
            heard.Add(who);
            throw new InvalidOperationException(who);
        }
        var client = GatewayClient.Inst = new GatewayClient([new MessageRoute<gs2c_servertime>(gs2c_servertime.Id, _ => Fail<int>("handler"))]);
        Action<HandledMessage> bus = message => Fail<int>($"bus {message.proto_type}");
        UIEventManager.instance.AddEvent(UIEventEnum.MessageHandled, bus);
        client.SocketEvent.AddEventListener(gs2c_servertime.Id, _ => Fail<int>("first"));
        client.SocketEvent.AddEventListener(gs2c_servertime.Id, bytes => heard.Add($"second {bytes![0]}"));
        Assert.True(Result(FakeLogin.Reach(1)));
        client.Send(new c2gs_login { sign = "" });
        Until(() => heard.Count == 4);
        UIEventManager.instance.RemoveEvent(UIEventEnum.MessageHandled, bus);
        client.SocketEvent.Dispose();
        Assert.Equal(["handler", "bus 20074", "first", "second 8"], heard);
    }

    [Theory]
    [InlineData("drop node")]
    [InlineData("silent node")]
    [InlineData("refuse node 3")]
    [InlineData("drop 1")]
    [InlineData("silent 1")]
    [InlineData("refuse 1")]
    public void A_failed_connect_returns_false(string drill)
    {
        Server.Command(drill);
        Assert.False(Result(FakeLogin.ReachLoginGateway(), pace: 0.1));
        Assert.Equal(0, FakeLogin.Losses);
        Server.Command("clear");
        Assert.True(Result(FakeLogin.ReachLoginGateway()));
    }

    [Theory]
    [InlineData("")]                                // it closes the connection
    [InlineData("0400 0700")]                       // no such command
    [InlineData("0200")]
    [InlineData("FFFF 0600")]
    [InlineData("0800 0600 0300 6A4E")]             // a packet shorter than its header
    [InlineData("0A00 0600 0600 6A4E 0A00")]        // a text where the time belongs
    public void A_gateway_that_violates_the_protocol_is_disconnected(string bytes)
    {
        using var gateway = new TcpListener(IPAddress.Loopback, 0);
        gateway.Start();
        Assert.True(Result(GatewayClient.Inst.ConnectAsync("127.0.0.1", ((IPEndPoint)gateway.LocalEndpoint).Port)));
        using (var server = gateway.AcceptSocket())
        {
            var identify = GatewayClient.Inst.IdentifyAsync(new WhoAmIMessage(0, 0, 1, 1));
            // One lone byte is no reason to stop reading.
            server.Send(Convert.FromHexString("04"));
            Thread.Sleep(20);
            server.Send(Convert.FromHexString("000200"));
            Assert.True(Result(identify));
            server.Send(Convert.FromHexString(bytes.Replace(" ", "")));
            Until(() => FakeLogin.Losses > 0 || bytes == "");
        }
        Until(() => FakeLogin.IsFound);
        Assert.Equal(1, FakeLogin.Losses);
    }

    [Fact]
    public void An_unsolicited_server_time_sets_no_ping_and_an_out_of_range_one_is_ignored()
    {
        Assert.True(Result(FakeLogin.Reach(1)));
        App.Step(100);
        long ping = WinMain.CurPing;
        int times = 0;
        GatewayClient.Inst.SocketEvent.AddEventListener(gs2c_servertime.Id, _ => times++);
        GatewayClient.Inst.Send(new c2gs_login { sign = "" });
        Until(() => times == 1);
        Server.Invoke(() => Server.Sessions.Single(session => session.IsGame).Send(new gs2c_servertime { servertime = long.MaxValue }));
        Until(() => times == 2);
        GatewayClient.Inst.SocketEvent.Dispose();

        Assert.Equal(ping, WinMain.CurPing);
        Assert.Equal(Server.Now, WinMain.C_LocalTimeMs);
    }

    [Fact]
    public void A_disconnect_cancels_a_pending_connect_and_an_IPv6_address_is_refused()
    {
        using var gateway = new TcpListener(IPAddress.Loopback, 0);
        gateway.Start();
        int port = ((IPEndPoint)gateway.LocalEndpoint).Port;
        for (int round = 0; round < 20; round++)
        {
            var connect = GatewayClient.Inst.ConnectAsync("127.0.0.1", port);
            bool wasUnderWay = !connect.IsCompleted;
            GatewayClient.Inst.Disconnect();
            Assert.Equal(!wasUnderWay, Result(connect));
            Assert.False(GatewayClient.Inst.IsConnected);
        }
        Assert.False(Result(GatewayClient.Inst.ConnectAsync("::1", port)));
    }
}
