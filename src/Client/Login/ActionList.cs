namespace Willowgate;

/// Work for the next frame, and what waits until one of the gateways has accepted us.
public sealed class ActionList : SingleInstance<ActionList>
{
    Action? m_loginServer, m_gameServer;

    /// Any thread may call.
    public void Add(Action? action)
    {
        if (action is not null)
            MainThread.Post(action);
    }

    public void SetLoginServer(Action? action) => m_loginServer = action;
    public void SetGameServer(Action? action) => m_gameServer = action;

    /// Once.
    public void ExeLoginServer() => Take(ref m_loginServer)?.Invoke();
    public void ExeGameServer() => Take(ref m_gameServer)?.Invoke();

    static Action? Take(ref Action? action)
    {
        var taken = action;
        action = null;
        return taken;
    }
}
