namespace Willowgate;

/// <summary>Ranks in a guild, as they are sent.</summary>
public static class GuildRole
{
    public const int Member = 0, ViceLeader = 1, Leader = 2;
}

/// <summary>The player's own guild. This file has its record; each subfolder adds its own subject.</summary>
public sealed partial class GuildInfo() : RoleStore<GuildInfo>(ResetStep.Role)
{
    public const int LongestAnnouncement = 200;

    /// <summary>Every guild name seen so far, by id. The first name of an id stays.</summary>
    public readonly Dictionary<long, string> m_leagueName = [];

    public bool m_haveGuild;
    public string m_name = "", m_leaderName = "", m_announcement = "";
    public long m_leaderId;
    public int m_level, m_camp, m_count, m_maxCount, m_fight, m_rank, m_fund, m_wuzi;
    public int m_flag, m_flagColor, m_badge, m_badge_color;

    /// <summary>The contribution that the player can spend, and all that he has earned.</summary>
    public int m_roleDevote, m_roleTotalDevote;

    /// <summary>How often he has donated today.</summary>
    public int m_devote;

    public long m_leagueId { get; private set; }
    public int m_role { get; private set; }

    public bool IsLeader => m_role == GuildRole.Leader;
    public bool IsOfficer => m_role is GuildRole.ViceLeader or GuildRole.Leader;

    /// <summary>0 without a guild. Another id drops all that was known of the guild before.</summary>
    public long Leagueid
    {
        get => m_leagueId;
        set
        {
            bool isChange = value != m_leagueId;
            (m_leagueId, m_haveGuild) = (value, value != 0);
            if (isChange)
                ForgetGuild();
            TaskManager.instance.FactionProgressUpdate(value > 0 ? 1 : 0);
        }
    }

    public string? GetLeagueName(long id) => m_leagueName.GetValueOrDefault(id);

    /// <summary>When there are too many, all names but that of the player's own guild are forgotten.</summary>
    internal void RememberName(long id, string name)
    {
        if (m_leagueName.Count >= Bounded.MostKeys)
            foreach (long other in m_leagueName.Keys.Where(other => other != m_leagueId))
                m_leagueName.Remove(other);
        m_leagueName.TryAdd(id, name);
    }

    public static string GetRoleName(int role) => role switch
    {
        GuildRole.Leader => "[fdfa05]会长[-]",
        GuildRole.ViceLeader => "[ff0bdf]副会长[-]",
        _ => "[ffffff]成员[-]",
    };

    public void SendMsgToGetGuildInfo() => Send(new c2gs_get_league_info());

    /// <summary>What the main screen's dots need of a member's guild.</summary>
    public void SetGuildRe()
    {
        if (!m_haveGuild || Game.MisCross)
            return;
        SendMsgToGetGuildInfo();
        SendMsgGetApplyInfo(0);
        SendOpenCastleMsg();
    }

    /// <summary>The server does not answer: the text shows at once, and the record is asked for to confirm it.</summary>
    public void SendAnnouncement(string text)
    {
        m_announcement = Helpers.Cut(text, LongestAnnouncement);
        Send(new c2gs_announcement_league { announcement = m_announcement });
        Raise(UIEventEnum.GuildDataChanged);
        SendMsgToGetGuildInfo();
    }

    /// <summary>Sets the player's role in this store, in his record and over his head.</summary>
    public void SetRole(int role)
    {
        bool isChange = role != m_role;
        m_role = role;
        GetMember(Helpers.PlayerInfo.m_ID)?.m_role = role;
        (Helpers.PlayerInfo.m_leagueName, Helpers.PlayerInfo.m_leagueRole, Helpers.playerData.m_leagueName) = (m_name, role, m_name);
        IHeroUnit.Current.Unit?.mBind?.ChangeLeague(m_name, role);
        TipsManager.instance.GetGuildApplyInfoRe();
        if (!isChange)
            return;
        Raise(UIEventEnum.GuildDataChanged);
        Raise(UIEventEnum.GuildRemindersChanged);
    }

    public void InitInfo(league_info league)
    {
        Leagueid = league.league_id;
        (m_name, m_level, m_leaderId, m_leaderName, m_camp) =
            (league.name, league.level, league.leader_id, league.leader_name, league.camp);
        (m_count, m_maxCount, m_fight, m_rank, m_fund, m_wuzi) =
            (league.count, league.max_count, league.fight, league.rank, league.fund, league.wuzi);
        (m_flag, m_flagColor, m_badge, m_badge_color) = (league.flag, league.flag_color, league.badge, league.badge_color);
        (m_roleDevote, m_roleTotalDevote, m_devote) = (league.role_devote, league.role_total_devote, league.devote);
        m_announcement = Helpers.Cut(league.announcement, LongestAnnouncement);
        RememberName(m_leagueId, m_name);
        league.league_buildings.ForEach(InitBuildingInfo);
        InitBookHouse(league.league_props);
        SetRole(league.role);
        TipsManager.instance.GetGuildDevoteRe();
    }

    /// <summary>What the entry into the world says of the guild.</summary>
    internal void Enter(gs2c_player_property message)
    {
        Leagueid = message.league_id;
        m_name = message.league_name;
        if (m_haveGuild)
            RememberName(m_leagueId, m_name);
        SetRole(message.league_role);
    }

    internal void OnPropertyChanged(Property_Type property, long value)
    {
        switch (property)
        {
            case Property_Type.LeagueId: OnGuildChanged(value); break;
            case Property_Type.LeagueRole: SetRole((int)value); break;
            case Property_Type.CopyMapDamage: m_currentDamage = (int)value; break;
            case Property_Type.LeagueDevote:
                m_fund = (int)value;
                Raise(UIEventEnum.GuildDataChanged);
                break;
        }
    }

    /// <summary>A founder has the record already; anybody else starts as a member and asks for it.</summary>
    void OnGuildChanged(long id)
    {
        Leagueid = id;
        bool isFounder = m_haveGuild && m_leaderId == Helpers.PlayerInfo.m_ID;
        SetRole(isFounder ? GuildRole.Leader : GuildRole.Member);
        if (m_haveGuild && !isFounder)
            SendMsgToGetGuildInfo();
        Raise(UIEventEnum.GuildRemindersChanged);
        Raise(UIEventEnum.GuildMembershipChanged);
    }

    void ForgetGuild()
    {
        (m_name, m_leaderName, m_announcement, m_leaderId) = (GetLeagueName(m_leagueId) ?? "", "", "", 0);
        m_level = m_camp = m_count = m_maxCount = m_fight = m_rank = m_fund = m_wuzi = m_roleDevote = m_roleTotalDevote = m_devote = 0;
        m_flag = m_flagColor = m_badge = m_badge_color = 0;
        ForgetMembers();
        ForgetBuildings();
        ForgetBosses();
        ForgetCastleAwards();
        ForgetLots();
        ForgetWarehouse();
        SetRole(GuildRole.Member);
        TipsManager.instance.GetGuildDevoteRe();
    }

    static void Send(IMessage request) => GatewayClient.Inst.Send(request);
    static void Raise(UIEvent key) => UIEventManager.instance.OnEvent(key);

    static void Replace<T>(List<T> list, IEnumerable<T> entries)
    {
        list.Clear();
        list.AddRange(entries);
    }
}
