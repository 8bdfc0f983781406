namespace Willowgate.Protocol;

/// <summary>One end of a KCP conversation: messages arrive whole, once and in order over datagrams that may be lost, doubled or
/// reordered. It runs in no-delay mode without a congestion window, and has no socket, clock or lock of its own. Times are milliseconds;
/// they and the segment numbers wrap around.</summary>
public sealed class KcpConversation(uint id, Action<ReadOnlySpan<byte>> output)
{
    /// <summary>`Update` is due at least this often.</summary>
    public const int IntervalMs = 10;
    public const int Mtu = 1400;

    const int Window = 128, SegmentSize = Mtu - KcpHeader.Size;
    const int MinTimeoutMs = 30, FirstTimeoutMs = 200, MaxTimeoutMs = 60_000;
    const int SkipsBeforeResend = 2, MaxFastResends = 5;
    const int ProbeIntervalMs = 7000;

    readonly Queue<Segment> _unsent = [];
    readonly List<Segment> _unacknowledged = [];
    readonly Dictionary<uint, Segment> _outOfOrder = [];
    readonly Queue<Segment> _received = [];
    readonly List<(uint Number, uint Timestamp)> _acknowledgements = [];
    readonly byte[] _datagram = new byte[Mtu];
    int _datagramLength;
    uint _nextToSend, _nextExpected;
    int _remoteWindow = Window;
    int _roundTrip, _roundTripVariation, _timeout = FirstTimeoutMs;
    uint? _probeAt;
    bool _mustTellWindow;

    sealed class Segment(byte fragment, byte[] data)
    {
        public readonly byte Fragment = fragment;
        public readonly byte[] Data = data;
        public uint Number, SentAt;
        public int Timeout, Transmissions;

        /// <summary>How often a later segment was acknowledged since this one was sent.</summary>
        public int Skips;
    }

    /// <summary>Everything that was sent has been acknowledged.</summary>
    public bool IsFlushed => _unsent.Count == 0 && _unacknowledged.Count == 0;

    int FreeWindow => Window - _received.Count;

    /// <summary>Whether a datagram carries the first segment of a conversation.</summary>
    public static bool IsOpening(ReadOnlySpan<byte> datagram, uint id) =>
        IsWellFormed(datagram, id) && KcpHeader.Read(datagram) is { Command: KcpCommand.Data, Number: 0 };

    /// <summary>Queues a message; it leaves with the next `Update`.</summary>
    public void Send(ReadOnlySpan<byte> message)
    {
        int count = Math.Max((message.Length + SegmentSize - 1) / SegmentSize, 1);
        if (count >= Window)
            throw new ArgumentException($"A message of {message.Length} bytes does not fit the receiver's window.", nameof(message));
        for (int left = count - 1; left >= 0; left--)
        {
            int size = Math.Min(message.Length, SegmentSize);
            _unsent.Enqueue(new((byte)left, message[..size].ToArray()));
            message = message[size..];
        }
    }

    /// <summary>The length of the next message; -1 while it is not whole.</summary>
    public int PeekSize()
    {
        int size = 0;
        foreach (var segment in _received)
        {
            size += segment.Data.Length;
            if (segment.Fragment == 0)
                return size;
        }
        return -1;
    }

    /// <summary>Takes the next message and returns its length; -1 when there is none or it does not fit.</summary>
    public int Recv(Span<byte> to)
    {
        int size = PeekSize();
        if (size < 0 || size > to.Length)
            return -1;
        bool wasFull = FreeWindow == 0;
        Segment segment;
        do
        {
            segment = _received.Dequeue();
            segment.Data.CopyTo(to);
            to = to[segment.Data.Length..];
        }
        while (segment.Fragment > 0);
        MoveInOrder();
        _mustTellWindow |= wasFull;
        return size;
    }

    /// <summary>False, and nothing changes, when the datagram is damaged or belongs to another conversation.</summary>
    public bool Input(ReadOnlySpan<byte> datagram, uint now)
    {
        if (!IsWellFormed(datagram, id))
            return false;
        KcpHeader? newest = null;
        while (!datagram.IsEmpty)
        {
            var header = KcpHeader.Read(datagram);
            var data = datagram.Slice(KcpHeader.Size, (int)header.Length);
            datagram = datagram[(KcpHeader.Size + data.Length)..];
            _remoteWindow = header.Window;
            RemoveAcknowledged(header);
            _mustTellWindow |= header.Command == KcpCommand.AskWindow;
            if (header.Command == KcpCommand.Data)
                Receive(header, data);
            if (header.Command != KcpCommand.Acknowledge)
                continue;
            MeasureRoundTrip(Distance(header.Timestamp, now));
            if (newest is not { } earlier || Distance(earlier.Number, header.Number) > 0)
                newest = header;
        }
        if (newest is { } acknowledgement)
            CountSkips(acknowledgement);
        return true;
    }

