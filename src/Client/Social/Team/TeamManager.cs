namespace Willowgate;

/// <summary>The tabs of the team window.</summary>
public enum TabType { MyTeam, NearTeam, NearPlayers, TeamRequest, MyFriends }

public static partial class UIEventEnum
{
    /// <summary>The team window is to show that `TabType`.</summary>
    public static readonly UIEvent<int> ShowTeamTab = new(70001);
    public static readonly UIEvent TeamChanged = new(70002);
    public static readonly UIEvent ShowNearTeams = new(70003);

    /// <summary>The `TabType` of the list: nearby players or friends.</summary>
    public static readonly UIEvent<int> ShowTeamCandidates = new(70004);
    public static readonly UIEvent TeamRequestsChanged = new(70005);

    /// <summary>The player wants to join the team of the leader with this id.</summary>
    public static readonly UIEvent<long> JoinTeam = new(70007);

    /// <summary>The player wants to invite the selected player.</summary>
    public static readonly UIEvent InviteSelectedPlayer = new(70008);

    /// <summary>The player wants to leave his team.</summary>
    public static readonly UIEvent LeaveTeam = new(70013);

    /// <summary>The player wants to expel the member with this id.</summary>
    public static readonly UIEvent<long> KickTeamMember = new(70014);

    /// <summary>The player wants to dissolve his team.</summary>
    public static readonly UIEvent DissolveTeam = new(70015);

    /// <summary>Only this member's health has changed.</summary>
    public static readonly UIEvent<TeamMemberInfo> TeamMemberHealthChanged = new(160001);
}

public sealed partial class EventDeleManager
{
    /// <summary>The members of the hero's team, and its leader's id.</summary>
    public Action<IReadOnlyDictionary<long, TeamMemberInfo>, long>? teamMemberInfoEvent;

    /// <summary>The team of a player who has invited the hero.</summary>
    public Action<List<gs2c_team_info>>? gs2CTeamInfoEvent;
}

/// <summary>The hero's team, the requests that wait for his answer, and the lists of the team
/// window. The server decides everything.</summary>
public sealed class TeamManager : RoleStore<TeamManager>
{
    /// <summary>For `UIEventEnum.FellowsChanged`.</summary>
    public const long Everybody = -1;

    const int JoinedText = 10060009, LeftText = 10060010, ExpelledText = 70015;

    readonly OrderedDictionary<long, TeamMemberInfo> m_teamInfo = [];
    readonly List<RequestData> _requests = [];
    List<TeamData> m_nearTeam = [];

    public TeamManager()
    {
        Listen(UIEventEnum.JoinTeam, JoinTeam);
        Listen(UIEventEnum.InviteSelectedPlayer, InviteSeletePlayer);
        Listen(UIEventEnum.RefuseTeamInvite, RefusingInvite);
        Listen(UIEventEnum.AgreeTeamInvite, AgreeInvite);
        Listen(UIEventEnum.RefuseTeamApply, RefusingJoin);
        Listen(UIEventEnum.AgreeTeamApply, AgreeJoin);
        Listen(UIEventEnum.LeaveTeam, LeaveTeam);
        Listen(UIEventEnum.KickTeamMember, KickMember);
        Listen(UIEventEnum.DissolveTeam, DissolveTeam);
    }

    /// <summary>The hero is in a team.</summary>
    public bool m_isCreate { get; private set; }
    public long m_teamID { get; private set; }
    public long m_leaderID { get; private set; }

    /// <summary>While it is on, the server answers requests by itself.</summary>
    public bool m_autoTeam { get; private set; } = true;
    public bool isInVoiceRoom { get; set; }

    /// <summary>What the list that has just come was asked for.</summary>
    public int m_infoType => SentRequests.Answered is c2gs_team_info_list { type: var type } ? type : (int)TeamList.OfMap;

    /// <summary>The request that the main screen reminds of.</summary>
    public RequestData? curRequestData { get; private set; }

    /// <summary>The oldest first.</summary>
    public IReadOnlyList<RequestData> m_requestList => _requests;
    public List<TeamMemberInfo> m_myFriends { get; set; } = [];
    public List<TeamMemberInfo> m_nearPlayers { get; set; } = [];

    /// <summary>In the order of their joining, the hero included.</summary>
    public IReadOnlyDictionary<long, TeamMemberInfo> MyTeamInfo => m_teamInfo;
    public int Count => m_teamInfo.Count;
    public bool HaveRequest => _requests.Count > 0;
    public bool IsLeader => m_isCreate && m_leaderID == Helpers.PlayerInfo.m_ID;

    public bool HaveTeam() => m_isCreate;
    public bool HaveID(long id) => m_teamInfo.ContainsKey(id);
    public IReadOnlyList<long> GetMemberList() => m_teamInfo.Keys;
    public IReadOnlyList<TeamMemberInfo> GetMemberInfoList() => m_teamInfo.Values;
    public IReadOnlyList<TeamData> GetNearTeamInfos() => m_nearTeam;

    // Requests

    public void RequestCreate() => Send(new c2gs_create_team { invitee_id = Helpers.PlayerInfo.m_ID });
    public void JoinTeam(long leader) => Send(new c2gs_join_team { leader_id = leader });
    public void LeaveTeam() => Send(new c2gs_exit_team { team_id = m_teamID });
    public void DissolveTeam() => Send(new c2gs_dissolve_team { team_id = m_teamID });
    public void KickMember(long id) => Send(new c2gs_team_kick_out_member { member_id = id });
    public void AssignmentLeader(long id) => Send(new c2gs_assignment_leader { player_id = id });
    public void GetFriendInfos() => Send(new c2gs_only_friend_list());
    public void GetNearPlayers() => Send(new c2gs_same_map_playerlist());

