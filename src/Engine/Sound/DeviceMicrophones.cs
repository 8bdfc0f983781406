using System.Runtime.InteropServices;
using System.Runtime.Versioning;
using NAudio;
using NAudio.Wave;

namespace Engine;

/// <summary>Records from the default source of Linux's sound server, on a thread of its own.</summary>
sealed unsafe partial class PulseMicrophone : Microphone
{
    const string Library = "libpulse-simple.so.0";
    const int Recording = 2, Signed16LittleEndian = 3, BlockSamples = Rate / 50;
    const uint ServerDefault = uint.MaxValue;

    volatile bool _isClosed;

    record struct SampleFormat(int Format, uint Rate, byte Channels);

    record struct BufferSizes(uint Most, uint Target, uint Prebuffered, uint LeastRequest, uint Fragment);

    public static Microphone? TryOpen()
    {
        if (!NativeLibrary.TryLoad(Library, out _))
            return null;
        var format = new SampleFormat(Signed16LittleEndian, Rate, 1);

        // The server's own fragments are two seconds long.
        var sizes = new BufferSizes(ServerDefault, ServerDefault, ServerDefault, ServerDefault, BlockSamples * sizeof(short));
        nint stream = pa_simple_new(null, App.Options.Title, Recording, null, "voice", &format, 0, &sizes, out int error);
        if (stream == 0)
        {
            Log.Warn($"The microphone cannot be opened: error {error} of the sound server");
            return null;
        }
        var microphone = new PulseMicrophone();
        new Thread(() => microphone.Run(stream)) { IsBackground = true, Name = "microphone" }.Start();
        return microphone;
    }

    private protected override void Close() => _isClosed = true;

    void Run(nint stream)
    {
        short* block = stackalloc short[BlockSamples];
        while (!_isClosed && pa_simple_read(stream, block, BlockSamples * sizeof(short), out _) == 0)
            Record(new(block, BlockSamples));
        pa_simple_free(stream);
    }

    [LibraryImport(Library, StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint pa_simple_new(string? server, string name, int direction, string? device, string streamName,
        SampleFormat* format, nint channelMap, BufferSizes* sizes, out int error);

    [LibraryImport(Library)]
    private static partial int pa_simple_read(nint stream, void* data, nuint bytes, out int error);

    [LibraryImport(Library)]
    private static partial void pa_simple_free(nint stream);
}

/// <summary>Records from the default device of Windows.</summary>
[SupportedOSPlatform("windows")]
sealed class WindowsMicrophone : Microphone
{
    const int DefaultDevice = -1;

    readonly WaveIn _device = new() { DeviceNumber = DefaultDevice, WaveFormat = new(Rate, 16, 1), BufferMilliseconds = 40 };

    public static Microphone? TryOpen()
    {
        var microphone = new WindowsMicrophone();
        microphone._device.DataAvailable += (_, block) =>
            microphone.Record(MemoryMarshal.Cast<byte, short>(block.Buffer.AsSpan(0, block.BytesRecorded)));
        try
        {
            microphone._device.StartRecording();
            return microphone;
        }
        // There is no device, or the privacy settings forbid its use.
        catch (MmException e)
        {
            Log.Warn($"The microphone cannot be opened: {e.Result}");
            microphone.Dispose();
            return null;
        }
    }

    private protected override void Close() => _device.Dispose();
}
