using System.Globalization;
using System.Security.Cryptography;
using System.Text;

namespace Willowgate;

public static partial class UIEventEnum
{
    /// <summary>The file id of a voice message, and its text.</summary>
    public static readonly UIEvent<string, string> SpeechRecognised = new(14011);

    /// <summary>A voice message has begun to play, or has ended.</summary>
    public static readonly UIEvent VoicePlaybackChanged = new(160002);
}

public sealed partial class EventDeleManager
{
    /// <summary>A recording has been uploaded.</summary>
    public Action<VoiceChatInfo>? voiceChatInfo;
}

/// <summary>A voice file on this machine, and its length in whole seconds.</summary>
public sealed record VoiceChatInfo(string fileId, string filePath, int iDuration)
{
    /// <summary>The text of the chat message. Others learn the file's name, but not its folder.</summary>
    public string Reference => string.Create(CultureInfo.InvariantCulture, $"{fileId},{Path.GetFileName(filePath)},{iDuration}");
}

/// <summary>What the text of a voice message says. The sender's path in it is never used, and his seconds are only shown.</summary>
public readonly record struct VoiceReference(string FileId, int Seconds)
{
    public static VoiceReference? Of(SMSData message) => message.voice && message.text.Split(',') is [var id, _, var length]
        ? new(id, float.TryParse(length, CultureInfo.InvariantCulture, out float seconds) && seconds > 0
            ? (int)Math.Min(seconds, VoiceCodec.LongestSeconds)
            : 0)
        : null;
}

/// <summary>Voice messages and the team's voice room. The chat carries only a reference to a file; the sound
/// goes through the voice service.</summary>
public sealed class VoiceChatManager : Component
{
    const int TimeoutMs = 10_000, SpeechTimeoutMs = 6000, InRoomText = 906512, DebugLines = 50, LongestSpeech = 200;
    const string NoEngine = "语音sdk初始化失败";

    static VoiceChatManager? s_instance;

    readonly Dictionary<string, VoiceChatInfo> recordVoices = [];
    readonly Dictionary<string, string> voiceText = [];
    readonly HashSet<string> _downloading = [];
    readonly Queue<string> _debugLines = new();

    IVoiceService? voiceEngine;
    int _recordings;

    /// <summary>The message that was clicked last, which plays as soon as it is here.</summary>
    string? _wantedId;

    public static VoiceChatManager instance =>
        s_instance.Live() ?? (s_instance = new SceneObject(nameof(VoiceChatManager)) { Persistent = true }.Add<VoiceChatManager>());

    public static string m_saveFoldPath => Path.Combine(Files.Data, "voice");

    [Own] public bool isRecoring { get; private set; }

    /// <summary>The file id of the message that is heard now.</summary>
    [Own] public string? PlayingId { get; private set; }

    /// <summary>The last lines of what has happened.</summary>
    [Own] public string debugInfo { get; private set; } = "";

    /// <summary>From the request to join until the room is left.</summary>
    bool UsesRoom => voiceEngine?.Mode == VoiceMode.RealTime;

    public static void DeleteVoiceFile()
    {
        if (Directory.Exists(m_saveFoldPath))
            foreach (string file in Directory.GetFiles(m_saveFoldPath))
                Files.Delete(file);
    }

    /// <summary>After each login. Without the address of a service there is no engine.</summary>
    public void VoiceInit(long account)
    {
        StopAll();
        voiceEngine?.Dispose();
        voiceEngine = null;
        _downloading.Clear();
        recordVoices.Clear();
        DeleteVoiceFile();
        if (ServerConfig.Current is not { } config || !Uri.TryCreate(config.VoiceUrl, UriKind.Absolute, out var address)
            || address.Scheme is not ("http" or "https"))
            return;
        voiceEngine = new VoiceService(address, config.VoiceGameId, config.VoiceGameKey, $"{account}", Owner.GetOrAdd<SoundSource>());
        voiceEngine.RoomLost += () => FailInRoom("语音房间连接已断开", VoiceCode.Unreachable);
        voiceEngine.ApplyMessageKey(TimeoutMs, code => DebugVoice($"key: {code}"));
    }

    /// <summary>0 when it records; -1 without an engine or while it records already; else a `VoiceCode`.</summary>
    public int StartRecording()
    {
        if (!CheckEngine() || isRecoring)
            return -1;
        StopPlaying();
        var code = voiceEngine!.StartRecording();
        isRecoring = code == VoiceCode.Ok;
        return (int)code;
    }

    /// <summary>Uploads the recording. Returns the path by which `voiceChatInfo` will name it.</summary>
    public string StopRecording()
    {
        string path = PathOf($"{Helpers.PlayerInfo.m_ID}_{_recordings++}");
        isRecoring = false;
        voiceEngine?.StopAndUpload(path, TimeoutMs, (code, id, seconds) =>
        {
            if (code == VoiceCode.Uploaded)
                EventDeleManager.instance.voiceChatInfo?.Invoke(recordVoices[id] = new(id, path, Math.Max((int)seconds, 1)));
            else
                Fail("语音上传失败", code);
        });
        return path;
    }

    public void CancleRecording()
    {
        if (isRecoring)
            voiceEngine?.CancelRecording();
        isRecoring = false;
    }

    /// <summary>Downloads the file first, unless it is here.</summary>
    public void PlayVoice(string fileId)
    {
        if (!CheckOutsideRoom() || !CheckEngine())
            return;
        _wantedId = fileId;
        if (recordVoices.TryGetValue(fileId, out var known))
            Play(known);
        else if (_downloading.Add(fileId))
            Download(fileId);
    }

