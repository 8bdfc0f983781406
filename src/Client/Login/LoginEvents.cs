namespace Willowgate;

public static partial class UIEventEnum
{
    /// int: a step of the login has failed; 10000 and more are ours, others the server's.
    public const int LoginFailed = 32007;

    /// ls2c_sel_gameserver_ret: the way to a game server is refused.
    public const int ServerRefused = 32009;

    /// string: what the lookup of a gateway says in place of an address.
    public const int LookupRefused = 32011;

    /// long: the account that was just made.
    public const int AccountMade = 16004;

    /// The forms around the account are emptied.
    public const int ClearAccountForms = 19014;

    /// bool: the staged scenes of the role screens may play.
    public const int RoleAnimatorOn = 30004;

    /// The first entry's tip has been read: the first task begins.
    public const int StartTipRead = 80010;
}

/// What the screens before the world tell each other.
public enum LoginBroadcast
{
    Login_Success = 801,
    Login_Tourist,
    RecentServer_Init,
    RecentServer_Login,
    ChoiceServer_Init,
    Choie_Init,
    Choie_DeleteSuccess,
    Choie_Hide,
    Create_Init,
    Create_Hide,
}

public sealed class UILoginBroadcastEvent : EventControler<LoginBroadcast>
{
    public static UILoginBroadcastEvent instance => SingleInstance<UILoginBroadcastEvent>.instance;
}

/// The same bus under the name by which scripts know it.
public sealed class UILBE : SingleInstance<UILoginBroadcastEvent>;
