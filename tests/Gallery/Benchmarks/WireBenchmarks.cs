using System.Buffers;
using System.Net;
using System.Net.Sockets;
using Willowgate.Tests.Net;

namespace Willowgate.Gallery;

/// <summary>Our codec compared with a common serializer, and a message's path from the socket to its handler.</summary>
static class WireBenchmarks
{
    const int Rounds = 2000, Pushes = 20_000;

    static readonly string[] s_frequent =
    [
        "gs2c_monster_move_info", "gs2c_player_move", "gs2c_player_stop_move", "gs2c_monster_stop_move", "gs2c_look_info_player",
        "gs2c_look_info_monster", "gs2c_actor_disapearlist", "gs2c_use_skill", "gs2c_skill_effect", "gs2c_buffer_attach",
        "gs2c_buffer_remove", "gs2c_player_single_property_sync", "gs2c_item_change", "gs2c_money_changed", "gs2c_chat",
        "gs2c_servertime", "c2gs_player_move", "c2gs_player_stop_move", "c2gs_use_skill", "c2gs_heart_beat",
    ];

    [Benchmark("wire")]
    static void Wire(Bench bench)
    {
        var random = new Random(5);
        IRecord[] mix = [.. s_frequent.Select(name => WireModel.Random(name, random))];
        var (ours, theirs) = (double.MaxValue, double.MaxValue);
        for (var turn = 0; turn < 5; turn++)
        {
            ours = Math.Min(ours, Bench.Time(5, () => Repeat(mix, Ours)));
            theirs = Math.Min(theirs, Bench.Time(5, () => Repeat(mix, Theirs)));
        }
        Bench.Tell("writing and reading one message", ours * 1e6 / Rounds / mix.Length, "ns");
        Bench.Tell("the same with protobuf-net", theirs * 1e6 / Rounds / mix.Length, "ns");
        bench.Count("writing and reading 20 frequent messages, against protobuf-net", ours / theirs, 1, "times");

        // Each gets its own half of the other classes: the first use also loads the class itself.
        IRecord[] rest = [.. WireModel.Schema.Classes.Where(type => !s_frequent.Contains(type.Name) && type.Fields.Count > 0)
            .Select(type => WireModel.Random(type.Name, random))];
        ours = Bench.Once(() => Array.ForEach([.. rest.Where((_, at) => at % 2 == 0)], Ours));
        theirs = Bench.Once(() => Array.ForEach([.. rest.Where((_, at) => at % 2 == 1)], Theirs));
        Bench.Tell("first use of a class", ours / rest.Length * 2, "ms");
        bench.Count("first use of a class, against protobuf-net", ours / theirs, 0.2, "times");

        bench.Count("a gs2c_monster_move_info from the socket to its handler", Receive(), 0, "bytes");
    }

    static void Repeat(IRecord[] mix, Action<IRecord> use)
    {
        for (var round = 0; round < Rounds; round++)
            foreach (var record in mix)
                use(record);
    }

    static void Ours(IRecord record)
    {
        var to = new WireWriter();
        record.WriteTo(ref to);
        ((IRecord)Activator.CreateInstance(record.GetType())!).ReadFrom(to.Written);
        to.Dispose();
    }

    static readonly ArrayBufferWriter<byte> s_bytes = new(65536);

    static void Theirs(IRecord record)
    {
        s_bytes.ResetWrittenCount();
        WireModel.Other.Serialize(s_bytes, (object)record);
        WireModel.Other.Deserialize(record.GetType(), s_bytes.WrittenMemory);
    }

    /// <summary>Bytes allocated per message, on all threads together.</summary>
    static long Receive()
    {
        // As for a player: no debug notes are kept.
        DebugHelper.m_debug = false;
        var handled = 0;
        var client = new GatewayClient([new MessageRoute<gs2c_monster_move_info>(gs2c_monster_move_info.Id, _ => handled++, reuse: true)]);
        using var gateway = new TcpListener(IPAddress.Loopback, 0);
        gateway.Start();
        var connect = client.ConnectAsync("127.0.0.1", ((IPEndPoint)gateway.LocalEndpoint).Port);
        using var server = gateway.AcceptSocket();
        App.RunUntil(() => connect.IsCompleted, 60);
        var push = Protocol.Frame.Write(FrameCommand.BufferAck,
            new gs2c_monster_move_info { id = 8_000_000_123, pos_x = 4_500_000, pos_y = 7_200_000, pos_infos = new pos_info { x = 4_600_000, y = 7_200_000 } });

        // The first runs fill the pools. Now and then another thread allocates something of its own.
        var allocated = long.MaxValue;
        for (var run = 0; run < 5; run++)
        {
            var before = GC.GetTotalAllocatedBytes(precise: true);
            for (var target = handled + Pushes; handled < target;)
            {
                for (var i = 0; i < 20; i++)
                    server.Send(push);
                for (var due = handled + 20; handled < due;)
                    App.Step(0);
            }
            allocated = Math.Min(allocated, GC.GetTotalAllocatedBytes(precise: true) - before);
        }
        client.Disconnect();
        Bench.Tell("allocated for all of them together", allocated, "bytes");
        return allocated / Pushes;
    }
}
