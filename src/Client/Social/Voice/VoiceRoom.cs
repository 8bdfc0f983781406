using System.Buffers.Binary;
using System.Net.WebSockets;
using System.Threading.Channels;
using Concentus;

namespace Willowgate;

/// <summary>The connection to a team's room. The client sends one packet a message; the service sends each behind its speaker's number in
/// four bytes. Coding and the socket run off the main thread.</summary>
sealed class VoiceRoom : IDisposable
{
    const int MostSpeakers = 16, MostWaitingPackets = 25;

    /// <summary>A speaker is heard once so much of him has come, and what is delayed by more than the most is dropped.</summary>
    const int LeastBuffered = VoiceCodec.Rate / 10, MostBuffered = VoiceCodec.Rate / 2;

    sealed class Speaker
    {
        public readonly IOpusDecoder Decoder = VoiceCodec.NewDecoder();
        public readonly Queue<float> Samples = new();
        public bool IsHeard;
    }

    readonly ClientWebSocket _socket = new() { Options = { Proxy = Http.Proxy } };
    readonly Dictionary<int, Speaker> _speakers = [];
    readonly Channel<short[]> _outgoing =
        Channel.CreateBounded<short[]>(new BoundedChannelOptions(MostWaitingPackets) { FullMode = BoundedChannelFullMode.DropOldest });

    Task? _sending, _receiving;

    /// <summary>It was joined, and its connection has ended.</summary>
    public bool IsLost => _receiving?.IsCompleted == true;

    public async Task<VoiceCode> Join(Uri address, IReadOnlyDictionary<string, string> headers, int timeoutMs)
    {
        using var timeout = new CancellationTokenSource(timeoutMs);
        bool isConnected = await Try(() =>
        {
            foreach (var (name, value) in headers)
                _socket.Options.SetRequestHeader(name, value);
            return _socket.ConnectAsync(address, timeout.Token);
        });
        if (!isConnected)
            return timeout.IsCancellationRequested ? VoiceCode.TimedOut : VoiceCode.Refused;
        _sending = Try(Send);
        _receiving = Try(Receive);
        return VoiceCode.JoinedRoom;
    }

    public async Task<VoiceCode> Quit(int timeoutMs)
    {
        using var timeout = new CancellationTokenSource(timeoutMs);
        _outgoing.Writer.TryComplete();
        bool hasSaidGoodbye = _sending is { } sending && await Try(async () =>
        {
            await sending.WaitAsync(timeout.Token);
            await _socket.CloseOutputAsync(WebSocketCloseStatus.NormalClosure, null, timeout.Token);
        });
        Dispose();
        return hasSaidGoodbye ? VoiceCode.QuitRoom : VoiceCode.Unreachable;
    }

    /// <summary>Sends the whole packets of what was recorded, and takes them out of the list.</summary>
    public void Say(List<short> recorded)
    {
        for (; recorded.Count >= VoiceCodec.PacketSamples; recorded.RemoveRange(0, VoiceCodec.PacketSamples))
            _outgoing.Writer.TryWrite([.. recorded[..VoiceCodec.PacketSamples]]);
    }

    /// <summary>Adds all speakers up.</summary>
    public void Mix(Span<float> block)
    {
        lock (_speakers)
            foreach (var speaker in _speakers.Values)
            {
                speaker.IsHeard = speaker.Samples.Count >= (speaker.IsHeard ? 1 : LeastBuffered);
                for (int i = 0; speaker.IsHeard && i < block.Length && speaker.Samples.TryDequeue(out float sample); i++)
                    block[i] = Math.Clamp(block[i] + sample, -1, 1);
            }
    }

    public void Dispose()
    {
        _outgoing.Writer.TryComplete();
        _socket.Dispose();
    }

    async Task Send()
    {
        using var encoder = VoiceCodec.NewEncoder();
        await foreach (short[] samples in _outgoing.Reader.ReadAllAsync())
            await _socket.SendAsync(VoiceCodec.EncodePacket(encoder, samples), WebSocketMessageType.Binary, endOfMessage: true,
                CancellationToken.None);
    }

    async Task Receive()
    {
        byte[] message = new byte[sizeof(int) + VoiceCodec.LargestPacket];

        // A message that is too large for a packet ends the connection.
        for (int length = 0; length < message.Length;)
        {
            var piece = await _socket.ReceiveAsync(message.AsMemory(length), CancellationToken.None);
            if (piece.MessageType == WebSocketMessageType.Close)
                return;
            length += piece.Count;
            if (!piece.EndOfMessage)
                continue;
            if (length > sizeof(int))
                Hear(BinaryPrimitives.ReadInt32LittleEndian(message), message.AsSpan(sizeof(int)..length));
            length = 0;
        }
    }

    void Hear(int number, ReadOnlySpan<byte> packet)
    {
        Speaker? speaker;
        lock (_speakers)
            if (!_speakers.TryGetValue(number, out speaker))
            {
                if (_speakers.Count >= MostSpeakers)
                    _speakers.Remove(_speakers.MinBy(other => other.Value.Samples.Count).Key);
                _speakers[number] = speaker = new();
            }
        Span<float> samples = stackalloc float[VoiceCodec.PacketSamples];
        if (!VoiceCodec.TryDecodePacket(speaker.Decoder, packet, samples))
            return;
        lock (_speakers)
        {
            foreach (float sample in samples)
                speaker.Samples.Enqueue(sample);
            while (speaker.Samples.Count > MostBuffered)
                speaker.Samples.Dequeue();
        }
    }

    /// <summary>Runs on a worker. False when the connection fails, times out or is closed meanwhile.</summary>
    static async Task<bool> Try(Func<Task> work)
    {
        try
        {
            await Task.Run(work).ConfigureAwait(false);
            return true;
        }
        catch (Exception e) when (e is WebSocketException or OperationCanceledException or InvalidOperationException or ArgumentException
            or IOException)
        {
            Log.Info($"Voice room: {e.Message}");
            return false;
        }
    }
}
