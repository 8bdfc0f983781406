namespace Willowgate;

public static partial class UIEventEnum
{
    /// <summary>The login gateway has accepted an identity again during this run.</summary>
    public static readonly UIEvent IdentityAccepted = new(32004);

    /// <summary>The identity record is being written; a listener may append to it.</summary>
    public static readonly UIEvent<WhoAmIMessage, MMO_MemoryStream> IdentityWritten = new(32005);

    /// <summary>Raised after the message's handler and before its raw listeners.</summary>
    public static readonly UIEvent<HandledMessage> MessageHandled = new(32006);

    /// <summary>The connection has ended unexpectedly.</summary>
    public static readonly UIEvent ConnectionLost = new(32012);

    /// <summary>A deed has to wait: an earlier one is still unanswered, or the connection is being restored.</summary>
    public static readonly UIEvent RequestBlocked = new(32021);

    /// <summary>The server has refused, and the deeds that were under way may be sent again.</summary>
    public static readonly UIEvent RequestsRefused = new(32022);

    /// <summary>The connection was lost in the world before a deed had its answer: nobody knows whether it was done.</summary>
    public static readonly UIEvent DeedLost = new(32024);

    /// <summary>The server has answered an NPC operation with a result that nobody knows.</summary>
    public static readonly UIEvent OperationFailed = new(32025);

    /// <summary>The connection is restored, and the server has resumed the role's session. What was asked
    /// before is not answered any more.</summary>
    public static readonly UIEvent Reconnected = new(32023);

    /// <summary>Milliseconds from the last heartbeat to its answer.</summary>
    public static readonly UIEvent<long> PingChanged = new(19022);
}

/// <summary>The payload of event 32006. The message may be kept unless its handler is marked `Reuse`.</summary>
[Scripted]
public readonly record struct HandledMessage(int proto_type, IMessage mProtoObj);