    public void StopPlaying()
    {
        _wantedId = null;
        voiceEngine?.StopPlaying();
        SetPlaying(null);
    }

    /// <summary>Raises `SpeechRecognised`; the service is asked only once for a text.</summary>
    public void VoiceToText(string fileId)
    {
        if (!CheckOutsideRoom() || !CheckEngine())
            return;
        if (voiceText.TryGetValue(fileId, out string? known))
        {
            UIEventManager.instance.OnEvent(UIEventEnum.SpeechRecognised, fileId, known);
            return;
        }
        voiceEngine!.SpeechToText(fileId, SpeechTimeoutMs, (code, text) =>
        {
            if (code == VoiceCode.Recognised)
                UIEventManager.instance.OnEvent(UIEventEnum.SpeechRecognised, fileId,
                    voiceText[fileId] = ChatText.OneLine(text, LongestSpeech));
            else
                Fail("语音转文字失败", code);
        });
    }

    public string GetSpeechText(string fileId) => voiceText.GetValueOrDefault(fileId, "");

    public void JoinTeamRoom(string team)
    {
        if (!ChatFacts.CheckMap() || !CheckEngine() || UsesRoom)
            return;
        StopAll();
        voiceEngine!.Mode = VoiceMode.RealTime;
        voiceEngine.JoinRoom(team, TimeoutMs, OnJoinRoomComplete);
    }

    /// <summary>He is out at once, whatever the service answers.</summary>
    public void QuitTeamRoom()
    {
        if (!UsesRoom)
            return;
        voiceEngine!.QuitRoom(TimeoutMs, code => DebugVoice($"quit: {code}"));
        SetInRoom(false);
    }

    /// <summary>False, with a tip, in the room: messages are neither recorded nor played there.</summary>
    public bool CheckOutsideRoom()
    {
        if (UsesRoom)
            Helpers.SendMessage(InRoomText);
        return !UsesRoom;
    }

    protected override void OnCreated()
    {
        ListenAlways(GEM.instance, GameEventEnum.Team_Dismiss, QuitTeamRoom);
        WorldReset.Register(ResetStep.Stop, StopAll);
    }

    protected override void OnFrame()
    {
        voiceEngine?.Poll();
        if (PlayingId is not null && voiceEngine?.IsPlaying != true)
            SetPlaying(null);
    }

    protected override void OnQuit()
    {
        voiceEngine?.Dispose();
        DeleteVoiceFile();
    }

    protected override void OnDestroyed() => voiceEngine?.Dispose();

    void StopAll()
    {
        CancleRecording();
        StopPlaying();
        QuitTeamRoom();
    }

    /// <summary>Nothing that another player has chosen becomes a part of the path.</summary>
    void Download(string fileId)
    {
        string path = PathOf(Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(fileId))));
        voiceEngine!.Download(fileId, path, TimeoutMs, (code, seconds) =>
        {
            _downloading.Remove(fileId);
            if (code != VoiceCode.Ok)
            {
                Fail("语音下载失败", code);
                return;
            }
            recordVoices[fileId] = new(fileId, path, (int)seconds);
            if (_wantedId == fileId)
                Play(recordVoices[fileId]);
        });
    }

    void Play(VoiceChatInfo file) => voiceEngine!.Play(file.filePath, code =>
    {
        if (code == VoiceCode.Ok)
        {
            SetPlaying(file.fileId);
            return;
        }
        recordVoices.Remove(file.fileId);
        Fail("语音播放失败", code);
    });

    /// <summary>The music is silent while a message plays.</summary>
    void SetPlaying(string? fileId)
    {
        if (PlayingId == fileId)
            return;
        PlayingId = fileId;
        AudioPlayHelper.SetMusicVol(fileId is null ? LocallySaveFile.instance.SoundVolume : 0);
        UIEventManager.instance.OnEvent(UIEventEnum.VoicePlaybackChanged);
    }

    void OnJoinRoomComplete(VoiceCode code)
    {
        if (code != VoiceCode.JoinedRoom)
        {
            FailInRoom("加入语音房间失败", code);
            return;
        }
        voiceEngine!.OpenSpeaker();
        if (!voiceEngine.OpenMicrophone())
            Fail("没有可用的麦克风，只能收听", VoiceCode.NoMicrophone);
        SetInRoom(true);
    }

    void FailInRoom(string tip, VoiceCode code)
    {
        SetInRoom(false);
        Fail(tip, code);
    }

    void SetInRoom(bool isInRoom)
    {
        voiceEngine!.Mode = isInRoom ? VoiceMode.RealTime : VoiceMode.Messages;
        TeamManager.instance.isInVoiceRoom = isInRoom;
        GEM.instance.OnEvent(GameEventEnum.JoinVoiceRoom);
    }

    bool CheckEngine()
    {
        if (voiceEngine is null)
            UIMessageNew.AddString(NoEngine);
        return voiceEngine is not null;
    }

    void Fail(string tip, VoiceCode code)
    {
        DebugVoice($"{tip}: {code}");
        UIMessageNew.AddString(tip);
    }

    void DebugVoice(string line)
    {
        _debugLines.Enqueue(line + "\n");
        if (_debugLines.Count > DebugLines)
            _debugLines.Dequeue();
        debugInfo = string.Concat(_debugLines);
    }

    static string PathOf(string name) => Path.Combine(m_saveFoldPath, $"{name}.data");
}