    /// <summary>Sends acknowledgements, new segments and resends.</summary>
    public void Update(uint now)
    {
        foreach (var (number, timestamp) in _acknowledgements)
            Write(Header(KcpCommand.Acknowledge) with { Number = number, Timestamp = timestamp });
        _acknowledgements.Clear();
        ExchangeWindows(now);

        uint oldest = _unacknowledged.Count > 0 ? _unacknowledged[0].Number : _nextToSend;
        while (Distance(oldest, _nextToSend) < Math.Min(Window, _remoteWindow) && _unsent.TryDequeue(out var next))
        {
            next.Number = _nextToSend++;
            _unacknowledged.Add(next);
        }
        foreach (var segment in _unacknowledged)
            TransmitIfDue(segment, now);
        SendDatagram();
    }

    static int Distance(uint from, uint to) => (int)(to - from);

    static bool IsWellFormed(ReadOnlySpan<byte> datagram, uint id)
    {
        do
        {
            if (datagram.Length < KcpHeader.Size)
                return false;
            var header = KcpHeader.Read(datagram);
            if (header.Conversation != id || !Enum.IsDefined(header.Command) || header.Fragment >= Window
                || header.Length > datagram.Length - KcpHeader.Size)
                return false;
            datagram = datagram[(KcpHeader.Size + (int)header.Length)..];
        }
        while (!datagram.IsEmpty);
        return true;
    }

    void RemoveAcknowledged(KcpHeader header) => _unacknowledged.RemoveAll(segment =>
        Distance(segment.Number, header.NextExpected) > 0 || header.Command == KcpCommand.Acknowledge && segment.Number == header.Number);

    void CountSkips(KcpHeader acknowledgement)
    {
        foreach (var segment in _unacknowledged)
            if (Distance(segment.Number, acknowledgement.Number) > 0 && Distance(segment.SentAt, acknowledgement.Timestamp) >= 0)
                segment.Skips++;
    }

    void Receive(KcpHeader header, ReadOnlySpan<byte> data)
    {
        int ahead = Distance(_nextExpected, header.Number);
        if (ahead >= Window)
            return;
        // A repeated segment is acknowledged again: the first acknowledgement may have been lost.
        _acknowledgements.Add((header.Number, header.Timestamp));
        if (ahead >= 0 && _outOfOrder.TryAdd(header.Number, new(header.Fragment, data.ToArray())))
            MoveInOrder();
    }

    void MoveInOrder()
    {
        for (; FreeWindow > 0 && _outOfOrder.Remove(_nextExpected, out var segment); _nextExpected++)
            _received.Enqueue(segment);
    }

    /// <summary>Smoothed as TCP does it (RFC 6298).</summary>
    void MeasureRoundTrip(int sample)
    {
        if (sample is < 0 or > MaxTimeoutMs)
            return;
        bool isFirst = _roundTrip == 0;
        _roundTripVariation = isFirst ? sample / 2 : (3 * _roundTripVariation + Math.Abs(sample - _roundTrip)) / 4;
        _roundTrip = Math.Max(isFirst ? sample : (7 * _roundTrip + sample) / 8, 1);
        _timeout = Math.Clamp(_roundTrip + Math.Max(IntervalMs, 4 * _roundTripVariation), MinTimeoutMs, MaxTimeoutMs);
    }

    /// <summary>A peer without room is asked again and again, since its word that there is room again may be lost.</summary>
    void ExchangeWindows(uint now)
    {
        _probeAt = _remoteWindow > 0 ? null : _probeAt ?? now + ProbeIntervalMs;
        if (_probeAt is { } due && Distance(due, now) >= 0)
        {
            Write(Header(KcpCommand.AskWindow));
            _probeAt = null;
        }
        if (_mustTellWindow)
            Write(Header(KcpCommand.TellWindow));
        _mustTellWindow = false;
    }

    void TransmitIfDue(Segment segment, uint now)
    {
        if (segment.Transmissions == 0)
            segment.Timeout = _timeout;
        else if (Distance(segment.SentAt, now) >= segment.Timeout)
            segment.Timeout = Math.Min(segment.Timeout * 3 / 2, MaxTimeoutMs);
        else if (segment.Skips < SkipsBeforeResend || segment.Transmissions > MaxFastResends)
            return;
        segment.Transmissions++;
        segment.Skips = 0;
        segment.SentAt = now;
        Write(Header(KcpCommand.Data) with { Fragment = segment.Fragment, Number = segment.Number, Timestamp = now }, segment.Data);
    }

    KcpHeader Header(KcpCommand command) => new(id, command) { Window = (ushort)FreeWindow, NextExpected = _nextExpected };

    void Write(KcpHeader header, ReadOnlySpan<byte> data = default)
    {
        if (_datagramLength + KcpHeader.Size + data.Length > Mtu)
            SendDatagram();
        (header with { Length = (uint)data.Length }).Write(_datagram.AsSpan(_datagramLength));
        data.CopyTo(_datagram.AsSpan(_datagramLength + KcpHeader.Size));
        _datagramLength += KcpHeader.Size + data.Length;
    }

    void SendDatagram()
    {
        int length = _datagramLength;
        _datagramLength = 0;
        if (length > 0)
            output(_datagram.AsSpan(0, length));
    }
}
