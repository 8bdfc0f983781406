namespace Engine;

/// No sound device: nothing is heard, but everything lasts as long as if it were.
sealed class SilentSoundOut : ISoundOut
{
    sealed record Voice(Sound Sound, bool Loop)
    {
        public double Left, Since;
        public float Pitch;
        public bool Held;
    }

    readonly Dictionary<int, Voice> _voices = [];
    int _last;

    public int Start(Sound sound, float volume, float pitch, bool loop)
    {
        _voices[++_last] = new(sound, loop) { Left = sound.Length, Since = Clock.Real, Pitch = pitch };
        return _last;
    }

    public void Change(int voice, float volume, float pitch)
    {
        if (!_voices.TryGetValue(voice, out var known))
            return;
        Count(known);
        known.Pitch = pitch;
    }

    public void Hold(int voice, bool held)
    {
        if (!_voices.TryGetValue(voice, out var known))
            return;
        Count(known);
        known.Held = held;
    }

    public void Stop(int voice) => _voices.Remove(voice);

    public bool Playing(int voice)
    {
        if (!_voices.TryGetValue(voice, out var known))
            return false;
        Count(known);
        return known.Loop || known.Left > 0;
    }

    public void Update() { }

    public void Free(Sound sound)
    {
        foreach (var (number, voice) in _voices)
            if (voice.Sound == sound)
                _voices.Remove(number);
    }

    public void Close() => _voices.Clear();

    /// Takes off what has passed at the old pitch.
    static void Count(Voice voice)
    {
        double now = Clock.Real;
        if (!voice.Held)
            voice.Left -= (now - voice.Since) * voice.Pitch;
        voice.Since = now;
    }
}
