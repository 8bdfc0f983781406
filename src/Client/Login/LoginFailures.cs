namespace Willowgate;

/// What the player reads when the road ends. `Leaves`: the dialog's button leads to the login screen; else the screen stays.
/// `IsSilence`: nobody has refused anything, so another try may help.
sealed record LoginFailure(string Text, bool Leaves, bool IsSilence, int Code = 0);

/// The texts of all that can go wrong between login screen and world.
static class LoginFailures
{
    /// Codes of our own, as the player may tell them to somebody who can help.
    public const int NoLookup = 10000, NoGateway = 10001, LoginSilent = 10002, AccountSilent = 10003, ListSilent = 10004;

    const int Lookup = 11048, Silence = 11049, Connection = 11050, Entry = 760024, Disconnected = 902411;
    const int Any = int.MinValue;

    /// Refusals by request and code. The text of the first code is named, that of the next lies one `Step` further.
    static readonly (int Request, int First, int Last, int Text, int Step, bool Leaves)[] s_refusals =
    [
        (c2ls_login_test.Id, -16, -1, 20030, -1, true),
        (c2ls_login_test.Id, Any, int.MaxValue, Lookup, 0, true),
        (c2ls_request_game_server_list.Id, Any, int.MaxValue, 70803, 0, true),
        (c2ls_request_sel_gameserver.Id, 1, 1, 70601, 0, false),
        (c2ls_request_sel_gameserver.Id, Any, int.MaxValue, Entry, 0, true),
        (c2gs_login.Id, 1, 7, 760025, 1, true),
        (c2gs_login.Id, Any, int.MaxValue, 760032, 0, true),
        (c2gs_create_player.Id, 1, 4, 760034, 1, false),
        (c2gs_create_player.Id, Any, int.MaxValue, 760037, 0, false),
        (c2gs_delete_player.Id, Any, int.MaxValue, 760041, 0, false),
        (c2ls_register_test.Id, Any, int.MaxValue, 730014, 0, false),
    ];

    /// What is said when no answer comes, and the code that goes with it.
    static readonly Dictionary<int, (int Text, int Code)> s_silences = new()
    {
        [c2ls_login_test.Id] = (Silence, LoginSilent),
        [c2ls_request_game_server_list.Id] = (Lookup, ListSilent),
        [c2ls_request_sel_gameserver.Id] = (Entry, 0),
        [c2gs_login.Id] = (Entry, 0),
        [c2gs_enter_game.Id] = (Disconnected, 0),
        [c2gs_create_player.Id] = (Disconnected, 0),
        [c2gs_delete_player.Id] = (Disconnected, 0),
        [c2gs_return_select_role.Id] = (Disconnected, 0),
        [c2ls_register_test.Id] = (Lookup, AccountSilent),
        [c2ls_cancellation_test.Id] = (Lookup, AccountSilent),
    };

    /// Said by the login server alone; the table of texts has none for them.
    static readonly Dictionary<int, string> s_banned = new() { [-20] = "地址被封禁", [-19] = "设备被封禁" };

    public static LoginFailure Refused(int request, int code, params object[] details)
    {
        var row = s_refusals.First(row => row.Request == request && code >= row.First && code <= row.Last);
        string text = request == c2ls_login_test.Id && s_banned.TryGetValue(code, out string? banned) ? banned
            : string.Format(null, Helpers.Language(row.Text + (row.First == Any ? 0 : (code - row.First) * row.Step)), details.Length > 0 ? details : [code]);
        return request == c2ls_login_test.Id ? WithCode(text, code, isSilence: false) : new(text, row.Leaves, false, code);
    }

    public static LoginFailure Silent(int request)
    {
        var (text, code) = s_silences[request];
        return code == 0 ? new(Helpers.Language(text), true, true) : WithCode(Helpers.Language(text), code, isSilence: true);
    }

    public static LoginFailure NobodyLooksUp() => WithCode(Helpers.Language(Lookup), NoLookup, isSilence: true);
    public static LoginFailure NoConnection() => WithCode(Helpers.Language(Connection), NoGateway, isSilence: true);
    public static LoginFailure NotIdentified() => new("登录网关认证失败", true, true);

    /// What a service says itself.
    public static LoginFailure Told(string text) => new(text.Length > 0 ? text : Helpers.Language(Lookup), true, false);

    static LoginFailure WithCode(string text, int code, bool isSilence) => new($"{text}({code})", true, isSilence, code);
}
