namespace Willowgate;

/// <summary>Actions for the next frame, and actions that wait until a gateway has accepted the client.</summary>
public sealed class ActionList : SingleInstance<ActionList>
{
    readonly HashSet<Action<object?>> _waiting = [];
    Action? m_loginServer, m_gameServer;

    /// <summary>Any thread may call.</summary>
    public void Add(Action? action)
    {
        if (action is not null)
            MainThread.Post(action);
    }

    /// <summary>An action that is waiting already keeps its first argument. Main thread only.</summary>
    public void Add(Action<object?>? action, object? argument)
    {
        if (action is null || !_waiting.Add(action))
            return;
        Add(() =>
        {
            _waiting.Remove(action);
            action(argument);
        });
    }

    public void SetLoginServer(Action? action) => m_loginServer = action;
    public void SetGameServer(Action? action) => m_gameServer = action;

    /// <summary>Runs the action and removes it.</summary>
    public void ExeLoginServer() => Take(ref m_loginServer)?.Invoke();

    /// <summary>Runs the action and removes it.</summary>
    public void ExeGameServer() => Take(ref m_gameServer)?.Invoke();

    static Action? Take(ref Action? action)
    {
        var taken = action;
        action = null;
        return taken;
    }
}
