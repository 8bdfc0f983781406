namespace Willowgate.Protocol;

/// <summary>One message of a connector: length (4 bytes, header included), checksum (4), code (2), body. The header is big-endian.
/// This is not the gateway's `Frame`.</summary>
public sealed class Packet : LineBuffer
{
    public const int HeadLen = 10, Largest = 1 << 20;

    /// <summary>The code of the keep-alive packet.</summary>
    public const short Idle = 153;

    int _length;
    bool _isChecksumValid;

    public Packet(short code = 0) : base(4096, 256)
    {
        Code = code;
        WriteInt32Be(0);
        WriteInt32Be(0);
        WriteInt16Be(code);
    }

    public Packet(short code, IRecord? body) : this(code) => WriteProtobuf(body);

    public short Code { get; private set; }

    /// <summary>The checksum field, which replies also use for an error code.</summary>
    public int ErrorCode { get; private set; }

    public bool IsNotRead => !IsReading && !IsReadCompleted;
    public bool IsReading { get; private set; }
    public bool IsReadCompleted { get; private set; }

    /// <summary>Complete, and `checkPacket` has accepted it.</summary>
    public bool Validity => IsReadCompleted && _isChecksumValid;

    /// <summary>A field of the header by name; 0 for an unknown name.</summary>
    public int GetArrt(string arrt) => arrt switch { "len" => _length, "sum" => ErrorCode, "code" => Code, _ => 0 };

    public void WriteProtobuf(IRecord? info)
    {
        var to = new WireWriter();
        info?.WriteTo(ref to);
        WriteByteArray(to.Written);
        to.Dispose();
    }

    /// <summary>Consumes all unread bytes.</summary>
    public T ReadProtobuf<T>() where T : IRecord, new()
    {
        var body = Unread.Span;
        add_read_offset(body.Length);
        var record = new T();
        record.ReadFrom(body);
        return record;
    }

    /// <summary>Writes length and checksum into the header; `Unread` is then what goes on the wire.</summary>
    public void Flush()
    {
        _length = DataSize;
        ErrorCode = CalculateSum();
        var head = new BufferHandler(GetBytes(), HeadLen, 0);
        head.WriteInt32Be(_length);
        head.WriteInt32Be(ErrorCode);
    }

    /// <summary>Takes as many received bytes as belong to this packet. Once it is complete, its unread data is the body.</summary>
    public void ReadFromBuffer(NetBuffer rbuf)
    {
        if (IsNotRead)
            ReadHead(rbuf);
        if (!IsReading)
            return;
        WriteBuffer(rbuf, Math.Min(rbuf.DataSize, _length - DataSize));
        if (DataSize < _length)
            return;
        (IsReading, IsReadCompleted) = (false, true);
        add_read_offset(HeadLen);
    }

    public void checkPacket() => _isChecksumValid = ErrorCode == CalculateSum();

    internal static int Checksum(ReadOnlySpan<byte> bytes)
    {
        int sum = 119;
        foreach (byte value in bytes)
            sum += value;
        return sum & 0x7F7F;
    }

    /// <summary>Peers leave out the last ten bytes of the capacity, so the sum depends on how the buffer grows.</summary>
    int CalculateSum() => Checksum(GetBytes().AsSpan(HeadLen..^HeadLen));

    void ReadHead(NetBuffer rbuf)
    {
        Clear();
        if (rbuf.DataSize < HeadLen)
            return;
        WriteBuffer(rbuf, HeadLen);
        var head = new BufferHandler(GetBytes(), HeadLen, HeadLen);
        _length = head.ReadInt32Be();
        ErrorCode = head.ReadInt32Be();
        Code = head.ReadInt16Be();
        if (_length is < HeadLen or > Largest)
            throw new WireException($"a packet claims {_length} bytes");
        IsReading = true;
    }
}

/// <summary>Splits a byte stream, however it is fragmented, into packets.</summary>
public sealed class PacketReader(int pieceSize)
{
    readonly RingBuffer _received = new(10 * pieceSize, pieceSize / 2);
    Packet? _current;

    public void Add(ReadOnlySpan<byte> bytes) => _received.WriteByteArray(bytes);

    /// <summary>Null until more bytes are added.</summary>
    public Packet? Next()
    {
        if (_received.IsEmpty)
            return null;
        var packet = _current ?? new Packet();
        packet.ReadFromBuffer(_received);
        _current = packet.IsReadCompleted ? null : packet;
        return packet.IsReadCompleted ? packet : null;
    }
}
