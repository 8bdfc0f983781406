namespace Willowgate;

/// <summary>What the client is doing with its connection.</summary>
public enum SessionState
{
    /// <summary>No login has begun since the start or the last logout.</summary>
    Offline,

    /// <summary>On the way into the world; also while the player chooses a server or a role.</summary>
    LoggingIn,

    /// <summary>The role is in the world, and the server answers.</summary>
    Playing,

    /// <summary>The connection was lost in the world and is being restored.</summary>
    Reconnecting,

    /// <summary>It is restored; the server has yet to answer the hero.</summary>
    Probing,

    /// <summary>The world or the server is being left, or a dialog leads to the login screen. A lost connection is not restored.</summary>
    Leaving,
}

/// <summary>Owns the state of the connection: nobody else decides whether the client is online. Each attempt to log in, to reconnect or to
/// leave has its own token, which the next attempt cancels; timers and requests end with it.</summary>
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

    /// <summary>Cancelled when another attempt begins.</summary>
    public static CancellationToken Attempt => s_attempt?.Token ?? default;

    /// <summary>The login needs no player: it follows a lost connection or a hand-over.</summary>
    public static bool IsAutomatic { get; set; }

    /// <summary>The game server has handed the role over to another server, which it has not entered yet.</summary>
    public static bool IsHandOver { get; set; }

    /// <summary>The role is in the world, but the server may not hear it.</summary>
    public static bool IsRestoring => s_state is SessionState.Reconnecting or SessionState.Probing;

    public static bool IsLeaving
    {
        get => s_state == SessionState.Leaving;
        set => State = value ? SessionState.Leaving : IsLeaving ? SessionState.Offline : s_state;
    }

    /// <summary>Cancels the running attempt and begins another.</summary>
    public static CancellationToken Begin(SessionState state, bool isAutomatic = false, bool isHandOver = false)
    {
        var last = s_attempt;
        s_attempt = new();
        (State, IsAutomatic, IsHandOver) = (state, isAutomatic, isHandOver);
        last?.Cancel();
        return Attempt;
    }
}
