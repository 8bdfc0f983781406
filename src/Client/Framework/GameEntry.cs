namespace Willowgate;

/// Buses that last for the whole run.
[Scripted]
public static partial class GameEntry
{
    public static EventChannels Event { get; } = new();
}

[Scripted]
public sealed class EventChannels
{
    public CommonEvent CommonEvent { get; } = new();
    public SocketEvent SocketEvent { get; } = new();
}
