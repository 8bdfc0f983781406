namespace Willowgate;

/// Which servers the client connects to.
public partial class Game
{
    static int s_server;

    /// The connection's target: 0 login server, 1 game server.
    public static int mServer
    {
        get => s_server;
        set
        {
            if (s_server == value)
                return;
            Log.Info($"设置服务器类型！：{value}");
            s_server = value;
        }
    }

    public static int MLoginServerID;
    public static int MServerID;

    /// Of the gateway's protocol.
    public static byte version;

    /// Proves to the lookup of a game gateway that the login server has authorised the client.
    public static string verifyKey = "";

    /// The gateway in use.
    public static string IP = "";
    public static int Port;

    /// Not empty once the login gateway has accepted the client.
    public static string IdentifyMessage = "";

    /// See `SessionState.Leaving`.
    public static bool IsSystemReturnLogin { get => ClientSession.IsLeaving; set => ClientSession.IsLeaving = value; }

    /// True until the first login, or until a connection was closed.
    public static bool IsOneLogin = true;
}
