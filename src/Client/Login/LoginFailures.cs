namespace Willowgate;

/// <summary>The text of a failed login. `LeadsToLogin`: the dialog's button leads to the login screen; otherwise the screen stays.
/// `IsTimeout`: nothing was refused, so a retry may help.</summary>
sealed record LoginFailure(string Text, bool LeadsToLogin, bool IsTimeout, int Code = 0);

/// <summary>Every failure between the login screen and the world.</summary>
static class LoginFailures
{
    /// <summary>The client's own codes, shown after the text for the support staff.</summary>
    const int LookupTimeoutCode = 10000, NoConnectionCode = 10001, LoginTimeoutCode = 10002, AccountTimeoutCode = 10003,
        ListTimeoutCode = 10004;

    const int NetworkErrorText = 11048, LoginTimeoutText = 11049, NoConnectionText = 11050, EntryFailedText = 760024,
        DisconnectedText = 902411;
    const int ConnectionLostText = 20035;
    const int Any = int.MinValue;

    /// <summary>Refusals by request and range of codes. `Text` belongs to the first code; each further code adds `Step` to it.</summary>
    static readonly (int Request, int First, int Last, int Text, int Step, bool LeadsToLogin)[] s_refusals =
    [
        (c2ls_login_test.Id, -16, -1, 20030, -1, true),
        (c2ls_login_test.Id, Any, int.MaxValue, NetworkErrorText, 0, true),
        (c2ls_request_game_server_list.Id, Any, int.MaxValue, 70803, 0, true),
        (c2ls_request_sel_gameserver.Id, 1, 1, 70601, 0, false),
        (c2ls_request_sel_gameserver.Id, Any, int.MaxValue, EntryFailedText, 0, true),
        (c2gs_login.Id, 1, 7, 760025, 1, true),
        (c2gs_login.Id, Any, int.MaxValue, 760032, 0, true),
        (c2gs_create_player.Id, 1, 4, 760034, 1, false),
        (c2gs_create_player.Id, Any, int.MaxValue, 760037, 0, false),
        (c2gs_delete_player.Id, Any, int.MaxValue, 760041, 0, false),
        (c2ls_register_test.Id, Any, int.MaxValue, 730014, 0, false),
    ];

    /// <summary>Text and code of a time-out, by request.</summary>
    static readonly Dictionary<int, (int Text, int Code)> s_timeouts = new()
    {
        [c2ls_login_test.Id] = (LoginTimeoutText, LoginTimeoutCode),
        [c2ls_request_game_server_list.Id] = (NetworkErrorText, ListTimeoutCode),
        [c2ls_request_sel_gameserver.Id] = (EntryFailedText, 0),
        [c2gs_login.Id] = (EntryFailedText, 0),
        [c2gs_enter_game.Id] = (DisconnectedText, 0),
        [c2gs_create_player.Id] = (DisconnectedText, 0),
        [c2gs_delete_player.Id] = (DisconnectedText, 0),
        [c2gs_return_select_role.Id] = (DisconnectedText, 0),
        [c2ls_register_test.Id] = (NetworkErrorText, AccountTimeoutCode),
        [c2ls_cancellation_test.Id] = (NetworkErrorText, AccountTimeoutCode),
    };

    /// <summary>Refusals of the login server that have no row in the language table.</summary>
    static readonly Dictionary<int, string> s_banned = new() { [-20] = "地址被封禁", [-19] = "设备被封禁" };

    public static LoginFailure Refused(int request, int code, params object[] details)
    {
        var row = s_refusals.First(row => row.Request == request && code >= row.First && code <= row.Last);
        int textId = row.First == Any ? row.Text : row.Text + (code - row.First) * row.Step;
        string text = Helpers.Language(textId);
        return request == c2ls_login_test.Id
            ? WithCode(s_banned.GetValueOrDefault(code, text), code, isTimeout: false)
            : new(string.Format(null, text, details.Length > 0 ? details : [code]), row.LeadsToLogin, IsTimeout: false, code);
    }

    public static LoginFailure TimedOut(int request)
    {
        var (text, code) = s_timeouts[request];
        return code == 0 ? new(Helpers.Language(text), true, true) : WithCode(Helpers.Language(text), code, isTimeout: true);
    }

    public static LoginFailure LookupTimedOut() => WithCode(Helpers.Language(NetworkErrorText), LookupTimeoutCode, isTimeout: true);
    public static LoginFailure NoConnection() => WithCode(Helpers.Language(NoConnectionText), NoConnectionCode, isTimeout: true);
    public static LoginFailure ConnectionLost() => new(Helpers.Language(ConnectionLostText), true, true);
    public static LoginFailure NotIdentified() => new("登录网关认证失败", true, true);

    /// <summary>With the lookup service's own message.</summary>
    public static LoginFailure LookupRefused(string text) => new(text.Length > 0 ? text : Helpers.Language(NetworkErrorText), true, false);

    /// <summary>The text may also have a place for the code.</summary>
    static LoginFailure WithCode(string text, int code, bool isTimeout) =>
        new($"{string.Format(null, text, code)}({code})", true, isTimeout, code);
}
