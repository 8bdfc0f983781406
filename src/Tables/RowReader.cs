using System.Buffers.Binary;
using System.Text;

namespace Willowgate.Tables;

/// <summary>Reads the columns of a table file, back to back, little-endian. Throws where the file ends too early.</summary>
public ref struct RowReader(ReadOnlySpan<byte> bytes)
{
    const int KnownTexts = 1024;

    readonly ReadOnlySpan<byte> _bytes = bytes;
    (int At, int Length, string? Text)[]? _known;
    int _at;

    public readonly bool AtEnd => _at == _bytes.Length;

    public int I32() => BinaryPrimitives.ReadInt32LittleEndian(Take(sizeof(int)));
    public short I16() => BinaryPrimitives.ReadInt16LittleEndian(Take(sizeof(short)));
    public float F32() => BinaryPrimitives.ReadSingleLittleEndian(Take(sizeof(float)));

    /// <summary>A length in bytes, 7 bits a byte with the lowest first, then that much UTF-8.</summary>
    public string Str()
    {
        int length = _bytes[_at++];
        if (length >= 0x80)
            length = LongLength(length);
        return length == 0 ? "" : Text(Take(length));
    }

    /// <summary>Icons, models and costs repeat often, so their strings are cached.</summary>
    string Text(ReadOnlySpan<byte> text)
    {
        int middle = text[text.Length / 2], last = text[^1], beforeLast = text[Math.Max(0, text.Length - 2)];
        _known ??= new (int, int, string?)[KnownTexts];
        ref var known = ref _known[(text.Length ^ middle << 2 ^ last << 5 ^ beforeLast) % KnownTexts];
        if (known.Text is null || !text.SequenceEqual(_bytes.Slice(known.At, known.Length)))
            known = (_at - text.Length, text.Length, Encoding.UTF8.GetString(text));
        return known.Text!;
    }

    int LongLength(int first)
    {
        long length = first & 0x7F;
        for (int shift = 7; shift < 35; shift += 7)
        {
            int next = _bytes[_at++];
            length |= (long)(next & 0x7F) << shift;
            if (next < 0x80 && length <= int.MaxValue)
                return (int)length;
        }
        throw new InvalidDataException("a text has no proper length");
    }

    ReadOnlySpan<byte> Take(int count)
    {
        var taken = _bytes.Slice(_at, count);
        _at += count;
        return taken;
    }
}
