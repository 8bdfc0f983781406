/*
 * Turns numbers, text and blocks into single bytes, on top of the `ReadByte` and `WriteByte` that
 * a derived buffer supplies. Integers of several bytes go through `ReadNumber` and `WriteNumber`,
 * which settle the byte order; floating-point values travel as the bits of an integer of the same
 * width. Block writes call `Reserve` before their first byte, so a growing buffer can enlarge its
 * array once. Reads consume data and do not report running out, so a caller checks `DataSize`
 * first where a short read matters.
 */
using System.Buffers.Binary;
using System.Text;

namespace Willowgate.Protocol;

/// <summary>A queue of bytes with typed reads and writes in both byte orders. Not thread-safe.</summary>
public abstract class NetBuffer
{
    public abstract int BufferSize { get; }

    /// <summary>Unread bytes.</summary>
    public abstract int DataSize { get; }
    public abstract int FreeSize { get; }

    /// <summary>Contiguous unread bytes.</summary>
    public virtual int LineDataSize => DataSize;

    /// <summary>Contiguous free bytes.</summary>
    public virtual int LineFreeSize => FreeSize;

    public abstract bool IsFull { get; }
    public abstract bool IsEmpty { get; }

    public abstract void Clear();
    public abstract byte ReadByte();
    public abstract void WriteByte(byte value);

    /// <summary>
    /// One byte gives one character, so the result lies between 0 and 255; `ReadUTF8` is the way to
    /// read other characters.
    /// </summary>
    public char ReadChar() => (char)ReadByte();
    /// <summary>
    /// Unsigned in spite of the name: `WriteInt8(-1)` stores 0xFF, which comes back as 255.
    /// </summary>
    public int ReadInt8() => ReadByte();
    public bool ReadBoolean() => ReadByte() != 0;
    /// <summary>
    /// `ReadNumber` does not extend the sign; the cast restores it. The bytes FE FF give 65534,
    /// which becomes -2.
    /// </summary>
    public short ReadInt16Le() => (short)ReadNumber(2, isLittleEndian: true);
    public short ReadInt16Be() => (short)ReadNumber(2, isLittleEndian: false);
    public int ReadInt32Le() => (int)ReadNumber(4, isLittleEndian: true);
    public int ReadInt32Be() => (int)ReadNumber(4, isLittleEndian: false);
    public long ReadInt64Le() => ReadNumber(8, isLittleEndian: true);
    public long ReadInt64Be() => ReadNumber(8, isLittleEndian: false);
    public float ReadFloat32Le() => BitConverter.Int32BitsToSingle(ReadInt32Le());
    public float ReadFloat32Be() => BitConverter.Int32BitsToSingle(ReadInt32Be());
    public double ReadFloat64Le() => BitConverter.Int64BitsToDouble(ReadInt64Le());
    public double ReadFloat64Be() => BitConverter.Int64BitsToDouble(ReadInt64Be());
    public string ReadStringLe() => ReadUTF8(isLittleEndian: true);
    public string ReadStringBe() => ReadUTF8(isLittleEndian: false);

    public void WriteChar(char value) => WriteByte((byte)value);
    public void WriteInt8(int value) => WriteByte((byte)value);
    public void WriteBoolean(bool value) => WriteInt8(value ? 1 : 0);
    public void WriteInt16Le(short value) => WriteNumber(value, 2, isLittleEndian: true);
    public void WriteInt16Be(short value) => WriteNumber(value, 2, isLittleEndian: false);
    public void WriteInt32Le(int value) => WriteNumber(value, 4, isLittleEndian: true);
    public void WriteInt32Be(int value) => WriteNumber(value, 4, isLittleEndian: false);
    public void WriteInt64Le(long value) => WriteNumber(value, 8, isLittleEndian: true);
    public void WriteInt64Be(long value) => WriteNumber(value, 8, isLittleEndian: false);
    public void WriteFloat32Le(float value) => WriteInt32Le(BitConverter.SingleToInt32Bits(value));
    public void WriteFloat32Be(float value) => WriteInt32Be(BitConverter.SingleToInt32Bits(value));
    public void WriteFloat64Le(double value) => WriteInt64Le(BitConverter.DoubleToInt64Bits(value));
    public void WriteFloat64Be(double value) => WriteInt64Be(BitConverter.DoubleToInt64Bits(value));
    public void WriteStringLe(string text = "") => WriteUTF8(text, isLittleEndian: true);
    public void WriteStringBe(string text = "") => WriteUTF8(text, isLittleEndian: false);

    /// <summary>A byte count of 16 bits, then the text. Unlike UTF-8, character 127 takes two bytes and each surrogate three.</summary>
    public void WriteUTF8(string text, bool isLittleEndian)
    {
        // Counted before anything is written, so a text that is too long leaves the buffer
        // unchanged.
        int count = text.Sum(EncodedLength);
        if (count > short.MaxValue)
            throw new ArgumentException($"A text of {count} bytes is too long, {short.MaxValue} can be written.", nameof(text));
        WriteNumber(count, 2, isLittleEndian);
        foreach (char letter in text)
        {
            // The lead byte holds the length mark and the top bits, each later byte six more.
            // Character 233 takes two bytes: 0xC0 | 3 = 0xC3, then 0x80 | 0x29 = 0xA9.
            int following = EncodedLength(letter) - 1;
            WriteInt8(following switch { 0 => 0, 1 => 0xC0, _ => 0xE0 } | letter >> 6 * following);
            while (following-- > 0)
                WriteInt8(0x80 | letter >> 6 * following & 0x3F);
        }
    }

