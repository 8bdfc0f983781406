using System.Net.WebSockets;
using System.Threading.Channels;
using Concentus;
using Concentus.Enums;

namespace Willowgate.PracticeServer;

/// <summary>The voice messages that the service keeps, by random ids. It knows the text only of those that `voice` has made.</summary>
public sealed class VoiceFiles
{
    public Dictionary<string, (byte[] Bytes, string? Text)> ById { get; } = [];

    public string Add(byte[] bytes, string? text = null)
    {
        string id = Guid.NewGuid().ToString("N");
        ById[id] = (bytes, text);
        return id;
    }

    /// <summary>The text of a chat message with the same sound under a new id; null for an unknown file.</summary>
    public string? CopyOf(string message) =>
        message.Split(',') is [var id, _, var seconds] && ById.TryGetValue(id, out var file)
            ? $"{Add(file.Bytes)},echo.data,{seconds}"
            : null;
}

/// <summary>The voice service: files, their texts, and a room for each team, in which a mate repeats what the role says.</summary>
sealed class VoiceFeature : IServerFeature
{
    const string GameId = "100000001";
    const int Rate = 16_000, PacketSamples = Rate / 50, LargestPacket = 400, LargestFile = 64 << 10, TuneSeconds = 2;
    const double EchoSeconds = 0.5;

    static readonly HttpReply s_forbidden = new(403, []), s_unavailable = new(503, []);

    readonly string _key = Guid.NewGuid().ToString("N");
    Server _server = null!;
    bool _isOff;

    VoiceFiles Files => _server.Shared<VoiceFiles>();

    public void Register(Server server)
    {
        _server = server;
        server.Config["VoiceUrl"] = server.Address + "/voice";
        server.Config["VoiceGameId"] = GameId;
        server.Config["VoiceGameKey"] = _key;
        server.Http("/voice", Answer);
        server.DrillsEnded += () => _isOff = false;
        server.Command("voice", "a player sends a tune whose text is the rest of the line; \"off\" and \"on\" switch the service", Speak);
    }

    HttpReply Answer(HttpRequest request)
    {
        if (_isOff)
            return s_unavailable;
        if (request.Headers["X-Game-Id"] != GameId || request.Headers["X-Game-Key"] != _key)
            return s_forbidden;
        var (bytes, text) = Files.ById.GetValueOrDefault(request.Query["id"] ?? "");
        return (request.Method, request.Path) switch
        {
            ("GET", "/voice/key") => "ok",
            ("POST", "/voice/files") when request.Body.Length <= LargestFile => Files.Add(request.Body),
            ("GET", "/voice/files") when bytes is not null => bytes,
            ("GET", "/voice/text") when text is not null => text,
            ("GET", "/voice/rooms") => Admit(request),
            _ => HttpReply.NotFound,
        };
    }

    HttpReply Admit(HttpRequest request)
    {
        var session = _server.Playing.FirstOrDefault(playing => $"{playing.Of<Role>().Owner}" == request.Headers["X-Open-Id"]);
        return session?.Of<Teams>().Own is { } party && $"{party.Id}" == request.Query["name"]
            ? new(101, []) { Upgrade = socket => Echo(socket, party) }
            : s_forbidden;
    }

    async Task Echo(WebSocket socket, Party party)
    {
        var echoes = Channel.CreateUnbounded<byte[]>();
        var sending = SendAll(socket, echoes.Reader);
        try
        {
            byte[] packet = new byte[LargestPacket];
            while (await socket.ReceiveAsync(packet.AsMemory(), default)
                .ConfigureAwait(false) is { MessageType: WebSocketMessageType.Binary } piece)
            {
                byte[] fromFirstMate = [1, 0, 0, 0, .. packet.AsSpan(0, piece.Count)];
                _server.Post(() =>
                {
                    if (party.Members.Count > 1)
                        _server.After(EchoSeconds, () => echoes.Writer.TryWrite(fromFirstMate));
                });
            }
        }
        finally
        {
            echoes.Writer.Complete();
            await sending.ConfigureAwait(false);
        }
    }

    static async Task SendAll(WebSocket socket, ChannelReader<byte[]> messages)
    {
        await foreach (byte[] message in messages.ReadAllAsync().ConfigureAwait(false))
            await socket.SendAsync(message, WebSocketMessageType.Binary, endOfMessage: true, default(CancellationToken))
                .ConfigureAwait(false);
    }

    void Speak(Session session, string name, string[] text)
    {
        if (name is "on" or "off")
            _isOff = name == "off";
        else
            ChatFeature.WhisperFrom(session, session.NeighbourNamed(name),
                $"{Files.Add(Tune(), string.Join(' ', text))},tune.data,{TuneSeconds}", (int)ChatKind.Voice);
    }

    /// <summary>Five rising notes, as packets behind their lengths.</summary>
    static byte[] Tune()
    {
        int[] notes = [392, 440, 523, 587, 659];
        OpusCodecFactory.AttemptToUseNativeLibrary = false;
        using var encoder = OpusCodecFactory.CreateEncoder(Rate, 1, OpusApplication.OPUS_APPLICATION_VOIP);
        encoder.Bitrate = 16_000;
        var file = new List<byte>();
        byte[] packet = new byte[LargestPacket];
        var samples = Enumerable.Range(0, TuneSeconds * Rate)
            .Select(i => 0.3f * (float)Math.Sin(Math.Tau * notes[i * notes.Length / (TuneSeconds * Rate)] * i / Rate));
        foreach (float[] block in samples.Chunk(PacketSamples))
        {
            int length = encoder.Encode(block, PacketSamples, packet, packet.Length);
            file.AddRange([(byte)length, (byte)(length >> 8), .. packet.AsSpan(0, length)]);
        }
        return [.. file];
    }
}
