namespace Willowgate;

public static partial class UIEventEnum
{
    /// <summary>A login step has failed. Codes from 10000 on are the client's, the others the server's.</summary>
    public static readonly UIEvent<int> LoginFailed = new(32007);

    /// <summary>The choice of a game server was refused.</summary>
    public static readonly UIEvent<ls2c_sel_gameserver_ret> ServerRefused = new(32009);

    /// <summary>The message of a refused gateway lookup.</summary>
    public static readonly UIEvent<string> LookupRefused = new(32011);

    /// <summary>The account that was just made.</summary>
    public static readonly UIEvent<long> AccountMade = new(16004);

    /// <summary>Clears the account forms.</summary>
    public static readonly UIEvent ClearAccountForms = new(19014);

    /// <summary>The entrance animations of the role screens may play.</summary>
    public static readonly UIEvent<bool> RoleAnimatorOn = new(30004);

    /// <summary>The welcome tip was closed: the first task begins.</summary>
    public static readonly UIEvent StartTipRead = new(80010);
}

/// <summary>What was chosen on the login screens; for scripts.</summary>
public sealed partial class EventDeleManager
{
    public Action<CareerItem>? careerItemEvent;
    public Action<RoleItem>? roleItemEvent;
    public Action<ServerItem>? serverItemEvent;
    public Action<NoticeItem>? noticeItemEvent;
}

/// <summary>Events between the login screens.</summary>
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
