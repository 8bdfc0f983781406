using System.Security.Cryptography;

namespace Willowgate;

/// Accounts are made and given up on the way: at the login gateway, before anybody has logged in.
public static partial class LoginFlow
{
    const int GuestType = 1, GuestPasswordLength = 12;
    const string GuestSecret = "guest password";

    /// The account of this machine; it is made at the first time.
    public static async Task<bool> PlayAsGuest()
    {
        LoginData.instance.m_registerPassword = GuestPassword();
        return await Enrol(new() { account = Device.Id, type = GuestType });
    }

    public static Task<bool> Register(string name, string password, string safePassword)
    {
        LoginData.instance.m_registerPassword = password;
        return Enrol(new() { account = name, safe_password = safePassword });
    }

    /// Whoever was a guest before keeps the password of then.
    static string GuestPassword()
    {
        if (LocallySaveFile.instance.AccList.Find(static account => account.Account == Device.Id) is { MPassword: { Length: > 0 } known })
            return known;
        if (Secrets.Get(GuestSecret) is { Length: > 0 } kept)
            return kept;
        string made = RandomNumberGenerator.GetHexString(GuestPasswordLength, lowercase: true);
        Secrets.Set(GuestSecret, made);
        return made;
    }

    static async Task<bool> Enrol(c2ls_register_test request)
    {
        var login = LoginData.instance;
        request.sign = Helpers.GetMD5(login.m_registerPassword);
        request.device_imei = request.idfa = Device.Id;
        request.channel_id = (int)Define.ChannelId;
        request.extension = LocallySaveFile.InstallTrace;
        if (await To(LoginGoal.LoginGateway, new()) != LoginOutcome.Reached)
            return false;
        var reply = await Ask<ls2c_register_ret>(request);
        if (reply is not { result: 0 })
        {
            await Tell(reply is null ? LoginFailures.Silent(c2ls_register_test.Id) : LoginFailures.Refused(c2ls_register_test.Id, reply.result));
            return false;
        }
        login.m_registerAccount = login.m_account = reply.account;
        login.m_password = login.m_registerPassword;
        login.UserId = reply.user_id;
        login._isRealNameConfirm = reply.sign == "0";
        UIEventManager.instance.OnEvent(UIEventEnum.AccountMade, reply.user_id);
        IPlatformServices.Current.Report("account made");
        UIManager.instance.CloseUI<UIRegister>();
        await Welcome(reply.account, isGuest: reply.type == GuestType);
        return true;
    }

    /// A guest goes on by himself; whoever has chosen a name and a password uses them now.
    static async Task Welcome(string account, bool isGuest)
    {
        var login = LoginData.instance;
        if (isGuest)
            Remember(account, login.m_registerPassword);
        if (login._isRealNameConfirm)
            await IStage.Current.Ask(string.Format(null, Helpers.Language(isGuest ? 901126 : 730013), account), UIHelper.GetOkWord());
        else
            UIManager.instance.OpenUI<UIRealNameConfirm>();
        if (isGuest && login._isRealNameConfirm)
            await To(LoginGoal.Servers, new(account, login.m_registerPassword));
    }

    /// The next start logs in with it.
    internal static void Remember(string account, string password)
    {
        var saved = LocallySaveFile.instance;
        saved.GetAcc(account);
        (saved.Account, saved.Password) = (account, password);
        saved.Save();
    }

    /// Deletes the account for good.
    public static async Task<bool> DeleteAccount(string name, string password)
    {
        if (await To(LoginGoal.LoginGateway, new()) != LoginOutcome.Reached)
            return false;
        var reply = await Ask<ls2c_cancellation_ret>(new c2ls_cancellation_test { account = name, sign = Helpers.GetMD5(password) });
        if (reply is null)
        {
            await Tell(LoginFailures.Silent(c2ls_cancellation_test.Id));
            return false;
        }
        UIEventManager.instance.OnEvent(UIEventEnum.NewMessage, reply.result == 0 ? "注消成功" : "用户名或密码错误");
        if (reply.result != 0)
            return false;
        if (LocallySaveFile.instance.GetNameList().Contains(name))
            Remember(name, "");
        UIManager.instance.GetUI<UILogin>()?.MeshController?.ShowCurrent();
        UIManager.instance.CloseUI<UIAccountCancellation>();
        return true;
    }
}
