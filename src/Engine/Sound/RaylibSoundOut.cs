using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Engine;

/// <summary>Plays through the sound device. Short sounds are decoded into memory; long and looping ones are streamed.</summary>
sealed unsafe class RaylibSoundOut : ISoundOut
{
    /// <summary>Half a second ahead, so that music plays on while the game loads.</summary>
    const int MusicBuffer = 12_000;

    struct Voice
    {
        /// <summary>Keeps it from being collected while it plays.</summary>
        public Sound Sound;

        /// <summary>What the device streams from.</summary>
        public byte[] File;
        public Raylib_cs.Sound Short;
        public Music Long;
        public bool IsLong, Held;
    }

    readonly Dictionary<int, Voice> _voices = [];
    readonly Dictionary<int, Raylib_cs.Sound> _unpacked = [];
    readonly Dictionary<int, (SoundStream Source, AudioStream Device)> _streams = [];
    int _last;

    /// <summary>The device, or silence where there is none.</summary>
    public static ISoundOut Open()
    {
        if (!MayHaveDevice)
            return Silence();
        Raylib.SetTraceLogLevel(TraceLogLevel.None);
        Raylib.SetAudioStreamBufferSizeDefault(MusicBuffer);
        if (!Raylib.IsAudioDeviceReady())
            Raylib.InitAudioDevice();
        return Raylib.IsAudioDeviceReady() ? new RaylibSoundOut() : Silence();
    }

    static SilentSoundOut Silence()
    {
        Log.Info("There is no sound device; the game goes on silently");
        return new();
    }

    /// <summary>Without a sound card or server, Linux's sound library floods the console with errors.</summary>
    static bool MayHaveDevice => !OperatingSystem.IsLinux() || Directory.Exists("/dev/snd")
        || Environment.GetEnvironmentVariable("PULSE_SERVER") is { Length: > 0 }
        || File.Exists(Path.Join(Environment.GetEnvironmentVariable("XDG_RUNTIME_DIR"), "pulse/native"));

    public int Start(Sound sound, float volume, float pitch, bool loop)
    {
        var voice = new Voice { Sound = sound, IsLong = loop || sound.IsLong };
        if (voice.IsLong)
        {
            (voice.File, string extension) = sound.ForStreaming();
            voice.Long = Raylib.LoadMusicStreamFromMemory(extension, voice.File);
            voice.Long.Looping = loop;
            Raylib.PlayMusicStream(voice.Long);
        }
        else
        {
            if (!_unpacked.TryGetValue(sound.Id, out var unpacked))
            {
                var wave = Sound.Unpack(sound.Bytes, sound.Extension);
                _unpacked[sound.Id] = unpacked = Raylib.LoadSoundFromWave(wave);
                Raylib.UnloadWave(wave);
            }
            voice.Short = Raylib.LoadSoundAlias(unpacked);
            Raylib.PlaySound(voice.Short);
        }
        _voices[++_last] = voice;
        Change(_last, volume, pitch);
        return _last;
    }

    public int Start(SoundStream stream)
    {
        Raylib.SetAudioStreamBufferSizeDefault(stream.BlockLength);
        var device = Raylib.LoadAudioStream((uint)stream.Rate, sampleSize: 32, channels: 1);
        Raylib.SetAudioStreamBufferSizeDefault(MusicBuffer);
        Raylib.PlayAudioStream(device);
        _streams[++_last] = (stream, device);
        return _last;
    }

    public void Change(int voice, float volume, float pitch)
    {
        if (!_voices.TryGetValue(voice, out var known))
            return;
        var stream = known.IsLong ? known.Long.Stream : known.Short.Stream;
        Raylib.SetAudioStreamVolume(stream, volume);
        Raylib.SetAudioStreamPitch(stream, pitch);
    }

    public void Hold(int voice, bool held)
    {
        ref var known = ref CollectionsMarshal.GetValueRefOrNullRef(_voices, voice);
        if (Unsafe.IsNullRef(ref known))
            return;
        known.Held = held;
        var stream = known.IsLong ? known.Long.Stream : known.Short.Stream;
        if (held)
            Raylib.PauseAudioStream(stream);
        else
            Raylib.ResumeAudioStream(stream);
    }

    public void Stop(int voice)
    {
        if (_streams.Remove(voice, out var stream))
            Raylib.UnloadAudioStream(stream.Device);
        if (!_voices.Remove(voice, out var known))
            return;
        if (known.IsLong)
            Raylib.UnloadMusicStream(known.Long);
        else
        {
            Raylib.StopSound(known.Short);
            Raylib.UnloadSoundAlias(known.Short);
        }
    }

    public bool Playing(int voice) => _voices.TryGetValue(voice, out var known)
        && (known.Held || (known.IsLong ? Raylib.IsMusicStreamPlaying(known.Long) : Raylib.IsSoundPlaying(known.Short)));

    public void Update()
    {
        foreach (var voice in _voices.Values)
            if (voice.IsLong)
                Raylib.UpdateMusicStream(voice.Long);
        foreach (var (source, device) in _streams.Values)
        {
            Raylib.SetAudioStreamVolume(device, Audio.Volume);
            while (Raylib.IsAudioStreamProcessed(device))
                fixed (float* block = source.NextBlock())
                    Raylib.UpdateAudioStream(device, block, source.BlockLength);
        }
    }

    public void Free(Sound sound)
    {
        foreach (var (number, voice) in _voices)
            if (voice.Sound == sound)
                Stop(number);
        if (_unpacked.Remove(sound.Id, out var unpacked))
            Raylib.UnloadSound(unpacked);
    }

    public void Close()
    {
        foreach (int voice in _voices.Keys.Concat(_streams.Keys).ToArray())
            Stop(voice);
        foreach (var unpacked in _unpacked.Values)
            Raylib.UnloadSound(unpacked);
        _unpacked.Clear();
        // The device stays open until the process ends: once the sound server has gone, closing it never returns.
    }
}
