namespace Willowgate;

/// <summary>A member of a team, or a player who could become one.</summary>
public sealed class TeamMemberInfo
{
    public long m_memberID;
    public string m_name = "", m_leagueName = "";
    public int m_career, m_sex, m_level, reinLev, m_fight, m_HP, m_maxHP;

    /// <summary>His team; 0 or less for none. Only the lists of nearby players and of friends know it.</summary>
    public long teamId;

    /// <summary>The one buff that the server reports of a member.</summary>
    public Buff? buff;

    public static Buff? BuffOf(player_buff_info? info) => info is null ? null : Buff.From(info);

    public static TeamMemberInfo From(team_member_info info) => new()
    {
        m_memberID = info.id, m_name = info.name, m_leagueName = info.leaguename ?? "", m_career = info.career, m_sex = info.sex,
        m_level = info.level, reinLev = info.reinlevel, m_fight = info.fight, m_HP = info.hp, m_maxHP = info.max_hp,
        buff = BuffOf(info.buff_info),
    };

    public static TeamMemberInfo From(friend_info_for_team info) => new()
    {
        m_memberID = info.player_id, m_name = info.name, m_leagueName = info.league_name, m_career = info.career, m_sex = info.sex,
        m_level = info.level, reinLev = info.camp_id, m_fight = info.fight, teamId = info.teamId,
    };

    public FriendData ToContact() => new(m_memberID, (CommonEnum.Career_Type)m_career, m_name, m_level, reinLev, Online_State_Type.Offline,
        Friend_Option_Type.Nearby, m_leagueName, (CommonEnum.Sex_Type)m_sex);
}

/// <summary>A team that is not the hero's.</summary>
public sealed class TeamData(gs2c_team_info info)
{
    public long TeamId { get; } = info.team_id;
    public long leaderId { get; } = info.leader_id;
    public List<TeamMemberInfo> meberinfos { get; } = info.member_list.ConvertAll(TeamMemberInfo.From);

    public int number => meberinfos.Count;
    public TeamMemberInfo? leaderInfo => meberinfos.Find(member => member.m_memberID == leaderId);
}

public enum TeamRequestType { Invitation = 1, Application }

/// <summary>An invitation into the sender's team, or his application to join the hero's.</summary>
public sealed class RequestData(gs2c_team_invite message, TeamRequestType type)
{
    public TeamRequestType type { get; } = type;
    public long id { get; } = message.inviter_id;
    public string name { get; } = message.inviter_name;
    public int lev { get; } = message.inviter_level;
    public int reinLev { get; } = message.reinlev;
    public long fighting { get; } = message.inviter_fight;
    public int teamNumbers { get; } = message.team_num;
    public string m_leagueName { get; } = message.leaguename ?? "";

    public bool IsInvitation => type == TeamRequestType.Invitation;

    public FriendData ToContact() =>
        new(id, CommonEnum.Career_Type.None, name, lev, reinLev, Online_State_Type.Online, Friend_Option_Type.Nearby, m_leagueName);
}
