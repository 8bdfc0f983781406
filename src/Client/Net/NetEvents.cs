namespace Willowgate;

public static partial class UIEventEnum
{
    /// The gateway has accepted another identity of this run.
    public static readonly UIEvent IdentityAccepted = new(32004);

    /// The identity record is being written; a listener may append to it.
    public static readonly UIEvent<WhoAmIMessage, MMO_MemoryStream> IdentityWritten = new(32005);

    /// After its handler, before its raw listeners.
    public static readonly UIEvent<HandledMessage> MessageHandled = new(32006);

    /// The connection has ended without being asked to.
    public static readonly UIEvent ConnectionLost = new(32012);

    /// Milliseconds from the last heartbeat to its answer.
    public static readonly UIEvent<long> PingChanged = new(19022);
}

/// What event 32006 carries. The message may be kept unless its handler is marked `Reuse`.
public readonly record struct HandledMessage(int proto_type, IMessage mProtoObj);
