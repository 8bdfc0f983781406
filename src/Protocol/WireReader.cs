using System.Buffers.Binary;
using System.Text;

namespace Willowgate.Protocol;

/// <summary>Reads tagged fields.</summary>
public ref struct WireReader(ReadOnlySpan<byte> bytes)
{
    [ThreadStatic]
    static int s_unknownFields;

    /// <summary>The number of unknown fields that this thread has read.</summary>
    public static int UnknownFields => s_unknownFields;

    const int Number = 0, Fixed64 = 1, LengthDelimited = 2, Fixed32 = 5;

    readonly ReadOnlySpan<byte> _bytes = bytes;
    int _at;
    int _field;     // where the current field began

    public bool Next(out uint key)
    {
        _field = _at;
        if (_at == _bytes.Length)
        {
            key = 0;
            return false;
        }
        var number = Unsigned();
        if (number is < 8 or > uint.MaxValue)
            throw new WireException("a field has no tag");
        key = (uint)number;
        return true;
    }

    public int Int32() => (int)Unsigned();

    public long Int64() => (long)Unsigned();

    public double Double() => BinaryPrimitives.ReadDoubleLittleEndian(Take(8));

    public float Float() => BinaryPrimitives.ReadSingleLittleEndian(Take(4));

    public string Text() => Encoding.UTF8.GetString(Bytes());

    public ReadOnlySpan<byte> Bytes()
    {
        var length = Unsigned();
        return Take(length > int.MaxValue ? int.MaxValue : (int)length);
    }

    /// <summary>A list of numbers may also be packed into one field.</summary>
    public void Packed(List<int> to)
    {
        var numbers = new WireReader(Bytes());
        while (numbers._at < numbers._bytes.Length)
            to.Add(numbers.Int32());
    }

    public void Packed(List<long> to)
    {
        var numbers = new WireReader(Bytes());
        while (numbers._at < numbers._bytes.Length)
            to.Add(numbers.Int64());
    }

    /// <summary>Preserves the current field's bytes as an unknown field. For a known field this means that
    /// it came with the wrong wire type.</summary>
    public void Keep(uint key, bool isKnown, ref List<byte>? unknown)
    {
        if (isKnown)
            throw new WireException($"field {key >> 3} has a value of the wrong kind");
        switch (key & 7)
        {
            case Number: Unsigned(); break;
            case Fixed64: Take(8); break;
            case LengthDelimited: Bytes(); break;
            case Fixed32: Take(4); break;
            default: throw new WireException($"field {key >> 3} has a value of no kind");
        }
        s_unknownFields++;
        (unknown ??= []).AddRange(_bytes[_field.._at]);
    }

    ulong Unsigned()
    {
        ulong value = 0;
        for (var shift = 0; shift < 70; shift += 7)
        {
            if (_at == _bytes.Length)
                throw new WireException("a number has no end");
            var next = _bytes[_at++];
            value |= (ulong)(next & 127) << shift;
            if (next < 128)
                return value;
        }
        throw new WireException("a number is too long");
    }

    ReadOnlySpan<byte> Take(int count)
    {
        if (count > _bytes.Length - _at)
            throw new WireException("a field is longer than what holds it");
        _at += count;
        return _bytes.Slice(_at - count, count);
    }
}
