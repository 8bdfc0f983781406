namespace Willowgate.PracticeServer;

/// <summary>Base for a state of `Session.Of` that tells the client of its changes.</summary>
public abstract class RoleState
{
    internal StateSet? Owner { get; set; }

    /// <summary>The role's present connection, or its last one.</summary>
    protected Session Session => Owner?.Session ?? throw new InvalidOperationException($"A {GetType().Name} must come from Session.Of.");

    /// <summary>Another state of this role. While the role is offline, its last connection may serve another one.</summary>
    protected T Of<T>() where T : class, new() => Owner!.Get<T>();

    protected T Today<T>() where T : class, new() => Of<OfToday<T>>().On(Session.Server.Day);

    /// <summary>Sends to the role's client; nothing while the role is offline.</summary>
    protected void Send(IMessage message)
    {
        if (Owner is { IsOnline: true })
            Session.Send(message);
    }

    /// <summary>Sends a change that no list repeats after a reconnect: what a lost connection kept
    /// from the client is sent again then.</summary>
    protected void SendSurely(IMessage message) => Owner?.SendSurely(message);
}

/// <summary>The states of one role, an object for each class.</summary>
sealed class StateSet
{
    readonly Dictionary<Type, object> _states = [];
    readonly Queue<Action<Session>> _postponed = [];

    /// <summary>Changes that have not gone out yet, in their order.</summary>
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

    /// <summary>After a reconnect.</summary>
    public void SendUnsent() => _unsent.ToList().ForEach(message => SendUnsent(message, Session!));

    /// <summary>The client is about to get the full state.</summary>
    public void ForgetUnsent() => _unsent.Clear();

    void SendUnsent(IMessage message, Session session) => session.Send(message, () =>
    {
        if (session == Session)
            _unsent.Remove(message);
    });

    /// <summary>Runs now, or when the role is online again.</summary>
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
