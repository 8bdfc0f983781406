namespace Willowgate;

/// <summary>The running game, and the session state that the login sets.</summary>
public partial class Game
{
    readonly GameStateData _data = new();

    public Game()
    {
        SGame = this;
        _ = GameStateMachine.instance;
    }

    /// <summary>Null until the hot update is over.</summary>
    public static Game? SGame { get; private set; }

    /// <summary>Raised on each entry into the world, once the map is loaded; guild, arena and friends send their first requests.</summary>
    public static event Action? WorldEntered;

    /// <summary>Raised on quitting, while the connection is still open.</summary>
    public static event Action? Leaving;

    /// <summary>On a map that several servers share.</summary>
    public static bool MisCross;
    public static bool MChangeServer { get => ClientSession.IsHandOver; set => ClientSession.IsHandOver = value; }

    public static bool MAutoLogin { get => ClientSession.IsAutomatic; set => ClientSession.IsAutomatic = value; }
    public static bool MAutoLoginState { get => ClientSession.IsAutomatic; set => ClientSession.IsAutomatic = value; }

    /// <summary>The last entry into the world was an automatic one.</summary>
    public static bool AutoLoginSuc;

    /// <summary>The login windows are used to delete an account.</summary>
    public static bool IsCancellation;

    public static int OpenLoginNum;
    public static int mRegionCnt;
    public static string? mSign;
    public static IReadOnlyList<user_player_data>? mPlayerList;

    internal void Tick() => GameStateMachine.instance.Update(_data);

    /// <summary>The connection waits a moment for the last requests when it is closed.</summary>
    internal void GameDestroy()
    {
        foreach (var listener in Delegate.EnumerateInvocationList(Leaving))
            try
            {
                listener();
            }
            // A broken listener must not prevent the leave request and the save.
            catch (Exception e)
            {
                Log.Exception(e);
            }
        if (mServer == 1)
        {
            Log.Info("发送 c2gs_leave_game");
            GatewayClient.Inst.Send(new c2gs_leave_game());
        }
        LocallySaveFile.instance.Save();
        SGame = null;
    }

    internal static void RaiseWorldEntered() => WorldEntered?.Invoke();
}
