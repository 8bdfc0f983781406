namespace Willowgate.Protocol;

/// A record that is serialised as a list of tagged fields. A required text or record is null until it is set, and null is not written;
/// all else has a value from the start.
public interface IRecord
{
    void WriteTo(ref WireWriter to);

    /// Merges into the current values: later numbers and strings win, lists grow, records merge. A missing required string or record
    /// reads as an empty one, which is not written until it is replaced.
    void ReadFrom(ReadOnlySpan<byte> body);

    /// Back to the state after construction. Records within go back to their pools.
    void Clear();
}

/// A record that is sent as a message.
public interface IMessage : IRecord
{
    /// Its id on the wire.
    int MessageId { get; }
}

/// Data that break the wire format, also in a file. A connection that brings them must be closed.
public sealed class WireException(string message) : Exception(message);
