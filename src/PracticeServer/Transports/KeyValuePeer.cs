using System.Collections.Concurrent;
using System.Net.Sockets;

namespace Willowgate.PracticeServer;

/// <summary>The server side of a connector: it answers keep-alives and stores texts by key.</summary>
sealed class KeyValuePeer
{
    const int PieceSize = 4096;

    readonly ConcurrentDictionary<string, string> _values = [];

    public async Task Serve(Socket socket)
    {
        using var stream = new NetworkStream(socket, ownsSocket: true);
        byte[] piece = new byte[PieceSize];
        var reader = new PacketReader(PieceSize);
        try
        {
            for (int count; (count = await stream.ReadAsync(piece).ConfigureAwait(false)) > 0;)
            {
                reader.Add(piece.AsSpan(0, count));
                while (reader.Next() is { } request)
                    if (Answer(request) is { } reply)
                    {
                        reply.Flush();
                        await stream.WriteAsync(reply.Unread).ConfigureAwait(false);
                    }
            }
        }
        catch (Exception e) when (e is IOException or WireException)
        {
            // The client has gone or has broken the format; either ends the connection.
        }
    }

    Packet? Answer(Packet request)
    {
        switch (request.Code)
        {
            case Packet.Idle:
                return new(Packet.Idle);
            case CS_KV_Get.Code:
                var get = request.ReadProtobuf<CS_KV_Get>();
                var known = get.key.Where(_values.ContainsKey).Select(key => new StringKV { key = key, value = _values[key] });
                return new(SC_KV_Get.Code, new SC_KV_Get { id = get.id, value = [.. known] });
            case CS_KV_Set.Code:
                foreach (var pair in request.ReadProtobuf<CS_KV_Set>().value)
                    _values[pair.key] = pair.value;
                return null;
            default:
                return null;
        }
    }
}
