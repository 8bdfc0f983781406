using System.Buffers.Binary;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Engine;

/// <summary>An audio clip: a WAV, OGG, MP3 or QOA file, recognised by its content.</summary>
public sealed unsafe class Sound : Asset
{
    const int LongFile = 1 << 20;

    static Sound() => Raylib.SetTraceLogLevel(TraceLogLevel.None);

    Sound(byte[] bytes, string ending, float length) => (Bytes, Extension, Length) = (bytes, ending, length);

    ~Sound() => Free();

    /// <summary>Seconds at pitch 1.</summary>
    public float Length { get; }

    /// <summary>It can be played.</summary>
    public bool Ready => IsAlive;

    /// <summary>The file, which never moves in memory: the device reads it while it plays.</summary>
    internal byte[] Bytes { get; }

    /// <summary>".wav" and so on.</summary>
    internal string Extension { get; }

    /// <summary>Too long to be kept decoded, so it is streamed.</summary>
    internal bool IsLong => Bytes.Length > LongFile;

    /// <summary>null when it is broken or of another kind. Any thread may call.</summary>
    public static Sound? FromBytes(byte[] bytes)
    {
        string ending = bytes switch
        {
            [(byte)'R', (byte)'I', (byte)'F', (byte)'F', ..] => ".wav",
            [(byte)'O', (byte)'g', (byte)'g', (byte)'S', ..] => ".ogg",
            [(byte)'q', (byte)'o', (byte)'a', (byte)'f', ..] => ".qoa",
            [(byte)'I', (byte)'D', (byte)'3', ..] or [0xFF, >= 0xE0, ..] => ".mp3",
            _ => "",
        };
        if (ending == "")
            return null;
        byte[] kept = GC.AllocateUninitializedArray<byte>(bytes.Length, pinned: true);
        bytes.CopyTo(kept, 0);
        var wave = Unpack(kept, ending);
        if (!Raylib.IsWaveValid(wave))
            return null;
        float length = (float)wave.SampleCount / wave.SampleRate;
        Raylib.UnloadWave(wave);
        return new(kept, ending, length);
    }

    /// <summary>Creates a sound from samples of -1 to 1 at that sample rate.</summary>
    public static Sound FromSamples(ReadOnlySpan<float> samples, int rate)
    {
        short[] rounded = new short[samples.Length];
        for (int i = 0; i < samples.Length; i++)
            rounded[i] = (short)(Math.Clamp(samples[i], -1, 1) * short.MaxValue);
        return FromBytes(WaveFile(rounded, rate, channels: 1)) ?? throw new ArgumentException("A sound needs samples and a rate.");
    }

    /// <summary>The file to stream, pinned. A QOA file is unpacked: the packaged library plays noise
    /// when it streams one from memory.</summary>
    internal (byte[] Bytes, string Extension) ForStreaming()
    {
        if (Extension != ".qoa")
            return (Bytes, Extension);
        var wave = Unpack(Bytes, Extension);
        byte[] file = WaveFile(new(wave.Data, (int)(wave.SampleCount * wave.Channels)), (int)wave.SampleRate, (int)wave.Channels);
        Raylib.UnloadWave(wave);
        return (file, ".wav");
    }

    static byte[] WaveFile(ReadOnlySpan<short> samples, int rate, int channels)
    {
        const int Head = 44;
        byte[] file = GC.AllocateUninitializedArray<byte>(Head + samples.Length * 2, pinned: true);
        "RIFF....WAVEfmt "u8.CopyTo(file);
        "data"u8.CopyTo(file.AsSpan(36));
        void Put(int at, int value) => BinaryPrimitives.WriteInt32LittleEndian(file.AsSpan(at), value);
        Put(4, file.Length - 8);
        Put(16, 16);                                // length of this block
        Put(20, 1 | channels << 16);                // integer PCM
        Put(24, rate);
        Put(28, rate * channels * 2);               // bytes per second
        Put(32, channels * 2 | 16 << 16);           // bytes and bits per sample
        Put(40, samples.Length * 2);
        MemoryMarshal.AsBytes(samples).CopyTo(file.AsSpan(Head));
        return file;
    }

    /// <summary>Decodes to mono samples of -1 to 1 at that sample rate.</summary>
    public float[] ToSamples(int rate)
    {
        var wave = Unpack(Bytes, Extension);
        Raylib.WaveFormat(&wave, rate, sampleSize: 32, channels: 1);
        float[] samples = new ReadOnlySpan<float>(wave.Data, (int)wave.SampleCount).ToArray();
        Raylib.UnloadWave(wave);
        return samples;
    }

    internal static Wave Unpack(byte[] bytes, string ending)
    {
        byte* name = stackalloc byte[5];
        for (int i = 0; i < 4; i++)
            name[i] = (byte)ending[i];
        name[4] = 0;
        return Raylib.LoadWaveFromMemory((sbyte*)name, (byte*)Marshal.UnsafeAddrOfPinnedArrayElement(bytes, 0), bytes.Length);
    }

    private protected override void Free() => Audio.Forget(this);
}
