namespace Willowgate;

/// <summary>How an operation of the voice service has ended.</summary>
public enum VoiceCode
{
    Ok, NoMicrophone, WrongMode, TimedOut, Unreachable, Refused, BadFile,
    JoinedRoom = 8193, QuitRoom = 8198, Uploaded = 12293, Recognised = 16385,
}

public enum VoiceMode { RealTime = 0, Messages = 2 }

/// <summary>Records, stores, plays and transcribes voice messages, and runs the team's room. Main thread only. Every completion
/// is delivered from inside `Poll`.</summary>
public interface IVoiceService : IDisposable
{
    /// <summary>Messages are recorded in the one mode, and rooms are joined in the other.</summary>
    VoiceMode Mode { get; set; }

    bool IsPlaying { get; }

    /// <summary>The room's connection has broken.</summary>
    event Action? RoomLost;

    /// <summary>Once a frame.</summary>
    void Poll();

    /// <summary>Lets the service check the game's id and key.</summary>
    void ApplyMessageKey(int timeoutMs, Action<VoiceCode> done);

    VoiceCode StartRecording();
    void CancelRecording();

    /// <summary>Ends the recording, saves it under that path and uploads it. `done` gets the file id and the length in seconds.</summary>
    void StopAndUpload(string path, int timeoutMs, Action<VoiceCode, string, float> done);

    /// <summary>`done` gets the length in seconds. Nothing is saved unless it is a voice file.</summary>
    void Download(string fileId, string path, int timeoutMs, Action<VoiceCode, float> done);

    /// <summary>`started` runs when the file has begun to play, or cannot.</summary>
    void Play(string path, Action<VoiceCode> started);
    void StopPlaying();

    void SpeechToText(string fileId, int timeoutMs, Action<VoiceCode, string> done);

    void JoinRoom(string room, int timeoutMs, Action<VoiceCode> done);

    /// <summary>Closes microphone and speaker at once, and gives up a join that is under way.</summary>
    void QuitRoom(int timeoutMs, Action<VoiceCode> done);

    /// <summary>False when there is no microphone.</summary>
    bool OpenMicrophone();
    void OpenSpeaker();
}
