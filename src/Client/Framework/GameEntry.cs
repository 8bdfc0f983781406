namespace Willowgate;

/// Buses that last for the whole run.
public static partial class GameEntry
{
    public static EventChannels Event { get; } = new();
}

public sealed class EventChannels
{
    public CommonEvent CommonEvent { get; } = new();
    public SocketEvent SocketEvent { get; } = new();
}
