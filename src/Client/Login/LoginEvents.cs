namespace Willowgate;

public static partial class UIEventEnum
{
    /// A login step has failed. Codes from 10000 on are the client's, the others the server's.
    public static readonly UIEvent<int> LoginFailed = new(32007);

    /// The choice of a game server was refused.
    public static readonly UIEvent<ls2c_sel_gameserver_ret> ServerRefused = new(32009);

    /// The message of a refused gateway lookup.
    public static readonly UIEvent<string> LookupRefused = new(32011);

    /// The account that was just made.
    public static readonly UIEvent<long> AccountMade = new(16004);

    /// Clears the account forms.
    public static readonly UIEvent ClearAccountForms = new(19014);

    /// The entrance animations of the role screens may play.
    public static readonly UIEvent<bool> RoleAnimatorOn = new(30004);

    /// The welcome tip was closed: the first task begins.
    public static readonly UIEvent StartTipRead = new(80010);
}

/// What was chosen on the login screens; for scripts.
public sealed partial class EventDeleManager
{
    public Action<CareerItem>? careerItemEvent;
    public Action<RoleItem>? roleItemEvent;
    public Action<ServerItem>? serverItemEvent;
    public Action<NoticeItem>? noticeItemEvent;
}

/// Events between the login screens.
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
