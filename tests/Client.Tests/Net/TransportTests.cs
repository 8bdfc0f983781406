using Willowgate.PracticeServer;

namespace Willowgate.Tests.Net;

public class TransportTests() : WithServer(s_ledger)
{
    const int Senders = 3, Requests = 500, Pushes = 5000;

    static readonly RecordingFeature s_ledger = new();

    /// <summary>Records the requests, and pushes messages meanwhile.</summary>
    sealed class RecordingFeature : IServerFeature
    {
        public readonly List<(long Sender, long Number)> Came = [];
        int _pushed;

        public void Register(Server server) => server.On<c2gs_reconnect>((session, request) =>
        {
            Came.Add((request.player_id, request.key));
            for (var i = 0; i < Pushes / (Senders * Requests) + 1; i++)
                if (_pushed < Pushes)
                    session.Send(new gs2c_monster_move_info { id = _pushed++, pos_infos = new pos_info { x = -1 } });
        });
    }

    [Fact]
    public void Messages_arrive_in_order_however_the_stream_is_fragmented()
    {
        var seen = new List<long>();
        GatewayClient.Inst = new GatewayClient([new MessageRoute<gs2c_monster_move_info>(gs2c_monster_move_info.Id, push => seen.Add(push.id), reuse: true)]);
        using var proxy = new SplittingProxy(Server.GameGateway, seed: 7);
        Assert.True(Result(GatewayClient.Inst.ConnectAsync("127.0.0.1", proxy.Port)));
        Assert.True(Result(GatewayClient.Inst.IdentifyAsync(new WhoAmIMessage(0, 1, 1, 1))));

        var senders = Enumerable.Range(0, Senders).Select(sender => new Thread(() =>
        {
            for (var i = 0; i < Requests; i++)
                GatewayClient.Inst.Send(new c2gs_reconnect { player_id = sender, key = i });
        })).ToList();
        senders.ForEach(sender => sender.Start());
        Until(() => seen.Count == Pushes && Server.Record.Count(c2gs_reconnect.Id) == Senders * Requests);

        Assert.Equal(Enumerable.Range(0, Pushes).Select(number => (long)number), seen);
        foreach (var sender in s_ledger.Came.GroupBy(request => request.Sender))
            Assert.Equal(Enumerable.Range(0, Requests).Select(number => (long)number), sender.Select(request => request.Number));
    }
}
