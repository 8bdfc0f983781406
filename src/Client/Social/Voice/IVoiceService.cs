namespace Willowgate;

/// How an operation of the voice service has ended.
public enum VoiceCode
{
    Ok, NoMicrophone, WrongMode, TimedOut, Unreachable, Refused, BadFile,
    JoinedRoom = 8193, QuitRoom = 8198, Uploaded = 12293, Recognised = 16385,
}

public enum VoiceMode { RealTime = 0, Messages = 2 }

/// Records, stores, plays and transcribes voice messages, and runs the team's room.
/// Main thread only. Every completion is delivered from inside `Poll`.
public interface IVoiceService : IDisposable
{
    /// Messages are recorded in the one mode, and rooms are joined in the other.
    VoiceMode Mode { get; set; }

    bool IsPlaying { get; }

    /// The room's connection has broken.
    event Action? RoomLost;

    /// Once a frame.
    void Poll();

    /// Lets the service check the game's id and key.
    void ApplyMessageKey(int timeoutMs, Action<VoiceCode> done);

    VoiceCode StartRecording();
    void CancelRecording();

    /// Ends the recording, saves it under that path and uploads it. `done` gets the file id and the length in seconds.
    void StopAndUpload(string path, int timeoutMs, Action<VoiceCode, string, float> done);

    /// `done` gets the length in seconds. Nothing is saved unless it is a voice file.
    void Download(string fileId, string path, int timeoutMs, Action<VoiceCode, float> done);

    /// `started` runs when the file has begun to play, or cannot.
    void Play(string path, Action<VoiceCode> started);
    void StopPlaying();

    void SpeechToText(string fileId, int timeoutMs, Action<VoiceCode, string> done);

    void JoinRoom(string room, int timeoutMs, Action<VoiceCode> done);

    /// Closes microphone and speaker at once, and gives up a join that is under way.
    void QuitRoom(int timeoutMs, Action<VoiceCode> done);

    /// False when there is no microphone.
    bool OpenMicrophone();
    void OpenSpeaker();
}
