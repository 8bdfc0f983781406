using System.Security.Cryptography;

namespace Willowgate;

/// <summary>Creating and deleting accounts, at the login gateway and before any login. Each operation calls its `callback` only when the
/// gateway cannot be reached, with false.</summary>
public static partial class LoginFlow
{
    const int GuestType = 1, GuestPasswordLength = 12;
    const int GuestCreatedText = 901126, RegisteredText = 730013;
    const string GuestSecret = "guest password";

    /// <summary>Logs in with this machine's account, which is made on first use.</summary>
    public static Task<bool> PlayAsGuest(Action<bool>? callback = null) =>
        CreateAccount(new() { account = Device.Id, type = GuestType }, GuestPassword(), callback);

    public static Task<bool> Register(string name, string password, string safePassword, Action<bool>? callback = null) =>
        CreateAccount(new() { account = name, safe_password = safePassword }, password, callback);

    public static async Task<bool> DeleteAccount(string name, string password, Action<bool>? callback = null)
    {
        var request = new c2ls_cancellation_test { account = name, sign = AccountRules.Digest(password) };
        if (!await ConnectLoginGateway(callback) || await AskOrShowTimeout<ls2c_cancellation_ret>(request) is not { } reply)
            return false;
        UIEventManager.instance.OnEvent(UIEventEnum.NewMessage, reply.result == 0 ? "注消成功" : "用户名或密码错误");
        if (reply.result != 0)
            return false;
        LocallySaveFile.instance.RemoveAccount(name);
        UIManager.instance.GetUI<UILogin>()?.MeshController?.ShowCurrent();
        UIManager.instance.CloseUI<UIAccountCancellation>();
        return true;
    }

    /// <summary>The next start logs in with it.</summary>
    internal static void SaveAccount(string account, string password)
    {
        var saved = LocallySaveFile.instance;
        saved.GetAcc(account);
        (saved.Account, saved.Password) = (account, password);
        saved.Save();
    }

    static async Task<bool> ConnectLoginGateway(Action<bool>? callback)
    {
        if (await To(LoginGoal.LoginGateway, new()) == LoginOutcome.Reached)
            return true;
        callback?.Invoke(false);
        return false;
    }

    /// <summary>Random at first, then always the same.</summary>
    [NoScript]
    static string GuestPassword()
    {
        if (LocallySaveFile.instance.AccList.Find(static account => account.Account == Device.Id) is { MPassword: { Length: > 0 } known })
            return known;
        return Secrets.GetOrAdd(GuestSecret, static () => RandomNumberGenerator.GetHexString(GuestPasswordLength, lowercase: true));
    }

    static async Task<bool> CreateAccount(c2ls_register_test request, string password, Action<bool>? callback)
    {
        var login = LoginData.instance;
        login.m_registerPassword = password;
        request.sign = AccountRules.Digest(password);
        request.device_imei = request.idfa = Device.Id;
        request.channel_id = (int)Define.ChannelId;
        request.extension = LocallySaveFile.InstallTrace;
        if (!await ConnectLoginGateway(callback) || await AskOrShowTimeout<ls2c_register_ret>(request) is not { } reply)
            return false;
        Log.Info($"{(request.type == GuestType ? "获取到游客模式" : "获取到注册")}: {reply.result} type: {reply.type}");
        if (reply.result != 0)
        {
            await ShowFailure(LoginFailures.Refused(c2ls_register_test.Id, reply.result));
            return false;
        }
        login.m_registerAccount = login.m_account = reply.account;
        login.m_password = password;
        login.UserId = reply.user_id;
        login._isRealNameConfirm = reply.sign == "0";
        UIEventManager.instance.OnEvent(UIEventEnum.AccountMade, reply.user_id);
        IPlatformServices.Current.Report("account made");
        UIManager.instance.CloseUI<UIRegister>();
        await ShowNewAccount(reply.account, password, isGuest: reply.type == GuestType);
        return true;
    }

    /// <summary>A guest is logged in after the dialog; a registered player logs in himself. The real-name form comes before either. The
    /// guest's text may have a place for the password, which is masked.</summary>
    static async Task ShowNewAccount(string account, string password, bool isGuest)
    {
        bool hasRealName = LoginData.instance._isRealNameConfirm;
        if (isGuest)
            SaveAccount(account, password);
        if (isGuest || hasRealName)
            await IStage.Current.Ask(
                string.Format(null, Helpers.Language(isGuest ? GuestCreatedText : RegisteredText), Markup.Literal(account),
                    new string('*', password.Length)),
                UIHelper.GetOkWord());
        if (!hasRealName)
            UIManager.instance.OpenUI<UIRealNameConfirm>();
        else if (isGuest)
            await To(LoginGoal.Servers, new(account, password));
    }
}
