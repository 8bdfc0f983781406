namespace Willowgate.PracticeServer;

/// Base for a state of `Session.Of` that tells the client of its changes.
public abstract class RoleState
{
    internal StateSet? Owner { get; set; }

    /// The role's present connection, or its last one.
    protected Session Session => Owner?.Session ?? throw new InvalidOperationException($"A {GetType().Name} must come from Session.Of.");

    /// Another state of this role. While the role is offline, its last connection may serve another one.
    protected T Of<T>() where T : class, new() => Owner!.Get<T>();

    protected T Today<T>() where T : class, new() => Of<OfToday<T>>().On(Session.Server.Day);

    /// Sends to the role's client; nothing while the role is offline.
    protected void Send(IMessage message)
    {
        if (Owner is { IsOnline: true })
            Session.Send(message);
    }

    /// Sends a change that no list repeats after a reconnect: what a lost connection kept from the client is sent again then.
    protected void SendSurely(IMessage message) => Owner?.SendSurely(message);
}

/// The states of one role, an object for each class.
sealed class StateSet
{
    readonly Dictionary<Type, object> _states = [];
    readonly Queue<Action<Session>> _postponed = [];

    /// Changes that have not gone out yet, in their order.
    readonly List<IMessage> _unsent = [];

    public Session? Session { get; set; }
    public bool IsOnline => Session?.States == this;

    public T Get<T>() where T : class, new() => _states.TryGetValue(typeof(T), out var state) ? (T)state : Put(new T());

    public T Put<T>(T state) where T : class
    {
        if (state is RoleState owned)
            owned.Owner = this;
        _states[typeof(T)] = state;
        return state;
    }

    public void SendSurely(IMessage message)
    {
        _unsent.Add(message);
        if (IsOnline)
            SendUnsent(message, Session!);
    }

    /// After a reconnect.
    public void SendUnsent() => _unsent.ToList().ForEach(message => SendUnsent(message, Session!));

    /// The client is about to get the full state.
    public void ForgetUnsent() => _unsent.Clear();

    void SendUnsent(IMessage message, Session session) => session.Send(message, () =>
    {
        if (session == Session)
            _unsent.Remove(message);
    });

    /// Runs now, or when the role is online again.
    public void RunWhenOnline(Action<Session> action)
    {
        if (IsOnline)
            action(Session!);
        else
            _postponed.Enqueue(action);
    }

    public void RunPostponed()
    {
        while (IsOnline && _postponed.TryDequeue(out var action))
            action(Session!);
    }
}
