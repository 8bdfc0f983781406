using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>The silent output: nothing is heard, but voices last as long as they would on a device.</summary>
sealed class SilentSoundOut : ISoundOut
{
    struct Voice
    {
        public Sound Sound;
        public double Left, Since;
        public float Pitch;
        public bool Loop, Held;
    }

    readonly Dictionary<int, Voice> _voices = [];

    /// <summary>Each stream with the time at which it needs its next block.</summary>
    readonly Dictionary<int, (SoundStream Stream, double Due)> _streams = [];
    int _last;

    public int Start(SoundStream stream)
    {
        _streams[++_last] = (stream, Clock.Real);
        return _last;
    }

    public int Start(Sound sound, float volume, float pitch, bool loop)
    {
        _voices[++_last] = new() { Sound = sound, Loop = loop, Left = sound.Length, Since = Clock.Real, Pitch = pitch };
        return _last;
    }

    public void Change(int voice, float volume, float pitch)
    {
        ref var known = ref Find(voice);
        if (Unsafe.IsNullRef(ref known))
            return;
        Count(ref known);
        known.Pitch = pitch;
    }

    public void Hold(int voice, bool held)
    {
        ref var known = ref Find(voice);
        if (Unsafe.IsNullRef(ref known))
            return;
        Count(ref known);
        known.Held = held;
    }

    public void Stop(int voice)
    {
        _voices.Remove(voice);
        _streams.Remove(voice);
    }

    public bool Playing(int voice)
    {
        ref var known = ref Find(voice);
        if (Unsafe.IsNullRef(ref known))
            return false;
        Count(ref known);
        return known.Loop || known.Left > 0;
    }

    public void Update()
    {
        foreach (int voice in _streams.Keys)
        {
            ref var playing = ref CollectionsMarshal.GetValueRefOrNullRef(_streams, voice);
            while (playing.Due <= Clock.Real)
                playing.Due += (double)playing.Stream.NextBlock().Length / playing.Stream.Rate;
        }
    }

    public void Free(Sound sound)
    {
        foreach (var (number, voice) in _voices)
            if (voice.Sound == sound)
                _voices.Remove(number);
    }

    public void Close() => _voices.Clear();

    ref Voice Find(int voice) => ref CollectionsMarshal.GetValueRefOrNullRef(_voices, voice);

    /// <summary>Subtracts the time played at the old pitch.</summary>
    static void Count(ref Voice voice)
    {
        double now = Clock.Real;
        if (!voice.Held)
            voice.Left -= (now - voice.Since) * voice.Pitch;
        voice.Since = now;
    }
}
