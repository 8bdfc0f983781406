namespace Willowgate;

/// <summary>Buses that last for the whole run.</summary>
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
