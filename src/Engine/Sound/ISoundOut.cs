namespace Engine;

/// Plays sounds, or pretends to. Numbers of voices are above 0.
interface ISoundOut
{
    int Start(Sound sound, float volume, float pitch, bool loop);
    void Change(int voice, float volume, float pitch);

    /// Holds a voice where it is, or lets it go on.
    void Hold(int voice, bool held);

    void Stop(int voice);

    /// Held ones play as well, until they are stopped.
    bool Playing(int voice);

    /// Once a frame: what plays from a long file gets its next piece.
    void Update();

    /// Nobody needs the sound any more.
    void Free(Sound sound);

    void Close();
}
