namespace Willowgate;

public static partial class UIEventEnum
{
    /// The login gateway has accepted an identity again during this run.
    public static readonly UIEvent IdentityAccepted = new(32004);

    /// The identity record is being written; a listener may append to it.
    public static readonly UIEvent<WhoAmIMessage, MMO_MemoryStream> IdentityWritten = new(32005);

    /// Raised after the message's handler and before its raw listeners.
    public static readonly UIEvent<HandledMessage> MessageHandled = new(32006);

    /// The connection has ended unexpectedly.
    public static readonly UIEvent ConnectionLost = new(32012);

    /// A deed has to wait: an earlier one is still unanswered, or the connection is being restored.
    public static readonly UIEvent RequestBlocked = new(32021);

    /// The server has refused, and the deeds that were under way may be sent again.
    public static readonly UIEvent RequestsRefused = new(32022);

    /// The connection was lost in the world before a deed had its answer: nobody knows whether it was done.
    public static readonly UIEvent DeedLost = new(32024);

    /// The server has answered an NPC operation with a result that nobody knows.
    public static readonly UIEvent OperationFailed = new(32025);

    /// The connection is restored, and the server has resumed the role's session. What was asked before is not answered any more.
    public static readonly UIEvent Reconnected = new(32023);

    /// Milliseconds from the last heartbeat to its answer.
    public static readonly UIEvent<long> PingChanged = new(19022);
}

/// The payload of event 32006. The message may be kept unless its handler is marked `Reuse`.
[Scripted]
public readonly record struct HandledMessage(int proto_type, IMessage mProtoObj);
