namespace Engine;

/// <summary>Fills a block with the next samples, from -1 to 1. It is called on the main thread.</summary>
public delegate void SampleSource(Span<float> block);

/// <summary>Plays samples that are generated while it plays, such as live speech, until it is disposed.</summary>
public sealed class SoundStream : IDisposable
{
    /// <summary>The device holds two blocks, which is all the delay that the stream adds.</summary>
    const double BlockSeconds = 0.08;

    readonly SampleSource _source;
    readonly float[] _block;
    readonly int _voice;

    public SoundStream(int rate, SampleSource source)
    {
        Rate = rate;
        _source = source;
        _block = new float[(int)(rate * BlockSeconds)];
        _voice = Platform.Sound.Start(this);
    }

    /// <summary>Receives every block that any stream plays; for tests.</summary>
    public static SampleSource? Monitor { get; set; }

    internal int Rate { get; }
    internal int BlockLength => _block.Length;

    public void Dispose() => Platform.Sound.Stop(_voice);

    internal ReadOnlySpan<float> NextBlock()
    {
        Array.Clear(_block);
        _source(_block);
        Monitor?.Invoke(_block);
        return _block;
    }
}
