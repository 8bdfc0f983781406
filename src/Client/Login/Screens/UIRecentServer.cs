namespace Willowgate;

[Window(FullScreen = true, HasFooter = true)]
public sealed class UIRecentServer() : LoginPanel<RecentServer>(LoginBroadcast.RecentServer_Init);

/// <summary>The server that the player is about to enter.</summary>
public sealed class RecentServer : UIPanelControl
{
    const string AgreementKey = "curGouToggle";
    const int NameText = 760022, Closed = 100;

    /// <summary>Icon and text by server state; any other state has the busy icon and no text.</summary>
    static readonly Dictionary<int, (string Sign, int Text)> s_states = new()
    {
        [0] = ("changtong_icon", 930105), [1] = ("baoman_icon", 930106), [10] = ("baoman_icon", 930107),
        [1000] = ("baoman_icon", 930107), [Closed] = ("weihu_icon", 930108),
    };

    [Field] Toggle m_gou = null!;
    [Field] Tween m_bgGou = null!;
    [Field] Label m_areaCode = null!;
    [Field] Sprite m_areaCodeSp = null!;
    [Field] Label m_name = null!;
    [Field] SceneObject m_button = null!;

    protected override void OnCreated()
    {
        ListenAlways(UILoginBroadcastEvent.instance, LoginBroadcast.RecentServer_Init, Draw);
        ListenAlways(UILoginBroadcastEvent.instance, LoginBroadcast.RecentServer_Login, EnterGameOnClick);
        m_gou.SetQuietly(true);
        m_bgGou.Enabled = false;
    }

    public override void Show()
    {
        UIManager.instance.OpenUI<UIMessageNew>();
        if (!Login.isSkipLogin)
            return;
        Login.isSkipLogin = false;
        NoticeDataManager.instance.m_first = false;
        UIManager.instance.OpenUI<UINotice>();
    }

    void Draw()
    {
        var server = ServerDataManager.instance.choiceServer;
        var (code, name) = server?.Parts ?? ("", "");
        var (sign, text) = s_states.GetValueOrDefault(server?.state ?? -1, ("baoman_icon", 0));
        m_areaCodeSp.Owner.Active = server is not null;
        m_areaCodeSp.Picture = sign;
        m_areaCode.Text = text == 0 ? code : string.Format(null, Helpers.Language(text), code);
        m_name.Text = server is null ? "请选择服务器" : string.Format(null, Helpers.Language(NameText), name);
        m_button.Active = server?.state != Closed;
    }

    void EnterGameOnClick()
    {
        if (!m_gou.Value)
            UIEventManager.instance.OnEvent(UIEventEnum.NewMessage, "请先阅读用户协议");
        else if (ServerDataManager.instance.choiceServer is { } server)
            _ = LoginFlow.To(LoginGoal.Roles, new(Server: server));
        else
            ChangeOnClick();
    }

    void ChangeOnClick() => GameStateMachine.instance.NextState(new GS_ChoieServer());
    void ChangeAcountOnclick() => LoginFlow.ShowLogin();

    async void LogOutOnClick()
    {
        const string question = "账号删除后，账号信息和角色信息将会被永久删除，后续账号将无法登录";
        if (!await IStage.Current.Confirm(question, isDestructive: true, confirmsLeft: true))
            return;
        Game.IsCancellation = true;
        LoginFlow.ShowLogin();
    }

    /// <summary>Kept for the builds of distributors, which begin with the last choice; here the terms are ticked at each start.</summary>
    void Agreement()
    {
        Prefs.Set(AgreementKey, m_gou.Value ? "true" : "false");
        m_bgGou.Enabled = !m_gou.Value;
        if (m_gou.Value)
            m_bgGou.ToStart();
    }
}
