namespace Willowgate.PracticeServer;

/// <summary>The roles in the world, and the events by which features learn of them.</summary>
public sealed partial class Server
{
    readonly Dictionary<Type, object> _shared = [];
    readonly Dictionary<long, StateSet> _roleStates = [];

    /// <summary>Once for each sample role, before it first enters: each feature gives it what it should
    /// own. Nothing is sent meanwhile.</summary>
    public event Action<Session, SampleRole>? Furnishing;

    /// <summary>The role's own data is about to be sent: each feature adds what it owns.</summary>
    public event Action<Session, gs2c_player_property>? Entering;

    /// <summary>A role has entered, or resumed after a lost connection: each feature sends its state.</summary>
    public event Action<Session>? Entered;

    /// <summary>The role's client has loaded a map: the first one, or the next. Also after a lost connection,
    /// when the role is still on its map.</summary>
    public event Action<Session>? Arrived;

    /// <summary>The connection is lost, or the client has gone back to the role selection. The session still knows the role.</summary>
    public event Action<Session>? WentOffline;

    /// <summary>What belongs to the role's stay in the world ends: it went offline by its own will, or its
    /// key for a reconnect has expired.</summary>
    public event Action<Session>? Left;

    public event Action<Session>? SessionEnded;

    /// <summary>A role did something that tasks, activities and rankings may count. `Session.Did` raises it.</summary>
    public event Action<Deed>? Deed;

    /// <summary>The sessions whose role is in the world, or on its way between two maps.</summary>
    public IReadOnlyList<Session> Playing =>
        _sessions.FindAll(session => session.IsGame && (session.Role != 0 || session.Of<RoleLocation>().IsOnMap));

    public Neighbours Neighbours { get; }

    /// <summary>The one object of this class for the whole server.</summary>
    public T Shared<T>() where T : class, new()
    {
        if (!_shared.TryGetValue(typeof(T), out var one))
            _shared.Add(typeof(T), one = new T());
        return (T)one;
    }

    /// <summary>Runs for each role that has ever entered: now, or at its return.</summary>
    public void ForEachRole(Action<Session> action)
    {
        foreach (var states in _roleStates.Values.ToList())
            states.RunWhenOnline(action);
    }

    internal StateSet StatesOf(long role)
    {
        if (!_roleStates.TryGetValue(role, out var states))
            _roleStates.Add(role, states = new());
        return states;
    }

    internal void RaiseFurnishing(Session session, SampleRole sample) => Furnishing?.Invoke(session, sample);
    internal void RaiseEntering(Session session, gs2c_player_property property) => Entering?.Invoke(session, property);
    internal void RaiseArrived(Session session) => Arrived?.Invoke(session);
    internal void RaiseWentOffline(Session session) => WentOffline?.Invoke(session);
    internal void RaiseLeft(Session session) => Left?.Invoke(session);
    internal void RaiseDeed(Deed deed) => Deed?.Invoke(deed);

    internal void RaiseEntered(Session session)
    {
        Entered?.Invoke(session);
        BeginDay(session);
        StatesOf(session.Role).RunPostponed();
    }
}
