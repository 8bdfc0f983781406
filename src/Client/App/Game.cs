namespace Willowgate;

/// The running game, and what the login leaves for others.
public partial class Game
{
    /// Null until the hot update is over.
    public static Game? SGame { get; private set; }

    /// The four first requests of play have been sent; guild, arena and friends add theirs.
    public static event Action? WorldEntered;

    /// On a map that several servers share.
    public static bool MisCross;
    public static bool MChangeServer;

    public static bool MAutoLogin;
    public static bool MAutoLoginState;
    public static bool AutoLoginSuc;

    /// The login windows are used to give up an account.
    public static bool IsCancellation;

    public static int OpenLoginNum;
    public static int mRegionCnt;
    public static string? mSign;
    public static IReadOnlyList<user_player_data>? mPlayerList;

    internal static void TellWorldEntered() => WorldEntered?.Invoke();
}
