namespace Willowgate;

public static partial class UIEventEnum
{
    /// The gateway has accepted another identity of this run.
    public const int IdentityAccepted = 32004;

    /// WhoAmIMessage, MMO_MemoryStream: the identity record is being written; a listener may append to it.
    public const int IdentityWritten = 32005;

    /// HandledMessage: after its handler, before its raw listeners.
    public const int MessageHandled = 32006;

    /// The connection has ended without being asked to.
    public const int ConnectionLost = 32012;

    /// long: milliseconds from the last heartbeat to its answer.
    public const int PingChanged = 19022;
}

/// What event 32006 carries. The message may be kept unless its handler is marked `Reuse`.
public readonly record struct HandledMessage(int proto_type, IMessage mProtoObj);
