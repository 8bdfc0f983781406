using System.Net;
using System.Net.Sockets;
using Willowgate.PracticeServer;

namespace Willowgate.Tests.Net;

public class ConnectionTests() : WithServer(new Clockmaker())
{
    /// A role that enters the game is told the time.
    sealed class Clockmaker : IServerFeature
    {
        public void Register(Server server) => server.On<c2gs_login>((session, _) => session.SendServerTime());
    }

    const int Heartbeat = c2gs_heart_beat.Id;

    public override void Dispose()
    {
        WinMain.StopSendHearttime();
        base.Dispose();
    }

    [Theory]
    [InlineData("drop 0", 0)]
    [InlineData("drop 0", 1)]
    [InlineData("silent 20029", 1)]
    public void A_lost_connection_is_told_once_and_comes_back(string drill, int server)
    {
        Assert.True(Result(Road.Reach(server)));
        if (server == 1)
            StartHeartbeats();

        Server.Command(drill);
        var missed = Server.Record.Count(Heartbeat);
        Until(() => Road.Losses > 0, pace: 0.1);
        if (drill.StartsWith("silent", StringComparison.Ordinal))
            Assert.Equal(3, Server.Record.Count(Heartbeat) - missed);

        Server.Command("clear");
        Until(() => Road.IsThere);
        if (server == 1)
        {
            var before = Server.Record.Count(gs2c_servertime.Id);
            Until(() => Server.Record.Count(gs2c_servertime.Id) > before + 3, pace: 0.1);
        }
        Assert.Equal(1, Road.Losses);
    }

    void StartHeartbeats()
    {
        WinMain.StartSendHearttime();
        GatewayClient.Inst.Send(new c2gs_login { sign = "" });
        Until(() => Server.Record.Count(Heartbeat) > 0, pace: 0.1);
    }

    [Theory]
    [InlineData("drop node")]
    [InlineData("silent node")]
    [InlineData("refuse node 3")]
    [InlineData("drop 1")]
    [InlineData("silent 1")]
    [InlineData("refuse 1")]
    public void Who_waits_for_a_connection_hears_no(string drill)
    {
        Server.Command(drill);
        Assert.False(Result(Road.ReachLoginGateway(), pace: 0.1));
        Assert.Equal(0, Road.Losses);
        Server.Command("clear");
        Assert.True(Result(Road.ReachLoginGateway()));
    }

    [Theory]
    [InlineData("")]                                // it closes the connection
    [InlineData("0400 0700")]                       // no such command
    [InlineData("0200")]
    [InlineData("FFFF 0600")]
    [InlineData("0800 0600 0300 6A4E")]             // a packet shorter than its head
    [InlineData("0A00 0600 0600 6A4E 0A00")]        // a text where the time belongs
    public void A_gateway_that_breaks_the_rules_is_left(string bytes)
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
            Until(() => Road.Losses > 0 || bytes == "");
        }
        Until(() => Road.IsThere);
        Assert.Equal(1, Road.Losses);
    }
}
