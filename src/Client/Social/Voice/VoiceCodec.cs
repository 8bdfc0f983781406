using System.Buffers.Binary;
using Concentus;
using Concentus.Enums;

namespace Willowgate;

/// <summary>Speech as Opus packets of 20 ms. A voice file is its packets, each behind its length in two bytes.</summary>
public static class VoiceCodec
{
    public const int Rate = Microphone.Rate, PacketSamples = Rate / 50, LargestPacket = 400;
    public const int LargestFile = 64 << 10, LongestSeconds = 60;

    const int BitRate = 16_000;

    /// <summary>What other players send is decoded by managed code only.</summary>
    static VoiceCodec() => OpusCodecFactory.AttemptToUseNativeLibrary = false;

    public static IOpusDecoder NewDecoder() => OpusCodecFactory.CreateDecoder(Rate, 1);

    public static IOpusEncoder NewEncoder()
    {
        var encoder = OpusCodecFactory.CreateEncoder(Rate, 1, OpusApplication.OPUS_APPLICATION_VOIP);
        encoder.Bitrate = BitRate;
        return encoder;
    }

    public static byte[] EncodePacket(IOpusEncoder encoder, ReadOnlySpan<short> samples)
    {
        Span<byte> packet = stackalloc byte[LargestPacket];
        return packet[..encoder.Encode(samples, PacketSamples, packet, packet.Length)].ToArray();
    }

    /// <summary>False for anything but a packet of 20 ms.</summary>
    public static bool TryDecodePacket(IOpusDecoder decoder, ReadOnlySpan<byte> packet, Span<float> samples)
    {
        try
        {
            return packet.Length is > 0 and <= LargestPacket && decoder.Decode(packet, samples, PacketSamples) == PacketSamples;
        }
        // The decoder answers damaged packets with any of these.
        catch (Exception e) when (e is OpusException or ArgumentException or IndexOutOfRangeException)
        {
            return false;
        }
    }

    /// <summary>A last piece shorter than a packet is left out.</summary>
    public static byte[] Encode(ReadOnlySpan<short> samples)
    {
        using var encoder = NewEncoder();
        var file = new List<byte>();
        for (; samples.Length >= PacketSamples; samples = samples[PacketSamples..])
        {
            byte[] packet = EncodePacket(encoder, samples[..PacketSamples]);
            file.AddRange([(byte)packet.Length, (byte)(packet.Length >> 8), .. packet]);
        }
        return [.. file];
    }

    /// <summary>Null for a file that is empty, damaged, too large or too long.</summary>
    public static float[]? Decode(ReadOnlySpan<byte> file)
    {
        if (file.Length is 0 or > LargestFile)
            return null;
        using var decoder = NewDecoder();
        var samples = new List<float>();
        Span<float> block = stackalloc float[PacketSamples];
        while (!file.IsEmpty)
        {
            if (!BinaryPrimitives.TryReadUInt16LittleEndian(file, out ushort length) || length > file.Length - sizeof(ushort)
                || samples.Count >= LongestSeconds * Rate || !TryDecodePacket(decoder, file.Slice(sizeof(ushort), length), block))
                return null;
            samples.AddRange(block);
            file = file[(sizeof(ushort) + length)..];
        }
        return [.. samples];
    }
}
