using System.Text;

namespace Willowgate.Tables;

/// The checksum by which texts serve as keys: asset paths, names of functions.
public static class Crc32
{
    static readonly uint[] s_byByte = [.. Enumerable.Range(0, 256).Select(value => ShiftOut((uint)value))];

    /// The usual CRC-32 of the text's UTF-8 bytes; 0 for an empty text.
    public static uint GetCrc32(string text)
    {
        const int small = 256;
        int most = Encoding.UTF8.GetMaxByteCount(text.Length);
        Span<byte> bytes = most <= small ? stackalloc byte[small] : new byte[most];
        uint sum = uint.MaxValue;
        foreach (byte value in bytes[..Encoding.UTF8.GetBytes(text, bytes)])
            sum = sum >> 8 ^ s_byByte[(byte)sum ^ value];
        return ~sum;
    }

    static uint ShiftOut(uint value)
    {
        for (int bit = 0; bit < 8; bit++)
            value = value >> 1 ^ ((value & 1) == 0 ? 0 : 0xEDB88320);
        return value;
    }
}
