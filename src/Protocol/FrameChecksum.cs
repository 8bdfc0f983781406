/*
 * Computes the checksum bit by bit without a table: each byte enters at the register's top, and a
 * set top bit folds in the polynomial.
 */
namespace Willowgate.Protocol;

/// <summary>CRC-32/MPEG-2. Frames do not carry it.</summary>
public static class FrameChecksum
{
    const uint Polynomial = 0x04C11DB7;

    public static uint Crc32(ReadOnlySpan<byte> bytes)
    {
        uint crc = uint.MaxValue;
        foreach (byte next in bytes)
        {
            crc ^= (uint)next << 24;
            for (int bit = 0; bit < 8; bit++)
                crc = crc >> 31 == 0 ? crc << 1 : crc << 1 ^ Polynomial;
        }
        return crc;
    }
}
