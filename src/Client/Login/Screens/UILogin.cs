namespace Willowgate;

[Window(FullScreen = true, HasFooter = true)]
public sealed class UILogin : UIPanelBase<Login, UIDataInfoBase>
{
    /// <summary>While a worker reads this screen, a frame builds the window of short lines; both
    /// in one frame would take too long.</summary>
    protected override void OnStart()
    {
        base.OnStart();
        if (!m_setOver)
            MainThread.Post(static () => UIManager.instance.OpenUI<UIMessageNew>());
    }
}

/// <summary>The login form, with guest login and registration.</summary>
public sealed class Login : UIPanelControl
{
    /// <summary>The list of saved accounts: what it has around its rows, the height at which it covers the login
    /// button whole, and that of six rows.</summary>
    const int ListRim = 24, LeastList = 242, MostList = 432;

    const string AgreementKey = "curAgreementToggle";
    const int AgreementRow = 27;

    [Field] TextField m_account = null!;
    [Field] TextField m_password = null!;
    [Field] Sprite seeBtn = null!;
    [Field] Sprite acountTab = null!;
    [Field] ScrollView acountView = null!;
    [Field] AcountItem acountItem = null!;
    [Field] Toggle isPrivacy = null!;
    [Field] Tween anim = null!;
    [Field] SceneObject changePwd = null!;
    [Field] SceneObject recoverPwd = null!;

    /// <summary>The server has something to announce.</summary>
    public static bool m_needOpenNotice;

    /// <summary>The saved account is logging in automatically, so the notices wait for the next screen.</summary>
    public static bool isSkipLogin;

    protected override void OnCreated()
    {
        ListenAlways(UILoginBroadcastEvent.instance, LoginBroadcast.Login_Success, LoginSuccess);
        ListenAlways(UIEventEnum.AccountMade, RegisterOver);
        isPrivacy.SetQuietly(Prefs.Text(AgreementKey) == "true" && Map_conditonDefManager.GetDataByID(AgreementRow)?.m_function == "1");
        anim.Enabled = false;
        foreach (string window in (string[])["UIMain", "UICharacter"])
            ResourceManager.instance.PreloadRes(HotPatchManager.instance.GetFullPathByResourceType(ResourceType.UIRes, window));
    }

    public override void Show()
    {
        UIManager.instance.OpenUI<UIMessageNew>();
        changePwd.Active = Define.ChangePasswordPage.Length > 0;
        recoverPwd.Active = Define.RecoverPasswordPage.Length > 0;
        acountTab.Owner.Active = false;
        ShowCurrent();
        if (Game.IsCancellation)
            UIManager.instance.OpenUI<UIAccountCancellation>();
        else if (Game.OpenLoginNum == 0)
            OnFirstShow();
        Game.OpenLoginNum++;
    }

    protected override void OnFrame()
    {
        if (!m_needOpenNotice || isSkipLogin || !NoticeDataManager.instance.m_first)
            return;
        NoticeDataManager.instance.m_first = false;
        UIManager.instance.OpenUI<UINotice>();
    }

    /// <summary>A saved account is logged in; without one the notices open.</summary>
    void OnFirstShow()
    {
        if (m_account.Value.Length > 0 && m_password.Value.Length > 0)
        {
            isSkipLogin = true;
            isPrivacy.Value = true;
            LoginOnClick();
        }
        else
        {
            NoticeDataManager.instance.m_first = false;
            UIManager.instance.OpenUI<UINotice>();
        }
    }

    internal void ShowCurrent()
    {
        var saved = LocallySaveFile.instance;
        SetPasswordMasked(true);
        m_account.Value = saved.CurAccountData?.Account ?? "";
        m_password.Value = saved.Password;
    }

    /// <summary>Shows a reminder when the terms are not accepted.</summary>
    bool HasAgreed()
    {
        if (isPrivacy.Value)
            return true;
        anim.Enabled = true;
        UIEventManager.instance.OnEvent(UIEventEnum.NewMessage, "请先阅读用户协议");
        return false;
    }

    void LoginOnClick()
    {
        if (!HasAgreed())
            return;
        if (m_account.Value.Length == 0 || m_password.Value.Length == 0)
            UIHelper.ShowHintOnlyOK(Helpers.Language(m_account.Value.Length == 0 ? 10117 : 10118));
        else
            _ = LoginFlow.To(LoginGoal.Servers, new(m_account.Value, m_password.Value));
    }

    void TouristOnClick()
    {
        if (HasAgreed())
            _ = LoginFlow.PlayAsGuest();
    }

    void RegisterOnClick()
    {
        if (HasAgreed())
            UIManager.instance.OpenUI<UIRegister>();
    }

    void LoginSuccess()
    {
        Game.IsOneLogin = false;
        LoginFlow.SaveAccount(LoginData.instance.m_account, LoginData.instance.m_password);
    }

    void RegisterOver(long userId)
    {
        m_account.Value = LoginData.instance.m_registerAccount;
        SetPasswordMasked(true);
        m_password.Value = LoginData.instance.m_registerPassword;
        AccountReport.Send(userId);
    }

    void OpenOrHidePrivacy()
    {
        Prefs.Set(AgreementKey, isPrivacy.Value ? "true" : "false");
        LocallySaveFile.instance.Agreement = isPrivacy.Value;
        anim.Enabled = !isPrivacy.Value;
        if (isPrivacy.Value)
            anim.ToStart();
    }

    void ClickSee() => SetPasswordMasked(!m_password.Masked);

    internal void SetPasswordMasked(bool isMasked)
    {
        m_password.Masked = isMasked;
        seeBtn.Alpha = isMasked ? 1 : 0.45f;
    }

    void updateOnclick() => WebPage.Open(Define.ChangePasswordPage);
    void recoverOnclick() => WebPage.Open(Define.RecoverPasswordPage);

    /// <summary>The account that was added last comes first.</summary>
    internal void OnChangeAcountClick()
    {
        var accounts = LocallySaveFile.instance.AccList;
        accounts.Reverse();
        acountTab.Owner.Active = !acountTab.Owner.Active && accounts.Count > 0;
        Rows.Fill(acountItem, accounts, static (row, account) => row.SetData(account));
        int height = accounts.Count * (int)acountItem.Owner.Parent!.Get<Grid>()!.CellHeight + ListRim;
        acountTab.Height = Math.Clamp(height, LeastList, MostList);
        acountView.ToStart();
    }

    internal void ChangeAcount(AccountData account)
    {
        LocallySaveFile.instance.GetAcc(account.Name);
        ShowCurrent();
        acountTab.Owner.Active = false;
    }
}

/// <summary>A row of the list of saved accounts.</summary>
public sealed class AcountItem : Component
{
    [Field] Label acountTxt = null!;

    [Own] public AccountData? CurData { get; private set; }

    public void SetData(AccountData account)
    {
        CurData = account;
        acountTxt.Text = account.Account;
    }

    void OnChooseAcountClick() => Owner.Above<Login>()?.ChangeAcount(CurData!);
}
