namespace Willowgate;

/// What the client is doing with its connection.
public enum SessionState
{
    /// No login has begun since the start or the last logout.
    Offline,

    /// On the way into the world; also while the player chooses a server or a role.
    LoggingIn,

    /// The role is in the world, and the server answers.
    Playing,

    /// The connection was lost in the world and is being restored.
    Reconnecting,

    /// It is restored; the server has yet to answer the hero.
    Probing,

    /// The world or the server is being left, or a dialog leads to the login screen. A lost connection is not restored.
    Leaving,
}

/// Owns the state of the connection: nobody else decides whether the client is online. Each attempt to log in, to reconnect or to leave
/// has its own token, which the next attempt cancels; timers and requests end with it.
public static class ClientSession
{
    static CancellationTokenSource? s_attempt;
    static SessionState s_state;

    public static SessionState State
    {
        get => s_state;
        set
        {
            if (s_state == value)
                return;
            Log.Info($"Session: {s_state} -> {value}");
            s_state = value;
        }
    }

    /// Cancelled when another attempt begins.
    public static CancellationToken Attempt => s_attempt?.Token ?? default;

    /// The login needs no player: it follows a lost connection or a hand-over.
    public static bool IsAutomatic { get; set; }

    /// The game server has handed the role over to another server, which it has not entered yet.
    public static bool IsHandOver { get; set; }

    /// The role is in the world, but the server may not hear it.
    public static bool IsRestoring => s_state is SessionState.Reconnecting or SessionState.Probing;

    public static bool IsLeaving
    {
        get => s_state == SessionState.Leaving;
        set => State = value ? SessionState.Leaving : IsLeaving ? SessionState.Offline : s_state;
    }

    /// Cancels the running attempt and begins another.
    public static CancellationToken Begin(SessionState state, bool isAutomatic = false, bool isHandOver = false)
    {
        var last = s_attempt;
        s_attempt = new();
        (State, IsAutomatic, IsHandOver) = (state, isAutomatic, isHandOver);
        last?.Cancel();
        return Attempt;
    }
}
