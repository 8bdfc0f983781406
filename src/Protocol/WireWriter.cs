using System.Buffers;
using System.Buffers.Binary;
using System.Numerics;
using System.Runtime.InteropServices;
using System.Text;

namespace Willowgate.Protocol;

/// <summary>Writes tagged fields into a pooled array that grows. A key is tag × 8 + wire type.</summary>
public ref struct WireWriter(int capacity)
{
    byte[] _buffer = ArrayPool<byte>.Shared.Rent(capacity);
    int _at;

    public WireWriter() : this(256) { }

    public readonly int Length => _at;
    public readonly Span<byte> Written => _buffer.AsSpan(0, _at);

    /// <summary>Hands the pooled array to a caller that returns it later. The writer cannot be used afterwards.</summary>
    public byte[] Detach()
    {
        var buffer = _buffer;
        _buffer = [];
        return buffer;
    }

    public void Dispose()
    {
        if (_buffer.Length > 0)
            ArrayPool<byte>.Shared.Return(Detach());
    }

    /// <summary>Reserves space to be filled in later.</summary>
    public Span<byte> Reserve(int count)
    {
        var room = EnsureSpace(count)[..count];
        _at += count;
        return room;
    }

    public void Write(uint key, int value) => Write(key, (long)value);

    public void Write(uint key, long value)
    {
        var room = EnsureSpace(20);
        var at = Number(room, key);
        _at += at + Number(room[at..], (ulong)value);
    }

    public void Write(uint key, double value)
    {
        var room = EnsureSpace(18);
        var at = Number(room, key);
        BinaryPrimitives.WriteDoubleLittleEndian(room[at..], value);
        _at += at + 8;
    }

    public void WriteFloat(uint key, float value)
    {
        var room = EnsureSpace(14);
        var at = Number(room, key);
        BinaryPrimitives.WriteSingleLittleEndian(room[at..], value);
        _at += at + 4;
    }

    public void Write(uint key, string? value)
    {
        if (value == null)
            return;
        var most = Encoding.UTF8.GetMaxByteCount(value.Length);
        var room = EnsureSpace(20 + most);
        var at = Number(room, key);
        // The length takes one byte as long as even the longest encoding stays below 128.
        var length = most < 128 ? 0 : Encoding.UTF8.GetByteCount(value);
        var start = at + SizeOf((uint)length);
        length = Encoding.UTF8.GetBytes(value, room[start..]);
        Number(room[at..], (uint)length);
        _at += start + length;
    }

    public void Write(uint key, IRecord? value)
    {
        if (value == null)
            return;
        _at += Number(EnsureSpace(11), key);
        var start = ++_at;
        value.WriteTo(ref this);
        var length = (uint)(_at - start);
        // Most records are short. A longer one is shifted to make room for its length prefix.
        var more = SizeOf(length) - 1;
        if (more > 0)
        {
            EnsureSpace(more);
            _buffer.AsSpan(start, (int)length).CopyTo(_buffer.AsSpan(start + more));
            _at += more;
        }
        Number(_buffer.AsSpan(start - 1), length);
    }

    /// <summary>Writes fields that are already encoded.</summary>
    public void Raw(List<byte>? fields) => Raw(CollectionsMarshal.AsSpan(fields));

    public void Raw(ReadOnlySpan<byte> bytes)
    {
        if (bytes.IsEmpty)
            return;
        bytes.CopyTo(EnsureSpace(bytes.Length));
        _at += bytes.Length;
    }

    static int SizeOf(uint value) => (BitOperations.Log2(value | 1) / 7) + 1;

    static int Number(Span<byte> to, ulong value)
    {
        var at = 0;
        for (; value > 127; value >>= 7)
            to[at++] = (byte)(value | 128);
        to[at] = (byte)value;
        return at + 1;
    }

    Span<byte> EnsureSpace(int count)
    {
        if (_buffer.Length - _at < count)
            Grow(count);
        return _buffer.AsSpan(_at);
    }

    void Grow(int count)
    {
        var larger = ArrayPool<byte>.Shared.Rent(Math.Max(_buffer.Length * 2, _at + count));
        Written.CopyTo(larger);
        ArrayPool<byte>.Shared.Return(_buffer);
        _buffer = larger;
    }
}
