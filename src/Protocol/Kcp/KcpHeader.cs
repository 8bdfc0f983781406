using static System.Buffers.Binary.BinaryPrimitives;

namespace Willowgate.Protocol;

enum KcpCommand : byte { Data = 81, Acknowledge = 82, AskWindow = 83, TellWindow = 84 }

/// <summary>The 24 bytes before each segment, little-endian. A datagram holds one or more segments.</summary>
readonly record struct KcpHeader(uint Conversation, KcpCommand Command)
{
    public const int Size = 24;

    /// <summary>How many more segments the same message has after this one.</summary>
    public byte Fragment { get; init; }

    /// <summary>How many more segments the sender can receive.</summary>
    public ushort Window { get; init; }

    /// <summary>When the data was sent; an acknowledgement echoes it.</summary>
    public uint Timestamp { get; init; }
    public uint Number { get; init; }

    /// <summary>The sender has received every segment before this one.</summary>
    public uint NextExpected { get; init; }
    public uint Length { get; init; }

    public static KcpHeader Read(ReadOnlySpan<byte> from) => new(ReadUInt32LittleEndian(from), (KcpCommand)from[4])
    {
        Fragment = from[5],
        Window = ReadUInt16LittleEndian(from[6..]),
        Timestamp = ReadUInt32LittleEndian(from[8..]),
        Number = ReadUInt32LittleEndian(from[12..]),
        NextExpected = ReadUInt32LittleEndian(from[16..]),
        Length = ReadUInt32LittleEndian(from[20..]),
    };

    public void Write(Span<byte> to)
    {
        WriteUInt32LittleEndian(to, Conversation);
        to[4] = (byte)Command;
        to[5] = Fragment;
        WriteUInt16LittleEndian(to[6..], Window);
        WriteUInt32LittleEndian(to[8..], Timestamp);
        WriteUInt32LittleEndian(to[12..], Number);
        WriteUInt32LittleEndian(to[16..], NextExpected);
        WriteUInt32LittleEndian(to[20..], Length);
    }
}
