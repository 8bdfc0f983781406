namespace Engine;

/// The real or the silent audio output. Voice ids are above 0.
interface ISoundOut
{
    int Start(Sound sound, float volume, float pitch, bool loop);
    int Start(SoundStream stream);
    void Change(int voice, float volume, float pitch);

    /// Pauses or resumes a voice.
    void Hold(int voice, bool held);

    void Stop(int voice);

    /// Paused voices count as playing.
    bool Playing(int voice);

    /// Once a frame: refills the streamed voices.
    void Update();

    /// Frees the sound's buffers.
    void Free(Sound sound);

    void Close();
}
