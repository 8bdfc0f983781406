using System.Text;

namespace Willowgate.Tables;

/// <summary>The checksum that turns strings into keys: asset paths, function names.</summary>
public static class Crc32
{
    /// <summary>The usual CRC-32 of the text's UTF-8 bytes; 0 for an empty text.</summary>
    public static uint GetCrc32(string text)
    {
        const int small = 256;
        int most = Encoding.UTF8.GetMaxByteCount(text.Length);
        Span<byte> bytes = most <= small ? stackalloc byte[small] : new byte[most];
        return System.IO.Hashing.Crc32.HashToUInt32(bytes[..Encoding.UTF8.GetBytes(text, bytes)]);
    }
}
