namespace Engine;

/// <summary>A recording device: one channel, `Rate` samples a second. It records from `Open` until it is disposed.</summary>
public abstract class Microphone : IDisposable
{
    public const int Rate = 16_000;

    /// <summary>The buffer's capacity in samples; unread samples beyond it are lost.</summary>
    const int MaxBuffered = 2 * Rate;

    readonly Queue<short> _buffered = new();

    /// <summary>A looping sound that replaces the device's input.</summary>
    public static Sound? Substitute { get; set; }

    /// <summary>Null where there is none, or where it may not be used.</summary>
    public static Microphone? Open()
    {
        if (Substitute is { } sound)
            return new SoundMicrophone(sound);
        if (App.Options.Headless)
            return null;
        return OperatingSystem.IsLinux() ? PulseMicrophone.TryOpen() : OperatingSystem.IsWindows() ? WindowsMicrophone.TryOpen() : null;
    }

    /// <summary>Appends what was recorded since the last call.</summary>
    public virtual void Read(List<short> into)
    {
        lock (_buffered)
            while (_buffered.TryDequeue(out short sample))
                into.Add(sample);
    }

    public void Dispose()
    {
        Close();
        GC.SuppressFinalize(this);
    }

    private protected virtual void Close() { }

    /// <summary>Called on the device's thread.</summary>
    private protected void Record(ReadOnlySpan<short> samples)
    {
        lock (_buffered)
            foreach (short sample in samples[..Math.Min(samples.Length, MaxBuffered - _buffered.Count)])
                _buffered.Enqueue(sample);
    }
}

/// <summary>Plays a sound into the microphone, by the engine's clock.</summary>
sealed class SoundMicrophone(Sound sound) : Microphone
{
    readonly float[] _samples = sound.ToSamples(Rate);
    readonly double _openedAt = Clock.Real;
    long _read;

    public override void Read(List<short> into)
    {
        for (long due = (long)((Clock.Real - _openedAt) * Rate); _read < due; _read++)
            into.Add((short)(_samples[_read % _samples.Length] * short.MaxValue));
    }
}