    public void GetTeamInfos() =>
        Send(new c2gs_team_info_list { type = (int)TeamList.OfMap, map_data_id = GameGlobalData.instance.mapData.m_mapID });
    public void GetTeamOf(long inviter) => Send(new c2gs_team_info_list { type = (int)TeamList.OfInviter, player_id = inviter });

    public void InviteSeletePlayer()
    {
        if (GameGlobalData.instance.seleteCharacter is PlayerBase { m_info.m_ID: var id } && id != Helpers.PlayerInfo.m_ID)
            FriendManager.instance.Team(id);
    }

    public void AgreeInvite(long id) => Answer(id, TeamRequestType.Invitation, agrees: true);
    public void RefusingInvite(long id) => Answer(id, TeamRequestType.Invitation, agrees: false);
    public void AgreeJoin(long id) => Answer(id, TeamRequestType.Application, agrees: true);
    public void RefusingJoin(long id) => Answer(id, TeamRequestType.Application, agrees: false);

    void Answer(long id, TeamRequestType type, bool agrees)
    {
        Send(type == TeamRequestType.Invitation
            ? new c2gs_accept_or_refuse_team_invite { inviter_id = id, is_accept = agrees ? 1 : 0 }
            : new c2gs_aprove_or_refuse_join_team { inviter_id = id, is_approve = agrees ? 1 : 0 });
        if (_requests.Find(request => request.id == id && request.type == type) is { } answered)
            _requests.Remove(answered);
        if (agrees && type == TeamRequestType.Application)
            UITeam.Open(TabType.MyTeam);
        Remind(_requests.FirstOrDefault());
    }

    void Remind(RequestData? request)
    {
        curRequestData = request;
        ReminderStore.instance.TeamRequest = request is null ? null : new(request.id, request.name, request.IsInvitation);
        EventDeleManager.instance.bottomRemindTypeEvent?.Invoke(BottomRemindType.Team, request is not null);
        UIEventManager.instance.OnEvent(UIEventEnum.TeamRequestsChanged);
    }

    // What the server tells

    public void AddRequest(gs2c_team_invite message)
    {
        if (m_autoTeam)
            return;
        _requests.RemoveAll(request => request.id == message.inviter_id);
        _requests.AddBounded(new(message, m_isCreate ? TeamRequestType.Application : TeamRequestType.Invitation));
        Remind(_requests[^1]);
    }

    public void ChangeAutoState(int state) => m_autoTeam = state switch { 0 => false, 1 => true, _ => m_autoTeam };

    public void CreateTeam(long team, long leader)
    {
        m_teamID = team;
        m_leaderID = leader;
        m_isCreate = true;
        GEM.instance.OnEvent(GameEventEnum.Team_Create);
    }

    public void ChangeLeader(long id) => m_leaderID = id;

    public void AddMember(team_member_info info)
    {
        if (!m_teamInfo.TryAdd(info.id, TeamMemberInfo.From(info)))
            return;
        OnMembershipChanged(info.id);
        Announce(JoinedText, info.name);
    }

    public void RemoveMember(long id, int reason)
    {
        if (!m_teamInfo.Remove(id, out var member))
            return;
        Announce(reason == (int)TeamExit.Expelled ? ExpelledText : LeftText, member.m_name);
        OnMembershipChanged(id);
    }

    /// <summary>The hero is in no team any more. Requests and lists stay.</summary>
    public void Clear()
    {
        m_teamInfo.Clear();
        m_teamID = m_leaderID = 0;
        m_isCreate = false;
        GEM.instance.OnEvent(GameEventEnum.Team_Dismiss);
        UIEventManager.instance.OnEvent(UIEventEnum.TeamChanged);
        OnMembershipChanged(Everybody);
    }

    /// <summary>Health changes at every blow, so it redraws one bar and no list.</summary>
    public void ChangeInfo(long id, int kind, long value, player_buff_info? buff = null)
    {
        if (!m_teamInfo.TryGetValue(id, out var member))
            return;
        switch ((Property_Type)kind)
        {
            case Property_Type.Hp: member.m_HP = (int)value; break;
            case Property_Type.HpMax: member.m_maxHP = (int)value; break;
            case Property_Type.FightPower: member.m_fight = (int)value; return;
            case Property_Type.TeamBuff: member.buff = TeamMemberInfo.BuffOf(buff); return;
            case Property_Type.Level:
                member.m_level = (int)value;
                UpdateUI();
                return;
            default: return;
        }
        UIEventManager.instance.OnEvent(UIEventEnum.TeamMemberHealthChanged, member);
    }

    public void UpdateUI()
    {
        EventDeleManager.instance.teamMemberInfoEvent?.Invoke(m_teamInfo, m_leaderID);
        UIEventManager.instance.OnEvent(UIEventEnum.TeamChanged);
    }

    public void AddNearTeam(List<gs2c_team_info> teams) =>
        m_nearTeam = [.. teams.DistinctBy(team => team.team_id).Select(team => new TeamData(team))];

    /// <summary>Mates have green names, and are shown however crowded the place is.</summary>
    static void OnMembershipChanged(long id)
    {
        UIEventManager.instance.OnEvent(UIEventEnum.FellowsChanged, id);
        PlayerManager.instance.ShowPlayerTypeChange();
    }

    static void Announce(int text, string name) => UIMessageNew.AddString(string.Format(Helpers.Language(text), Markup.Literal(name)));
    static void Send(IMessage request) => GatewayClient.Inst.Send(request);
}
