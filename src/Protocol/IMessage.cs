namespace Willowgate.Protocol;

/// One message of the wire.
public interface IMessage
{
    /// The number under which it travels.
    int MessageId { get; }
}
