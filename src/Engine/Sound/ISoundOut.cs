namespace Engine;

/// <summary>The real or the silent audio output. Voice ids are above 0.</summary>
interface ISoundOut
{
    int Start(Sound sound, float volume, float pitch, bool loop);
    int Start(SoundStream stream);
    void Change(int voice, float volume, float pitch);

    /// <summary>Pauses or resumes a voice.</summary>
    void Hold(int voice, bool held);

    void Stop(int voice);

    /// <summary>Paused voices count as playing.</summary>
    bool Playing(int voice);

    /// <summary>Once a frame: refills the streamed voices.</summary>
    void Update();

    /// <summary>Frees the sound's buffers.</summary>
    void Free(Sound sound);

    void Close();
}
