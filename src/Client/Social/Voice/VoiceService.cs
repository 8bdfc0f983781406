using System.Collections.Concurrent;

namespace Willowgate;

/// <summary>The voice service over HTTP, with a WebSocket for the room: GET key, POST files (answers the file id), GET files?id=, GET
/// text?id=, and rooms?name=. Each request names game, key and player.</summary>
sealed class VoiceService(Uri address, string gameId, string gameKey, string openId, SoundSource player) : IVoiceService
{
    const int LongestFileId = 200;

    readonly Dictionary<string, string> _headers = new() { ["X-Game-Id"] = gameId, ["X-Game-Key"] = gameKey, ["X-Open-Id"] = openId };
    readonly ConcurrentQueue<Action> _completions = new();
    readonly List<short> _recorded = [];

    Microphone? _microphone;
    SoundStream? _speaker;
    VoiceRoom? _room;

    /// <summary>Counts `Play` and `StopPlaying`: a file that is decoded too late stays silent.</summary>
    int _playback;

    public VoiceMode Mode { get; set; } = VoiceMode.Messages;
    public bool IsPlaying => player.Playing;

    public event Action? RoomLost;

    public void Poll()
    {
        _microphone?.Read(_recorded);
        _room?.Say(_recorded);
        if (_room is { IsLost: true })
        {
            LeaveRoom()?.Dispose();
            RoomLost?.Invoke();
        }
        while (_completions.TryDequeue(out var completion))
            completion();
    }

    public void ApplyMessageKey(int timeoutMs, Action<VoiceCode> done) => Run(async () => CodeOf(await Get("key", timeoutMs)), done);

    public VoiceCode StartRecording() =>
        Mode != VoiceMode.Messages ? VoiceCode.WrongMode : OpenMicrophone() ? VoiceCode.Ok : VoiceCode.NoMicrophone;

    public void CancelRecording() => CloseMicrophone();

    public void StopAndUpload(string path, int timeoutMs, Action<VoiceCode, string, float> done)
    {
        _microphone?.Read(_recorded);
        short[] samples = [.. _recorded];
        CloseMicrophone();
        Run(async () =>
        {
            byte[] file = VoiceCodec.Encode(samples);
            if (file.Length == 0 || !Files.Write(path, file))
                return (Code: VoiceCode.BadFile, Id: "");
            var call = await Http.Post(Url("files"), file, "application/octet-stream", timeoutMs / 1000f, _headers);

            // The id becomes a part of a text with commas.
            bool isUsable = call.Text is { Length: > 0 and <= LongestFileId } id && !id.Contains(',', StringComparison.Ordinal);
            return (Code: !call.Ok ? CodeOf(call) : isUsable ? VoiceCode.Uploaded : VoiceCode.Refused, Id: call.Text);
        }, result => done(result.Code, result.Id, (float)samples.Length / VoiceCodec.Rate));
    }

    public void Download(string fileId, string path, int timeoutMs, Action<VoiceCode, float> done) => Run(async () =>
    {
        var call = await Get($"files?id={Uri.EscapeDataString(fileId)}", timeoutMs);
        return !call.Ok ? (Code: CodeOf(call), Seconds: 0f)
            : VoiceCodec.Decode(call.Bytes) is { } samples && Files.Write(path, call.Bytes)
                ? (Code: VoiceCode.Ok, Seconds: (float)samples.Length / VoiceCodec.Rate)
            : (Code: VoiceCode.BadFile, Seconds: 0f);
    }, result => done(result.Code, result.Seconds));

    public void Play(string path, Action<VoiceCode> started)
    {
        int playback = ++_playback;
        Run(() => Task.FromResult(VoiceCodec.Decode(Files.Read(path)) is { } samples ? Sound.FromSamples(samples, VoiceCodec.Rate) : null),
            sound =>
        {
            if (playback != _playback)
                return;
            player.Sound = sound;
            player.Play();
            started(sound is null ? VoiceCode.BadFile : VoiceCode.Ok);
        });
    }

    public void StopPlaying()
    {
        _playback++;
        player.Stop();
    }

    public void SpeechToText(string fileId, int timeoutMs, Action<VoiceCode, string> done) =>
        Run(async () => await Get($"text?id={Uri.EscapeDataString(fileId)}", timeoutMs),
            call => done(call.Ok ? VoiceCode.Recognised : CodeOf(call), call.Ok ? call.Text : ""));

    public void JoinRoom(string room, int timeoutMs, Action<VoiceCode> done)
    {
        var joining = _room = new();
        var socketAddress = new UriBuilder(Url($"rooms?name={Uri.EscapeDataString(room)}"))
        {
            Scheme = address.Scheme == Uri.UriSchemeHttps
            ? "wss"
            : "ws"
        };
        Run(() => joining.Join(socketAddress.Uri, _headers, timeoutMs), code =>
        {
            if (_room != joining)
                return;
            if (code != VoiceCode.JoinedRoom)
                LeaveRoom()?.Dispose();
            done(code);
        });
    }

    public void QuitRoom(int timeoutMs, Action<VoiceCode> done)
    {
        if (LeaveRoom() is { } room)
            Run(() => room.Quit(timeoutMs), done);
    }

    public bool OpenMicrophone() => (_microphone ??= Microphone.Open()) is not null;

    public void OpenSpeaker()
    {
        if (_room is not null)
            _speaker ??= new(VoiceCodec.Rate, _room.Mix);
    }

    public void Dispose()
    {
        StopPlaying();
        LeaveRoom()?.Dispose();
    }

    VoiceRoom? LeaveRoom()
    {
        var room = _room;
        CloseMicrophone();
        _speaker?.Dispose();
        (_speaker, _room) = (null, null);
        return room;
    }

    void CloseMicrophone()
    {
        _microphone?.Dispose();
        _microphone = null;
        _recorded.Clear();
    }

    string Url(string path) => $"{address.AbsoluteUri.TrimEnd('/')}/{path}";

    HttpCall Get(string path, int timeoutMs) => Http.Get(Url(path), timeoutMs / 1000f, _headers);

    /// <summary>The work runs on a worker; its result, or its exception, comes out of `Poll`.</summary>
    void Run<T>(Func<Task<T>> work, Action<T> done) =>
        Task.Run(work).ContinueWith(task => _completions.Enqueue(() => done(task.GetAwaiter().GetResult())), TaskScheduler.Default);

    static VoiceCode CodeOf(HttpCall call) => call.Ok ? VoiceCode.Ok : call.Error switch
    {
        HttpError.TimedOut => VoiceCode.TimedOut,
        HttpError.Offline or HttpError.Untrusted => VoiceCode.Unreachable,
        _ => VoiceCode.Refused,
    };
}