    public string ReadUTF8(bool isLittleEndian)
    {
        // The count is signed, so 0x8000 and above turn negative and are refused below.
        int left = (short)ReadNumber(2, isLittleEndian);
        if (left < 0 || left > DataSize)
            throw new WireException($"a text claims {left} of {DataSize} bytes");
        var text = new StringBuilder();
        while (left > 0)
        {
            int lead = ReadByte();
            // The limit of 127 has to match `EncodedLength`: the writer stores character 127 as C1
            // BF, and lead C1 yields 1, then 1 * 64 + 63 = 127.
            var (following, letter) = lead switch { < 127 => (0, lead), >= 0xE0 => (2, lead & 0x0F), _ => (1, lead & 0x1F) };
            left -= 1 + following;
            // Checked before the following bytes are read, so a character cannot take bytes that
            // come after the text. With 1 byte left, lead 0xE0 gives 1 - 3 = -2.
            if (left < 0)
                throw new WireException("a text ends inside a character");
            while (following-- > 0)
                letter = letter << 6 | ReadByte() & 0x3F;
            text.Append((char)letter);
        }
        return text.ToString();
    }

    /// <summary>One character per byte, up to the terminator or the end of the data.</summary>
    public string ReadLine(byte terminator)
    {
        var line = new StringBuilder();
        // The size test ends the loop when no terminator comes. The terminator is consumed but not
        // returned, so an empty line and an empty buffer both give an empty string.
        while (DataSize > 0 && ReadByte() is var next && next != terminator)
            line.Append((char)next);
        return line.ToString();
    }

    /// <summary>Moves bytes up to and including the terminator, or to the end of the data.</summary>
    public void ReadLine(NetBuffer to, byte terminator)
    {
        while (DataSize > 0)
        {
            byte next = ReadByte();
            to.WriteByte(next);
            if (next == terminator)
                return;
        }
    }

    /// <summary>
    /// Copies from `from` into this buffer, terminator included if there is one.
    /// </summary>
    public void WriteLine(NetBuffer from, byte terminator) => from.ReadLine(this, terminator);

    public void WriteLine(string line, byte terminator)
    {
        WriteByteArray(line);
        WriteByte(terminator);
    }

    public void ReadCharArray(Span<char> to)
    {
        // Iterates by reference to fill the caller's span in place; its length decides how many
        // bytes are consumed.
        foreach (ref char letter in to)
            letter = ReadChar();
    }

    /// <summary>The low byte of each character.</summary>
    public void WriteCharArray(ReadOnlySpan<char> letters)
    {
        foreach (char letter in letters)
            WriteChar(letter);
    }

    public void ReadByteArray(Span<byte> to)
    {
        foreach (ref byte value in to)
            value = ReadByte();
    }

    public void WriteByteArray(string text) => WriteCharArray(text);

    public void WriteByteArray(ReadOnlySpan<byte> bytes)
    {
        Reserve(bytes.Length);
        foreach (byte value in bytes)
            WriteByte(value);
    }

    /// <summary>
    /// Delegates to the target, because it is the one that has to reserve room.
    /// </summary>
    public void ReadBuffer(NetBuffer to, int count) => to.WriteBuffer(this, count);

    public void WriteBuffer(NetBuffer from, int count)
    {
        // The count is not compared with the source's data. `Packet` limits it to `DataSize`
        // beforehand, since a linear or ring source would supply zeros for the rest.
        Reserve(count);
        for (int i = 0; i < count; i++)
            WriteByte(from.ReadByte());
    }

    /// <summary>Lets a buffer grow once for a long write instead of many times.</summary>
    protected virtual void Reserve(int count) { }

    /// <summary>The smallest multiple of `step` that is at least `missing`.</summary>
    protected static int Growth(int missing, int step) => (missing + step - 1) / step * step;

    /// <summary>
    /// Two bytes carry 5 + 6 = 11 bits, hence 2047; three carry 4 + 6 + 6 = 16, enough for any
    /// `char`.
    /// </summary>
    static int EncodedLength(char letter) => letter < 127 ? 1 : letter <= 2047 ? 2 : 3;

    long ReadNumber(int width, bool isLittleEndian)
    {
        Span<byte> bytes = stackalloc byte[8];
        // The bytes go to the low-order end of the eight: the front for little-endian, the back
        // for big-endian. The others must be zero, so 12 34 in big-endian reads as 0x1234.
        ReadByteArray(isLittleEndian ? bytes[..width] : bytes[^width..]);
        return isLittleEndian ? BinaryPrimitives.ReadInt64LittleEndian(bytes) : BinaryPrimitives.ReadInt64BigEndian(bytes);
    }

    void WriteNumber(long value, int width, bool isLittleEndian)
    {
        Span<byte> bytes = stackalloc byte[8];
        // Little-endian puts the low bytes first, so cutting at `width` drops just the high ones.
        // For big-endian the kept part is reversed: 0x1234 becomes 34 12, then 12 34.
        BinaryPrimitives.WriteInt64LittleEndian(bytes, value);
        if (!isLittleEndian)
            bytes[..width].Reverse();
        WriteByteArray(bytes[..width]);
    }
}
