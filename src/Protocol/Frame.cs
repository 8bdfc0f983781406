using System.Buffers.Binary;

namespace Willowgate.Protocol;

/// <summary>What a frame is for. Odd ones go to the gateway, even ones come from it.</summary>
public enum FrameCommand : short
{
    InformationReq = 1,
    InformationAck = 2,
    KeepaliveReq = 3,
    KeepaliveAck = 4,
    BufferReq = 5,
    BufferAck = 6,
}

/// <summary>One frame of the gateway connection: length (2 bytes, itself included), command (2), body. The body of a request, reply or push
/// is a packet: length (2, itself included), message id (2), message. Everything on this connection is little-endian.</summary>
public readonly ref struct Frame
{
    /// <summary>A receiver reads the length as a signed number.</summary>
    public const int Largest = short.MaxValue;

    /// <summary>A request may carry a packet of the largest size, and has a header of its own.</summary>
    public const int LargestRequest = Largest + 4;

    public FrameCommand Command { get; }

    /// <summary>The message's number; 0 in a frame without a packet.</summary>
    public int Id { get; }

    /// <summary>The message, or all that follows the command. It points into the reader's buffer and is
    /// valid until more bytes are added.</summary>
    public ReadOnlySpan<byte> Body { get; }

    public Frame(ReadOnlySpan<byte> frame)
    {
        Command = (FrameCommand)BinaryPrimitives.ReadInt16LittleEndian(frame[2..]);
        Body = frame[4..];
        if (Command is not (FrameCommand.KeepaliveAck or FrameCommand.BufferReq or FrameCommand.BufferAck))
            return;
        if (Body.Length < 4)
            throw new WireException("a packet has no head");
        int length = BinaryPrimitives.ReadInt16LittleEndian(Body);
        if (length < 4 || length > Body.Length)
            throw new WireException($"a packet of {Body.Length} bytes claims {length}");
        Id = BinaryPrimitives.ReadInt16LittleEndian(Body[2..]);
        Body = Body[4..length];
    }

    Frame(FrameCommand command, int id, ReadOnlySpan<byte> body)
    {
        Command = command;
        Id = id;
        Body = body;
    }

    /// <summary>The frame that a bare packet from the gateway stands for. The one with id 2 acknowledges the identity.</summary>
    public static Frame OfPacket(ReadOnlySpan<byte> packet)
    {
        int id = BinaryPrimitives.ReadInt16LittleEndian(packet[2..]);
        return id == (int)FrameCommand.InformationAck
            ? new(FrameCommand.InformationAck, 0, packet[4..])
            : new(FrameCommand.BufferAck, id, packet[4..]);
    }

    /// <summary>Frame, packet and message in one pooled array.</summary>
    public static ArraySegment<byte> Write(FrameCommand command, IMessage message)
    {
        var to = new WireWriter();
        to.Reserve(8);
        message.WriteTo(ref to);
        return Finish(ref to, command, message.MessageId);
    }

    /// <summary>The same for the few packets whose content is not a message.</summary>
    public static ArraySegment<byte> Write(FrameCommand command, int id, ReadOnlySpan<byte> body)
    {
        var to = new WireWriter(body.Length + 8);
        to.Reserve(8);
        to.Raw(body);
        return Finish(ref to, command, id);
    }

    /// <summary>A frame without a packet.</summary>
    public static ArraySegment<byte> Write(FrameCommand command, ReadOnlySpan<byte> body)
    {
        var to = new WireWriter(body.Length + 4);
        to.Reserve(4);
        to.Raw(body);
        if (to.Length > Largest)
            throw new ArgumentException($"A frame of {to.Length} bytes is too long, {Largest} can be sent.");
        Head(to.Written, (int)command);
        return new ArraySegment<byte>(to.Detach(), 0, to.Length);
    }

    static ArraySegment<byte> Finish(ref WireWriter to, FrameCommand command, int id)
    {
        if (to.Length - 4 > Largest)
            throw new ArgumentException($"{(GameCode)id} with {to.Length - 8} bytes is too long, {Largest - 4} can be sent.");
        Head(to.Written, (int)command);
        Head(to.Written[4..], id);
        return new ArraySegment<byte>(to.Detach(), 0, to.Length);
    }

    static void Head(Span<byte> at, int code)
    {
        BinaryPrimitives.WriteUInt16LittleEndian(at, (ushort)at.Length);
        BinaryPrimitives.WriteInt16LittleEndian(at[2..], (short)code);
    }
}

/// <summary>Splits a byte stream, however it is fragmented, into frames. With `readsPackets` the stream holds bare packets.</summary>
public sealed class FrameReader(int largest, bool readsPackets = false)
{
    byte[] _buffer = new byte[largest * 2];
    int _start, _end;

    public void Add(ReadOnlySpan<byte> bytes)
    {
        if (_buffer.Length - _end < bytes.Length)
            MakeRoom(bytes.Length);
        bytes.CopyTo(_buffer.AsSpan(_end));
        _end += bytes.Length;
    }

    public bool Next(out Frame frame)
    {
        var rest = _buffer.AsSpan(_start, _end - _start);
        frame = default;
        if (rest.Length < 2)
            return false;
        int length = BinaryPrimitives.ReadUInt16LittleEndian(rest);
        if (length < 4 || length > largest)
            throw new WireException($"a frame claims {length} bytes");
        if (rest.Length < length)
            return false;
        _start += length;
        frame = readsPackets ? Frame.OfPacket(rest[..length]) : new Frame(rest[..length]);
        return true;
    }

    void MakeRoom(int count)
    {
        var rest = _buffer.AsSpan(_start, _end - _start);
        var to = rest.Length + count <= _buffer.Length ? _buffer : new byte[rest.Length + count];
        rest.CopyTo(to);
        _buffer = to;
        _end -= _start;
        _start = 0;
    }
}
