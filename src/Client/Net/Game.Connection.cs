namespace Willowgate;

/// <summary>Which servers the client connects to.</summary>
public partial class Game
{
    static int s_server;

    /// <summary>The connection's target: 0 login server, 1 game server.</summary>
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

    /// <summary>Of the gateway's protocol.</summary>
    public static byte version;

    /// <summary>Proves to the lookup of a game gateway that the login server has authorised the client.</summary>
    public static string verifyKey = "";

    /// <summary>The address of the gateway in use.</summary>
    public static string IP = "";

    /// <summary>The port of the gateway in use.</summary>
    public static int Port;

    /// <summary>Not empty once the login gateway has accepted the client.</summary>
    public static string IdentifyMessage = "";

    /// <summary>See `SessionState.Leaving`.</summary>
    public static bool IsSystemReturnLogin { get => ClientSession.IsLeaving; set => ClientSession.IsLeaving = value; }

    /// <summary>True until the first login, or until a connection was closed.</summary>
    public static bool IsOneLogin = true;
}
