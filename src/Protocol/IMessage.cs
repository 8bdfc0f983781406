namespace Willowgate.Protocol;

/// What stands on the wire as a list of tagged fields.
/// A required text or record is null until it is set, and null is not written; all else has a value from the start.
public interface IRecord
{
    void WriteTo(ref WireWriter to);

    /// Adds to what is there: later numbers and texts win, lists grow, records merge.
    /// A required text or record that did not come reads as an empty one, which is not written until it is replaced.
    void ReadFrom(ReadOnlySpan<byte> body);

    /// Back to the state after construction. Records and lists within go back to their pools.
    void Clear();
}

/// A record that is sent as a message.
public interface IMessage : IRecord
{
    /// Its id on the wire.
    int MessageId { get; }
}

/// What came over the wire breaks its rules. The connection it came by is of no further use.
public sealed class WireException(string message) : Exception(message);
