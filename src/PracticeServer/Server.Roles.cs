namespace Willowgate.PracticeServer;

/// What the features tell each other of those who play.
public sealed partial class Server
{
    readonly Dictionary<Type, object> _shared = [];

    /// The role's own data is on its way to the client: each feature adds what it owns.
    public event Action<Session, gs2c_player_property>? Entering;

    /// A role plays here, for the first time or after a lost connection, and has been told so.
    public event Action<Session>? Entered;

    /// Its client is gone, or has gone back to the choice of roles. The session still knows the role.
    public event Action<Session>? Left;

    public event Action<Session>? SessionEnded;

    /// The one object of this class for the whole server.
    internal T Shared<T>() where T : class, new()
    {
        if (!_shared.TryGetValue(typeof(T), out var one))
            _shared.Add(typeof(T), one = new T());
        return (T)one;
    }

    /// What `Of` finds while that role plays.
    internal void Keep<T>(long role, T state) where T : class => StatesOf(role)[typeof(T)] = state;

    internal void TellEntering(Session session, gs2c_player_property property) => Entering?.Invoke(session, property);
    internal void TellEntered(Session session) => Entered?.Invoke(session);
    internal void TellLeft(Session session) => Left?.Invoke(session);
}
