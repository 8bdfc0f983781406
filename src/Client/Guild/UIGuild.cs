namespace Willowgate;

/// <summary>The guild window. Commands: "1" information, "2" members, "3" bosses, "4" warehouse.</summary>
[Window(FullScreen = true, ScaleBack = true, Ready = nameof(UIEventEnum.GuildWindowShown), Shown = nameof(UIEventEnum.GuildWindowShown))]
public sealed class UIGuild : UIPanelBase<UIGuildControl, UIDataInfoBase>
{
    public const string Name = nameof(UIGuild);

    /// <summary>The last command that came before the template.</summary>
    string? lastJoin;

    public override void MeshSetOver()
    {
        base.MeshSetOver();
        if (lastJoin is { } command)
            SetCommand(command);
    }

    public override void SetCommand(string Command)
    {
        lastJoin = MeshController is null ? Command : null;
        if (MeshController?.m_JoinFace is not { Owner.Active: true } face)
            return;
        switch (Command)
        {
            case "1": face.ShowInfo(); break;
            case "2": face.ShowMember(); break;
            case "3": face.ShowCopy(); break;
            case "4": face.ShowHouse(); break;
        }
    }
}

/// <summary>Shows the finder to a player without a guild, and the guild's pages to a member.</summary>
public sealed class UIGuildControl : UIPanelControl
{
    public UIFindorCreateFace m_findOrCreateFace = null!;
    public UIJoinedFace m_JoinFace = null!;

    [Field] ResultEffect raisedEffect = null!;

    static GuildInfo Guild => GuildInfo.instance;

    public override void Show() => Ref();

    public override void Hide()
    {
        m_findOrCreateFace.Owner.Active = false;
        m_JoinFace.Hide();
        Guild.SendCloseGuildAuctionMsg();
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Listen(UIEventEnum.GuildMembershipChanged, OnMembershipChanged);
        Listen(UIEventEnum.GuildBuildingRaised, OnBuildingRaised);
        Listen(UIEventEnum.Reconnected, AskForLostList);
        this.AskWhileShown(static () =>
        {
            if (Guild.m_haveGuild)
                Guild.SendMsgToGetGuildInfo();
        });
    }

    void OnBuildingRaised(int type) => raisedEffect.Play();

    static void AskForLostList()
    {
        if (GuildFindInfoManager.instance.GetCount == 0)
            GuildFindInfoManager.instance.SendGuildFindInfo();
    }

    void OnMembershipChanged()
    {
        if (Guild.m_haveGuild != m_JoinFace.Owner.Active)
            Ref();
        else if (!Guild.m_haveGuild && GuildFindInfoManager.instance.HasApplied)
            GuildFindInfoManager.instance.ListAgain();
    }

    /// <summary>A member needs the list too, for the last tab.</summary>
    void Ref()
    {
        GuildFindInfoManager.instance.SendFindGuild();
        m_findOrCreateFace.Owner.Active = !Guild.m_haveGuild;
        if (Guild.m_haveGuild)
        {
            m_JoinFace.Init();
            return;
        }
        m_JoinFace.Hide();
        m_findOrCreateFace.Init();
    }
}

/// <summary>The pages of a member, and their tabs.</summary>
public sealed class UIJoinedFace : Component
{
    const int InfoPage = 0, MemberPage = 1;

    /// <summary>In the order of `panelList`.</summary>
    public List<Toggle> leftGridList = [];
    public List<SceneObject> panelList = [];

    [Field] SceneObject applyRemind = null!;

    [Own] public int curLeftIndex { get; private set; }

    /// <summary>After a look at a member, or a talk with him, his list is still open.</summary>
    public void Init()
    {
        ShowPage(UIManager.instance.IsReturning ? curLeftIndex : InfoPage);
        Owner.Active = true;
    }

    public void Hide()
    {
        Owner.Active = false;
        panelList.ForEach(static page => page.Active = false);
    }

    public void ShowInfo() => ShowPage(InfoPage);
    public void ShowMember() => ShowPage(MemberPage);

    // Bosses, warehouse and auction have no page.
    public void ShowCopy() => SetReminder();
    public void ShowHouse() => GuildInfo.instance.SendHouseOpen();
    public void ShowAuction() => GuildInfo.instance.SendOpenGuildAuctionMsg();

    protected override void OnCreated()
    {
        foreach (var (index, tab) in leftGridList.Index())
            tab.Clicked.Add(_ => ShowPage(index));
    }

    protected override void OnEnabled()
    {
        Listen(UIEventEnum.GuildRemindersChanged, SetReminder);
        SetReminder();
    }

    void SetReminder() => applyRemind.Active = GuildInfo.instance.HasApplicationsToAnswer;

    void ShowPage(int index)
    {
        curLeftIndex = index;
        for (int i = 0; i < panelList.Count; i++)
        {
            leftGridList[i].SetQuietly(i == index);
            panelList[i].Active = i == index;
        }
    }
}
