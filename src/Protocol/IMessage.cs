namespace Willowgate.Protocol;

/// <summary>A record that is serialised as a list of tagged fields. A required text or record is null until it is set, and null is not
/// written; all else has a value from the start.</summary>
public interface IRecord
{
    void WriteTo(ref WireWriter to);

    /// <summary>Merges into the current values: later numbers and strings win, lists grow, records merge. A missing required string or
    /// record reads as an empty one, which is not written until it is replaced.</summary>
    void ReadFrom(ReadOnlySpan<byte> body);

    /// <summary>Back to the state after construction. Records within go back to their pools.</summary>
    void Clear();
}

/// <summary>A record that is sent as a message.</summary>
public interface IMessage : IRecord
{
    /// <summary>Its id on the wire.</summary>
    int MessageId { get; }
}

/// <summary>Data that break the wire format, also in a file. A connection that brings them must be closed.</summary>
public sealed class WireException(string message) : Exception(message);
