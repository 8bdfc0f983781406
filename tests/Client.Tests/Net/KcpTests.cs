/*
 * Tests the UDP transport at three levels. KcpTests joins two KcpConversation objects through
 * callbacks and gives them an invented clock, so that loss and delay are repeatable.
 * UdpConnectionTests lets the real client lose its link to the practice server, and UdpGameTests
 * moves a player in the whole game. A conversation is driven by Input for arriving datagrams, Recv
 * for whole messages and Update for sending.
 */
using Willowgate.PracticeServer;

namespace Willowgate.Tests.Net;

public class KcpTests
{
    [Fact]
    public void Segments_have_the_published_header_and_damaged_ones_change_nothing()
    {
        List<byte[]> wire = [];
        var sender = new KcpConversation(0x11223344, datagram => wire.Add(datagram.ToArray()));
        var receiver = new KcpConversation(0x11223344, datagram => wire.Add(datagram.ToArray()));
        sender.Send([0xAA, 0xBB]);
        sender.Update(1000);
        // Send only queues the message; the datagram exists since Update.
        byte[] data = wire[0];
        // In turn: one byte short, shorter than the 24-byte header, one byte too many, another
        // conversation, and command 80 where data has 81.
        foreach (byte[] damaged in (byte[][])[data[..^1], data[..10], [.. data, 0], [0, .. data[1..]], [.. data[..4], 80, .. data[5..]]])
            Assert.False(receiver.Input(damaged, 5));
        Assert.Equal(-1, receiver.PeekSize());

        receiver.Input(data, 5);
        Assert.Equal(2, receiver.Recv(new byte[2]));
        receiver.Update(5);
        // Conversation, command, fragment, window, timestamp, number, next expected, length, data.
        string[] expected = ["44332211 51 00 8000 E8030000 00000000 00000000 02000000 AABB", "44332211 52 00 8000 E8030000 00000000 01000000 00000000"];
        // Numbers are little endian: 8000 is a window of 128, and E8030000 is the sender's time
        // 1000, which the acknowledgement sends back. Its next expected number is 1, as segment 0
        // has arrived.
        Assert.Equal(expected.Select(hex => hex.Replace(" ", "")), wire.Select(datagram => Convert.ToHexString(datagram)));
    }

    [Fact]
    public void Messages_arrive_once_and_in_order_over_a_link_that_drops_doubles_and_reorders()
    {
        const int Count = 5000;
        var random = new Random(1);
        // The extra Count bytes let even the last message, which starts at Count - 1, have the
        // largest size.
        byte[] noise = new byte[Frame.LargestRequest + Count], buffer = new byte[Frame.LargestRequest];
        random.NextBytes(noise);
        // The clock wraps around on the way.
        uint start = uint.MaxValue - 5000, elapsed = 0;
        // Ordered by arrival time in elapsed, which starts at zero and does not wrap as the
        // conversations' clock does.
        PriorityQueue<(int To, byte[] Datagram), uint> underWay = new();
        KcpConversation[] ends = [new(1, datagram => Carry(1, datagram)), new(1, datagram => Carry(0, datagram))];
        int[] received = [0, 0];
        for (int i = 0; i < Count; i++)
            ends[i % 2].Send(Message(i));

        for (; !ends.All(end => end.IsFlushed); elapsed += KcpConversation.IntervalMs)
        {
            // Ten minutes of simulated time; without this limit a stalled conversation would loop
            // forever.
            Assert.True(elapsed < 600_000, $"Only {received.Sum()} messages have arrived.");
            while (underWay.TryPeek(out _, out uint due) && due <= elapsed)
            {
                var (to, datagram) = underWay.Dequeue();
                ends[to].Input(datagram, start + elapsed);
                // End 0 sends the even messages and end 1 the odd ones. The third to reach end 0
                // has received[0] = 2 and must be Message(5), so a lost, doubled or misplaced
                // message fails here.
                for (int size; (size = ends[to].Recv(buffer)) >= 0; received[to]++)
                    Assert.True(buffer.AsSpan(0, size).SequenceEqual(Message(2 * received[to] + 1 - to)));
            }
            Array.ForEach(ends, end => end.Update(start + elapsed));
        }
        Assert.Equal([Count / 2, Count / 2], received);

        ReadOnlySpan<byte> Message(int i) => noise.AsSpan(i, i % 25 == 0 ? Frame.LargestRequest : i * 31 % 3000);

        void Carry(int to, ReadOnlySpan<byte> datagram)
        {
            Assert.True(datagram.Length <= KcpConversation.Mtu);
            // Of ten datagrams about two are lost, one is doubled and seven pass once. Each copy
            // draws its own delay of 5 to 59 ms, so later ones can overtake.
            for (int copies = random.Next(10) switch { < 2 => 0, 2 => 2, _ => 1 }; copies > 0; copies--)
                underWay.Enqueue((to, datagram.ToArray()), elapsed + (uint)random.Next(5, 60));
        }
    }
}

public class UdpConnectionTests : WithServer
{
    /// <summary>
    /// Its answer to the login tells the test that the request has arrived complete.
    /// </summary>
    sealed class ClockFeature : IServerFeature
    {
        public void Register(Server server) => server.On<c2gs_login>((session, _) => session.SendServerTime());
    }

    public UdpConnectionTests() : base(new ClockFeature())
    {
        Server.Command("udp");
        Define.TransferMode = Define.TRANSFER_MODE_UDP;
        // Both ends must use the same conversation id, so the client takes the server's.
        Define.KcpConversationId = uint.Parse(Server.Config["KcpConversationId"]);
    }

    [Theory]
    [InlineData("drop 0")]
    [InlineData($"silent {nameof(c2gs_heart_beat)}")]
    public void A_lost_connection_is_reported_once_and_restored(string drill)
    {
        Assert.True(Result(FakeLogin.Reach(1)));
        new SceneObject("heart").Add<MainSendHeart>();
        GatewayClient.Inst.Send(new c2gs_login { sign = new('s', 30_000) });
        Until(() => Server.Record.Count(gs2c_servertime.Id) > 0);

        Server.Command(drill);
        // A drop shows at once, but silence is noticed only as time passes, hence the larger pace.
        Until(() => FakeLogin.Losses > 0, pace: drill == "drop 0" ? 0 : 0.1);
        // The drill must end first, or it would hit the new connection as well.
        Server.Command("clear");
        Until(() => FakeLogin.IsFound);
        Assert.Equal(1, FakeLogin.Losses);
    }

    [Fact]
    public void An_idle_connection_ends_after_a_minute()
    {
        Assert.True(Result(FakeLogin.Reach(0)));
        // Held here so that the wait watches this very link, whatever Inst.Link refers to later.
        var link = GatewayClient.Inst.Link!;
        // An acknowledgement that is still in flight restarts the one-minute time-out.
        Until(() => !link.IsOpen, pace: 1);
        Assert.True(Clock.Real > 60);
        Until(() => FakeLogin.Losses == 1);
        Assert.Contains(Lines, line => line.Contains("Exception: socket "));
    }
}

public class UdpGameTests : InGame
{
    [Fact]
    public void The_configuration_switches_the_whole_game_to_UDP()
    {
        Command("udp");
        Enter();
        Assert.IsType<UDPClient>(GatewayClient.Inst.Link);
        var from = OnServer(session => session.Of<RoleLocation>().At);
        PressKey(Key.Right, 1);
        Settle();
        // The position is the server's own, so the change proves that the movement got there over
        // UDP.
        Assert.NotEqual(from, OnServer(session => session.Of<RoleLocation>().At));
    }
}
