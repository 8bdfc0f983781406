namespace Willowgate;

[Window(FullScreen = true)]
public sealed class UIChoiceRole() : LoginPanel<ChoiceRole>(LoginBroadcast.Choie_Init, LoginBroadcast.Choie_Hide);

/// <summary>The account's roles on this server, one of them as a figure.</summary>
public sealed class ChoiceRole : UIPanelControl
{
    const int Slots = 4;

    [Field] RoleItem role = null!;
    [Field] RoleStand m_ModelTran = null!;
    [Field] SceneObject txtTip = null!;
    [Field] Label m_server = null!;
    [Field] SceneObject enterButton = null!;
    [Field] SceneObject deleteButton = null!;
    [Field] SceneObject emptyHint = null!;
    [Field] SceneObject shadow = null!;

    RoleItem? m_item;

    RoleItemData? Chosen => m_item.Live()?.data;

    protected override void OnCreated()
    {
        ListenAlways(UILoginBroadcastEvent.instance, LoginBroadcast.Choie_Init, Init);
        ListenAlways(UILoginBroadcastEvent.instance, LoginBroadcast.Choie_DeleteSuccess, m_ModelTran.Clear);
        ListenAlways(UILoginBroadcastEvent.instance, LoginBroadcast.Choie_Hide, m_ModelTran.Clear);
        txtTip.Active = false;
    }

    /// <summary>A role that has just been made is chosen, else the one chosen so far, the one played last, or the first.</summary>
    void Init()
    {
        var roles = ChoiceRoleData.instance;
        int chosen = roles.IsCreate() ? roles.Count - 1 : roles.IndexOf(Chosen?.m_msg.player_id ?? 0);
        if (chosen < 0)
            chosen = roles.IndexOf(roles.usePlayerId);
        var (code, name) = ServerDataManager.instance.choiceServer?.Parts ?? ("", "");
        m_server.Text = $"{code} {name}".Trim();
        m_ModelTran.Clear();
        UIEventManager.instance.OnEvent(UIEventEnum.RoleAnimatorOn, false);
        m_item = null;
        enterButton.Active = deleteButton.Active = shadow.Active = roles.Count > 0;
        emptyHint.Active = roles.Count == 0;
        for (int i = 0; i < Slots; i++)
            Rows.Take(role, i).Init(roles.Get(i));
        Rows.HideFrom(role, Slots);
        if (roles.Count > 0)
            ChoieRole(Rows.Take(role, Math.Clamp(chosen, 0, Slots - 1)));
    }

    internal void ChoieRole(RoleItem chosen)
    {
        m_item.Live()?.Select(false);
        m_item = chosen;
        chosen.Select(true);
        if (chosen.data is { } data)
            m_ModelTran.Show(data.m_msg);
        else
            m_ModelTran.Clear();
        EventDeleManager.instance.roleItemEvent?.Invoke(chosen);
    }

    internal void IntoOnClick()
    {
        if (Chosen is not { } chosen)
            UIHelper.ShowHintOnlyOK(Helpers.Language(10122));
        else if (chosen.m_msg.issaling == 1)
            UIHelper.ShowHintOnlyOK("当前角色正在拍卖，无法使用");
        else if (chosen.m_msg.is_forbid == 1)
            UIHelper.ShowHintOnlyOK("当前角色被封禁，无法使用");
        else if (!m_ModelTran.IsReady)
            OpenTip();
        else
        {
            SceneEventManager.instance.OnEvent(SceneEventEnum.SceneChoiceRole_Animation_Over);
            if (chosen.m_msg.server_id != 0)
                LoginFlow.EnterOnOtherServer(chosen);
            else
                _ = LoginFlow.To(LoginGoal.World, new(Role: chosen.m_msg.player_id));
        }
    }

    /// <summary>The model is still loading.</summary>
    void OpenTip()
    {
        txtTip.Active = true;
        After(1, () => txtTip.Active = false);
    }

    async void DeleteOnClick()
    {
        if (Chosen is not { } chosen)
            UIHelper.ShowHintOnlyOK(Helpers.Language(10120));
        else if (chosen.m_msg.issaling == 1)
            UIHelper.ShowHintOnlyOK("拍卖中的角色不能删除哦！");
        else if (await ConfirmDelete(chosen.m_msg.name))
            await LoginFlow.DeleteRole(chosen.m_msg.player_id);
    }

    static Task<bool> ConfirmDelete(string name) =>
        IStage.Current.Confirm(string.Format(null, Helpers.Language(10121), Markup.Literal(name)), isDestructive: true);

    internal void CreateRole()
    {
        if (ChoiceRoleData.instance.Count > 0 && !m_ModelTran.IsReady)
            OpenTip();
        else if (ChoiceRoleData.instance.Count >= (Helpers.globalVariable?.m_role_number ?? Slots))
            UIHelper.ShowHintOnlyOK(Helpers.Language(760034));
        else
            GameStateMachine.instance.NextState(new GS_CreateRole());
    }

    void BackOnClick() => LoginFlow.Leave(LoginGoal.Servers, "");
}

/// <summary>A slot of the role list, filled or empty.</summary>
public sealed class RoleItem : Component
{
    [Field] SceneObject noRole = null!;
    [Field] SceneObject haveRole = null!;
    [Field] SceneObject m_roleDisabled = null!;
    [Field] Sprite m_head = null!;
    [Field] Label m_name = null!;
    [Field] Label m_level = null!;
    [Field] Label m_career = null!;

    double _lastClick = -1;

    [Own] public RoleItemData? data { get; private set; }

    public void Init(RoleItemData? role)
    {
        data = role;
        noRole.Active = role is null;
        haveRole.Active = role is not null;
        Select(false);
        if (role?.m_msg is not { } card)
            return;
        m_name.Text = card.name;
        m_level.Text = Helpers.GetLevel(card.level);
        m_career.Text = Helpers.GetCareer(card.career);
        m_head.Picture = PlainFigure.HeadOf(card);
    }

    public void Select(bool isChosen) => m_roleDisabled.Active = isChosen;

    /// <summary>A double click enters the world; an empty slot leads to role creation.</summary>
    void ButtonOnClick()
    {
        var page = Owner.Above<ChoiceRole>()!;
        bool isSecond = Clock.Real - _lastClick < Ui.DoubleClickSeconds;
        _lastClick = Clock.Real;
        if (data is null)
            page.CreateRole();
        else if (isSecond)
            page.IntoOnClick();
        else
            page.ChoieRole(this);
    }
}
