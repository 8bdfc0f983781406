using System.Buffers.Binary;
using System.Text;

namespace Willowgate.Tables;

/// Reads the columns of a table file, back to back, little-endian. Throws where the file ends too early.
public ref struct RowReader(ReadOnlySpan<byte> bytes)
{
    ReadOnlySpan<byte> _rest = bytes;

    public readonly bool AtEnd => _rest.IsEmpty;

    public int I32() => BinaryPrimitives.ReadInt32LittleEndian(Take(sizeof(int)));
    public short I16() => BinaryPrimitives.ReadInt16LittleEndian(Take(sizeof(short)));
    public float F32() => BinaryPrimitives.ReadSingleLittleEndian(Take(sizeof(float)));

    /// A length in bytes, 7 bits a byte with the lowest first, then that much UTF-8.
    public string Str()
    {
        int length = _rest[0];
        if (length == 0)
        {
            _rest = _rest[1..];
            return "";
        }
        if (length < 0x80)
            _rest = _rest[1..];
        else
            length = LongLength();
        return Encoding.UTF8.GetString(Take(length));
    }

    int LongLength()
    {
        long length = 0;
        for (int index = 0; index < 5; index++)
        {
            length |= (long)(_rest[index] & 0x7F) << (7 * index);
            if (_rest[index] < 0x80 && length <= int.MaxValue)
            {
                _rest = _rest[(index + 1)..];
                return (int)length;
            }
        }
        throw new InvalidDataException("a text has no proper length");
    }

    ReadOnlySpan<byte> Take(int count)
    {
        var taken = _rest[..count];
        _rest = _rest[count..];
        return taken;
    }
}
