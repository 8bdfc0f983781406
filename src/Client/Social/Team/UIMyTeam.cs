namespace Willowgate;

/// <summary>The page of the hero's own team.</summary>
public sealed class UIMyTeam : Component
{
    [Field] TeamMemberList members = null!;
    [Field] SceneObject m_text = null!, createBtn = null!, jiesanBtn = null!, exzitBtn = null!;

    static TeamManager Store => TeamManager.instance;

    protected override void OnEnabled()
    {
        Listen(UIEventEnum.TeamChanged, InfoRef);
        InfoRef();
    }

    void InfoRef()
    {
        members.Show(Store.m_isCreate ? Store.GetMemberInfoList() : [], Store.m_leaderID);
        m_text.Active = createBtn.Active = !Store.m_isCreate;
        exzitBtn.Active = Store.m_isCreate;
        jiesanBtn.Active = Store.IsLeader;
    }

    void JiesanTeam() => UIEventManager.instance.OnEvent(UIEventEnum.DissolveTeam);
    void CreateTeam() => Store.RequestCreate();
}

/// <summary>The members of one team, with their number.</summary>
public sealed class TeamMemberList : Component
{
    const int CountText = 930310;

    /// <summary>It shows another team than the hero's.</summary>
    public bool nearteam;

    [Field] UITeamInfoNode row = null!;
    [Field] Label curNumber = null!;

    public static string CountOf(int members) => string.Format(Helpers.Language(CountText), members);

    public void Show(IReadOnlyList<TeamMemberInfo> members, long leader)
    {
        Rows.Fill(row, members, (row, member) => row.SetInfo(member, leader));
        curNumber.Text = members.Count > 0 ? $"队伍人数{CountOf(members.Count)}" : "";
    }
}

/// <summary>A member's row, or a free place in a team.</summary>
public sealed class UITeamInfoNode : Component
{
    [Field] Label job = null!;
    [Field] SceneObject leaderObj = null!, selected = null!, m_infoGo = null!, m_nullGo = null!;

    /// <summary>The leader of the row's team.</summary>
    long ID;

    /// <summary>Null for a free place.</summary>
    [Own] public TeamMemberInfo? m_info { get; private set; }
    [Own] public SceneObject Marker => selected;

    bool IsOwnTeam => !Owner.Above<TeamMemberList>()!.nearteam;

    public void SetInfo(TeamMemberInfo member, long leader)
    {
        ID = leader;
        Show(member, isFreePlace: false);
        Owner.Get<PlayerColumns>()!.Show(member.ToContact());
        leaderObj.Active = member.m_memberID == leader;
        job.Text = leaderObj.Active ? "队长" : "组员";
    }

    /// <summary>Shows a free place in the team of that leader.</summary>
    public void Reset(long leader)
    {
        ID = leader;
        Show(null, isFreePlace: true);
    }

    /// <summary>Shows nothing.</summary>
    public void Reset() => Show(null, isFreePlace: false);

    public void OutTeamClick() => UIEventManager.instance.OnEvent(UIEventEnum.KickTeamMember, ID);

    void Show(TeamMemberInfo? member, bool isFreePlace)
    {
        m_info = member;
        m_infoGo.Active = member is not null;
        m_nullGo.Active = isFreePlace;
        selected.Active = false;
    }

    void SeleteInfo() => EventDeleManager.instance.teamInfoSeleteEvent?.Invoke(this, IsOwnTeam);

    /// <summary>In his own team the hero looks for somebody to invite; in another he asks for the place.</summary>
    void SeleteNull()
    {
        if (IsOwnTeam)
            UITeam.Open(TabType.NearPlayers);
        else
            TeamManager.instance.JoinTeam(ID);
    }
}
