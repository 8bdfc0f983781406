using System.Buffers.Binary;
using System.Runtime.InteropServices;
using System.Text;

namespace Willowgate.Protocol;

/// <summary>The gateway's own records: little-endian numbers, strings as a 16-bit length and UTF-8.
/// Reading past the end gives zeros.</summary>
public sealed class MMO_MemoryStream : MemoryStream
{
    public MMO_MemoryStream() { }

    public MMO_MemoryStream(byte[] bytes) : base(bytes) { }

    public short ReadShort() => BinaryPrimitives.ReadInt16LittleEndian(Take(stackalloc byte[2]));
    public ushort ReadUShort() => BinaryPrimitives.ReadUInt16LittleEndian(Take(stackalloc byte[2]));
    public int ReadInt() => BinaryPrimitives.ReadInt32LittleEndian(Take(stackalloc byte[4]));
    public uint ReadUInt() => BinaryPrimitives.ReadUInt32LittleEndian(Take(stackalloc byte[4]));
    public long ReadLong() => BinaryPrimitives.ReadInt64LittleEndian(Take(stackalloc byte[8]));
    public ulong ReadULong() => BinaryPrimitives.ReadUInt64LittleEndian(Take(stackalloc byte[8]));
    public float ReadFloat() => BinaryPrimitives.ReadSingleLittleEndian(Take(stackalloc byte[4]));
    public double ReadDouble() => BinaryPrimitives.ReadDoubleLittleEndian(Take(stackalloc byte[8]));
    public bool ReadBool() => ReadByte() == 1;
    public string ReadUTF8String() => Encoding.UTF8.GetString(Take(new byte[ReadUShort()]));

    public void WriteShort(short value) => Put(stackalloc byte[2], value, BinaryPrimitives.WriteInt16LittleEndian);
    public void WriteUShort(ushort value) => Put(stackalloc byte[2], value, BinaryPrimitives.WriteUInt16LittleEndian);
    public void WriteInt(int value) => Put(stackalloc byte[4], value, BinaryPrimitives.WriteInt32LittleEndian);
    public void WriteUInt(uint value) => Put(stackalloc byte[4], value, BinaryPrimitives.WriteUInt32LittleEndian);
    public void WriteLong(long value) => Put(stackalloc byte[8], value, BinaryPrimitives.WriteInt64LittleEndian);
    public void WriteULong(ulong value) => Put(stackalloc byte[8], value, BinaryPrimitives.WriteUInt64LittleEndian);
    public void WriteFloat(float value) => Put(stackalloc byte[4], value, BinaryPrimitives.WriteSingleLittleEndian);
    public void WriteDouble(double value) => Put(stackalloc byte[8], value, BinaryPrimitives.WriteDoubleLittleEndian);
    public void WriteBool(bool value) => WriteByte(value ? (byte)1 : (byte)0);

    public void WriteUTF8String(string? text)
    {
        var bytes = Encoding.UTF8.GetBytes(text ?? "");
        if (bytes.Length > ushort.MaxValue)
            throw new ArgumentException("字符串超出范围");
        WriteUShort((ushort)bytes.Length);
        Write(bytes);
    }

    /// <summary>A 16-bit length, then the record in its memory layout.</summary>
    public void WriteObject<T>(T record) where T : unmanaged
    {
        var bytes = MemoryMarshal.AsBytes(new ReadOnlySpan<T>(in record));
        WriteUShort(checked((ushort)bytes.Length));
        Write(bytes);
    }

    Span<byte> Take(Span<byte> to)
    {
        to.Clear();
        ReadAtLeast(to, to.Length, throwOnEndOfStream: false);
        return to;
    }

    void Put<T>(Span<byte> room, T value, Action<Span<byte>, T> write)
    {
        write(room, value);
        Write(room);
    }
}
