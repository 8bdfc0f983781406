namespace Willowgate;

/// <summary>A member or an applicant.</summary>
public sealed class GuildMemberInfo(league_member member)
{
    public readonly long m_id = member.id;
    public readonly string m_name = member.name, funcname = member.leaguename ?? "";
    public readonly int m_level = member.level, reinlev = member.reinlev, m_car = member.career, m_fight = member.fight,
        m_totalDevote = member.total_devote;

    /// <summary>-1 while he is online, else the seconds since he was.</summary>
    public readonly int m_online = member.online;
    public int m_role = member.role;

    public bool IsOnline => m_online == -1;
    public bool IsHero => m_id == Helpers.PlayerInfo.m_ID;

    public FriendData ToContact() => new(m_id, (CommonEnum.Career_Type)m_car, m_name, m_level, reinlev,
        IsOnline ? Online_State_Type.Online : Online_State_Type.Offline, Friend_Option_Type.FunctionMenmber, funcname);
}

/// <summary>The `type` of `c2gs_op_role_league` and its reply.</summary>
public enum GuildOperation { Appoint = 1, Expel, Leave, Dismiss, Dissolve }

/// <summary>The `type` of `c2gs_apply_op_league`.</summary>
public enum ApplicationAnswer { Accept = 1, AcceptAll, Refuse, RefuseAll }

/// <summary>What the guild asks of those who want to join.</summary>
public readonly record struct JoinTerms(int LeastLevel, bool NeedsApproval);

public sealed partial class GuildInfo
{
    static readonly JoinTerms s_unknownTerms = new(0, true);

    /// <summary>By player id, in the server's order. Empty until somebody asks for them.</summary>
    public readonly OrderedDictionary<long, GuildMemberInfo> m_memberInfo = [], m_applyInfo = [];

    public bool HasApplicationsToAnswer => m_role != GuildRole.Member && m_applyInfo.Count > 0;

    /// <summary>The record does not carry them: they come with the guild's entry in the list of guilds (`AskTerms`).</summary>
    public JoinTerms Terms { get; private set; } = s_unknownTerms;

    public GuildMemberInfo? GetMember(long id) => m_memberInfo.GetValueOrDefault(id);

    public void SendMsgGetMemberInfo(int page)
    {
        if (!Game.MisCross)
            Send(new c2gs_get_league_member { page = page });
    }

    public void SendMsgGetApplyInfo(int page)
    {
        if (!Game.MisCross)
            Send(new c2gs_open_apply_league { page = page });
    }

    /// <summary>Another officer may have changed them.</summary>
    public void AskTerms() => Send(new c2gs_get_league_list { page = 1, type = (int)GuildButtonType.Find, name = m_name });

    /// <summary>From any list with the own guild in it.</summary>
    public void ReadTerms(List<league> guilds)
    {
        if (!m_haveGuild || guilds.Find(guild => guild.id == m_leagueId) is not { } own)
            return;
        Terms = new(own.limit, own.auto_agree == 0);
        Raise(UIEventEnum.GuildTermsArrived);
    }

    /// <summary>Nothing answers it.</summary>
    public void SendTerms(JoinTerms terms)
    {
        Terms = terms;
        Send(new c2gs_manager_league
        {
            flag_color = 1, badge = 1, badge_color = 1, limit = terms.LeastLevel,
            agree = terms.NeedsApproval ? 0 : 1
        });
    }

    public void SetMemberInfo(gs2c_get_league_member message)
    {
        Refill(m_memberInfo, message.members);
        UIEventManager.instance.OnEvent(UIEventEnum.FellowsChanged, -1L);
    }

    public void SetApplyInfo(gs2c_open_apply_league message) => Refill(m_applyInfo, message.applys);

    public void SetChangeLeader(gs2c_change_leader_league message)
    {
        GetMember(message.old_leader_id)?.m_role = GuildRole.Member;
        GetMember(message.new_leader_id)?.m_role = GuildRole.Leader;
        (m_leaderId, m_leaderName) = (message.new_leader_id, message.new_leader_name);
        Raise(UIEventEnum.GuildMembersChanged);
        Raise(UIEventEnum.GuildDataChanged);
    }

    public void RemoveMember(long id)
    {
        if (!m_memberInfo.Remove(id))
            return;
        UIEventManager.instance.OnEvent(UIEventEnum.FellowsChanged, id);
        Raise(UIEventEnum.GuildMembersChanged);
    }

    public void Clear()
    {
        m_memberInfo.Clear();
        UIEventManager.instance.OnEvent(UIEventEnum.FellowsChanged, -1L);
    }

    void ForgetMembers()
    {
        Terms = s_unknownTerms;
        m_applyInfo.Clear();
        Clear();
        Raise(UIEventEnum.GuildMembersChanged);
    }

    /// <summary>Of a player listed twice the last entry counts.</summary>
    static void Refill(OrderedDictionary<long, GuildMemberInfo> players, List<league_member> received)
    {
        players.Clear();
        foreach (var member in received)
            players[member.id] = new(member);
    }
}
