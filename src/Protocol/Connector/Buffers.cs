/*
 * Stores bytes behind the typed reads and writes of `NetBuffer`, in three ways that differ in what
 * happens at the end of the array. The base class turns numbers and text into single `ReadByte`
 * and `WriteByte` calls, and the offsets here decide where those bytes lie. Writes to the two
 * growing buffers pass through `Reserve` first, which may replace the array, so an array or memory
 * obtained earlier can be stale after a write. The view has no `Reserve` of its own and stays on
 * the array it was given.
 */
namespace Willowgate.Protocol;

/// <summary>A linear buffer that grows in steps. Reading past the data gives 0.</summary>
public class LineBuffer(int capacity, int expandSize) : NetBuffer
{
    byte[] _buffer = new byte[capacity];
    int _readOffset, _writeOffset;

    public int ExpandSize { get; } = Math.Max(expandSize, 1);

    public override int BufferSize => _buffer.Length;
    public override int DataSize => _writeOffset - _readOffset;
    /// <summary>
    /// Space before the read offset is not counted, since reading does not make room here; `Clear`
    /// does.
    /// </summary>
    public override int FreeSize => BufferSize - _writeOffset;
    public override bool IsFull => FreeSize == 0;

    /// <summary>Nothing was written; bytes that were read still count.</summary>
    public override bool IsEmpty => _writeOffset == 0;

    public ReadOnlyMemory<byte> Unread => _buffer.AsMemory(_readOffset, DataSize);

    public byte[] GetBytes() => _buffer;
    public int GetReadOffset() => _readOffset;
    public int GetWriteOffset() => _writeOffset;
    public void add_read_offset(int count) => _readOffset += count;
    public void add_write_offset(int count) => _writeOffset += count;

    public override void Clear() => _readOffset = _writeOffset = 0;

    public override byte ReadByte() => DataSize > 0 ? _buffer[_readOffset++] : default;

    public override void WriteByte(byte value)
    {
        Reserve(1);
        _buffer[_writeOffset++] = value;
    }

    protected override void Reserve(int count)
    {
        // With 100 bytes free and a step of 256, a write of 400 misses 300 and adds 512.
        if (count > FreeSize)
            Array.Resize(ref _buffer, BufferSize + Growth(count - FreeSize, ExpandSize));
    }
}

/// <summary>A ring that grows in steps. It holds one byte less than its capacity. Reading past the data gives 0.</summary>
public sealed class RingBuffer(int capacity, int expandSize) : NetBuffer
{
    byte[] _buffer = new byte[Math.Max(capacity, 1)];
    int _readOffset, _writeOffset;

    public int ExpandSize { get; } = Math.Max(expandSize, 1);

    public override int BufferSize => _buffer.Length;
    /// <summary>
    /// With a capacity of 8, read offset 6 and write offset 2, this is 2 - 6 + 8 = 4 bytes, of
    /// which `LineDataSize` covers the 2 before the array's end.
    /// </summary>
    public override int DataSize => _writeOffset - _readOffset + (IsWrapped ? BufferSize : 0);
    public override int FreeSize => BufferSize - DataSize;
    public override int LineDataSize => (IsWrapped ? BufferSize : _writeOffset) - _readOffset;
    public override int LineFreeSize => (IsWrapped ? _readOffset : BufferSize) - _writeOffset;
    /// <summary>
    /// Equal offsets mean empty, so one byte has to stay free to tell a full ring from an empty
    /// one.
    /// </summary>
    public override bool IsFull => FreeSize == 1;
    public override bool IsEmpty => _readOffset == _writeOffset;

    bool IsWrapped => _writeOffset < _readOffset;

    public void add_read_offset(int count) => _readOffset = (_readOffset + count) % BufferSize;
    public void add_write_offset(int count) => _writeOffset = (_writeOffset + count) % BufferSize;

    public override void Clear() => _readOffset = _writeOffset = 0;

    public override byte ReadByte()
    {
        if (IsEmpty)
            return 0;
        byte value = _buffer[_readOffset];
        add_read_offset(1);
        return value;
    }

    public override void WriteByte(byte value)
    {
        Reserve(1);
        _buffer[_writeOffset] = value;
        add_write_offset(1);
    }

    protected override void Reserve(int count)
    {
        // Strictly less, to keep that spare byte; the `+ 1` below asks for it too.
        if (count < FreeSize)
            return;
        // Taken before the copy, because reading the old array empties the ring and would leave a
        // count of 0.
        int held = DataSize;
        byte[] larger = new byte[BufferSize + Growth(count + 1 - FreeSize, ExpandSize)];
        ReadByteArray(larger.AsSpan(0, held));
        _buffer = larger;
        (_readOffset, _writeOffset) = (0, held);
    }
}

/// <summary>A view that reads or patches a given array in place. It never grows.</summary>
public sealed class BufferHandler(byte[] bytes, int size, int dataSize) : NetBuffer
{
    /// <summary>
    /// `Packet` starts at 0 to patch its header and at the header's length to read it.
    /// </summary>
    int _readOffset, _writeOffset = dataSize;

    public override int BufferSize => size;
    public override int DataSize => _writeOffset - _readOffset;
    public override int FreeSize => size - _writeOffset;
    public override bool IsFull => _writeOffset == size;
    public override bool IsEmpty => _writeOffset == 0;

    public byte[] GetByteArray() => bytes;
    public int GetReadOffset() => _readOffset;
    public int GetWriteOffset() => _writeOffset;

    /// <summary>Over `DataSize` bytes from the start of the array.</summary>
    public int CalculateSum() => Packet.Checksum(bytes.AsSpan(0, Math.Max(DataSize, 0)));

    public override void Clear() => _readOffset = _writeOffset = 0;
    public override byte ReadByte() => bytes[_readOffset++];
    public override void WriteByte(byte value) => bytes[_writeOffset++] = value;
}
