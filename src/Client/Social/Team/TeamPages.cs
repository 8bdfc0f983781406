namespace Willowgate;

/// <summary>A page that shows a list, or in its place the members of one team.</summary>
public abstract class TeamListPage : Component
{
    [Field] SceneObject listView = null!, empty = null!;
    [Field] TeamMemberList oneTeam = null!;

    /// <summary>Returns the number of rows.</summary>
    protected abstract int FillRows();

    /// <summary>Shows the list; also the back button of the members.</summary>
    protected void Init()
    {
        listView.Active = true;
        oneTeam.Owner.Active = false;
        empty.Active = FillRows() == 0;
        listView.Below<ScrollView>()!.ToStart();
    }

    protected void ShowTeam(IReadOnlyList<TeamMemberInfo> members, long leader)
    {
        listView.Active = false;
        oneTeam.Owner.Active = true;
        oneTeam.Show(members, leader);
    }
}

/// <summary>The teams on the hero's map.</summary>
public sealed class UINearTeam : TeamListPage
{
    [Field] UITeamNode row = null!;

    /// <summary>The leader of the team whose members show.</summary>
    long _leader;

    public static void Apply(long leader)
    {
        if (TeamManager.instance.m_isCreate)
            UIMessageNew.AddString("您已经在队伍中了");
        else
            UIEventManager.instance.OnEvent(UIEventEnum.JoinTeam, leader);
    }

    protected override void OnEnabled()
    {
        Listen(UIEventEnum.ShowNearTeams, Init);
        Listen(() => ref EventDeleManager.instance.nerbyTeamMemberInfoEvent, (members, leader) => ShowTeam(members, _leader = leader));
        Init();
    }

    protected override int FillRows()
    {
        TeamData[] teams = [.. TeamManager.instance.GetNearTeamInfos().Where(team => team.number > 0)];
        Rows.Fill(row, teams, static (row, team) => row.SetData(team));
        return teams.Length;
    }

    void JoinShownTeam() => Apply(_leader);
}

/// <summary>A listed team, shown by its leader; by its first member when the leader is not among them.</summary>
public sealed class UITeamNode : Component
{
    [Field] Label m_teamNum = null!;

    TeamData m_data = null!;

    public void SetData(TeamData team)
    {
        m_data = team;
        Owner.Get<PlayerColumns>()!.Show((team.leaderInfo ?? team.meberinfos[0]).ToContact());
        m_teamNum.Text = TeamMemberList.CountOf(team.number);
    }

    void SeekTeamInfo() => EventDeleManager.instance.nerbyTeamMemberInfoEvent?.Invoke(m_data.meberinfos, m_data.leaderId);
    void ApplyBtnCallBack() => UINearTeam.Apply(m_data.leaderId);
}

/// <summary>The invitations and applications that wait for an answer.</summary>
public sealed class UITeamRequest : TeamListPage
{
    [Field] UITeamJoinNode row = null!;

    protected override void OnEnabled()
    {
        Listen(UIEventEnum.TeamRequestsChanged, Init);
        Listen(() => ref EventDeleManager.instance.gs2CTeamInfoEvent, TeamInfoSee);
        Init();
    }

    protected override int FillRows()
    {
        var requests = TeamManager.instance.m_requestList;
        Rows.Fill(row, requests, static (row, request) => row.SetData(request));
        return requests.Count;
    }

    void TeamInfoSee(List<gs2c_team_info> teams)
    {
        if (teams is [{ member_list.Count: > 0 } first, ..])
            ShowTeam(first.member_list.ConvertAll(TeamMemberInfo.From), first.leader_id);
        else
            UIMessageNew.AddString("队伍已解散");
    }
}

/// <summary>A request's row.</summary>
public sealed class UITeamJoinNode : Component
{
    const int InvitesText = 930318, AppliesText = 930319, InvitationText = 930312, ApplicationText = 930311;

    [Field] Label m_request = null!, m_requestType = null!;

    RequestData m_data = null!;

    public void SetData(RequestData request)
    {
        m_data = request;
        Owner.Get<PlayerColumns>()!.Show(request.ToContact());
        m_request.Text =
            string.Format(Helpers.Language(request.IsInvitation ? InvitesText : AppliesText), Markup.Literal(ChatText.Name(request.name)));
        m_requestType.Text = Helpers.Language(request.IsInvitation ? InvitationText : ApplicationText);
    }

    /// <summary>Shows the inviting team, or the applicant.</summary>
    void NameOnClick()
    {
        if (m_data.IsInvitation)
            TeamManager.instance.GetTeamOf(m_data.id);
        else
            ClickCheck();
    }

    void ClickCheck() => Helpers.SeePlayer(m_data.id, BeforeSee_Type.Team);
    void AgreeBtnCallBack() =>
        UIEventManager.instance.OnEvent(m_data.IsInvitation ? UIEventEnum.AgreeTeamInvite : UIEventEnum.AgreeTeamApply, m_data.id);
    void RefuseBtnCallBack() =>
        UIEventManager.instance.OnEvent(m_data.IsInvitation ? UIEventEnum.RefuseTeamInvite : UIEventEnum.RefuseTeamApply, m_data.id);
}

/// <summary>Players whom the hero could invite: those on his map, or his friends.</summary>
public sealed class UINearPlayer : Component
{
    public TabType type = TabType.NearPlayers;

    [Field] UITeamPlayerNode row = null!;
    [Field] SceneObject empty = null!;

    protected override void OnEnabled() => Listen(UIEventEnum.ShowTeamCandidates, Ref);

    void Ref(int tab)
    {
        if (tab != (int)type)
            return;
        var store = TeamManager.instance;
        var players = type == TabType.MyFriends
            ? store.m_myFriends
            : [.. store.m_nearPlayers.OrderBy(player => (player.m_level, player.m_career))];
        Rows.Fill(row, players, static (row, player) => row.SetInfo(player));
        empty.Active = players.Count == 0;
        if (!UIManager.instance.IsReturning)
            Owner.Below<ScrollView>()!.ToStart();
    }
}

/// <summary>The row of a player who could be invited.</summary>
public sealed class UITeamPlayerNode : Component
{
    [Field] Button m_button = null!;
    [Field] SceneObject inTeamObj = null!, notinTeamObj = null!, selected = null!;

    [Own] public SceneObject Marker => selected;
    [Own] public TeamMemberInfo m_data { get; private set; } = null!;

    protected override void OnEnabled() => Listen(UIEventEnum.TeamChanged, ShowState);

    public void SetInfo(TeamMemberInfo player)
    {
        m_data = player;
        selected.Active = false;
        Owner.Get<PlayerColumns>()!.Show(player.ToContact());
        ShowState();
    }

    /// <summary>The list is older than what has happened in the own team since.</summary>
    void ShowState()
    {
        inTeamObj.Active = m_data.teamId > 0 || TeamManager.instance.HaveID(m_data.m_memberID);
        notinTeamObj.Active = m_button.Usable = !inTeamObj.Active;
    }

    void InvitationCallBack() => FriendManager.instance.Team(m_data.m_memberID);
    void SeleteInfo() => EventDeleManager.instance.uITeamPlayerNodeEvent?.Invoke(this);
}
